#pragma once

#include <filesystem>
#include <memory>
#include <string>

#include "data/save/SaveController.h"
#include "data/save/SavePorts.h"
#include "data/save/SaveSettings.h"
#include "engine/base/Tracked.h"
#include "server/profile/ProfilePorts.h"

namespace Velmora {
class Container;
class Device;
class Secrets;
} // namespace Velmora

namespace Velmora::Save {

/// Keeps the player's progress in memory, in a local file and on the server, and decides at the start which
/// copy the game goes on with: the one that was played last.
class SaveService : public Tracked, public ISaveService, private ISaveEventListener {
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
    void SaveForGood() override;
    void OnPlayed(float seconds) override;
    void HoldSaves() override { ++_holds; }
    void ReleaseSaves() override;

private:
    using Model = std::shared_ptr<GamePersistentModelBase>;

    /// False as long as a save could hold a game that isn't complete.
    bool MayWrite() const;
    void Write(ISaveDataEventListener* listener, bool forceRemoteSave);
    /// Once, until it changes.
    void TellTrouble(SaveTroubleEvent::Reason reason);
    /// None when the text is no save.
    Model Deserialize(const std::string& text) const;
    /// Whether somebody has played elsewhere since this device last heard of the server's copy.
    bool IsServerCopyAhead() const;
    /// When the server's copy last was this device's own, else when the progress that is there was saved.
    std::int32_t LastKnownTime() const;
    void LogServerCopy(const char* source) const;
    void OnAnotherDevice(const Server::AnotherDeviceEvent&) { _isPlayedElsewhere = true; }
    /// Goes on with a copy of the server, unless that is older than what is there.
    void Take(const Model& model);
    /// The game goes on from the server's copy, or in spite of it: nothing that is there now is newer.
    void NoteServerCopy();
    void FinishLoad(Model read);
    void FailLoad();
    void EndStart(bool needsNewerGame);
    void LoadFromBucket();
    void LoadFromServer();

    void OnLocalSaveSuccess() override;
    void OnLocalLoadSuccess(const std::string& data) override;
    void OnLocalSaveError(const std::string& error, SaveTroubleEvent::Reason reason) override;
    void OnLocalLoadError(const std::string& error) override;
    void OnRemoteSaveSuccess(std::int32_t time) override;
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
    Device* _device = nullptr;
    std::filesystem::path* _dataFolder = nullptr;
    std::shared_ptr<SaveSettings> _settings;

    Model PersistentModel;
    Model LastModelSerialized;
    std::filesystem::path _localPath;
    std::unique_ptr<SaveController> _saveController;
    Ref<ISaveDataEventListener> _listener;
    bool _loadingData = false;
    bool _saveEnabled = false;
    /// The server's newer copy did not arrive: writing now would lose it.
    bool _isProgressMissing = false;
    /// Whatever is played here from now on belongs to no one.
    bool _isPlayedElsewhere = false;
    int _holds = 0;
    bool _isSaveHeld = false;
    Ref<ISaveDataEventListener> _heldListener;
    /// What the next save notes of the server's copies.
    std::int32_t _serverCopy = 0;
    std::vector<std::int32_t> _sentCopies;
    float _playedSinceSave = 0;
    SaveTroubleEvent::Reason _trouble = SaveTroubleEvent::Reason::None;
};

} // namespace Velmora::Save
