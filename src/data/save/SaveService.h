#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "data/save/SaveController.h"
#include "data/save/SavePorts.h"
#include "data/save/SaveSettings.h"

namespace Velmora {
class Container;
class Secrets;
} // namespace Velmora

namespace Velmora::Save {

/// Keeps the player's progress in memory, in a local file and on the server, and decides at the start which
/// copy the game goes on with: the newest one that can be read.
class SaveService : public ISaveService, private ISaveEventListener {
public:
    ~SaveService() override;
    void Inject(Container& container);

    void Initialize() override;
    void Dispose() override;
    void Load(ISaveDataEventListener* listener) override;
    void Save(ISaveDataEventListener* listener) override;
    void ForceSaveInRemote(ISaveDataEventListener* listener) override;
    GamePersistentModelBase* GetPersistentModel() override { return PersistentModel.get(); }
    GamePersistentModelBase* GetLastSerializedModel() override { return LastModelSerialized.get(); }
    void ResetPersistentModel() override;
    void EnableSave() override { _saveEnabled = true; }
    void DisableSave() override { _saveEnabled = false; }
    void FlushToDisk() override;
    void HoldSaves() override { ++_holds; }
    void ReleaseSaves() override;

private:
    using Model = std::shared_ptr<GamePersistentModelBase>;

    /// False as long as a save could hold a game that isn't complete.
    bool MayWrite() const;
    void Write(ISaveDataEventListener* listener, bool forceRemoteSave);
    /// None when the text is no save.
    Model Deserialize(const std::string& text) const;
    /// Keeps the newer of two models; at equal times the one that is there.
    void Take(const Model& model);
    void FinishLoad(const Model& read);
    void FailLoad();
    void LoadFromBucket();
    void LoadFromServer();
    /// False, and the load has ended, when the server's copy is older than what is there.
    bool IsServerCopyWorthLoading(const char* source);
    bool IsServerCopyOurOwn() const;

    void OnLocalSaveSuccess() override;
    void OnLocalLoadSuccess(const std::string& data) override;
    void OnLocalSaveError(const std::string& error) override;
    void OnLocalLoadError(const std::string& error) override;
    void OnRemoteSaveSuccess() override;
    void OnRemoteLoadSuccess(const std::string& data) override;
    void OnRemoteSaveError(const std::string& error) override;
    void OnRemoteLoadError(const std::string& error) override;
    void OnS3LoadSuccess(const std::string& data) override;
    void OnS3LoadError(const std::string& error) override;

    IPersistentModelGeneratorService* _generator = nullptr;
    ISaveRemoteService* _remote = nullptr;
    IServerSaveInfo* _serverInfo = nullptr;
    Server::ITimeProvider* _clock = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Secrets* _secrets = nullptr;
    IMessageBus* _messageBus = nullptr;
    std::filesystem::path* _dataFolder = nullptr;
    std::shared_ptr<SaveSettings> _settings;

    Model PersistentModel;
    Model LastModelSerialized;
    std::filesystem::path _localPath;
    std::unique_ptr<SaveController> _saveController;
    ISaveDataEventListener* _listener = nullptr;
    bool _loadingData = false;
    bool _saveEnabled = false;
    bool _hasLocalSave = false;
    /// The server's newer copy did not arrive: writing now would lose it.
    bool _isProgressMissing = false;
    int _holds = 0;
    bool _isSaveHeld = false;
    ISaveDataEventListener* _heldListener = nullptr;
};

} // namespace Velmora::Save
