#pragma once

#include "engine/files/Fields.h"
#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora::Save {

/// Where saves lie, and how often the server gets a copy.
class SaveSettings : public ProjectWideSettings<SaveSettings> {
public:
    void Describe(Fields& fields) override
    {
        fields("minSecondsBetweenRemoteSaves", minSecondsBetweenRemoteSaves);
        fields("localSaveFilePath", localSaveFilePath)("remoteSaveFilePath", remoteSaveFilePath);
    }

    int minSecondsBetweenRemoteSaves = 120;
    /// Below the data folder.
    std::string localSaveFilePath = "/Save/LocalSave.json";
    std::string remoteSaveFilePath = "Save";
};

} // namespace Velmora::Save
