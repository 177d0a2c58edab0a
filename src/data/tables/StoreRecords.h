#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::GameData {

/// A product that costs real money. A resource "-" is none.
struct InAppStaticModel {
    void Describe(Fields& fields);

    int GetResourcesCount() const;
    /// Empty beyond the third.
    std::string GetResourceType(int index) const;
    int GetResourceAmount(int index) const;
    bool IsWarehouseFilled(std::string_view resourceName) const;

    std::string id;
    int pseudoprice = 0;
    std::string code;
    std::string sku;
    std::string resource1;
    int amount1 = 0;
    std::string resource2;
    int amount2 = 0;
    std::string resource3;
    int amount3 = 0;
    std::string gacha;
    std::string event_name;
    bool show_in_shop = false;
    std::vector<std::string> fill_warehouses;
};

/// The same with what this game grants by itself.
struct OstInAppStaticModel : InAppStaticModel {
    void Describe(Fields& fields);

    std::vector<std::string> local_rewards;
    std::vector<int> local_reward_amounts;
    bool show_rewards_menu = false;
};

/// A purchase that is paid with a currency of the game.
struct InGameStaticModel {
    void Describe(Fields& fields);

    std::string id;
    std::string code;
    std::string resource;
    int amount = 0;
    std::string result_resource;
    int amount_result = 0;
    std::string gacha;
    std::string event_name;
};

/// The same with what this game grants by itself.
struct OstInGameStaticModel : InGameStaticModel {
    void Describe(Fields& fields);

    std::vector<std::string> local_rewards;
    std::vector<int> local_reward_amounts;
    bool show_rewards_menu = false;
    bool use_instant = false;
};

/// Switches and limits for all players.
struct ConfigurationStaticModel {
    void Describe(Fields& fields);

    bool evolution_reset = false;
    bool video_ads_enabled = false;
    int max_daily_video_ads = 0;
    std::vector<std::string> video_ad_providers_order;
    float required_version = 0;
    int max_history_messages = 0;
    std::string clan_creation_resource;
    int clan_creation_resource_amount = 0;
    int clan_creation_min_level = 0;
    int clan_join_min_hours = 0;
    int clan_expel_min_hours = 0;
    int clan_max_members = 0;
    std::vector<std::string> gift_resources;
    std::vector<std::string> gift_values;
};

/// A file with more content that can be fetched.
struct BundleModel {
    void Describe(Fields& fields);

    std::string URL() const { return url + '/' + name; }

    std::string name;
    std::string url;
    std::string hash;
    std::string crc;
    std::string gameVersion;
    int size = 0;
    int priority = 0;
};

} // namespace Velmora::GameData
