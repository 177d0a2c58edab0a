#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "kernel/messaging/IMessageBus.h"

namespace Velmora {
class Fields;
}

namespace Velmora::Save {

/// The root of every save.
class GamePersistentModelBase {
public:
    virtual ~GamePersistentModelBase() = default;
    virtual void Describe(Fields& fields);

    /// Server time at which it was generated; 0 for an empty one.
    std::int32_t timestamp = 0;
    /// The time of the server's copy that this progress goes on from; 0 when it is not known. As long as the
    /// server has that one, nobody else has played.
    std::int32_t serverCopy = 0;
    /// Times of the copies sent since. One may have arrived although its answer is lost.
    std::vector<std::int32_t> sentCopies;
};

/// Hears how a load or a save that it asked for has ended, unless it is gone by then.
struct ISaveDataEventListener {
    virtual ~ISaveDataEventListener() = default;
    virtual void OnSaveDataLoadFinished(GamePersistentModelBase& model) = 0;
    /// Also when there was nothing to load, as at the first start.
    virtual void OnSaveDataLoadFailed() = 0;
    virtual void OnSaveDataSaveFinished() = 0;
    virtual void OnSaveDataSaveFailed() = 0;
};

/// Keeps the player's progress. Requests to save are ignored while it loads or is not initialized.
struct ISaveService {
    virtual ~ISaveService() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// Whoever asks may do without an answer.
    virtual void Load(ISaveDataEventListener* listener) = 0;
    virtual void Save(ISaveDataEventListener* listener) = 0;
    /// Sends a copy at once, whenever the server got its last one. Fails where `Save` would wait or do
    /// nothing.
    virtual void ForceSaveInRemote(ISaveDataEventListener* listener) = 0;
    /// None before `Initialize`.
    virtual GamePersistentModelBase* GetPersistentModel() = 0;
    /// As it was last generated for saving.
    virtual GamePersistentModelBase* GetLastSerializedModel() = 0;
    virtual void ResetPersistentModel() = 0;
    virtual void EnableSave() = 0;
    virtual void DisableSave() = 0;
    /// Before the game may end without another word: saves, sends the server a copy, and waits until the
    /// device has written everything down. Takes longer than a frame.
    virtual void SaveForGood() = 0;
    /// So much more has been played: saves when nobody has asked for it during the last minute.
    virtual void OnPlayed(float seconds) = 0;

    /// Between these, saves are put off; the last release saves once, if anybody asked. Use `SaveScope`.
    virtual void HoldSaves() = 0;
    virtual void ReleaseSaves() = 0;
};

/// While one lives, nothing is saved: a save in the middle of a deed would hold its price but not its reward.
class SaveScope {
public:
    explicit SaveScope(ISaveService& service) : _service(service) { _service.HoldSaves(); }
    ~SaveScope() { _service.ReleaseSaves(); }
    SaveScope(const SaveScope&) = delete;
    SaveScope& operator=(const SaveScope&) = delete;

private:
    ISaveService& _service;
};

/// There is progress, but it did not reach the game. The start goes no further, and nothing is saved, so that
/// no copy is lost; the player reads why and can start again.
struct ProgressNotLoadedEvent : IMessageBusEvent {
    /// The player has been further with a newer version of the game.
    bool needsNewerGame = false;
};

/// The device refuses to keep the progress, or takes it again: then there is no reason.
struct SaveTroubleEvent : IMessageBusEvent {
    enum class Reason { None, NoRoom, Other };
    Reason reason = Reason::None;
};

// ---- what saving needs

/// Gathers the progress from the systems of the game.
struct IPersistentModelGeneratorService {
    virtual ~IPersistentModelGeneratorService() = default;
    virtual std::shared_ptr<GamePersistentModelBase> GeneratePersistentModel() = 0;
    virtual std::shared_ptr<GamePersistentModelBase> CreateNewPersistentModel() = 0;
};

/// Carries the save's text to the server and back. Answers come later, one for each request.
struct ISaveRemoteService {
    using OnText = std::function<void(const std::string& text)>;
    virtual ~ISaveRemoteService() = default;
    /// The time is what the server will call the copy by.
    virtual void Save(const std::string& dataName, const std::string& content, std::int32_t time,
                      std::function<void()> onSuccess, OnText onError) = 0;
    virtual void LoadServerCall(const std::string& dataName, OnText onSuccess, OnText onError) = 0;
    /// From the object store that the server writes its copies to.
    virtual void LoadWebRequest(const std::string& dataName, OnText onSuccess, OnText onError) = 0;
};

/// What the login says about the server's copy.
struct IServerSaveInfo {
    virtual ~IServerSaveInfo() = default;
    /// Server time of the copy; 0 when the server has none.
    virtual std::int32_t DataSaveTime() const = 0;
};

} // namespace Velmora::Save
