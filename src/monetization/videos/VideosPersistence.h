/*
 * Holds what is saved about videos: whether adverts are bought away.
 */
#pragma once

#include "engine/files/Fields.h"

namespace Velmora::Videos {

struct VideoPersistentModel {
    bool hasNoAds = false;

    void Describe(Fields& fields) { fields("hasNoAds", hasNoAds); }
};

} // namespace Velmora::Videos
