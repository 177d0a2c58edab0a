#pragma once

#include <string>
#include <vector>

#include "engine/files/Fields.h"

namespace Velmora::Cards {

struct CardPersistentModel {
    std::string id;
    int level = 0;
    int fragments = 0;
    /// The player has looked at it since it was found.
    bool cardChecked = false;

    void Describe(Fields& fields)
    {
        fields("id", id)("level", level)("fragments", fragments)("cardChecked", cardChecked);
    }
};

struct CardsSystemPersistentData {
    std::vector<CardPersistentModel> models;

    void Describe(Fields& fields) { fields("models", models); }
};

} // namespace Velmora::Cards
