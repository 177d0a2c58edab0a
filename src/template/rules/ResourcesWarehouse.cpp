/*
 * Keeps an amount for each resource id beside the definitions that give its initial amount and its
 * worth. Init turns a JSON list into a table and hands it to InitWithArray, which fills both.
 * Spend and Store go through Get and Set, so an id without an entry counts as 0.
 */
#include "template/rules/ResourcesWarehouse.h"

#include "data/tables/PremiumWorth.h"
#include "engine/files/Json.h"
#include "kernel/utils/Bounded.h"

namespace Velmora::Rules {

void ResourcesWarehouse::Init(const std::string& json)
{
    std::vector<GameData::ResourceStaticModel> read;
    ReadJson(json, read);
    GameData::Table<GameData::ResourceStaticModel> table;
    for (const GameData::ResourceStaticModel& definition : read) {
        table.Make(definition.id) = definition;
    }
    InitWithArray(table);
}

void ResourcesWarehouse::InitWithArray(
    const GameData::Table<GameData::ResourceStaticModel>& resourcesDefinitions)
{
    // Nothing is cleared first: amounts of ids outside the table stay, while those in it return to
    // their initial value.
    for (const auto& [id, definition] : resourcesDefinitions) {
        definitions.Put(id, definition);
        Set(id, definition->initial);
    }
}

std::int32_t ResourcesWarehouse::Get(const std::string& resource) const
{
    const auto held = resources.find(resource);
    return held == resources.end() ? 0 : held->second;
}

bool ResourcesWarehouse::Spend(const std::string& resource, std::int32_t amount)
{
    // A negative amount is refused because subtracting it would add to the stock.
    if (amount < 0 || Get(resource) < amount) {
        return false;
    }
    Set(resource, Get(resource) - amount);
    return true;
}

bool ResourcesWarehouse::Store(const std::string& resource, std::int32_t amount)
{
    if (amount < 0) {
        return false;
    }
    // Added in 64 bits, since 2147483647 + 1 would overflow an int32 before Bounded could act.
    Set(resource, Bounded(std::int64_t(Get(resource)) + amount));
    return true;
}

std::string ResourcesWarehouse::GetPremiumId() const
{
    std::string premium;
    // The loop runs to the end, so the last premium definition wins if there are several.
    for (const auto& [id, definition] : definitions) {
        if (definition->premium) {
            premium = id;
        }
    }
    return premium;
}

std::int32_t ResourcesWarehouse::CalculateConversionToPremium(const std::string& resource,
                                                              std::int32_t amount) const
{
    return resource == "none" ? 0 : GameData::PremiumWorth(GetDefinition(resource), amount);
}

} // namespace Velmora::Rules
