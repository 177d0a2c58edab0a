#pragma once

#include <string>

namespace Velmora::Offers {

struct OffersSystemPersistentData;

/// Offers for sale that come and go.
struct IOffersSystem {
    virtual ~IOffersSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual bool IsActive(const std::string& offerId) const = 0;
    virtual OffersSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const OffersSystemPersistentData& data) = 0;
};

} // namespace Velmora::Offers
