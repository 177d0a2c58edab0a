/*
 * Sends the save to the server in compressed form and fetches it back, either by a server call or
 * by a web request to an address built from the player's id. Both ways of loading unpack the body
 * with the same wrapper that Save packs it with, so a change of format has to be made in all three
 * methods. Results and errors go to the handlers that the caller passes in.
 */
#include <fmt/format.h>

#include <stdexcept>

#include "data/save/SavePorts.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Tracked.h"
#include "engine/web/Web.h"
#include "kernel/texts/ZipWrapper.h"
#include "server/DICoreServerInstaller.h"
#include "server/calls/CallFactory.h"
#include "server/profile/UserModel.h"
#include "server/save/SaveCalls.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora::Server {
namespace {

/// Carries copies of the save to the server and back.
class SaveRemoteService : public Tracked, public Save::ISaveRemoteService, public Save::IServerSaveInfo {
public:
    void Inject(Container& container) { container.Fill(_callFactory, _settings, _device, _player, _web); }

    void Save(const std::string& dataName, const std::string& content, std::int32_t time,
              std::function<void()> onSuccess, OnText onError) override;
    void LoadServerCall(const std::string& dataName, OnText onSuccess, OnText onError) override;
    void LoadWebRequest(const std::string& dataName, OnText onSuccess, OnText onError) override;
    std::int32_t DataSaveTime() const override { return _player->data_save_time; }

private:
    std::string BucketAddress(const std::string& dataName) const;

    CallFactory* _callFactory = nullptr;
    CoreServerSettings* _settings = nullptr;
    Device* _device = nullptr;
    UserModel* _player = nullptr;
    Web* _web = nullptr;
};

void SaveRemoteService::Save(const std::string& dataName, const std::string& content, std::int32_t time,
                             std::function<void()> onSuccess, OnText onError)
{
    const auto call = _callFactory->Create<CallSaveData>();
    call->data_time = time;
    call->data_name = dataName;
    call->body = ZipWrapper::CompressString(content);
    // The handlers are captured by value, because the references passed to this method may be gone
    // by the time the call ends.
    call->Call([onSuccess](CallSaveData&) { onSuccess(); },
               [onError](CallSaveData& failed) {
                   onError(fmt::format("#Save# SAVE CALL ERROR CODE: {}", failed.errorCode));
               });
}

void SaveRemoteService::LoadServerCall(const std::string& dataName, OnText onSuccess, OnText onError)
{
    const auto call = _callFactory->Create<CallLoadData>();
    call->data_name = dataName;
    call->Call([onSuccess](CallLoadData& load) { onSuccess(ZipWrapper::DecompressToString(load.body)); },
               [onError](CallLoadData& failed) {
                   onError(fmt::format("#Save# LOAD CALL ERROR CODE: {}", failed.errorCode));
               });
}

void SaveRemoteService::LoadWebRequest(const std::string& dataName, OnText onSuccess, OnText onError)
{
    std::string address;
    // BucketAddress throws for an id that is too short. Catching it here turns that into the
    // caller's onError, so no request is sent and the caller has one path for failures.
    try {
        address = BucketAddress(dataName);
    } catch (const std::exception& exception) {
        onError(exception.what());
        return;
    }
    _web->Get(address, {this, [onSuccess, onError](const WebAnswer& answer) {
                            if (answer.IsGood()) {
                                onSuccess(ZipWrapper::DecompressToString(answer.body));
                            } else {
                                onError(answer.error);
                            }
                        }});
}

std::string SaveRemoteService::BucketAddress(const std::string& dataName) const
{
    const std::string& user = _player->id_user;
    const std::string& entryPoint = _settings->EntryPoint();
    // Four characters are needed after the part that is as long as the entry point. With an entry
    // point of 2 characters, an id of 5 is refused and one of 6 is enough; without this check,
    // substr could throw or give fewer than four.
    if (user.size() < entryPoint.size() + 4) {
        throw std::logic_error("the player's id is too short for the address of the save");
    }
    const std::string_view start = std::string_view(user).substr(entryPoint.size(), 4);
    // The folders grow by one character each. For the entry point "ab", the id "ab12345" and the
    // name "save", the part after the base URL is "ab/user_data/1/12/123/1234/ab12345/save". No
    // slash is put between the base URL and the entry point.
    return fmt::format("{}{}/{}/{}/{}/{}/{}/{}/{}", _settings->S3URL(), entryPoint,
                       _device->Facts().isDebugBuild ? "test_user_data" : "user_data", start.substr(0, 1),
                       start.substr(0, 2), start.substr(0, 3), start, user, dataName);
}

} // namespace

void SaveRemoteInstaller::InstallBindings(Container& container)
{
    // The class stands in an unnamed namespace, so code elsewhere gets at the service through
    // these two interfaces.
    container.Single<SaveRemoteService, Save::ISaveRemoteService, Save::IServerSaveInfo>();
}

} // namespace Velmora::Server
