/*
 * Reads the tables that chests depend on and hands a line of text to the report callback for each
 * mistake it finds. Run walks the chests one by one: first the name and look, then the list of
 * rewards, then the amounts in every building. Amounts wait for the list, because they are read
 * from columns that must be equally long. Complain puts the id of the chest under check in front
 * of its message, so it belongs inside that walk. The checks after it concern whole tables or
 * settings and call the callback themselves.
 */
#include "monetization/chests/ChestsCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "data/globals/GlobalsSystem.h"
#include "data/looks/VisualSettings.h"
#include "data/tables/OstGameStaticModel.h"
#include "data/tables/TablesCheck.h"
#include "engine/base/Container.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "kernel/enums/Enums.h"
#include "kernel/utils/Levels.h"
#include "monetization/chests/GachaChestSystem.h"
#include "monetization/rewards/RewardsMenuWidgets.h"

namespace Velmora::GachaChests {
namespace {

using Chest = GameData::GameGachaChestStaticModel;

// Below this building a chest may want epic cards that nobody can find yet; with 2 that excuses
// building 1 only.
constexpr int firstBuildingWithEpicCards = 2;

// Keeps references to its arguments, the callback included, so it must not outlive the call that
// made it.
class Checker {
public:
    Checker(Assets& assets, const Localization& texts, const std::function<void(const std::string&)>& report)
        : _assets(assets), _texts(texts), _report(report)
    {}

    void Run()
    {
        GameData::ReadTables(_assets, {"cards", "endLevel", "gachaChests", "globals", "timeTravels"},
                             _tables);
        // GetFragmentsOf takes its rounding limits from _globals, which is given the tables here:
        // after they are read and before any amounts are checked.
        Container container;
        container.Instance(_tables);
        container.Inject(_globals);
        for (const auto& [id, chest] : _tables.gachaChests) {
            _id = &id;
            CheckLook(*chest);
            if (CheckRewards(*chest)) {
                for (int building = 1; building <= CountBuildings(); ++building) {
                    CheckAmounts(*chest, building);
                }
            }
        }
        CheckWhereTheyStand();
        CheckTemplates();
    }

private:
    // The problem is formatted first and then inserted as a plain value, so braces in an id or a
    // picture's name are not taken for placeholders. Needs _id to be set.
    template <class... T>
    void Complain(fmt::format_string<T...> problem, const T&... values)
    {
        _report(fmt::format("tables/gachaChests.json: {}: {}", *_id,
                            fmt::vformat(problem, fmt::make_format_args(values...))));
    }

    // Every file counts as one building: with 12 of them, amounts are checked for buildings 1 to
    // 12.
    int CountBuildings() const { return static_cast<int>(_assets.FilePathsBelow("Levels").size()); }

    void CheckLook(const Chest& chest)
    {
        if (!_texts.Has(*_id, "SHOP") || !_texts.Has("UI_" + *_id)) {
            Complain("needs a name in the sheets SHOP (\"{}\") and UI (\"UI_{}\")", *_id, *_id);
        }
        if (!_assets.Load<Sprite>(chest.icon)) {
            Complain("there is no picture \"{}\"", chest.icon);
        }
        const SceneObject* menus = _assets.LoadTemplate("menus/all");
        // Without the menus there are no scenes to search, and the look is passed over without a
        // complaint.
        if (!menus) {
            return;
        }
        // Scenes that are switched off count too. The first one without the chest ends the search,
        // so a chest is reported once however many scenes lack it.
        for (const auto* scene :
             menus->GetAllBelow<Rewards::RewardsBackgroundParallaxState>(Include::Inactive)) {
            if (!scene->HasChest(*_id)) {
                Complain("has no look in menus/rewards/chestScene.jsonc");
                return;
            }
        }
    }

    /// False when its amounts can't be looked at.
    bool CheckRewards(const Chest& chest)
    {
        std::set<std::string> known;
        for (const std::string& reward : chest.rewards) {
            const bool isCard = _tables.cards.Has(reward);
            // RangesOf would add both amounts into one entry, so a reward named twice comes out as
            // a single larger one.
            if (!known.insert(reward).second) {
                Complain("holds {} twice", reward);
            }
            if (reward != "CARDS" && !isCard && !_tables.timeTravels.Has(reward) &&
                ToResource(reward) == eResource::NONE) {
                Complain("{} is no card, currency or leap through time{}", reward,
                         GameData::SuggestReward(reward, _tables));
            }
            // A card named here has its own amount, and "CARDS" draws from all unlocked cards, so
            // the same id could come out of one chest twice.
            if (isCard && std::ranges::count(chest.rewards, "CARDS") > 0) {
                Complain("chance could deal {} a second time", reward);
            }
        }
        const std::size_t size = chest.rewards.size();
        const bool isComplete = size == chest.min_factor.size() && size == chest.max_factor.size() &&
                                size == chest.min_constant.size() && size == chest.max_constant.size();
        // A chest with five empty lists is reported as well but still counts as complete, since
        // CheckAmounts then has nothing to index.
        if (size == 0 || !isComplete) {
            Complain("rewards, min_factor, max_factor, min_constant and max_constant are not equally long");
        }
        return isComplete;
    }

    // Repeats the sum of RangesOf for a given building instead of the player's present one. Both
    // must change together.
    void CheckAmounts(const Chest& chest, int building)
    {
        for (std::size_t i = 0; i < chest.rewards.size(); ++i) {
            const auto amount = [&](const auto& factors, const auto& constants) {
                return GetByLevel(factors[i], building) * static_cast<float>(building) +
                       GetByLevel(constants[i], building);
            };
            const float min = amount(chest.min_factor, chest.min_constant);
            const float max = amount(chest.max_factor, chest.max_constant);
            // A range that is wrong in itself is reported alone; gems and cards are looked at only
            // when the range holds.
            if (min < 1 || max < min) {
                Complain("{} of {} to {} in building {}", chest.rewards[i], min, max, building);
            } else if (ToResource(chest.rewards[i]) == eResource::GEMS &&
                       GetMost(min, max) > GameData::mostGems) {
                Complain("the server grants {} gems at once at most", GameData::mostGems);
            } else if (chest.rewards[i] == "CARDS") {
                // Rounded as DrawCards does it, halves to the even number: a range of 2.5 to 7.5
                // means totals from 2 to 8.
                CheckCards(chest, building, static_cast<int>(std::nearbyint(min)),
                           static_cast<int>(std::nearbyint(max)));
            }
        }
    }

    void CheckCards(const Chest& chest, int building, int leastFragments, int mostFragments)
    {
        for (int rarity = 0; rarity < static_cast<int>(chest.total_cards.size()); ++rarity) {
            const int wanted = chest.total_cards[static_cast<std::size_t>(rarity)];
            // The same two conditions as in GetAvailableCardsOfRarity, but asked of the card table
            // instead of the player's cards.
            const auto isThere = [&](const auto& card) {
                return static_cast<int>(card.second->rarity) == rarity &&
                       card.second->unlock_at_level <= building;
            };
            const auto available =
                static_cast<int>(std::count_if(_tables.cards.begin(), _tables.cards.end(), isThere));
            const bool mayLack =
                rarity == static_cast<int>(eCardRarity::EPIC) && building < firstBuildingWithEpicCards;
            if (wanted > 0 && available == 0 && !mayLack) {
                Complain("nobody of rarity {} can be found in building {}", rarity, building);
            }
            for (int total = leastFragments; total <= mostFragments; ++total) {
                const int dealt = GetFragmentsOf(chest, rarity, total, _globals);
                // One fragment less than there are cards is let pass. With 4 wanted and 3
                // available, 2 fragments are enough and 1 is reported. The first total that fails
                // ends the check for this building, later rarities included.
                if (dealt < std::min(wanted, available) - 1) {
                    Complain("{} fragments are too few for {} cards of rarity {}", total, wanted, rarity);
                    return;
                }
            }
        }
    }

    void CheckWhereTheyStand()
    {
        // GenerateChest falls back on the first chest with free_cycle 0: a second one would never
        // be given, and without any, some turns would bring no chest.
        const auto isAlwaysFree = [](const auto& chest) { return chest.second->free_cycle == 0; };
        if (std::count_if(_tables.gachaChests.begin(), _tables.gachaChests.end(), isAlwaysFree) != 1) {
            _report(
                "tables/gachaChests.json: one chest needs free_cycle 0: it is given when no other is due");
        }
        for (const auto& [id, level] : _tables.endLevel) {
            const Chest* chest = _tables.gachaChests.Find(level->chest_reward);
            if (chest && std::ranges::count(chest->rewards, "MONEY") > 0) {
                _report(
                    fmt::format("tables/endLevel.json: {}: the money of {} would be gone at once: a new "
                                "building starts with new money",
                                id, level->chest_reward));
            }
        }
    }

    /// What has none would be passed over when a chest is opened.
    void CheckTemplates()
    {
        const auto settings = RewardsUISettings::GetSettings(_assets);
        // The argument only picks the enum whose names are wanted. NONE is among the values and is
        // skipped below, as it needs no templates.
        for (const EnumName& kind : NamesOf(eRewardType::NONE)) {
            const auto type = static_cast<eRewardType>(kind.value);
            // Without settings every kind ends up with no summary, so each of them is reported.
            const Ref<SceneObject> summary = settings ? settings->GetSummaryTemplate(type) : nullptr;
            if (type != eRewardType::NONE && (!Rewards::FindRewardTemplate(_assets, type) || !summary ||
                                              !summary->Get<Rewards::RewardWidget>())) {
                _report(
                    fmt::format("Settings/RewardsUISettings: {} needs a RewardTemplate and a "
                                "SummaryTemplate, each with a widget for rewards",
                                kind.name));
            }
        }
    }

    Assets& _assets;
    const Localization& _texts;
    const std::function<void(const std::string&)>& _report;
    GameData::OstGameStaticModel _tables;
    Globals::GlobalsSystem _globals;
    // The id of the chest that Run is at. Null until the walk begins, and Complain does not test
    // it.
    const std::string* _id = nullptr;
};

} // namespace

void CheckChests(Assets& assets, const Localization& texts,
                 const std::function<void(const std::string& problem)>& report)
{
    Checker(assets, texts, report).Run();
}

} // namespace Velmora::GachaChests
