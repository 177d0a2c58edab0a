/*
 * Reads the rows for store offers, the general configuration and the downloadable bundles, and
 * answers questions about what an offer contains. An in-app offer has three numbered resource
 * slots, where "-" marks an unused one; callers take the count and then ask for type and amount by
 * an index from 0. The Ost rows extend a base row by reading the base's fields first and then
 * their own.
 */
#include "data/tables/StoreRecords.h"

#include <algorithm>

namespace Velmora::GameData {

void InAppStaticModel::Describe(Fields& fields)
{
    fields("id", id)("pseudoprice", pseudoprice)("code", code)("sku", sku)("resource1", resource1);
    fields("amount1", amount1)("resource2", resource2)("amount2", amount2)("resource3", resource3);
    fields("amount3", amount3)("gacha", gacha)("event_name", event_name)("show_in_shop", show_in_shop);
    fields("fill_warehouses", fill_warehouses);
}

int InAppStaticModel::GetResourcesCount() const
{
    // Looks from the last slot back, so the result is the highest used slot, not the number of
    // used ones: "gold", "-", "wood" gives 3. Callers that loop may therefore meet a "-" on the
    // way.
    return resource3 != "-" ? 3 : resource2 != "-" ? 2 : resource1 != "-" ? 1 : 0;
}

std::string InAppStaticModel::GetResourceType(int index) const
{
    // Index 0 is resource1. An index outside 0 to 2 gives an empty text, not "-".
    return index == 0 ? resource1 : index == 1 ? resource2 : index == 2 ? resource3 : "";
}

int InAppStaticModel::GetResourceAmount(int index) const
{
    // Uses the same index as GetResourceType, with 0 outside the slots.
    return index == 0 ? amount1 : index == 1 ? amount2 : index == 2 ? amount3 : 0;
}

bool InAppStaticModel::IsWarehouseFilled(std::string_view resourceName) const
{
    // Names must match exactly, including case; with an empty list the answer is false.
    return std::ranges::find(fill_warehouses, resourceName) != fill_warehouses.end();
}

void OstInAppStaticModel::Describe(Fields& fields)
{
    // The class name is needed: a plain Describe here would call itself without end.
    InAppStaticModel::Describe(fields);
    fields("local_rewards", local_rewards)("local_reward_amounts", local_reward_amounts);
    fields("show_rewards_menu", show_rewards_menu);
}

void InGameStaticModel::Describe(Fields& fields)
{
    fields("id", id)("code", code)("resource", resource)("amount", amount);
    fields("result_resource", result_resource)("amount_result", amount_result)("gacha", gacha);
    fields("event_name", event_name);
}

void OstInGameStaticModel::Describe(Fields& fields)
{
    InGameStaticModel::Describe(fields);
    fields("local_rewards", local_rewards)("local_reward_amounts", local_reward_amounts);
    fields("show_rewards_menu", show_rewards_menu)("use_instant", use_instant);
}

void ConfigurationStaticModel::Describe(Fields& fields)
{
    // No id is read into this row; the model finds it by the table's key "config".
    fields("evolution_reset", evolution_reset)("video_ads_enabled", video_ads_enabled);
    fields("max_daily_video_ads", max_daily_video_ads)("video_ad_providers_order", video_ad_providers_order);
    fields("required_version", required_version)("max_history_messages", max_history_messages);
    fields("clan_creation_resource", clan_creation_resource);
    fields("clan_creation_resource_amount", clan_creation_resource_amount);
    fields("clan_creation_min_level", clan_creation_min_level)("clan_join_min_hours", clan_join_min_hours);
    fields("clan_expel_min_hours", clan_expel_min_hours)("clan_max_members", clan_max_members);
    fields("gift_resources", gift_resources)("gift_values", gift_values);
}

void BundleModel::Describe(Fields& fields)
{
    // gameVersion is written in camel case in the document, unlike the other keys of these rows.
    fields("name", name)("url", url)("hash", hash)("crc", crc)("gameVersion", gameVersion)("size", size);
    fields("priority", priority);
}

} // namespace Velmora::GameData
