#pragma once

#include <cstdint>
#include <string>

#include "engine/files/OrderedMap.h"
#include "engine/files/Reactive.h"
#include "ui/mvc/ViewPorts.h"

namespace Velmora::Server {

/// The player as the server knows him. There is one, and each reply that tells something of him changes it in
/// place, so that who watches an amount hears of it.
class UserModel : public Mvc::IModel {
public:
    /// An account elsewhere that the player has linked.
    struct SocialNetworkData {
        void Describe(Fields& fields);

        std::string id;
        std::string social_network;
        std::string real_name;
        std::string email;
        std::string extra;
    };

    void Describe(Fields& fields);

    const std::string& Id() const override { return id_user; }
    /// Only the server gives ids.
    void SetId(std::string) override {}
    bool IsUserModelLinked() const { return !social_network_data.empty(); }
    /// The test that the player takes part in and its variant, for reports.
    std::string player_tag_1() const;

    std::int32_t funnel = -1;
    std::string id_user;
    std::string clanId;
    std::string clanName;
    OrderedMap<std::string> clanVisuals;
    /// Server times, in seconds since 1970.
    std::int32_t clanLeaveDate = 0;
    std::int32_t clanExpelDate = 0;
    Reactive<std::string> nick;
    std::string device;
    std::string data;
    std::string last_attack_recieved;
    std::string shield_until;
    /// What the server keeps of each currency. Local changes only foresee its next reply.
    OrderedMap<Reactive<std::int32_t>> resources;
    /// The number of the last change that is counted in them.
    std::string last_change;
    Reactive<std::int32_t> elo;
    OrderedMap<SocialNetworkData> social_network_data;
    bool isfirstSessionOfDay = false;
    bool isTutorialRunning = false;
    std::string currentTutorialId;
    std::int32_t first_session = 0;
    std::string arena_rank = "notRanked";
    /// When the server's copy of the save was made; 0 when it has none.
    std::int32_t data_save_time = 0;
    std::string test_ab_current;
    std::string test_ab_current_variant;
    std::string test_ab_data_variant;

    /// Where the player came from.
    std::string AfAdsetId;
    std::string IsRetargeting;
    std::string ServerAppsflyerId;
    std::string MediaSource;
    std::string Campaign;
    std::string AdSet;
    std::string AfChannel;
    std::string AfAdType;
    std::string AdvertisingId;
};

} // namespace Velmora::Server
