/*
 * Saves and loads the game's text locally and remotely, and reports each outcome to the listener.
 * The local path runs through the encoder, while the remote one passes the text on as it is.
 * Remote calls return at once and answer through callbacks tied to this object. IsServerSaveDue
 * and SaveRemote share the flag for a running save and the stored time of the last one; SaveRemote
 * doesn't check either, so callers must ask first.
 */
#include "data/save/SaveController.h"

#include "data/save/SaveDataEncoder.h"
#include "engine/files/Files.h"
#include "engine/files/StoredSettings.h"
#include "server/clock/ServerClockPorts.h"

namespace Velmora::Save {

SaveController::SaveController(std::unique_ptr<ISaveDataEncoder> encoder, ISaveEventListener& listener,
                               ISaveRemoteService& remote, const Server::ITimeProvider& clock,
                               StoredSettings& settings, int minServerDelay)
    : _encoder(std::move(encoder)),
      _listener(listener),
      _remote(remote),
      _clock(clock),
      _settings(settings),
      _minServerDelay(minServerDelay)
{}

// Defined here because the header only declares the encoder's type, and unique_ptr needs the full
// type to delete it.
SaveController::~SaveController() = default;

bool SaveController::IsServerSaveDue() const
{
    const std::int32_t now = _clock.Time();
    const std::int32_t last = _settings.GetInt(PLAYER_PREF_SAVE_KEY);
    // A time of the future was noted while the clock stood wrong: nothing would be saved until it comes.
    const bool isLongAgo = last > now || now - last > _minServerDelay;
    // On a bad line one copy after the other would wait in front of the player's purchases.
    return !_isServerSaveUnderWay && isLongAgo;
}

void SaveController::SaveRemote(const std::string& content, const std::string& dataName, std::int32_t time)
{
    // Set before the call, so that an answer given during Save itself can clear it again.
    _isServerSaveUnderWay = true;
    const Callback<void()> onSaved(this, [this, time] {
        _isServerSaveUnderWay = false;
        // Notes the time of the answer, not the time passed in, which goes back to the listener. A
        // failure leaves the old time, so the next save is due without a new wait.
        _settings.SetInt(PLAYER_PREF_SAVE_KEY, _clock.Time());
        _listener.OnRemoteSaveSuccess(time);
    });
    const Callback<void(const std::string&)> onFailed(this, [this](const std::string& error) {
        _isServerSaveUnderWay = false;
        _listener.OnRemoteSaveError(error);
    });
    _remote.Save(dataName, content, time, onSaved, onFailed);
}

void SaveController::SaveLocal(const std::string& content, const std::filesystem::path& filePath)
{
    try {
        WriteFile(filePath, _encoder->EncodeData(content), OldFile::Keep, Flush::Later);
    } catch (const FileError& error) {
        _listener.OnLocalSaveError(
            std::string("#Save# Exception thrown while trying to save. Exception Message: ") + error.what(),
            error.HasNoRoom() ? SaveTroubleEvent::Reason::NoRoom : SaveTroubleEvent::Reason::Other);
        return;
    }
    _listener.OnLocalSaveSuccess();
}

// Bytes that can't be decoded come back unchanged, so a damaged file yields text too; it takes
// isSave to tell it from a real save.
std::string SaveController::Decode(const std::string& bytes) const
{
    // Files of the first versions hold the plain text.
    return _encoder->DecodeData(bytes).value_or(bytes);
}

void SaveController::LoadLocal(const std::filesystem::path& filePath, const IsSave& isSave)
{
    std::string error = "there is no save";
    try {
        // The check sees decoded text, but ReadLastGood returns the raw bytes, hence the second
        // Decode below.
        const auto bytes =
            ReadLastGood(filePath, [&](const std::string& read) { return isSave(Decode(read)); });
        if (bytes) {
            _listener.OnLocalLoadSuccess(Decode(*bytes));
            return;
        }
    } catch (const FileError& failure) {
        error = failure.what();
    }
    // Reached both when no usable file was found, with the text set at the top, and when reading
    // failed, with that failure's text.
    _listener.OnLocalLoadError("#Save# Exception thrown while trying to load. Exception Message: " + error);
}

void SaveController::LoadRemote(const std::string& dataName)
{
    _remote.LoadServerCall(dataName, ToListener(&ISaveEventListener::OnRemoteLoadSuccess),
                           ToListener(&ISaveEventListener::OnRemoteLoadError));
}

void SaveController::LoadS3(const std::string& dataName)
{
    _remote.LoadWebRequest(dataName, ToListener(&ISaveEventListener::OnS3LoadSuccess),
                           ToListener(&ISaveEventListener::OnS3LoadError));
}

ISaveRemoteService::OnText SaveController::ToListener(void (ISaveEventListener::*report)(const std::string&))
{
    // Calling through the member pointer still reaches the listener's own override.
    return Callback<void(const std::string&)>(
        this, [this, report](const std::string& text) { (_listener.*report)(text); });
}

} // namespace Velmora::Save
