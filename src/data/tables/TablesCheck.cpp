/*
 * Reads the game's JSON tables into one model and reports what would not hold in play: references
 * that lead nowhere, lists that don't fit together, and pictures, texts, settings or level files
 * that don't match. A Checker first fills its model from the files below "tables", then runs one
 * check after another over it; the checks share that model and only read it. A problem goes to the
 * caller's function as text that names the place, and the run goes on. ReadTables fills a model in
 * the same way but keeps silent about faults. SuggestReward proposes a word for an unknown reward
 * and also serves the check of the spinning wheels.
 */
#include "data/tables/TablesCheck.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <map>
#include <set>

#include "data/looks/VisualSettings.h"
#include "data/tables/LevelRows.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/InvariantText.h"
#include "engine/base/NearestWord.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "kernel/enums/Enums.h"
#include "kernel/enums/GridElement.h"

namespace Velmora::GameData {
namespace {

/// Read without a default, so that the game would go on with 0.
constexpr const char* neededGlobals[] = {"TUTORIAL_WORKER_DAMAGE",
                                         "CRANE_ENABLE_LEVEL",
                                         "GENERATOR_UNLOCK_CHEST_REWARD",
                                         "SPINNING_WHEEL_UNLOCK_LEVEL",
                                         "BONUS_X2_UNLOCK_LEVEL",
                                         "MYSTERY_BOX_UNLOCK_LEVEL",
                                         "MYSTERY_BOX_UNLOCK_GENERATOR",
                                         "WHEELBARROW_UNLOCK_LEVEL",
                                         "WHEELBARROW_UNLOCK_OBSTACLE",
                                         "GACHA_CHEST_ROUND_PROBABILITY",
                                         "GACHA_CHEST_ROUND_TRESHOLD",
                                         "FREE_CHEST_MAX_STACK",
                                         "FREE_CHEST_COOLDOWN"};

/// What the tables must know of a level file.
struct LevelCells {
    struct Property {
        // Generators() unpacks a Property by the order of its members, so key must stay declared
        // before value.
        std::string key, value;
        void Describe(Fields& fields) { fields("key", key)("value", value); }
    };
    // Describes no more of a cell than the checks use: which element stands there, whether this is
    // its root cell, and the free properties that name an apartment.
    struct Cell {
        std::string gridElementId;
        bool isRoot = false;
        std::vector<Property> customProperties;
        void Describe(Fields& fields)
        {
            fields("gridElementId", gridElementId)("isRoot", isRoot)("customProperties", customProperties);
        }
    };
    std::vector<Cell> cells;
    void Describe(Fields& fields) { fields("cells", cells); }

    // Collects the values in the order of the cells and keeps duplicates: an apartment that stands
    // twice in a level is checked, and if need be reported, twice.
    std::vector<std::string> Generators() const
    {
        std::vector<std::string> ids;
        for (const Cell& cell : cells) {
            for (const auto& [key, value] : cell.customProperties) {
                if (key == "generatorStaticId") {
                    ids.push_back(value);
                }
            }
        }
        return ids;
    }
};

// The views point into the keys of the table, so the result must not outlive the table or a change
// to it.
template <class T>
std::vector<std::string_view> IdsOf(const Table<T>& table)
{
    std::vector<std::string_view> ids;
    for (const auto& [id, record] : table) {
        ids.push_back(id);
    }
    return ids;
}

/// Nothing is called "NONE".
std::vector<std::string_view> WordsOf(EnumNames names)
{
    // A word that ToResource doesn't know comes back as NONE, which CheckReward refuses. Offering
    // "NONE" would thus propose a word that fails again.
    std::vector<std::string_view> words;
    for (const EnumName& member : names) {
        if (std::string_view(member.name) != "NONE") {
            words.push_back(member.name);
        }
    }
    return words;
}

/// The nearest of the words, or all of them when they are few.
std::string Offer(const std::string& wanted, const std::vector<std::string_view>& words)
{
    constexpr std::size_t few = 20;
    const std::string nearest = Suggestion(wanted, words);
    // The text begins with a space because callers put it right behind the closing quote. With no
    // near word among 3 it gives " (there are a, b, c)"; among 21 it gives nothing, as the list
    // would bury the message. No words at all give nothing, either.
    return !nearest.empty() || words.size() > few || words.empty()
               ? nearest
               : fmt::format(" (there are {})", fmt::join(words, ", "));
}

// A check complains and goes on, so that one run shows as much as it can. A later check therefore
// can't count on an earlier one having passed: it has to test for null records, empty lists and
// unequal lengths itself before it uses them.
class Checker {
public:
    Checker(Assets& assets, const Localization& texts,
            const std::function<void(const std::string& problem)>& report)
        : _assets(assets), _texts(texts), _report(report)
    {}

    void Run()
    {
        // The tables refer to each other, so all files must be read before the first check;
        // otherwise a card could be missing just because its file comes later. The order of the
        // checks themselves decides only the order of the reports.
        for (const std::string& file : _assets.FilePathsBelow("tables")) {
            Read(file);
        }
        CheckCurrencies();
        CheckServerRules();
        CheckGenerators();
        CheckBuildings();
        CheckLevels();
        CheckRubble();
        CheckCards();
        CheckConversors();
        CheckMysteryBoxes();
        CheckSpinningWheels();
        CheckGlobals();
    }

private:
    // The format string is checked against the values at compile time, then filled in at run time.
    // A call for table "cards" and record "A" gives "tables/cards.json: A: " and the problem.
    template <class... T>
    void Complain(const char* table, const std::string& id, fmt::format_string<T...> problem, T&&... values)
    {
        _report(fmt::format("tables/{}.json: {}: {}", table, id,
                            fmt::vformat(problem, fmt::make_format_args(values...))));
    }

    void Read(const std::string& file)
    {
        // The 7 is the length of "tables/". For "tables/cards.json" the last dot is at 12, so 12 -
        // 7 = 5 characters are taken: "cards".
        const std::string_view table = std::string_view(file).substr(7, file.rfind('.') - 7);
        const auto report = [&](const std::string& problem) {
            _report(fmt::format("{}: {}", file, problem));
        };
        try {
            // The file holds just the content of one table. Wrapped as {"cards":...}, it is read
            // as a model with that single field, so the name of the file decides which table is
            // filled. An empty file leaves no value behind the colon, whereas ReadTables puts an
            // empty object there.
            ReadJson(fmt::format("{{\"{}\":{}}}", table, _assets.ReadText(file)), _tables, report);
        } catch (const std::exception& exception) {
            // Caught for each file, so that one that can't be read doesn't keep the others from
            // being checked. Checks that refer to its records may then complain as well.
            report(exception.what());
        }
    }

    // An empty reference counts as "none" and passes. Where one is required, the caller must test
    // that as well, as CheckMysteryBoxes does for the consolation.
    template <class T>
    void Lead(const char* from, const std::string& id, const std::string& wanted, const Table<T>& table,
              const char* kind)
    {
        if (!wanted.empty() && !table.Has(wanted)) {
            Complain(from, id, "{}", ThereIsNo(wanted, table, kind));
        }
    }

    // Just the sentence, without a place in front, so that it also serves for problems in level
    // files and elements, which don't go through Complain.
    template <class T>
    static std::string ThereIsNo(const std::string& wanted, const Table<T>& table, const char* kind)
    {
        return fmt::format("there is no {} \"{}\"{}", kind, wanted, Offer(wanted, IdsOf(table)));
    }

    void CheckIcon(const char* table, const std::string& id, const std::string& icon)
    {
        // No icon is allowed; one that is named must load as a Sprite, so a path to something else
        // is reported, too.
        if (!icon.empty() && !_assets.Load<Sprite>(icon)) {
            Complain(table, id, "there is no picture \"{}\"{}", icon, _assets.SuggestionFor(icon));
        }
    }

    template <class First, class... Lists>
    void CheckSideBySide(const char* table, const std::string& id, const char* names, const First& first,
                         const Lists&... lists)
    {
        // Compares each further list with the first, which is enough to find any difference:
        // lengths 3, 3 and 2 give one complaint. Lists that are all empty pass, so a list that
        // must have entries needs a check of its own.
        if (((lists.size() != first.size()) || ...)) {
            Complain(table, id, "{} are not equally long", names);
        }
    }

    void CheckSize(const char* table, const std::string& id, const char* name, std::size_t size, int wanted)
    {
        // An empty list is refused even if 0 entries are wanted, which is why the message asks for
        // at least 1. A record with max_level 0 and no entries is thus reported as having 0
        // instead of 1.
        if (size == 0 || static_cast<int>(size) != wanted) {
            Complain(table, id, "{} has {} entries instead of {}", name, size, std::max(wanted, 1));
        }
    }

    /// The rules take the first row whose level is high enough.
    template <class T>
    void CheckRising(const char* name, const Table<T>& table)
    {
        // Starting from 0 demands a first level of at least 1. Equal levels are refused as well,
        // since the second of two such rows would never be the first that is high enough: 1, 5, 5
        // gives "level 5 comes after 5".
        int last = 0;
        for (const auto& [id, record] : table) {
            if (record->level <= last) {
                Complain(name, id, "level {} comes after {}", record->level, last);
            }
            // Moves on even after a complaint, so each row is compared with its direct neighbour:
            // 10, 3, 5 complains about 3 but not about 5.
            last = record->level;
        }
    }

    void CheckCurrencies()
    {
        const auto looks = CurrencyUISettings::GetSettings(_assets);
        const auto piles = PickupsSettings::GetSettings(_assets);
        // If one of the settings can't be had at all, each currency complains about it rather than
        // the check failing.
        for (const auto& [id, resource] : _tables.resources) {
            CheckIcon("resources", id, resource->icon);
            if (!IsResource(id)) {
                Complain("resources", id, "is no currency of the game");
                // Texts, looks and piles are of no use to a currency that the game doesn't know,
                // so one complaint is enough.
                continue;
            }
            // The tables write the id in small letters, the texts and the ids of the piles in
            // capitals: "gems" needs the text UI_GEMS and a pile called GEMS.
            const std::string name = ToUpper(id);
            if (!_texts.Has("UI_" + name)) {
                Complain("resources", id, "there is no text UI/UI_{}", name);
            }
            if (!looks || !looks->GetUISettings(id)) {
                Complain("resources", id, "Settings/CurrencyUISettings has no {}", name);
            }
            if (!piles || std::ranges::count(piles->visualsSettings, name, &PickupsVisualSettings::id) == 0) {
                Complain("resources", id, "Settings/PickupsSettings has no pile of {}", name);
            }
        }
    }

    /// The server keeps only premium currencies, so it can neither give nor take others.
    void CheckKept(const char* table, const std::string& id, const std::string& currency)
    {
        // A currency that isn't in the table at all gets the same complaint as one that isn't
        // premium, so callers need no Lead before this.
        const ResourceStaticModel* resource = _tables.resources.Find(currency);
        if (!resource || !resource->premium) {
            Complain(table, id, "the server keeps no \"{}\"", currency);
        }
    }

    void CheckServerRules()
    {
        for (const auto& [id, config] : _tables.config) {
            CheckSideBySide("config", id, "gift_resources and gift_values", config->gift_resources,
                            config->gift_values);
            for (const std::string& gift : config->gift_resources) {
                CheckKept("config", id, gift);
            }
            // The values are kept as strings, so a wrong one isn't noticed when the table is read.
            // One complaint covers the whole list, however many of them are wrong.
            if (!std::ranges::all_of(config->gift_values, [](const std::string& value) {
                    return ParseWhole(value).has_value();
                })) {
                Complain("config", id, "gift_values are whole numbers as text");
            }
            // Without a resource there is nothing for the server to take, so an empty one is left
            // alone.
            if (!config->clan_creation_resource.empty()) {
                CheckKept("config", id, config->clan_creation_resource);
            }
        }
        for (const auto& [id, group] : _tables.questGroups) {
            for (const std::string& quest : group->quests) {
                Lead("questGroups", id, quest, _tables.quests, "quest");
            }
        }
        for (const auto& [id, quest] : _tables.quests) {
            CheckQuest(id, *quest);
        }
        for (const auto& [id, reward] : _tables.seasonRewards) {
            CheckSideBySide("seasonRewards", id, "resources and amounts", reward->resources, reward->amounts);
            CheckSideBySide("seasonRewards", id, "items and item_amounts", reward->items,
                            reward->item_amounts);
            for (const std::string& resource : reward->resources) {
                CheckKept("seasonRewards", id, resource);
            }
        }
    }

    void CheckQuest(const std::string& id, const QuestStaticModel& quest)
    {
        // The goals that the server can work out. The list matters just for quests with
        // resolved_at_server; others may use further goals. Whoever adds a goal that the server
        // judges must add it here, or its quests are reported.
        constexpr std::string_view judged[]{"CHECK_STATISTIC", "CHECK_PROGRESS_AMOUNT",
                                            "CHECK_RESOURCE_COLLECTION_AMOUNT", "CHECK_RESOURCE_AMOUNT"};
        CheckSideBySide("quests", id, "reward_resource and reward_amount", quest.reward_resource,
                        quest.reward_amount);
        CheckSideBySide("quests", id, "goal_check, goal_context, goal_parameter and goal_value",
                        quest.goal_check, quest.goal_context, quest.goal_parameter, quest.goal_value);
        for (const std::string& reward : quest.reward_resource) {
            CheckKept("quests", id, reward);
        }
        for (const std::string& goal : quest.goal_check) {
            if (quest.resolved_at_server && std::ranges::find(judged, goal) == std::end(judged)) {
                Complain("quests", id, "the server can't judge {}", goal);
            }
        }
        // Holds for each quest, whether or not it is resolved at the server.
        if (!quest.reward_gacha.empty() || !quest.reward_chest.empty()) {
            Complain("quests", id, "the server gives no prize draws and no chests for quests");
        }
    }

    void CheckGenerators()
    {
        // Three conditions in one: the shed must exist, be automated and have an initial_level of
        // at least 1. The null test has to come first, as the other two read the record.
        const GameGeneratorStaticModel* shed = _tables.generators.Find("WORKERS_SHED");
        if (!shed || !shed->automated || shed->initial_level < 1) {
            Complain("generators", "WORKERS_SHED",
                     "must work by itself from the start, or obstacles pay nothing");
        }
        const auto looks = GeneratorsSettings::GetSettings(_assets);
        std::map<std::string, std::string> homes; // by card
        for (const auto& [id, generator] : _tables.generators) {
            if (!looks || !looks->GetVisual(generator->visual_type)) {
                Complain("generators", id, "Settings/GeneratorsSettings has no \"{}\"",
                         generator->visual_type);
            }
            // The title is put together for each kind of generator but demanded for apartments
            // alone. An apartment with the tag "A" needs the text UI_APARTMENT_A.
            if (const std::string title = "UI_APARTMENT_" + generator->tag;
                generator->type == eGeneratorType::APARTMENT && !_texts.Has(title)) {
                Complain("generators", id, "there is no text UI/{}", title);
            }
            Lead("generators", id, generator->resource, _tables.resources, "currency");
            for (const std::string& card : generator->cards) {
                Lead("generators", id, card, _tables.cards, "card");
                // emplace leaves an existing entry as it is, so the first generator keeps the card
                // and each later one is told where it lives. A card that stands twice in the same
                // list is found in this way, too.
                if (const auto [home, isFirst] = homes.emplace(card, id); !isFirst) {
                    Complain("generators", id, "{} lives in {} already", card, home->second);
                }
            }
            CheckSideBySide("generators", id, "multiplier_steps, multiplier_per_step and blueprints_reward",
                            generator->multiplier_steps, generator->multiplier_per_step,
                            generator->blueprints_reward);
        }
        for (const auto& [id, level] : _tables.generatorsLevels) {
            Lead("generatorsLevels", id, level->card_id, _tables.cards, "card");
            CheckAutomation(id, *level);
        }
        // The row of the shed has no number of a building in its id, unlike those of the
        // apartments, which CheckBuilding asks for one by one. It is therefore demanded once,
        // here.
        CheckGeneratorLevel("WORKERS_SHED", "every building has one");
    }

    void CheckAutomation(const std::string& id, const GameGeneratorLevelsStaticModel& level)
    {
        // Without a card there is nothing to compare. An unknown card_id was reported by Lead just
        // before, and an empty one is allowed.
        const GameCardStaticModel* card = _tables.cards.Find(level.card_id);
        if (!card) {
            return;
        }
        // Levels count from 1: for a card with max_level 10, the levels 1 to 10 are accepted, 0
        // and 11 are not.
        if (level.automation_level < 1 || level.automation_level > card->max_level) {
            Complain("generatorsLevels", id, "automation_level {} is no level of {}", level.automation_level,
                     level.card_id);
        }
        // Takes the generator out of the id of the row. In "LVL_12_A" the search starts at 4,
        // behind "LVL_", and finds the underscore at 6; what follows from 7 on is "A". An id
        // without that prefix, such as "WORKERS_SHED", is the generator itself.
        const std::string kind = id.starts_with("LVL_") ? id.substr(id.find('_', 4) + 1) : id;
        const GameGeneratorStaticModel* generator = _tables.generators.Find(kind);
        // A row for an unknown generator passes in silence here; what is compared is whether the
        // card that automates a generator is also one of its own.
        if (generator && std::ranges::count(generator->cards, level.card_id) == 0) {
            Complain("generatorsLevels", id, "{} is none of the cards of {}", level.card_id, kind);
        }
    }

    void CheckGeneratorLevel(const std::string& id, std::string_view reason)
    {
        if (!_tables.generatorsLevels.Has(id)) {
            Complain("generatorsLevels", id, "is missing: {}", reason);
        }
    }

    void CheckBuildings()
    {
        // Collected once for all buildings, since the elements are the same for each of them.
        std::set<std::string> barriers;
        for (const auto& element : _assets.LoadAll<ObstacleGridElement>("elements")) {
            if (element->RewardType == eObstacleReward::CHECKPOINT) {
                barriers.insert(ToUpper(element->id)); // levels name it in any case
            }
        }
        for (const std::string& file : _assets.FilePathsBelow("Levels")) {
            CheckBuilding(file, barriers);
        }
    }

    void CheckBuilding(const std::string& levelFile, const std::set<std::string>& barriers)
    {
        // The number of the building is the first run of digits in the path: "Levels/12.json"
        // gives 12, as atoi stops at the dot. A file without a digit is no building and is
        // skipped. Digits in the name of a folder would be taken first.
        const std::size_t digits = levelFile.find_first_of("0123456789");
        if (digits == levelFile.npos) {
            return;
        }
        const int level = std::atoi(levelFile.c_str() + digits);
        LevelCells building;
        try {
            ReadJson(_assets.ReadText(levelFile), building);
        } catch (const JsonError&) {
            return; // the check of the levels tells why
        }
        for (const std::string& id : building.Generators()) {
            // A known generator needs a row for just this building: apartment "A" in building 12
            // asks for "LVL_12_A" in generatorsLevels. An unknown one is reported against the
            // level file, because that is where the name stands, and no row is asked for.
            if (_tables.generators.Has(id)) {
                CheckGeneratorLevel(fmt::format("LVL_{}_{}", level, id), levelFile + " has this apartment");
            } else {
                _report(levelFile + ": " + ThereIsNo(id, _tables.generators, "generator"));
            }
        }
        // Only root cells count, so that an element whose id stands in several cells is one
        // barrier and not many. Both sides of the comparison are in capitals.
        CheckFreeWorkers(level, std::ranges::count_if(building.cells, [&](const LevelCells::Cell& cell) {
                             return cell.isRoot && barriers.contains(ToUpper(cell.gridElementId));
                         }));
    }

    /// Who has opened every barrier and completed every card must still have time for more than new workers.
    void CheckFreeWorkers(int building, std::ptrdiff_t barriers)
    {
        constexpr int leastSeconds = 10;
        // A building that no row of workers reaches has no spawn time that could be used up.
        const GameWorkersStaticModel* workers = RowReaching(_tables.workers, building);
        if (!workers) {
            return;
        }
        // Each barrier of the building gives the same bonus, the cards give theirs once. With 60
        // seconds, 3 barriers of 5 and cards worth 20 together, 35 are taken off and 25 are left,
        // which passes; with cards worth 38, only 7 are left, which is reported.
        const float takenOff =
            static_cast<float>(barriers) * BonusOfBarrier(eBonus::WORKER_SPAWN_TIME, building) +
            BonusOfCards(eBonus::WORKER_SPAWN_TIME, building);
        // Rounds to whole seconds before subtracting. In the usual rounding mode a half goes to
        // the even neighbour, so 34.5 takes off 34.
        const int left = workers->worker_spawn_time - static_cast<int>(std::nearbyint(takenOff));
        if (left < leastSeconds) {
            Complain("workers", workers->id,
                     "barriers and cards leave {} seconds of worker_spawn_time in building {}, {} are needed",
                     left, building, leastSeconds);
        }
    }

    // The bonus of a single barrier; the caller multiplies it by their number. No row for the
    // building means 0.
    float BonusOfBarrier(eBonus bonus, int building) const
    {
        float total = 0;
        if (const auto* barrier = RowSince(_tables.checkpoints, building)) {
            // CheckLevels reports lists of unequal length, but it runs later and stops nothing.
            // The shorter one therefore sets the limit, or the loop would read past its end.
            const std::size_t count = std::min(barrier->bonuses.size(), barrier->bonuses_values.size());
            for (std::size_t i = 0; i < count; ++i) {
                total += barrier->bonuses[i] == bonus ? barrier->bonuses_values[i] : 0;
            }
        }
        return total;
    }

    /// Of all that can be found up to this building, at their best.
    float BonusOfCards(eBonus bonus, int building) const
    {
        float total = 0;
        for (const auto& [id, card] : _tables.cards) {
            // The test for empty must stay in front: std::ranges::max needs at least one element.
            // It takes the largest value and not the last, so a card with 1, 4, 2 counts as 4.
            if (card->bonus_id == bonus && card->unlock_at_level <= building && !card->bonuses.empty()) {
                total += std::ranges::max(card->bonuses);
            }
        }
        return total;
    }

    /// Whoever has no look of his own would wear that of the best one there is.
    void CheckLooks(const std::string& id, const GameWorkersStaticModel& workers)
    {
        const auto settings = WorkersSettings::GetSettings(_assets);
        // Without settings the count is 0, so any positive max_level complains about level 1. With
        // 3 looks and a max_level of 5 the message names level 4, the first that is missing.
        const std::size_t count = settings ? settings->visualsSettings.size() : 0;
        if (count < static_cast<std::size_t>(std::max(workers.max_level, 0))) {
            Complain("workers", id, "Settings/WorkersSettings has no worker of level {}", count + 1);
        } else if (workers.max_level > 0) {
            // Reached only if there are at least max_level looks and max_level is positive, so
            // settings can't be null and the index is in range. Level 1 has index 0. Just the
            // portrait of the best worker is looked up.
            const WorkerVisualSettings& best =
                settings->visualsSettings[static_cast<std::size_t>(workers.max_level - 1)];
            CheckIcon("workers", id, best.portrait);
        }
    }

    void CheckLevels()
    {
        // These three tables are searched by level, so their order is part of their content and
        // not a matter of taste.
        CheckRising("workers", _tables.workers);
        CheckRising("checkpoints", _tables.checkpoints);
        CheckRising("endLevel", _tables.endLevel);
        for (const auto& [id, workers] : _tables.workers) {
            CheckSize("workers", id, "dps_by_level", workers->dps_by_level.size(), workers->max_level);
            CheckLooks(id, *workers);
        }
        // One entry more than max_level, because level 0 has its own: a max_level of 4 needs 5
        // entries.
        for (const auto& [id, wheelbarrow] : _tables.wheelbarrows) {
            // Those of level 0 strike, too.
            CheckSize("wheelbarrows", id, "dps_by_level", wheelbarrow->dps_by_level.size(),
                      wheelbarrow->max_level + 1);
        }
        for (const auto& [id, obstacle] : _tables.obstacles) {
            if (obstacle->health_by_level.empty()) {
                Complain("obstacles", id, "health_by_level is empty");
            }
        }
        // The record may be absent altogether; if it is there, it needs at least one multiplier.
        if (const auto* money = _tables.obstaclesRewards.Find("MONEY");
            money && money->level_multiplier.empty()) {
            Complain("obstaclesRewards", "MONEY", "level_multiplier is empty");
        }
        for (const auto& [id, checkpoint] : _tables.checkpoints) {
            Lead("checkpoints", id, checkpoint->chest_reward, _tables.gachaChests, "chest");
            CheckSideBySide("checkpoints", id, "bonuses and bonuses_values", checkpoint->bonuses,
                            checkpoint->bonuses_values);
        }
        for (const auto& [id, end] : _tables.endLevel) {
            Lead("endLevel", id, end->chest_reward, _tables.gachaChests, "chest");
        }
    }

    void CheckRubble()
    {
        // In this table the id of the record is itself the name of the currency or chest, while an
        // element names it in RewardId. Both go through CheckReward, with a different place in the
        // message.
        for (const auto& [id, reward] : _tables.obstaclesRewards) {
            CheckReward(fmt::format("tables/obstaclesRewards.json: {}", id), reward->type, id);
        }
        for (const auto& element : _assets.LoadAll<ObstacleGridElement>("elements")) {
            const std::string place = fmt::format("elements/{}.jsonc: RewardId", element->name);
            CheckReward(place, element->RewardType, element->RewardId);
            // The RewardId of an apartment must name a record in obstacles, whatever its
            // RewardType says.
            if (element->ObstacleType == eObstacleType::APARTMENT &&
                !_tables.obstacles.Has(element->RewardId)) {
                _report(place + ": " + ThereIsNo(element->RewardId, _tables.obstacles, "obstacle"));
            }
        }
    }

    // Looks at resources and chests; for the other types the id isn't checked. Currencies come
    // from the enum and not from the table, so the offered words do, too.
    void CheckReward(const std::string& place, eObstacleReward type, const std::string& id)
    {
        if (type == eObstacleReward::RESOURCES && ToResource(id) == eResource::NONE) {
            _report(fmt::format("{}: there is no currency \"{}\"{}", place, id,
                                Offer(id, WordsOf(NamesOf(eResource{})))));
        } else if (type == eObstacleReward::CHEST && !_tables.gachaChests.Has(id)) {
            _report(place + ": " + ThereIsNo(id, _tables.gachaChests, "chest"));
        }
    }

    void CheckCards()
    {
        for (const auto& [id, card] : _tables.cards) {
            CheckIcon("cards", id, card->icon);
            // Demands one bonus per level. Together with the next check this also fixes the length
            // of the lists of fragments and blueprints, which are only compared with the bonuses.
            CheckSize("cards", id, "bonuses", card->bonuses.size(), card->max_level);
            CheckSideBySide("cards", id, "bonuses, level_up_fragments and level_up_blueprints", card->bonuses,
                            card->level_up_fragments, card->level_up_blueprints);
            if (std::ranges::any_of(card->level_up_fragments, [](int fragments) { return fragments < 1; })) {
                Complain("cards", id, "a level without fragments can never be reached");
            }
            CheckCapitals(id, card->card_type);
            CheckLooks(id, *card);
            CheckTexts(id, *card);
        }
        CheckSpeedOfRent();
        for (const auto& [id, chest] : _tables.gachaChests) {
            CheckIcon("gachaChests", id, chest->icon);
            CheckSideBySide("gachaChests", id,
                            "rewards, min_factor, max_factor, min_constant and max_constant", chest->rewards,
                            chest->min_factor, chest->max_factor, chest->min_constant, chest->max_constant);
        }
        for (const auto& [id, travel] : _tables.timeTravels) {
            CheckIcon("timeTravels", id, travel->icon);
            if (travel->time_amount < 1) {
                Complain("timeTravels", id, "time_amount must be at least 1");
            }
            // The key comes first, then the sheet; the message shows them the other way round.
            if (!_texts.Has(id, "SHOP")) {
                Complain("timeTravels", id, "there is no text SHOP/{}", id);
            }
        }
    }

    /// It is taken off the time: the last percents make rent hundreds of times as fast, and money worthless.
    void CheckSpeedOfRent()
    {
        constexpr int mostPercent = 75;
        // The highest int as the building lets each card through, whenever it is unlocked, so this
        // is the sum for a player who has completed them all.
        const float takenOff = BonusOfCards(eBonus::GENERATOR_SPEED, std::numeric_limits<int>::max());
        // The bonus is a fraction of the time. Rounding rather than cutting off keeps a sum of
        // 0.7499999 at 75, which still passes, while 0.8 gives 80 and is reported.
        const int percent = static_cast<int>(std::nearbyint(takenOff * 100));
        if (percent > mostPercent) {
            Complain("cards", "GENERATOR_SPEED", "all cards together take {} % of the time off, {} % at most",
                     percent, mostPercent);
        }
    }

    void CheckCapitals(const std::string& cardId, const std::string& word)
    {
        // Looks for the letters a to z alone; digits and underscores pass. The word becomes part
        // of the text key CARD_TYPE_ in CheckTexts.
        if (std::ranges::any_of(word, [](char letter) { return letter >= 'a' && letter <= 'z'; })) {
            Complain("cards", cardId, "\"{}\" must be written in capitals", word);
        }
    }

    void CheckLooks(const std::string& id, const GameCardStaticModel& card)
    {
        const auto settings = CardsSettings::GetSettings(_assets);
        if (!settings || !settings->GetCardSettings(card.rarity)) {
            Complain("cards", id, "Settings/CardsSettings has no rarity {}", EnumText(card.rarity));
        }
        if (!settings || !settings->GetCardBonusSettings(card.bonus_id)) {
            Complain("cards", id, "Settings/CardsSettings has no bonus {}", EnumText(card.bonus_id));
        }
    }

    void CheckTexts(const std::string& id, const GameCardStaticModel& card)
    {
        // Pairs of sheet and key. The first one spells out its type, from which that of the list
        // is deduced; the others can then stay in plain braces. A new text that cards need is one
        // more line here.
        for (const auto& [sheet, key] : {std::pair<std::string, std::string>("CARDS", id),
                                         {"CARDS", id + "_DESC"},
                                         {"CARDS", "CARD_TYPE_" + card.card_type},
                                         {"BONUSES", EnumText(card.bonus_id) + "_TITLE"},
                                         {"UI", "UI_TAG_" + card.tag},
                                         {"UI", "UI_RARITY_" + EnumText(card.rarity)}}) {
            if (!_texts.Has(key, sheet)) {
                Complain("cards", id, "there is no text {}/{}", sheet, key);
            }
        }
    }

    void CheckConversors()
    {
        // Looks for a neighbour that is not greater than the one before, so equal values count as
        // not rising: 10, 20, 20 fails. Lists with one entry or none rise.
        const auto rises = [](const std::vector<int>& list) {
            return std::ranges::adjacent_find(list, std::greater_equal()) == list.end();
        };
        std::vector<std::string> sold;
        for (const auto& [id, conversor] : _tables.conversors) {
            const std::vector<int>& amounts = conversor->earn_amount_intervals;
            const std::vector<int>& prices = conversor->sink_resource_per_amount_intervals;
            Lead("conversors", id, conversor->sink_resource_id, _tables.resources, "currency");
            CheckSideBySide("conversors", id, "earn_amount_intervals and sink_resource_per_amount_intervals",
                            amounts, prices);
            // The tests for empty come first, as front() must not be called on an empty list.
            // Since prices must also rise, a first price of at least 1 keeps the later ones above
            // it.
            if (amounts.empty() || prices.empty() || prices.front() < 1) {
                Complain("conversors", id, "gives something for nothing");
            }
            if (!rises(amounts) || !rises(prices)) {
                Complain("conversors", id, "amounts and prices must rise");
            }
            // Just conversors that are paid in gems count as a price for what they give; the list
            // is compared below with what needs such a price.
            if (conversor->sink_resource_id == "gems") {
                sold.push_back(conversor->earn_resource_id);
            }
        }
        // Blueprints, and for each rarity that a card has the currency of the same name. The set
        // asks once for each, however many cards share a rarity.
        std::set<std::string> needed{"blueprints"};
        for (const auto& [id, card] : _tables.cards) {
            needed.insert(EnumText(card->rarity));
        }
        for (const std::string& resource : needed) {
            if (std::ranges::count(sold, resource) == 0) {
                _report(fmt::format("tables/conversors.json: without a price in gems, {} cost nothing{}",
                                    resource, Suggestion(resource, {sold.begin(), sold.end()})));
            }
        }
    }

    void CheckMysteryBoxes()
    {
        for (const auto& [id, box] : _tables.mysteryBoxes) {
            if (box->probability.empty()) {
                Complain("mysteryBoxes", id, "probability is empty");
            }
            const std::string title = "UI_MYSTERY_BOX_TITLE_" + EnumText(box->reward);
            // NONE is tested before the text, or an empty box would also be reported for lacking a
            // title.
            if (box->reward == eMysteryBoxReward::NONE) {
                Complain("mysteryBoxes", id, "holds nothing");
            } else if (!_texts.Has(title, "UI")) {
                Complain("mysteryBoxes", id, "there is no text UI/{}", title);
            }
        }
        // Without boxes no group is needed; with them there must be exactly one, so both none and
        // two are reported.
        if (_tables.mysteryBoxes.Size() > 0 && _tables.mysteryBoxGroups.Size() != 1) {
            Complain("mysteryBoxGroups", "rows", "there must be one, not {}",
                     _tables.mysteryBoxGroups.Size());
        }
        for (const auto& [id, group] : _tables.mysteryBoxGroups) {
            Lead("mysteryBoxGroups", id, group->consolation_reward, _tables.mysteryBoxes, "mystery box");
            const auto* consolation = _tables.mysteryBoxes.Find(group->consolation_reward);
            // Stricter than Lead, which lets an empty reference pass: if the group hands out boxes
            // at all, the consolation must exist and must not require a video.
            if (group->max_boxes > 0 && (!consolation || consolation->require_video)) {
                Complain("mysteryBoxGroups", id, "consolation_reward must be a box that needs no video");
            }
        }
    }

    // Accepts WORKER in any case. A word that is no eReward becomes NONE and so counts as no
    // worker.
    static bool IsWorker(const GameSpinningWheelRewardStaticModel& field)
    {
        return ParseEnum(field.reward, LetterCase::Ignore, eReward::NONE) == eReward::WORKER;
    }

    void CheckSpinningWheels()
    {
        constexpr std::size_t fields = 8; // as many as the wheel has that is drawn
        if (!_tables.spinningWheelTables.Has("DEFAULT")) {
            Complain("spinningWheelTables", "DEFAULT", "is missing: it is the wheel that players get");
        }
        for (const auto& [id, wheel] : _tables.spinningWheelTables) {
            if (wheel->rewards.size() != fields) {
                Complain("spinningWheelTables", id, "has {} rewards instead of {}", wheel->rewards.size(),
                         fields);
            }
            // Becomes true with the first reward that exists and is no worker. Unknown rewards
            // don't count, so a wheel of workers and misspelt names gets this complaint besides
            // those of Lead.
            bool hasThings = false;
            for (const std::string& reward : wheel->rewards) {
                Lead("spinningWheelTables", id, reward, _tables.spinningWheelRewards, "reward");
                const auto* field = _tables.spinningWheelRewards.Find(reward);
                hasThings = hasThings || (field && !IsWorker(*field));
            }
            if (!hasThings) {
                Complain("spinningWheelTables", id, "has nothing for a house without room for workers");
            }
            // A cooldown matters only if turns for videos are allowed, so one of 0 is accepted
            // with a max_ad_spins of 0.
            if (wheel->max_ad_spins > 0 && wheel->ad_spin_cooldown < 1) {
                Complain("spinningWheelTables", id, "turns for videos would never come back");
            }
        }
        for (const auto& [id, field] : _tables.spinningWheelRewards) {
            const eResource currency = ToResource(field->reward);
            const bool isWorker = IsWorker(*field);
            // Exactly one complaint per field, the most basic first: an unknown reward isn't also
            // measured by its amount. Workers are exempt from the test of the amount, and the
            // limit at the end concerns gems alone.
            if (!isWorker && currency == eResource::NONE && !_tables.timeTravels.Has(field->reward)) {
                Complain("spinningWheelRewards", id, "{} is no currency, leap through time or WORKER{}",
                         field->reward, SuggestReward(field->reward, _tables));
            } else if (!isWorker && field->amount < 1) {
                Complain("spinningWheelRewards", id, "gives nothing");
            } else if (currency == eResource::GEMS && field->amount > mostGems) {
                Complain("spinningWheelRewards", id, "the server grants {} gems at once at most", mostGems);
            }
        }
    }

    void CheckGlobals()
    {
        std::vector<std::string_view> others = IdsOf(_tables.globals);
        // Names that are needed themselves are no candidates for a misspelling, or a missing
        // global could be explained by a similar one that is correctly there.
        std::erase_if(others, [](std::string_view id) { return std::ranges::count(neededGlobals, id) > 0; });
        for (const char* id : neededGlobals) {
            if (!_tables.globals.Has(id)) {
                const std::string misspelt = NearestWord(id, others);
                Complain("globals", id, "is missing{}",
                         misspelt.empty() ? "" : fmt::format(" (is it \"{}\"?)", misspelt));
            }
        }
        for (const auto& [id, global] : _tables.globals) {
            // Just these globals hold the name of a record in string_value. An empty name passes
            // for chests and the generator, as Lead allows it; the obstacle is compared with the
            // ids of the elements instead.
            if (id == "GENERATOR_UNLOCK_CHEST_REWARD" || id.starts_with("GACHA_CHEST_LEVEL_")) {
                Lead("globals", id, global->string_value, _tables.gachaChests, "chest");
            } else if (id == "MYSTERY_BOX_UNLOCK_GENERATOR") {
                Lead("globals", id, global->string_value, _tables.generators, "generator");
            } else if (id == "WHEELBARROW_UNLOCK_OBSTACLE") {
                CheckElement(id, global->string_value);
            }
        }
    }

    void CheckElement(const std::string& globalId, const std::string& elementId)
    {
        // Must stay alive until the end of the method, since ids holds views into the elements.
        // The comparison minds upper and lower case, unlike that of the barriers.
        const auto elements = _assets.LoadAll<ObstacleGridElement>("elements");
        std::vector<std::string_view> ids;
        for (const auto& element : elements) {
            ids.push_back(element->id);
        }
        if (std::ranges::count(ids, elementId) == 0) {
            Complain("globals", globalId, "there is no element \"{}\"{}", elementId, Offer(elementId, ids));
        }
    }

    // The first three members are borrowed from the caller and must outlive the Checker, which
    // CheckTables ensures by using it within a single expression. The tables are its own and start
    // out empty.
    Assets& _assets;
    const Localization& _texts;
    const std::function<void(const std::string& problem)>& _report;
    OstGameStaticModel _tables;
};

} // namespace

void CheckTables(Assets& assets, const Localization& texts,
                 const std::function<void(const std::string& problem)>& report)
{
    // Calls report during the run, once per problem; if it was never called, nothing was found.
    Checker(assets, texts, report).Run();
}

void ReadTables(const Assets& assets, std::initializer_list<const char*> tables, OstGameStaticModel& read)
{
    for (const char* table : tables) {
        // Stands inside the loop, so a table that can't be read is passed over and the next one
        // still gets its turn. Neither this nor a problem within a table reaches the caller, who
        // must cope with absent records.
        try {
            const std::string text = assets.ReadText(fmt::format("tables/{}.json", table));
            // An empty text becomes an empty object, so the wrapped text is still whole:
            // {"cards":{}}.
            ReadJson(fmt::format("{{\"{}\":{}}}", table, text.empty() ? "{}" : text), read,
                     [](const std::string&) {});
        } catch (const std::exception&) {
        }
    }
}

std::string SuggestReward(const std::string& word, const OstGameStaticModel& tables)
{
    // Starts with rewards that are in none of the lists added below. The views point into the
    // tables, which outlive the call.
    std::vector<std::string_view> words{"CARDS", "NO_ADS", "WORKER"};
    for (const auto& more : {WordsOf(NamesOf(eResource{})), IdsOf(tables.cards), IdsOf(tables.gachaChests),
                             IdsOf(tables.timeTravels)}) {
        words.insert(words.end(), more.begin(), more.end());
    }
    // Without this, a word like "CARDS", which is known but not allowed on a wheel, would be
    // offered as the best replacement for itself.
    std::erase(words, word); // a reward, but none for that place
    return Suggestion(word, words);
}

} // namespace Velmora::GameData
