#pragma once

#include <optional>

#include "server/calls/CallBase.h"
#include "server/ranking/RankingCalls.h"

namespace Velmora {
class Device;
class StoredSettings;
namespace GameData {
class GameDataBundles;
}
} // namespace Velmora

namespace Velmora::Server {

class CallFactory;
class GenericDownloader;

/// Has the server send the game's tables in its answer.
class CallGameDataRefresh : public CallBase {
public:
    CallGameDataRefresh() : CallBase("GameData/Refresh", Session::First, Changes::GameData) {}
    Parameter<std::string> id_user{this, "id_user"};
};

/// Base of the two calls that begin a session. They succeed once the game's data is there as well: a copy
/// that the device has, else a fetched one, else the server's answer to a call.
class CallUserRegisterLoginBase : public CallBase {
public:
    void Inject(Container& container) override;

    Parameter<std::string> lang{this, "lang"};
    Parameter<std::optional<std::string>> country{this, "country"};
    Parameter<std::string> IDFA{this, "IDFA"};
    Parameter<std::string> IDFV{this, "IDFV"};
    /// The JSON text of a list of channels.
    Parameter<std::string> chats{this, "chats"};

    /// What was said in each of them.
    OrderedMap<std::vector<std::string>> chat_history;

protected:
    explicit CallUserRegisterLoginBase(std::string command)
        : CallBase(std::move(command), Session::None,
                   Changes::Player | Changes::DynamicData | Changes::GameData)
    {}

    void DescribeReply(Fields& reply) override;
    bool ShouldSendBiGameEvents() const override { return false; }
    void OnTerminatedOk() override;
    /// Runs before the success handler.
    virtual void FinishedOk() = 0;

    /// The name that the player has on this server, kept on the device.
    std::string LocalUserId() const;
    void SetLocalUserId(const std::string& id);
    const Device& GetDevice() const { return *_device; }

private:
    struct Bundle {
        void Describe(Fields& fields) { fields("bundleName", bundleName)("crc", crc); }
        std::string bundleName;
        std::string crc;
    };

    std::string Decrypted(const std::string& text) const;
    void Download();
    void OnDownloaded(const std::string& text);
    void AskServerForData(int downloadStatus);
    void FailWithoutData(int downloadStatus);
    void Finish();

    std::string session;
    std::int32_t time_reference = 0;
    Bundle gameDataBundle;
    Ranking::RankingData rankingData;

    CallFactory* _callFactory = nullptr;
    Device* _device = nullptr;
    GameData::GameDataBundles* _bundles = nullptr;
    GenericDownloader* _genericDownloader = nullptr;
    /// None in games that show no rankings.
    Ranking::IRankingController* _rankings = nullptr;
    StoredSettings* _storedSettings = nullptr;
};

/// Makes an account for a new player.
class CallUserRegister : public CallUserRegisterLoginBase {
public:
    CallUserRegister() : CallUserRegisterLoginBase("User/Register") {}
    void OnInjected() override;

    Parameter<std::string> AppsflyerId{this, "appsflyer_id"};
    /// The id of the player whom the device's own game service knows.
    Parameter<std::string> SocialNetworkId{this, "socialNetworkId"};
    Parameter<std::string> SocialNetwork{this, "socialNetwork"};

private:
    void FinishedOk() override;
};

/// Logs a player in whom this device has registered.
class CallUserLogin : public CallUserRegisterLoginBase {
public:
    CallUserLogin() : CallUserRegisterLoginBase("User/Login") {}
    void OnInjected() override;

private:
    void DescribeReply(Fields& reply) override;
    void FinishedOk() override;

    bool first_session_of_day = false;
};

} // namespace Velmora::Server
