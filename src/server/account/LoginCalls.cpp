/*
 * Carries register and login from the server's reply to a session with the game's tables loaded.
 * OnTerminatedOk stores session and server time, then looks for the tables in the cache, on the
 * web and last through CallGameDataRefresh. Success is put off until one of them delivers: Finish
 * runs the derived FinishedOk and then CallBase's success path, while FailWithoutData turns the
 * call into a failure. Download and refresh end later, so their callbacks hold the call by
 * shared_ptr.
 */
#include "server/account/LoginCalls.h"

#include "data/player/GameDynamicModel.h"
#include "data/tables/GameDataBundles.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "server/account/GenericDownloader.h"
#include "server/account/LocalUser.h"
#include "server/calls/CallFactory.h"
#include "server/calls/CallServices.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/UserModel.h"
#include "server/settings/CoreServerSettings.h"
#include "server/settings/CryptUtils.h"
#include "server/settings/ErrorCodes.h"

namespace Velmora::Server {

void CallUserRegisterLoginBase::Inject(Container& container)
{
    CallBase::Inject(container);
    container.Fill(_callFactory, _device, _bundles, _genericDownloader, _storedSettings);
    container.FillOptional(_rankings);
}

void CallUserRegisterLoginBase::DescribeReply(Fields& reply)
{
    reply("session", session)("time_reference", time_reference)("gameDataBundle", gameDataBundle);
    reply("rankingData", rankingData)("chat_history", chat_history);
}

std::string CallUserRegisterLoginBase::LocalUserId() const
{
    return _storedSettings->GetText(LOCAL_USER_ID);
}

void CallUserRegisterLoginBase::SetLocalUserId(const std::string& id)
{
    _storedSettings->SetText(LOCAL_USER_ID, id);
}

std::string CallUserRegisterLoginBase::Decrypted(const std::string& text) const
{
    const ServerKeys& keys = Services().settings->Keys();
    try {
        return CryptUtils::Decrypt(text, keys.cipherKey, keys.cipherVector);
    } catch (const std::exception& exception) {
        Log::Exception("Deciphering the game's data", exception);
        return {}; // no document: another copy is tried
    }
}

void CallUserRegisterLoginBase::OnTerminatedOk()
{
    CoreServerSettings& settings = *Services().settings;
    // Must precede any CallGameDataRefresh, whose session is taken from the settings when it is
    // injected.
    settings.SetSession(session);
    Services().time->SetServerReferenceTime(time_reference);
    if (_rankings) {
        _rankings->TakeRankings(std::move(rankingData.rankings));
    }
    // Stays empty for plain bundles, so the cache gets a decryptor only when the settings ask for
    // encryption.
    GameData::GameDataBundles::Decrypt decrypt;
    if (settings.EncryptedBundle()) {
        decrypt = [this](const std::string& text) { return Decrypted(text); };
    }
    if (_bundles->UseBundleInCache(gameDataBundle.bundleName, gameDataBundle.crc, decrypt)) {
        Finish();
    } else {
        Download();
    }
}

void CallUserRegisterLoginBase::Download()
{
    const CoreServerSettings& settings = *Services().settings;
    const std::string address =
        settings.S3URL() + gameDataBundle.bundleName +
        (settings.EncryptedBundle() ? CoreServerSettings::ENCRYPTED_BUNDLE_URL_SUFFIX : "");
    // The engine is done with this call, so the download keeps it.
    const auto self = std::static_pointer_cast<CallUserRegisterLoginBase>(shared_from_this());
    // Makes up to three requests. An answer with an unusable text isn't asked for again;
    // OnDownloaded goes on to the server instead.
    _genericDownloader->DownloadText(
        address, 3,
        Callback<void(const std::string&)>([self](const std::string& text) { self->OnDownloaded(text); }),
        Callback<void(int)>([self](int status) { self->AskServerForData(status); }));
}

void CallUserRegisterLoginBase::OnDownloaded(const std::string& text)
{
    const bool isEncrypted = Services().settings->EncryptedBundle();
    if (_bundles->SetAndSave(gameDataBundle.bundleName, isEncrypted ? Decrypted(text) : text)) {
        Finish();
    } else {
        // A text did arrive, so the log of a final failure shows 200 rather than a network status.
        AskServerForData(200);
    }
}

void CallUserRegisterLoginBase::AskServerForData(int downloadStatus)
{
    const auto self = std::static_pointer_cast<CallUserRegisterLoginBase>(shared_from_this());
    const auto fail = [self, downloadStatus](CallGameDataRefresh&) { self->FailWithoutData(downloadStatus); };
    const auto finish = [self, fail](CallGameDataRefresh& refresh) {
        // The refresh's reply has filled the shared static data by now; a successful answer that
        // leaves it without resources still counts as a failure.
        self->StaticData().resources.Size() > 0 ? self->Finish() : fail(refresh);
    };
    _callFactory->Create<CallGameDataRefresh>()->Call(finish, fail);
}

void CallUserRegisterLoginBase::FailWithoutData(int downloadStatus)
{
    Log::Error(
        "FATAL ERROR: Unable to download gameData bundle {}{} error code {} and unable to get from server",
        Services().settings->S3URL(), gameDataBundle.bundleName, downloadStatus);
    // The server's reply itself was OK, so result and errorCode are overwritten before the failure
    // handler can read them.
    result = RESULT_FATAL_ERROR;
    errorCode = ErrorCodes::ErrorDownloadingGameData;
    OnTerminatedFail();
}

void CallUserRegisterLoginBase::Finish()
{
    FinishedOk();
    // Named with its class: an unqualified call would reach the override above and start the
    // search for the bundle again.
    CallBase::OnTerminatedOk();
}

void CallUserRegister::OnInjected()
{
    CallBase::OnInjected();
    callParameters.Set("device", GetDevice().Facts().name + ' ' + GetDevice().Facts().model);
}

void CallUserRegister::FinishedOk()
{
    // The reply has filled Player. The stored id makes TaskLoginOrRegister choose login at the
    // next start.
    SetLocalUserId(Player().id_user);
    Player().isfirstSessionOfDay = true;
}

void CallUserLogin::OnInjected()
{
    CallBase::OnInjected();
    callParameters.Set("id_user", LocalUserId());
}

void CallUserLogin::DescribeReply(Fields& reply)
{
    // Keeps the base's fields, or session and bundle would be missing from a login's reply.
    CallUserRegisterLoginBase::DescribeReply(reply);
    reply("first_session_of_day", first_session_of_day);
}

void CallUserLogin::FinishedOk()
{
    Player().isfirstSessionOfDay = first_session_of_day;
}

} // namespace Velmora::Server
