#pragma once

#include <string>

#include "monetization/offers/OffersPersistence.h"
#include "monetization/offers/OffersPorts.h"

namespace Velmora {

/// A system that does nothing but hand back its part of the save as it was loaded, so that no progress is
/// lost.
template <class Port, class Record>
class PendingSystem : public Port {
public:
    void Initialize() override {}
    void Dispose() override {}
    Record GeneratePersistentData() const override { return _record; }
    void LoadPersistentData(const Record& record) override { _record = record; }

protected:
    Record _record;
};

class PendingOffers : public PendingSystem<Offers::IOffersSystem, Offers::OffersSystemPersistentData> {
public:
    void Tick(float) override {}
    bool IsActive(const std::string&) const override { return false; }
};

} // namespace Velmora
