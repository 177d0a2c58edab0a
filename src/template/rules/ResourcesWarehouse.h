#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/tables/ServerRecords.h"
#include "data/tables/Table.h"

namespace Velmora::Rules {

/// The resources that the rules spend and store, and what they are worth.
class ResourcesWarehouse {
public:
    void Describe(Fields& fields) { fields("resources", resources)("definitions", definitions); }

    /// Takes a JSON list of definitions.
    void Init(const std::string& json);
    /// Each resource that is defined here begins with its initial amount.
    void InitWithArray(const GameData::Table<GameData::ResourceStaticModel>& resourcesDefinitions);

    void Set(const std::string& resource, std::int32_t amount) { resources[resource] = amount; }
    /// 0 for an unknown resource.
    std::int32_t Get(const std::string& resource) const;
    /// None for an unknown resource.
    const GameData::ResourceStaticModel* GetDefinition(const std::string& resource) const
    {
        return definitions.Find(resource);
    }
    /// False, and nothing is spent, when there is too little.
    bool Spend(const std::string& resource, std::int32_t amount);
    /// False for a negative amount. No capacity limits it here.
    bool Store(const std::string& resource, std::int32_t amount);

    /// Empty when no resource is the premium one.
    std::string GetPremiumId() const;
    std::int32_t GetPremium() const { return Get(GetPremiumId()); }
    /// -1 for what has no price.
    std::int32_t CalculateConversionToPremium(const std::string& resource, std::int32_t amount) const;

    OrderedMap<std::int32_t> resources;
    GameData::Table<GameData::ResourceStaticModel> definitions;
};

} // namespace Velmora::Rules
