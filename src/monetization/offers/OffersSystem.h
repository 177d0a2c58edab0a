/*
 * Offer controllers are owned here and shown to the rest of the game through IOffersSystem. One
 * vector owns them, and a second lists the same objects as plain interface pointers, so that
 * Offers can hand out a reference without exposing the private class.
 */
#pragma once

#include "engine/base/Tracked.h"
#include "monetization/offers/OffersPorts.h"

namespace Velmora {
class Clock;
class Container;
} // namespace Velmora
namespace Velmora::GameData {
class OstGameStaticModel;
}
namespace Velmora::Server {
struct ITimeProvider;
}

namespace Velmora::Offers {

/// Lets each offer of the table come, run out and come back.
class OffersSystem : public Tracked, public IOffersSystem {
public:
    OffersSystem();
    // Defined elsewhere because OfferController is only declared here, and unique_ptr needs the
    // complete type to delete it.
    ~OffersSystem() override;
    void Inject(Container& container);

    const std::vector<IOfferController*>& Offers() const override { return _offers; }
    void Initialize() override;
    void Dispose() override;
    void Tick(float deltaTime) override;
    bool Purchase(const std::string& offerId) override;
    IOfferController* Find(const std::string& offerId) const override;
    OffersSystemPersistentData GeneratePersistentData() const override;
    void LoadPersistentData(const OffersSystemPersistentData& data) override;

private:
    class OfferController;
    OfferController* FindOffer(const std::string& offerId) const;
    void OnPurchasedLate(const std::string& purchaseId);

    Clock* _clock = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    IOfferConditionsService* _conditionsService = nullptr;
    IOffersPurchaseService* _purchaseService = nullptr;
    IOffersEventsEmitter* _eventsEmitter = nullptr;
    Server::ITimeProvider* _timeProvider = nullptr;
    // Owns the controllers. A pointer in _offers is valid just as long as its controller stays
    // here, so both vectors must change together.
    std::vector<std::unique_ptr<OfferController>> _controllers;
    std::vector<IOfferController*> _offers; // the same ones
};

} // namespace Velmora::Offers
