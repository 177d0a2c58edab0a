#pragma once

#include "engine/files/OrderedMap.h"

namespace Velmora::Purchases {

/// How often each purchase was granted. The server counts how often it was paid.
struct PurchasesPersistentModel {
    /// By account, then by the id of the purchase. Another account, and a server that has lost its memory,
    /// begin at 0.
    OrderedMap<OrderedMap<int>> granted;

    void Describe(Fields& fields) { fields("granted", granted); }
};

} // namespace Velmora::Purchases
