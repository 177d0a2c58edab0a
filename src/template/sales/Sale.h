#pragma once

#include <memory>
#include <string>

#include "data/player/PlayerRecords.h"
#include "data/tables/StoreRecords.h"
#include "ui/mvc/ViewPorts.h"

namespace Velmora::Sales {

/// A product that the player can have for a while.
struct Sale : Mvc::IModel {
    const std::string& Id() const override { return Data->id; }
    void SetId(std::string id) override { Data->id = std::move(id); }
    const std::string& InAppId() const { return Data->in_app; }
    int StartTime() const { return Data->start_time; }
    int EndTime() const { return Data->end_time; }
    // Only of a sale that has a product.
    float Price() const { return static_cast<float>(InApp->pseudoprice); }
    bool IsWarehouseFilled(const std::string& resourceName) const
    {
        return InApp->IsWarehouseFilled(resourceName);
    }

    std::shared_ptr<GameData::SaleDynamicModel> Data;
    /// None when the tables have no such product.
    std::shared_ptr<const GameData::InAppStaticModel> InApp;
};

/// An offer whose price rises with each purchase: the server alone says how.
struct IncrementalSale : Mvc::IModel {
    const std::string& Id() const override { return Data->id; }
    void SetId(std::string id) override { Data->id = std::move(id); }

    std::shared_ptr<GameData::IncrementalSaleDynamicModel> Data;
};

} // namespace Velmora::Sales
