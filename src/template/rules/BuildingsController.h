#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "data/player/PlayerRecords.h"
#include "data/tables/ServerRecords.h"
#include "data/tables/Table.h"
#include "template/rules/OperationRecords.h"
#include "template/rules/ResourcesWarehouse.h"

namespace Velmora::Rules {

/// The rules of buildings. An operation checks first, then changes, and leaves `lastOperation`; a refused one
/// changes nothing. Operations inside of another one record, too: the outer record comes last and stays.
class BuildingsController {
public:
    using Template = GameData::BuildingStaticModel;
    using Instance = GameData::BuildingDynamicModel;

    void Describe(Fields& fields);

    // ---- what there is

    /// Takes a JSON list of templates.
    void Init(const std::string& buildingsJson);
    void Clear();
    void ClearTemplates() { buildings_templates.Clear(); }
    void ClearData();
    void SetTemplates(const GameData::Table<Template>& templates);
    /// Buildings that are here already stay the same.
    void SetData(const GameData::Table<Instance>& buildings);
    /// Buildings of a kind, also those under construction.
    std::int32_t QuantityOf(const std::string& templateId) const;
    Template* GetTemplate(const std::string& id) { return buildings_templates.Find(id); }
    Instance* GetData(const std::string& id) { return buildings_data.Find(id); }
    /// Their number stays: whoever tears a building down calls `Destroy`.
    void RemoveData(const std::string& id) { buildings_data.Remove(id); }
    std::string TemplatesList() const;
    void UpdateTime(std::int32_t now) { time = now; }
    /// The stock for the next operations, from what the player owns. Workers that build are not to be had.
    void UpdateResource(const std::string& resource, std::int32_t owned);
    /// Numbers alone are none.
    static bool IsValidId(const std::string& id);
    bool IsIdAvailable(const std::string& id) const { return !buildings_data.Has(id); }

    // ---- what a construction needs

    std::int32_t CalculateWorkerCapacity(const std::string& workerId) const;
    std::int32_t CalculateWorkersInUse(const std::string& workerId) const;
    bool IsWorkerAvailable(const std::string& workerId, bool recordOperation = false);
    void UseWorker(const std::string& workerId) { resources.Spend(workerId, 1); }
    void FreeWorker(const std::string& workerId) { resources.Store(workerId, 1); }
    bool RequiresWorker(const std::string& templateId) const;
    bool CanBeBuiltByQuantity(const std::string& templateId) const;
    bool CanBeBuiltByLevel(const std::string& templateId, std::int32_t level) const;
    bool CanBeBuiltByResources(const std::string& templateId, std::int32_t level) const;
    std::int32_t GetMainBuildingRequirement(const std::string& templateId, std::int32_t level) const;
    bool HasEnoughResources(const std::string& resource, std::int32_t amount) const;

    // ---- construction; `level` is the one that is built

    bool Create(const std::string& id, const std::string& templateId, bool spendResources = true);
    bool Build(const std::string& id, std::int32_t level, bool spendResources = true);
    bool FinishBuild(const std::string& id);
    /// Gives back the whole price. A building that never stood is gone.
    bool CancelBuild(const std::string& id);
    bool Destroy(const std::string& id);
    /// Whether the time is over; a second later than `FinishBuild` would do.
    bool CheckBuildCompletion(const std::string& id);
    std::int32_t CalculateBuildRemainingTime(const std::string& id, std::int32_t level);

    // ---- construction for premium currency, at once and without a worker

    bool CreateInstantly(const std::string& id, const std::string& templateId, bool spendResources = true);
    bool BuildInstantly(const std::string& id, std::int32_t level, bool spendResources = true);
    bool FinishBuildInstantly(const std::string& id, bool spendResources = true);
    /// -1 for what is unknown or has no price, here and below.
    std::int32_t CalculateCreatePremiumCost(const std::string& templateId);
    std::int32_t CalculateBuildPremiumCost(const std::string& id, std::int32_t level);
    std::int32_t CalculateFinishPremiumCost(const std::string& id, std::int32_t level);

    // ---- production, an hour's rate reckoned from the time that has passed

    static double CalculateRegularProduction(double production, std::int32_t lastCollectionTime,
                                             std::int32_t currentTime);
    /// What the boost adds to it.
    static double CalculateBoostedProduction(double production, std::int32_t lastCollectionTime,
                                             std::int32_t boostStartTime, std::int32_t boostDuration,
                                             double boostFactor, std::int32_t currentTime);
    static double CalculateProduction(double production, std::int32_t lastCollectionTime,
                                      std::int32_t boostStartTime, std::int32_t boostDuration,
                                      double boostFactor, std::int32_t currentTime);
    /// Fills the building's own storage. Answers what was added.
    std::int32_t ProduceResources(const std::string& id);
    /// For buildings that also stop when the player has enough.
    std::int32_t ProduceCombinedResources(const std::string& id);
    bool UpdateLastProductionTime(const std::string& id);
    std::int32_t CollectResources(const std::string& id);
    /// Answers what was there of the amount.
    std::int32_t RemoveResources(const std::string& id, std::int32_t amount);
    bool BoostProduction(const std::string& id);
    /// Whether the boost is still on.
    bool UpdateBoostState(const std::string& id);
    std::int32_t CalculateRemainingBoostTime(const std::string& id);
    /// What the player's stores hold of a resource.
    std::int32_t CalculateMaxCapacity(const std::string& resource) const;
    /// What waits in buildings to be collected.
    std::int32_t CalculateCurrentAmount(const std::string& resource) const;

    // Records are shared with whoever handed them in.

    GameData::Table<Template> buildings_templates;
    GameData::Table<Instance> buildings_data;
    OrderedMap<std::int32_t> buildings_type_quantities;
    std::string main_building_id = "MAIN_BUILDING";
    std::int32_t time = 0;
    ResourcesWarehouse resources;
    std::optional<BuildingOperationRecord> lastOperation;

private:
    /// A building and its template: both, or none and the refusal is recorded. Shared, since an operation may
    /// remove the building.
    struct Known {
        explicit operator bool() const { return building != nullptr; }
        std::shared_ptr<Instance> building;
        const Template* definition = nullptr;
    };
    Known Find(const std::string& id);
    /// None, and refused, also while something is being built there: said before its template is missed.
    Known FindIdle(const std::string& id);
    /// None, and refused, also when nothing is being built there.
    Known FindConstruction(const std::string& id);

    /// Always false.
    bool Refuse(std::int32_t errorCode, const std::string& id, const std::string& templateId);
    bool Refuse(std::int32_t errorCode, const Instance& building)
    {
        return Refuse(errorCode, building.id, building.templateId);
    }
    /// The caller adds what was moved.
    BuildingOperationRecord& Succeed(const std::string& id, const std::string& templateId);
    BuildingOperationRecord& Succeed(const Instance& building)
    {
        return Succeed(building.id, building.templateId);
    }
    BuildingOperationRecord& SucceedForPremium(const Instance& building, std::int32_t price);

    bool CanCreate(const std::string& id, const std::string& templateId);
    bool CanBuild(const Known& known, std::int32_t level);
    bool CanPay(const Template& definition, std::int32_t level) const;
    bool CanProduce(const Known& known);
    std::int32_t PremiumCost(const Template& definition, std::int32_t level) const;
    /// Negative when the time is over.
    std::int32_t SecondsLeft(const Known& known, std::int32_t level) const;
    std::int32_t BoostTimeLeft(const Known& known) const;

    void Register(const std::string& id, const std::string& templateId);
    void Start(Instance& building);
    void Complete(Instance& building);
    std::int32_t Produce(const Known& known, std::int64_t room);
};

} // namespace Velmora::Rules
