/*
 * Gives the saved state of time travels its form: a list of entries, each an id with an amount
 * that starts at 0.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::TimeTravels {

struct TimeTravelPersistentModel {
    std::string id;
    int amount = 0;

    void Describe(Fields& fields) { fields("id", id)("amount", amount); }
};

struct TimeTravelsSystemPersistentModel {
    std::vector<TimeTravelPersistentModel> timeTravels;

    void Describe(Fields& fields) { fields("timeTravels", timeTravels); }
};

} // namespace Velmora::TimeTravels
