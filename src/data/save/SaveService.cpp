#include "data/save/SaveService.h"

#include "data/DIGameDataInstaller.h"
#include "data/save/SaveDataEncoder.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/files/Secrets.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"
#include "server/clock/ServerClockPorts.h"

namespace Velmora::Save {

void GamePersistentModelBase::Describe(Fields& fields)
{
    fields("timestamp", timestamp);
}

SaveService::~SaveService() = default;

void SaveService::Inject(Container& container)
{
    container.Fill(_generator, _remote, _serverInfo, _clock, _storedSettings, _secrets, _messageBus);
    container.FillNamed("DataFolder", _dataFolder);
    _settings = SaveSettings::GetSettings(container.Get<Assets>());
    if (!_settings) {
        _settings = std::make_shared<SaveSettings>();
    }
}

void SaveService::Initialize()
{
    PersistentModel = _generator->CreateNewPersistentModel();
    _saveController = std::make_unique<SaveController>(
        GetEncoder(eSaveEncodeType::AESEncryption, _secrets->Get("save_key", 20),
                   _secrets->Get("save_salt", 9)),
        static_cast<ISaveEventListener&>(*this), *_remote, *_clock, *_storedSettings,
        _settings->minSecondsBetweenRemoteSaves);
    _localPath = _dataFolder->string() + _settings->localSaveFilePath;
    _saveEnabled = true;
    _isProgressMissing = false;
}

void SaveService::Dispose()
{
    _saveController.reset();
    _saveEnabled = false;
    _loadingData = false;
    _listener = _heldListener = nullptr;
}

void SaveService::ResetPersistentModel()
{
    PersistentModel = _generator->CreateNewPersistentModel();
}

// ---- saving

bool SaveService::MayWrite() const
{
    return _saveController && !_loadingData && _saveEnabled && !_isProgressMissing;
}

void SaveService::Save(ISaveDataEventListener* listener)
{
    if (!MayWrite()) {
        return;
    }
    if (_holds > 0) {
        _isSaveHeld = true;
        _heldListener = listener ? listener : _heldListener;
        return;
    }
    Write(listener, false);
}

void SaveService::ReleaseSaves()
{
    if (--_holds == 0 && std::exchange(_isSaveHeld, false)) {
        Save(std::exchange(_heldListener, nullptr));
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

void SaveService::Write(ISaveDataEventListener* listener, bool forceRemoteSave)
{
    _listener = listener;
    std::string text;
    try {
        const Model model = _generator->GeneratePersistentModel();
        text = WriteJson(*model);
        LastModelSerialized = model;
    } catch (const std::exception& exception) {
        Log::Exception("Failed to serialize save model.", exception);
        if (_listener) {
            _listener->OnSaveDataSaveFailed();
        }
        return;
    }
    _saveController->Save(text, _localPath, _settings->remoteSaveFilePath, forceRemoteSave);
}

void SaveService::FlushToDisk()
{
    FlushFile(_localPath);
    _storedSettings->Flush();
}

void SaveService::OnLocalSaveSuccess()
{
    Log::Info("#Save# Saved save data to local file {}", _localPath.string());
    if (_listener) {
        _listener->OnSaveDataSaveFinished();
    }
}

void SaveService::OnLocalSaveError(const std::string& error)
{
    Log::Error("Failed to save game to local file {} with error {}", _localPath.string(), error);
    if (_listener) {
        _listener->OnSaveDataSaveFailed();
    }
}

void SaveService::OnRemoteSaveSuccess()
{
    Log::Info("#Save# Saved save data to remote server.");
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
    const Model model = _generator->CreateNewPersistentModel();
    try {
        ReadJson(text, *model);
        return model;
    } catch (const std::exception&) {
        return nullptr; // the reason would quote the save, which belongs in no log
    }
}

void SaveService::Take(const Model& model)
{
    if (model->timestamp > PersistentModel->timestamp) {
        PersistentModel = model;
    }
}

void SaveService::Load(ISaveDataEventListener* listener)
{
    _listener = listener;
    _loadingData = true;
    _hasLocalSave = false;
    _saveController->LoadLocal(_localPath,
                               [this](const std::string& text) { return Deserialize(text) != nullptr; });
}

void SaveService::FinishLoad(const Model& read)
{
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
    _hasLocalSave = true;
    Take(model);
    Log::Info("#Save# Loaded save data from local file {}", _localPath.string());
    if (PersistentModel->timestamp < _serverInfo->DataSaveTime()) {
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

bool SaveService::IsServerCopyWorthLoading(const char* source)
{
    const std::int64_t newerBy = std::int64_t{_serverInfo->DataSaveTime()} - PersistentModel->timestamp;
    if (newerBy < 0) {
        Log::Info("#Save# Remote save is older than local save by {} seconds. Ignoring {} load operation.",
                  newerBy, source);
        FailLoad();
        return false;
    }
    Log::Info("#Save# Remote save is newer than local save model by {} seconds. Loading {} save.", newerBy,
              source);
    return true;
}

void SaveService::LoadFromBucket()
{
    if (_serverInfo->DataSaveTime() == 0) {
        LoadFromServer();
    } else if (IsServerCopyWorthLoading("S3")) {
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
        OnRemoteLoadError("NO_REMOTE_SAVE");
    } else if (IsServerCopyWorthLoading("remote")) {
        _saveController->LoadRemote(_settings->remoteSaveFilePath);
    }
}

void SaveService::OnRemoteLoadSuccess(const std::string& data)
{
    const Model model = Deserialize(data);
    if (!model) {
        Log::Warning("Failed to deserialize save model.");
        OnRemoteLoadError("UNREADABLE_REMOTE_SAVE");
        return;
    }
    Take(model);
    Log::Info("#Save# Loaded save data from remote server.");
    FinishLoad(model);
}

bool SaveService::IsServerCopyOurOwn() const
{
    return _hasLocalSave && _serverInfo->DataSaveTime() <= _saveController->LastServerSaveTime();
}

void SaveService::OnRemoteLoadError(const std::string& error)
{
    Log::Warning("Remote load failed with error {}", error);
    if (_serverInfo->DataSaveTime() > 0 && !IsServerCopyOurOwn()) {
        _isProgressMissing = true;
        _loadingData = false;
        // No word to the listener: the game must not go on without the progress.
        _messageBus->Notify(ProgressNotLoadedEvent{});
    } else {
        FailLoad();
    }
}

void SaveModuleInstaller::InstallBindings(Container& container)
{
    container.Single<SaveService, ISaveService>();
}

} // namespace Velmora::Save
