/*
 * Reads the city's tables and the server's files for gachas and new players, and reports entries
 * that name something unknown or hold numbers the rules could not work with. Run loads the tables
 * into one model first, because the checks look names up across tables. An exception from reading
 * becomes a report, and the checks go on with what was read. Complain puts _place in front of its
 * message, so a check has to set _place before it can complain.
 */
#include <fmt/format.h>

#include <algorithm>

#include "data/player/PlayerRecords.h"
#include "data/tables/OstGameStaticModel.h"
#include "debug/city/City.h"
#include "engine/base/Random.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "server/profile/UserModel.h"
#include "template/items/Item.h"
#include "template/rules/GachaController.h"

namespace Velmora::City {
namespace {

using GameData::BuildingStaticModel;
using GameData::ResourceStaticModel;

/// What a new player has.
struct Beginning : GameData::Belongings {
    // The player stands beside the belongings in one JSON object, so the fields of the base are
    // described at the same level.
    void Describe(Fields& fields)
    {
        fields("player", player);
        Belongings::Describe(fields);
    }

    Server::UserModel player;
};

/// Finds numbers and names in the city's tables that the rules could not work with.
class Checker {
public:
    // Both are kept as references and must outlive the checker. CheckCity meets this with a
    // temporary that ends within its own call.
    Checker(Assets& assets, const Report& report) : _assets(assets), _report(report) {}

    void Run()
    {
        for (const std::string& file : _assets.FilePathsBelow("city/tables")) {
            Read(file);
        }
        CheckResources();
        for (const auto& [id, building] : _tables.buildings) {
            _place = "city/tables/buildings.json: " + id;
            CheckBuilding(*building);
        }
        CheckBelongings();
        CheckPrizes();
        CheckBeginning();
    }

private:
    template <class... T>
    void Complain(fmt::format_string<T...> problem, const T&... values)
    {
        // The values are named references because make_format_args takes lvalues. The format
        // string is checked at compile time through format_string.
        _report(_place + ": " + fmt::vformat(problem, fmt::make_format_args(values...)));
    }

    void Read(const std::string& file)
    {
        const std::size_t name = file.rfind('/') + 1;
        const std::string table = file.substr(name, file.rfind('.') - name);
        const auto report = [&](const std::string& problem) { _report(file + ": " + problem); };
        try {
            // A file holds only the content of its table, so it is wrapped in an object with the
            // file's name as the key: "city/tables/items.json" is read as {"items":...} and lands
            // in _tables.items. The doubled braces are literal ones for fmt.
            ReadJson(fmt::format("{{\"{}\":{}}}", table, _assets.ReadText(file)), _tables, report);
        } catch (const std::exception& exception) {
            report(exception.what());
        }
    }

    void CheckResources()
    {
        int premium = 0;
        for (const auto& [id, resource] : _tables.resources) {
            _place = "city/tables/resources.json: " + id;
            // Counts the resources marked as premium. Exactly one is wanted, so both 0 and 2 are
            // reported after the loop.
            premium += resource->premium;
            if (resource->min_warehouse_capacity < 1) {
                Complain("min_warehouse_capacity is 0, so that a refund would take all that the player has");
            }
            const auto& ranges = resource->premium_conversion_range;
            // Ranges and values belong together in pairs, so the lists must be equally long for
            // every resource. One that needs a price also needs two points with different ends: a
            // range of 100 and 100 is refused. The size is tested before front and back, which
            // must not be called on an empty list.
            const bool needsPrice = !resource->premium && !resource->is_worker;
            if (ranges.size() != resource->premium_conversion_value.size() ||
                (needsPrice && (ranges.size() < 2 || ranges.front() == ranges.back()))) {
                Complain("its price in premium needs two different points at least");
            }
        }
        if (premium != 1) {
            _place = "city/tables/resources.json";
            Complain("{} resources are the premium one", premium);
        }
    }

    void CheckBuilding(const BuildingStaticModel& building)
    {
        const std::vector<std::pair<const char*, std::size_t>> lists{
            {"build_resource_1", building.build_resource_1.size()},
            {"build_cost_1", building.build_cost_1.size()},
            {"build_resource_2", building.build_resource_2.size()},
            {"build_cost_2", building.build_cost_2.size()},
            {"build_duration", building.build_duration.size()},
            {"experience_reward", building.experience_reward.size()},
            {"main_building_requeriment", building.main_building_requeriment.size()},
            {"resource_produced", building.resource_produced.size()},
            {"resource_production", building.resource_production.size()},
            {"resource_storage", building.resource_storage.size()},
            {"boost_cost", building.boost_cost.size()}};
        std::vector<std::size_t> sizes;
        for (const auto& [name, size] : lists) {
            sizes.push_back(size);
        }
        std::sort(sizes.begin(), sizes.end());
        // The middle one of the 11 sorted sizes stands for the right number of levels. If ten
        // lists have 10 entries and one has 9, sizes[5] is 10 and only the short list is reported.
        // If the middle size is 0, 1 is taken instead, so that empty lists are reported too.
        const std::size_t levels = std::max<std::size_t>(sizes[sizes.size() / 2], 1); // as most lists have it
        for (const auto& [name, size] : lists) {
            if (size != levels) {
                Complain("{} has {} levels, others {}", name, size, levels);
            }
        }
        if (building.max_per_main_building_level.empty()) {
            Complain("max_per_main_building_level is empty, so that nobody could create it");
        }
        for (const auto* list :
             {&building.build_resource_1, &building.build_resource_2, &building.resource_produced}) {
            for (const std::string& resource : *list) {
                NeedResource(resource);
            }
        }
        NeedResource(building.worker_required);
        for (const auto* list : {&building.build_cost_1, &building.build_cost_2, &building.build_duration}) {
            // Gives one complaint for a list, however many of its numbers are negative.
            if (std::any_of(list->begin(), list->end(), [](int number) { return number < 0; })) {
                Complain("a price or duration is below 0");
            }
        }
    }

    void CheckBelongings()
    {
        for (const auto& [id, character] : _tables.characters) {
            _place = "city/tables/characters.json: " + id;
            Need(character->hp_curve, _tables.leveling, "curve");
            if (character->hp.size() != 2) {
                Complain("hp is a range: two numbers");
            }
        }
        for (const auto& [id, inventory] : _tables.inventories) {
            _place = "city/tables/inventories.json: " + id;
            const std::vector<int>& size = inventory->size;
            // Emptiness is tested apart, since an empty list counts as sorted. Equal neighbours
            // pass: 10, 10, 20 is accepted and 20, 10 is not.
            if (size.empty() || !std::is_sorted(size.begin(), size.end())) {
                Complain("size must rise from level to level");
            }
            if (inventory->slot_groups.empty()) {
                Complain("slot_groups is empty, so that nothing would fit");
            }
            NeedMembers<Items::ItemCategory>(inventory->slot_groups, "category");
        }
        for (const auto& [id, item] : _tables.items) {
            _place = "city/tables/items.json: " + id;
            // Even an item that can't be made needs one entry, "none" with an amount. IsCraftable
            // in DeedsCorner.cpp relies on this when it reads the first material.
            if (item->crafting_materials.empty() ||
                item->crafting_materials.size() != item->crafting_amount.size()) {
                Complain("crafting_materials needs an amount for each; \"none\" for what can't be made");
            }
            for (const std::string& material : item->crafting_materials) {
                Need(material, _tables.items, "item");
            }
            NeedResource(item->crafting_currency);
            NeedMembers<Items::ItemType>({item->type}, "type");
            NeedMembers<Items::ItemCategory>(item->categories, "category");
            NeedMembers<Stats::StatType>(item->stats_modified, "stat");
        }
    }

    void CheckPrizes()
    {
        // The controller wants a source of chance, but no prize is drawn here, so the seed doesn't
        // matter.
        Random chance(0);
        Rules::GachaController gachas(chance);
        try {
            gachas.SetDefinition(_assets.ReadText("city/server/gachas.json"));
        } catch (const std::exception& exception) {
            // The checks go on after a failure, so chests and spins whose gacha was not read are
            // reported as well.
            _report(std::string("city/server/gachas.json: ") + exception.what());
        }
        for (const auto& [id, chests] : gachas.gachas) {
            _place = "city/server/gachas.json: " + id;
            for (const Rules::Chest& chest : chests) {
                for (const Rules::PrizeChest& prize : chest.prizes) {
                    if (!gachas.categories.contains(prize.category)) {
                        Complain("there is no category \"{}\"", prize.category);
                    }
                }
            }
        }
        // Leaves _place to its caller, since chests and spins come from different files.
        const auto needGacha = [&](const std::string& gacha) {
            if (!gachas.gachas.contains(gacha)) {
                Complain("there is no gacha \"{}\" in city/server/gachas.json", gacha);
            }
        };
        for (const auto& [id, chest] : _tables.chests) {
            _place = "city/tables/chests.json: " + id;
            needGacha(chest->gacha);
        }
        for (const auto& [id, spin] : _tables.spins) {
            _place = "city/tables/spins.json: " + id;
            needGacha(spin->gacha);
            NeedResource(spin->resource);
        }
        for (const auto& [id, product] : _tables.inApps) {
            _place = "city/tables/inApps.json: " + id;
            // A product has three slots for resources, and "-" marks an unused one. Any other text
            // has to be a known resource or "none".
            for (int i = 0; i < 3; ++i) {
                if (product->GetResourceType(i) != "-") { // an empty slot would count as used
                    NeedResource(product->GetResourceType(i));
                }
            }
        }
    }

    void CheckBeginning()
    {
        const std::string file = "city/server/newPlayer.json";
        const auto report = [&](const std::string& problem) { _report(file + ": " + problem); };
        Beginning has;
        try {
            ReadJson(_assets.ReadText(file), has, report);
        } catch (const std::exception& exception) {
            report(exception.what());
        }
        // Works for any records with a templateId, whatever their type. It moves _place on to each
        // record, so the loops further down set it again for themselves.
        const auto needAll = [&](const auto& records, const auto& definitions, const char* kind) {
            for (const auto& [id, record] : records) {
                _place = file + ": " + id;
                Need(record->templateId, definitions, kind);
            }
        };
        needAll(has.characters, _tables.characters, "character");
        needAll(has.buildings, _tables.buildings, "building");
        needAll(has.inventories, _tables.inventories, "inventory");
        needAll(has.playerChests, _tables.chests, "chest");
        needAll(has.freeChests, _tables.chests, "chest");
        needAll(has.items, _tables.items, "item");
        for (const auto& [id, item] : has.items) {
            _place = file + ": " + id;
            NeedMembers<Stats::StatType>(item->stats_modified, "stat");
        }
        // A sale points to its product through in_app and not through templateId, so needAll does
        // not fit.
        for (const auto& [id, sale] : has.sales) {
            _place = file + ": " + id;
            Need(sale->in_app, _tables.inApps, "product");
        }
        _place = file + ": resources";
        for (const auto& [resource, amount] : has.player.resources) {
            NeedResource(resource);
        }
    }

    void NeedResource(const std::string& resource) { Need(resource, _tables.resources, "resource"); }

    template <class T>
    void NeedMembers(const std::vector<std::string>& names, const char* kind)
    {
        // T lists its known members itself, and a name is compared with them one by one. Each
        // unknown name is reported, not just the first.
        const auto members = T::Members();
        for (const std::string& name : names) {
            if (std::none_of(members.begin(), members.end(),
                             [&](const T* known) { return known->Name == name; })) {
                Complain("there is no {} \"{}\"", kind, name);
            }
        }
    }

    template <class T>
    void Need(const std::string& id, const GameData::Table<T>& table, const char* kind)
    {
        // "none" stands for no reference and passes for every table, even one that has no such
        // entry.
        if (id != "none" && !table.Has(id)) {
            Complain("there is no {} \"{}\"", kind, id);
        }
    }

    Assets& _assets;
    const Report& _report;
    // Filled by Read alone; the checks only look things up in it.
    GameData::OstGameStaticModel _tables;
    std::string _place;
};

} // namespace

void CheckCity(Assets& assets, const Report& report)
{
    Checker(assets, report).Run();
}

} // namespace Velmora::City
