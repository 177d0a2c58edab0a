#include <fmt/format.h>

#include <algorithm>

#include "data/tables/OstGameStaticModel.h"
#include "debug/city/City.h"
#include "engine/base/Random.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "template/rules/GachaController.h"

namespace Velmora::City {
namespace {

using GameData::BuildingStaticModel;
using GameData::ResourceStaticModel;

/// Finds numbers in the city's tables that the rules could not work with.
class Checker {
public:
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
    }

private:
    template <class... T>
    void Complain(fmt::format_string<T...> problem, const T&... values)
    {
        _report(_place + ": " + fmt::vformat(problem, fmt::make_format_args(values...)));
    }

    void Read(const std::string& file)
    {
        const std::size_t name = file.rfind('/') + 1;
        const std::string table = file.substr(name, file.rfind('.') - name);
        const auto report = [&](const std::string& problem) { _report(file + ": " + problem); };
        try {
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
            premium += resource->premium;
            if (resource->min_warehouse_capacity < 1) {
                Complain("min_warehouse_capacity is 0, so that a refund would take all that the player has");
            }
            const auto& ranges = resource->premium_conversion_range;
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
        const std::size_t levels = building.build_cost_1.size();
        const auto needsAll = [&](const char* name, const auto& list) {
            if (list.empty() || list.size() != levels) {
                Complain("{} has {} levels, build_cost_1 {}", name, list.size(), levels);
            }
        };
        needsAll("build_resource_1", building.build_resource_1);
        needsAll("build_resource_2", building.build_resource_2);
        needsAll("build_cost_2", building.build_cost_2);
        needsAll("build_duration", building.build_duration);
        needsAll("experience_reward", building.experience_reward);
        needsAll("main_building_requeriment", building.main_building_requeriment);
        needsAll("resource_produced", building.resource_produced);
        needsAll("resource_production", building.resource_production);
        needsAll("resource_storage", building.resource_storage);
        needsAll("boost_cost", building.boost_cost);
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
            if (size.empty() || !std::is_sorted(size.begin(), size.end())) {
                Complain("size must rise from level to level");
            }
            if (inventory->slot_groups.empty()) {
                Complain("slot_groups is empty, so that nothing would fit");
            }
        }
        for (const auto& [id, item] : _tables.items) {
            _place = "city/tables/items.json: " + id;
            if (item->crafting_materials.empty() ||
                item->crafting_materials.size() != item->crafting_amount.size()) {
                Complain("crafting_materials needs an amount for each; \"none\" for what can't be made");
            }
            for (const std::string& material : item->crafting_materials) {
                Need(material, _tables.items, "item");
            }
        }
    }

    void CheckPrizes()
    {
        Random chance(0);
        Rules::GachaController gachas(chance);
        try {
            gachas.SetDefinition(_assets.ReadText("city/server/gachas.json"));
        } catch (const std::exception& exception) {
            _report(std::string("city/server/gachas.json: ") + exception.what());
        }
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
            for (int i = 0; i < 3; ++i) {
                if (product->GetResourceType(i) != "-") { // an empty slot would count as used
                    NeedResource(product->GetResourceType(i));
                }
            }
        }
    }

    void NeedResource(const std::string& resource) { Need(resource, _tables.resources, "resource"); }

    template <class T>
    void Need(const std::string& id, const GameData::Table<T>& table, const char* kind)
    {
        if (id != "none" && !table.Has(id)) {
            Complain("there is no {} \"{}\"", kind, id);
        }
    }

    Assets& _assets;
    const Report& _report;
    GameData::OstGameStaticModel _tables;
    std::string _place;
};

} // namespace

void CheckCity(Assets& assets, const Report& report)
{
    Checker(assets, report).Run();
}

} // namespace Velmora::City
