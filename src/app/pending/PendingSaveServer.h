/*
 * Answers the calls for remote saving without any network. A save reports success though nothing
 * is sent, both ways of loading report an error, and each callback runs before its method returns.
 */
#pragma once

#include "data/save/SavePorts.h"

namespace Velmora {

/// No server keeps a copy of the progress yet.
class PendingSaveServer : public Save::ISaveRemoteService, public Save::IServerSaveInfo {
public:
    void Save(const std::string&, const std::string&, std::function<void()> onSuccess, OnText) override
    {
        onSuccess();
    }
    void LoadServerCall(const std::string&, OnText, OnText onError) override
    {
        onError("there is no server");
    }
    void LoadWebRequest(const std::string&, OnText, OnText onError) override
    {
        onError("there is no server");
    }
    std::int32_t DataSaveTime() const override { return 0; }
};

} // namespace Velmora
