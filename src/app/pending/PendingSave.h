/*
 * Reports failure for each load and save, within the call itself, so a listener must be ready
 * before it asks. It holds no model, and the other calls change nothing.
 */
#pragma once

#include "data/save/SavePorts.h"

namespace Velmora {

/// Keeps nothing: every start is a new game.
class PendingSave : public Save::ISaveService {
public:
    void Initialize() override {}
    void Dispose() override {}
    void Load(Save::ISaveDataEventListener* listener) override
    {
        // The listener is optional; without one the failure goes unreported.
        if (listener) {
            listener->OnSaveDataLoadFailed();
        }
    }
    void Save(Save::ISaveDataEventListener* listener) override
    {
        if (listener) {
            listener->OnSaveDataSaveFailed();
        }
    }
    // Ends as Save does, so the listener hears of a failed save here too.
    void ForceSaveInRemote(Save::ISaveDataEventListener* listener) override { Save(listener); }
    // Callers must be ready for null, here and from the getter below.
    Save::GamePersistentModelBase* GetPersistentModel() override { return nullptr; }
    Save::GamePersistentModelBase* GetLastSerializedModel() override { return nullptr; }
    void ResetPersistentModel() override {}
    void EnableSave() override {}
    void DisableSave() override {}
    void FlushToDisk() override {}
    void HoldSaves() override {}
    void ReleaseSaves() override {}
};

} // namespace Velmora
