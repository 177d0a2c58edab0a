#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Offers {

struct OfferPersistentModel {
    std::string id;
    bool isActive = false;
    float remainingDuration = 0;
    int purchasesCount = 0;
    bool hasBeenShown = false;
    std::int32_t nextAvailableTimestamp = 0;

    void Describe(Fields& fields)
    {
        fields("id", id)("isActive", isActive)("remainingDuration", remainingDuration);
        fields("purchasesCount", purchasesCount)("hasBeenShown", hasBeenShown);
        fields("nextAvailableTimestamp", nextAvailableTimestamp);
    }
};

struct OffersSystemPersistentData {
    std::vector<OfferPersistentModel> models;

    void Describe(Fields& fields) { fields("models", models); }
};

} // namespace Velmora::Offers
