#pragma once

namespace Velmora::Save {

class GamePersistentModelBase;

/// Hears how a load or a save that it asked for has ended.
struct ISaveDataEventListener {
    virtual ~ISaveDataEventListener() = default;
    virtual void OnSaveDataLoadFinished(GamePersistentModelBase& model) = 0;
    virtual void OnSaveDataLoadFailed() = 0;
    virtual void OnSaveDataSaveFinished() = 0;
    virtual void OnSaveDataSaveFailed() = 0;
};

/// Keeps the player's progress. Requests are ignored while it loads or is not initialized.
struct ISaveService {
    virtual ~ISaveService() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// Whoever asks may do without an answer.
    virtual void Load(ISaveDataEventListener* listener) = 0;
    virtual void Save(ISaveDataEventListener* listener) = 0;
    virtual void ForceSaveInRemote(ISaveDataEventListener* listener) = 0;
    virtual GamePersistentModelBase* GetPersistentModel() = 0;
    /// As it was last generated for saving.
    virtual GamePersistentModelBase* GetLastSerializedModel() = 0;
    virtual void ResetPersistentModel() = 0;
    virtual void EnableSave() = 0;
    virtual void DisableSave() = 0;
};

} // namespace Velmora::Save
