#pragma once

#include "monetization/store/StorePorts.h"

namespace Velmora::Store {

/// Buys like `IInAppSystem`, for sellers of their own who also report the purchase themselves.
struct ISaleStore {
    virtual ~ISaleStore() = default;
    virtual void PurchaseUnreported(const GameData::InAppStaticModel& inApp, const std::string& context,
                                    const OnPurchase& onPurchase) = 0;
};

} // namespace Velmora::Store
