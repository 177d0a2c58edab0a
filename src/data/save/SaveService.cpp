/*
 * Writes the game's progress to a local file, sends some of these writes to the server too, and
 * picks at the start the copy to go on with. Saves pass `MayWrite` and the hold count, then
 * `Write` makes one text for both places. A load is a chain of answers from `SaveController`:
 * local file, object store, server, ending in `FinishLoad`, `FailLoad` or `EndStart`.
 * `_serverCopy` and `_sentCopies` link the two halves: a save stores them, and the next start
 * compares them with the login's time. `Inject` comes first, then `Initialize`, then `Load`.
 */
#include "data/save/SaveService.h"

#include <algorithm>
#include <cstdlib>

#include "data/DIGameDataInstaller.h"
#include "data/save/SaveDataEncoder.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/files/JsonObject.h"
#include "engine/files/Secrets.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"
#include "kernel/utils/Versions.h"
#include "server/clock/ServerClockPorts.h"

namespace Velmora::Save {
namespace {

/// Seconds. However quiet the game is, no more of it can be lost.
constexpr float longestWithoutSave = 60;
/// Of a line that is down for hours; the oldest would have been replaced on the server anyway.
constexpr std::size_t mostSentCopies = 100;

/// Empty where the text is too damaged to tell.
std::string VersionThatWrote(const std::string& save)
{
    // Reads one field without building a model, so that a save which `Deserialize` rejects can
    // still name the version that wrote it.
    try {
        return JsonObject::Parse(save).Get<std::string>("gameVersion");
    } catch (const JsonError&) {
        return {};
    }
}

} // namespace

void GamePersistentModelBase::Describe(Fields& fields)
{
    fields("timestamp", timestamp)("serverCopy", serverCopy)("sentCopies", sentCopies);
}

SaveService::~SaveService() = default;

void SaveService::Inject(Container& container)
{
    container.Fill(_generator, _remote, _serverInfo, _clock, _storedSettings, _secrets, _messageBus, _device);
    container.FillNamed("DataFolder", _dataFolder);
    _settings = SaveSettings::GetSettings(container.Get<Assets>());
    // Without the asset the defaults of the class hold, such as 120 seconds between copies.
    if (!_settings) {
        _settings = std::make_shared<SaveSettings>();
    }
}

void SaveService::Initialize()
{
    // `LastKnownTime` reads this model's timestamp, so there must be one even when no local file
    // loads.
    PersistentModel = _generator->CreateNewPersistentModel();
    _saveController = std::make_unique<SaveController>(
        GetEncoder(eSaveEncodeType::AESEncryption, _secrets->Get("save_key", 20),
                   _secrets->Get("save_salt", 9)),
        static_cast<ISaveEventListener&>(*this), *_remote, *_clock, *_storedSettings,
        _settings->minSecondsBetweenRemoteSaves);
    // Joined as text because the default setting begins with a slash: the `/` operator of a path
    // would take it for a rooted path and drop the data folder.
    _localPath = _dataFolder->string() + _settings->localSaveFilePath;
    _saveEnabled = true;
    _isProgressMissing = false;
    _isPlayedElsewhere = false;
    _serverCopy = 0;
    _sentCopies.clear();
    _playedSinceSave = 0;
    // A restart of the game takes this object away without `Dispose`: the bus notices, for it is tracked.
    _messageBus->Subscribe<Server::AnotherDeviceEvent>({this, &SaveService::OnAnotherDevice});
}

void SaveService::Dispose()
{
    _messageBus->UnSubscribe<Server::AnotherDeviceEvent>({this, &SaveService::OnAnotherDevice});
    // Without a controller `MayWrite` is false, so `EnableSave` alone cannot bring saving back
    // before the next `Initialize`.
    _saveController.reset();
    _saveEnabled = false;
    _loadingData = false;
    _listener = nullptr;
    _heldListener = nullptr;
}

void SaveService::ResetPersistentModel()
{
    PersistentModel = _generator->CreateNewPersistentModel();
}

// ---- saving

bool SaveService::MayWrite() const
{
    // Each part blocks on its own. `_isProgressMissing` ends with `FinishLoad` or `Initialize`,
    // `_isPlayedElsewhere` only with `Initialize`. Refusing during a load also keeps a save from
    // replacing the `_listener` that waits for that load.
    return _saveController && !_loadingData && _saveEnabled && !_isProgressMissing && !_isPlayedElsewhere;
}

void SaveService::Save(ISaveDataEventListener* listener)
{
    // A refused request is dropped, not put off, and its listener hears nothing.
    if (!MayWrite()) {
        return;
    }
    if (_holds > 0) {
        _isSaveHeld = true;
        // A request without a listener must not push out one that waits; of several listeners the
        // last is kept.
        if (listener) {
            _heldListener = listener;
        }
        return;
    }
    Write(listener, false);
}

void SaveService::ReleaseSaves()
{
    // With two holds, the first release leaves the count at 1 and the request noted; the second
    // reaches 0, clears it and saves once. Going through `Save` asks `MayWrite` again, as things
    // may have changed meanwhile.
    if (--_holds == 0 && std::exchange(_isSaveHeld, false)) {
        Save(std::exchange(_heldListener, nullptr).Get());
    }
}

void SaveService::ForceSaveInRemote(ISaveDataEventListener* listener)
{
    if (MayWrite() && _holds == 0) {
        Write(listener, true);
    } else if (listener) {
        listener->OnSaveDataSaveFailed();
    }
}

void SaveService::OnPlayed(float seconds)
{
    _playedSinceSave += seconds;
    if (_playedSinceSave >= longestWithoutSave) {
        // Reset even if `Save` then refuses, so the next try comes after another 60 seconds and
        // not with the next call.
        _playedSinceSave = 0;
        Save(nullptr);
    }
}

void SaveService::Write(ISaveDataEventListener* listener, bool forceRemoteSave)
{
    _listener = listener;
    _playedSinceSave = 0;
    const bool isCopySent = forceRemoteSave || _saveController->IsServerSaveDue();
    std::string text;
    std::int32_t time = 0;
    try {
        const Model model = _generator->GeneratePersistentModel();
        time = model->timestamp;
        if (isCopySent) { // noted before it leaves: the game may end before the answer comes
            _sentCopies.push_back(time);
            // Drops the oldest times: of 101 the first goes, of 5 none, since `min` then makes the
            // range empty and keeps it from starting before the list.
            _sentCopies.erase(_sentCopies.begin(),
                              _sentCopies.end() -
                                  static_cast<std::ptrdiff_t>(std::min(_sentCopies.size(), mostSentCopies)));
        }
        // These notes travel inside the save, so that after a restart `IsServerCopyAhead` can tell
        // this device's copies from those of another.
        model->serverCopy = _serverCopy;
        model->sentCopies = _sentCopies;
        text = WriteJson(*model);
        // Set only once the text is complete, so a failure leaves the model of the last good one.
        LastModelSerialized = model;
    } catch (const std::exception& exception) {
        Log::Exception("Failed to serialize save model.", exception);
        if (_listener) {
            _listener->OnSaveDataSaveFailed();
        }
        return;
    }
    _saveController->SaveLocal(text, _localPath);
    if (isCopySent) {
        _saveController->SaveRemote(text, _settings->remoteSaveFilePath, time);
    }
}

void SaveService::TellTrouble(SaveTroubleEvent::Reason reason)
{
    // Starts as `None`, so a first save that succeeds tells nobody. After `NoRoom`, further
    // failures of that kind are silent and the next success sends `None` once.
    if (_trouble != reason) {
        _trouble = reason;
        _messageBus->Notify(SaveTroubleEvent{{}, reason});
    }
}

void SaveService::SaveForGood()
{
    if (MayWrite() && _holds == 0) {
        Write(nullptr, true);
    }
    // Done even when no new save was allowed, for the sake of an earlier one.
    FlushFile(_localPath);
    _storedSettings->Flush();
}

void SaveService::OnLocalSaveSuccess()
{
    Log::Info("#Save# Saved save data to local file {}", _localPath.string());
    TellTrouble(SaveTroubleEvent::Reason::None);
    if (_listener) {
        _listener->OnSaveDataSaveFinished();
    }
}

void SaveService::OnLocalSaveError(const std::string& error, SaveTroubleEvent::Reason reason)
{
    Log::Error("Failed to save game to local file {} with error {}", _localPath.string(), error);
    TellTrouble(reason);
    if (_listener) {
        _listener->OnSaveDataSaveFailed();
    }
}

void SaveService::OnRemoteSaveSuccess(std::int32_t time)
{
    Log::Info("#Save# Saved save data to remote server.");
    _serverCopy = time;
    const auto arrived = std::ranges::find(_sentCopies, time);
    // With 100, 220 and 340 noted, an answer for 220 leaves 340, whose answer is still open.
    if (arrived != _sentCopies.end()) { // those before it are replaced by it
        _sentCopies.erase(_sentCopies.begin(), arrived + 1);
    }
    if (_listener) {
        _listener->OnSaveDataSaveFinished();
    }
}

void SaveService::OnRemoteSaveError(const std::string&)
{
    if (_listener) {
        _listener->OnSaveDataSaveFailed();
    }
}

// ---- loading: the local file, then the object store, then the server's own answer

SaveService::Model SaveService::Deserialize(const std::string& text) const
{
    // Reads into a fresh model, so a text that fails halfway cannot spoil `PersistentModel`.
    const Model model = _generator->CreateNewPersistentModel();
    try {
        ReadJson(text, *model);
        return model;
    } catch (const std::exception&) {
        return nullptr; // the reason would quote the save, which belongs in no log
    }
}

bool SaveService::IsServerCopyAhead() const
{
    const std::int32_t time = _serverInfo->DataSaveTime();
    // The server cuts off what lies ahead of its own clock.
    const auto isOurs = [time](std::int32_t sent) { return sent >= time && sent - time <= 2; };
    // For a server time of 1000, a noted 1000, 1001 or 1002 is ours, but 999 or 1003 is not.
    // Looking through `_sentCopies` too recognises a copy whose answer was lost, which would
    // otherwise be fetched over later local progress. A foreign time must still be later than
    // `LastKnownTime`: 1000 is ahead of 900, not of 1200.
    return time != 0 && !isOurs(_serverCopy) && std::ranges::none_of(_sentCopies, isOurs) &&
           time > LastKnownTime();
}

std::int32_t SaveService::LastKnownTime() const
{
    // What was noted while the clock ran ahead says nothing.
    const bool isCopyKnown = _serverCopy != 0 && _serverCopy <= _clock->Time();
    return isCopyKnown ? _serverCopy : PersistentModel->timestamp;
}

void SaveService::Take(const Model& model)
{
    // An equal time changes nothing. The notes inside the model are not adopted, since they may be
    // those of another device; `NoteServerCopy` sets new ones from the login.
    if (model->timestamp > LastKnownTime()) {
        PersistentModel = model;
        NoteServerCopy();
    }
}

void SaveService::NoteServerCopy()
{
    _serverCopy = _serverInfo->DataSaveTime();
    _sentCopies.clear();
}

void SaveService::Load(ISaveDataEventListener* listener)
{
    _listener = listener;
    _loadingData = true;
    // The check is the same `Deserialize` that `OnLocalLoadSuccess` relies on to get a model.
    _saveController->LoadLocal(_localPath,
                               [this](const std::string& text) { return Deserialize(text) != nullptr; });
}

void SaveService::FinishLoad(Model read)
{
    // Cleared before the listener is called, so that it may save from within its answer.
    _loadingData = false;
    _isProgressMissing = false;
    if (_listener) {
        _listener->OnSaveDataLoadFinished(*read);
    }
}

void SaveService::FailLoad()
{
    _loadingData = false;
    if (_listener) {
        _listener->OnSaveDataLoadFailed();
    }
}

void SaveService::OnLocalLoadSuccess(const std::string& data)
{
    const Model model = Deserialize(data);
    // The model and both notes must be in place before `IsServerCopyAhead`, which compares all
    // three with the server's time.
    PersistentModel = model;
    _serverCopy = model->serverCopy;
    _sentCopies = model->sentCopies;
    Log::Info("#Save# Loaded save data from local file {}", _localPath.string());
    if (IsServerCopyAhead()) {
        LoadFromBucket();
    } else {
        FinishLoad(model);
    }
}

void SaveService::OnLocalLoadError(const std::string&)
{
    Log::Warning("#Save# Local load failed. Trying to load from remote.");
    LoadFromBucket();
}

void SaveService::LogServerCopy(const char* source) const
{
    // Widened first, so that the difference of two 32-bit times cannot overflow.
    Log::Info("#Save# Remote save is newer than local save model by {} seconds. Loading {} save.",
              std::int64_t{_serverInfo->DataSaveTime()} - PersistentModel->timestamp, source);
}

void SaveService::LoadFromBucket()
{
    if (_serverInfo->DataSaveTime() == 0) {
        LoadFromServer();
    } else {
        LogServerCopy("S3");
        _saveController->LoadS3(_settings->remoteSaveFilePath);
    }
}

void SaveService::OnS3LoadSuccess(const std::string& data)
{
    const Model model = Deserialize(data);
    if (!model) {
        Log::Warning("Failed to deserialize save model.");
        LoadFromServer();
        return;
    }
    Take(model);
    Log::Info("#Save# Loaded save data from remote S3.");
    FinishLoad(model);
}

void SaveService::OnS3LoadError(const std::string&)
{
    LoadFromServer();
}

void SaveService::LoadFromServer()
{
    if (_serverInfo->DataSaveTime() == 0) {
        // The way of a first start: no local file, a server time of 0, then through
        // `OnRemoteLoadError` to `FailLoad`, which leaves saving possible.
        OnRemoteLoadError("NO_REMOTE_SAVE");
    } else {
        LogServerCopy("remote");
        _saveController->LoadRemote(_settings->remoteSaveFilePath);
    }
}

void SaveService::OnRemoteLoadSuccess(const std::string& data)
{
    const Model model = Deserialize(data);
    if (!model) {
        Log::Warning("Failed to deserialize save model.");
        // What a newer game has written is strange to this one, but it is the player's progress.
        const bool needsNewerGame = IsNewerVersion(VersionThatWrote(data), _device->Facts().version);
        // A timestamp above 0 means that local progress was loaded, so an unreadable server copy
        // need not stop the game. If a newer game wrote it, going on would replace that progress
        // with older.
        if (PersistentModel->timestamp > 0 && !needsNewerGame) {
            NoteServerCopy(); // so that the next start doesn't ask for it again
            FinishLoad(PersistentModel);
        } else {
            EndStart(needsNewerGame);
        }
        return;
    }
    Take(model);
    Log::Info("#Save# Loaded save data from remote server.");
    FinishLoad(model);
}

void SaveService::OnRemoteLoadError(const std::string& error)
{
    Log::Warning("Remote load failed with error {}", error);
    // The server has a copy that could not be fetched. Going on would let the next save replace
    // it, so the start ends here, even when local progress was read.
    if (_serverInfo->DataSaveTime() > 0) {
        EndStart(false);
    } else {
        FailLoad();
    }
}

/// Without a word to the listener: the game must not go on without the progress.
void SaveService::EndStart(bool needsNewerGame)
{
    // Takes over from `_loadingData` in keeping `MayWrite` false.
    _isProgressMissing = true;
    _loadingData = false;
    _messageBus->Notify(ProgressNotLoadedEvent{{}, needsNewerGame});
}

void SaveModuleInstaller::InstallBindings(Container& container)
{
    container.Single<SaveService, ISaveService>();
}

} // namespace Velmora::Save
