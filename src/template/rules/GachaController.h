#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"

namespace Velmora {
class Random;
}

namespace Velmora::Rules {

/// One of several prizes that can take each other's place.
struct PrizeCategory {
    void Describe(Fields& fields) { fields("type", type)("json", json); }

    std::string type;
    /// What is won; "%a,b" is one of both.
    std::string json;
};

/// Draws that a chest makes, one after another.
struct PrizeChest {
    void Describe(Fields& fields)
    {
        fields("category", category)("qty", qty)("force_qty", force_qty)("probability", probability);
        fields("hightlight", highlight);
    }
    /// Of how much a draw brings.
    std::int32_t GetMin() const;
    std::int32_t GetMax() const;
    std::int32_t GetFinalQuantity(Random& random) const;

    std::string category;
    /// Draws that are left: each takes one away.
    std::int32_t qty = 0;
    /// "4", or "2-5".
    std::string force_qty;
    /// None where a spreadsheet had no number: as if it weren't there.
    std::optional<double> probability = 1;
    bool highlight = false;
};

/// What may come out of a gacha.
struct Chest {
    void Describe(Fields& fields)
    {
        fields("id", id)("weight", weight)("force_total", force_total);
        fields("force_total_columns", force_qty_columns)("prizes", prizes);
    }

    std::string id;
    std::int32_t weight = 0;
    /// What the rows of these numbers, counted from 1, bring together. 0 leaves them alone.
    std::int32_t force_total = 0;
    std::vector<std::optional<std::int32_t>> force_qty_columns;
    std::vector<PrizeChest> prizes;
};

/// What was won.
struct PrizeResult {
    void Describe(Fields& fields)
    {
        fields("min", min)("max", max)("json", json)("highlight", highlight)("value", value)("type", type);
    }

    std::int32_t min = 0;
    std::int32_t max = 0;
    std::string json;
    bool highlight = false;
    std::int32_t value = 0;
    std::string type;
};

/// Draws prizes by chance. A launch uses up what it draws from: set the definition again for another player.
class GachaController {
public:
    explicit GachaController(Random& random) : _random(random) {}
    void Describe(Fields& fields) { fields("gachas", gachas)("categories", categories); }

    /// JSON with "gachas" and "categories"; those of other names stay.
    void SetDefinition(const std::string& text);
    /// By weight; none when nothing has any.
    Chest* GetRandomChest(const std::string& gachaName);
    /// None for an unknown gacha.
    std::optional<std::vector<PrizeResult>> Launch(const std::string& gachaName);
    void RemoveJsonFromCategoriesPrizes(const std::string& json);

    OrderedMap<std::vector<PrizeCategory>> categories;
    OrderedMap<std::vector<Chest>> gachas;

private:
    PrizeResult Draw(const PrizeChest& row, const std::vector<PrizeCategory>& category);

    Random& _random;
};

} // namespace Velmora::Rules
