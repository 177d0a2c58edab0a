/*
 * Looks up what cards, currencies, generators, pickups, rewards and workers look like in lists of
 * settings. The lookups share three helpers: `FindEntry` searches quietly, `NeedEntry` also
 * complains, and `PartOf` takes one member out of the result and accepts that there is none.
 * Getters therefore chain a search with `PartOf` and give an empty value instead of failing. Which
 * search a getter uses decides whether a gap is reported.
 */
#include "data/looks/VisualSettings.h"

#include <algorithm>

#include "kernel/diagnostics/Debug.h"

namespace Velmora {
namespace {

// Compares the given member of each entry with the key, in order, so the first of several equal
// ones wins. The pointer leads into the vector and is good only until that changes; null means no
// match.
template <class Entry, class Member, class Key>
const Entry* FindEntry(const std::vector<Entry>& entries, Member Entry::*member, const Key& key)
{
    const auto found = std::ranges::find(entries, key, member);
    return found == entries.end() ? nullptr : &*found;
}

/// For a look that must be there. `Debug` keeps the complaint to itself; the content check says what is
/// missing.
template <class Entry, class Member, class Key, class Id>
const Entry* NeedEntry(const std::vector<Entry>& entries, Member Entry::*member, const Key& key,
                       const char* complaint, const Id& id)
{
    // `key` is what is compared, `id` what the complaint shows in place of its braces. They differ
    // for currencies, which are searched by enum but reported by the caller's text.
    const Entry* entry = FindEntry(entries, member, key);
    if (!entry) {
        Debug::LogError(complaint, id);
    }
    return entry;
}

// Returns a copy, which stays usable when the list changes later. Without an entry it is a
// default-made value: an empty reference, an empty name or a null sprite.
template <class Entry, class Part>
Part PartOf(const Entry* entry, Part Entry::*part)
{
    return entry ? entry->*part : Part();
}

} // namespace

const CardSettings* CardsSettings::GetCardSettings(eCardRarity rarity) const
{
    // Null for a rarity without an entry, and nothing is logged, so callers have to check.
    return FindEntry(cards, &CardSettings::rarity, rarity);
}

const CardBonusSettings* CardsSettings::GetCardBonusSettings(eBonus bonusType) const
{
    return FindEntry(bonuses, &CardBonusSettings::bonusType, bonusType);
}

void CurrencyVisualUISettings::Describe(Fields& fields)
{
    fields("resource", resource)("icon", icon)("rewardIcon", rewardIcon);
    fields("mysteryBoxIcon", mysteryBoxIcon)("rewardCardColor", rewardCardColor);
}

const CurrencyVisualUISettings* CurrencyUISettings::GetUISettings(std::string_view currencyID) const
{
    // Entries hold the resource as an enum, so the text is converted before the search.
    return NeedEntry(visualsSettings, &CurrencyVisualUISettings::resource, ToResource(currencyID),
                     "Could not find setting for currency visual UI with id: {}", currencyID);
}

void GeneralSettings::Describe(Fields& fields)
{
    fields("obstacleDestroyFx", obstacleDestroyFx)("apartmentDestroyFx", apartmentDestroyFx);
    fields("apartmentFinishedFx", apartmentFinishedFx)("checkpointDestroyFx", checkpointDestroyFx);
    fields("endLevelFinishedFx", endLevelFinishedFx)("wheelbarrowExplosionFx", wheelbarrowExplosionFx);
    fields("boxDestroyFx", boxDestroyFx)("boxLandingFX", boxLandingFX)("rowCleanCellFx", rowCleanCellFx);
    fields("rowCleanDecorationFx", rowCleanDecorationFx)("infoFxWidget", infoFxWidget);
    fields("heavyLandingFx", heavyLandingFx);
}

Ref<SceneObject> GeneratorsSettings::GetVisual(std::string_view type) const
{
    return PartOf(NeedEntry(visualsSettings, &GeneratorVisualSettings::type, type,
                            "Could not find setting for generator visual with level: {}", type),
                  &GeneratorVisualSettings::visual);
}

Ref<SceneObject> PickupsSettings::GetVisual(std::string_view pickupId, std::string_view rewardId) const
{
    // The order of this list is the order of preference. With entries for "chest" and the default,
    // pickup "chest" with reward "gold" misses "gold" and gets the look of "chest". An entry that
    // is found ends the search even if its visual is empty.
    for (const std::string_view id : {rewardId, pickupId}) {
        if (const PickupsVisualSettings* entry = FindEntry(visualsSettings, &PickupsVisualSettings::id, id)) {
            return entry->visual;
        }
    }
    // Without a default entry the result is an empty reference, with no complaint.
    return PartOf(FindEntry(visualsSettings, &PickupsVisualSettings::id, DEFAULT_VISUAL),
                  &PickupsVisualSettings::visual);
}

EnumNames NamesOf(eRewardType)
{
    static constexpr EnumName names[]{{"NONE", -1},       {"RESOURCE", 0},   {"CARD", 1},  {"NO_ADS", 2},
                                      {"TIME_TRAVEL", 3}, {"EXTRA_GEMS", 4}, {"CHEST", 5}, {"WORKER", 6}};
    return names;
}

void RewardSettings::Describe(Fields& fields)
{
    fields("Reward", Reward)("RewardTemplate", RewardTemplate);
    fields("SummaryTemplate", SummaryTemplate)("OfferTemplate", OfferTemplate);
}

Ref<SceneObject> RewardsUISettings::GetRewardTemplate(eRewardType reward) const
{
    // Uses the quiet search: a reward without an entry gives an empty reference and no message.
    // The two getters below do the same for their own templates.
    return PartOf(FindEntry(rewards, &RewardSettings::Reward, reward), &RewardSettings::RewardTemplate);
}

Ref<SceneObject> RewardsUISettings::GetSummaryTemplate(eRewardType reward) const
{
    return PartOf(FindEntry(rewards, &RewardSettings::Reward, reward), &RewardSettings::SummaryTemplate);
}

Ref<SceneObject> RewardsUISettings::GetOfferTemplate(eRewardType reward) const
{
    return PartOf(FindEntry(rewards, &RewardSettings::Reward, reward), &RewardSettings::OfferTemplate);
}

const WorkerVisualSettings* WorkersSettings::Find(int level) const
{
    // Takes the number of entries as the highest level, which holds while the levels run from 1
    // without gaps; their order doesn't matter. With three entries, level 9 becomes 3 and level 0
    // becomes 1. The inner `max` is for an empty list: `clamp` must not get an upper bound below
    // the lower one. Level 1 is then searched for, not found and reported.
    const int shown = std::clamp(level, 1, std::max(static_cast<int>(visualsSettings.size()), 1));
    return NeedEntry(visualsSettings, &WorkerVisualSettings::level, shown,
                     "Could not find setting for worker visual with level: {}", shown);
}

Ref<SceneObject> WorkersSettings::GetVisual(int level) const
{
    return PartOf(Find(level), &WorkerVisualSettings::visual);
}

std::shared_ptr<Sprite> WorkersSettings::GetIcon(int level) const
{
    return PartOf(Find(level), &WorkerVisualSettings::icon);
}

std::shared_ptr<Sprite> WorkersSettings::GetPortrait(Assets& assets, int level) const
{
    // Entries hold just the name of a portrait, so this getter needs the assets to load it, while
    // `GetIcon` hands out a sprite that the entry already has.
    return assets.Load<Sprite>(PartOf(Find(level), &WorkerVisualSettings::portrait));
}

} // namespace Velmora
