#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "kernel/enums/Enums.h"
#include "monetization/purchases/PurchasesPorts.h"
#include "monetization/rewards/RewardsPorts.h"

namespace Velmora::GameData {
struct GameOfferStaticModel;
}
namespace Velmora::UI {
struct ResourceCost;
}

namespace Velmora::Offers {

struct OffersSystemPersistentData;

// ---- what the offers offer

/// Something that must be so before an offer comes.
struct OfferCondition {
    std::string Key;
    std::string Value;
    /// The value of LEVEL, or of START_DATE in seconds since 1970; none when it can't be read.
    std::optional<std::int32_t> Number;
};

/// One offer as it is. Its texts are read once: conditions are asked in every frame.
struct OfferModel {
    explicit OfferModel(const GameData::GameOfferStaticModel& record);
    const std::string& Id() const;
    bool HasUnlimitedPurchases() const;
    bool HasReachedPurchaseLimit() const;

    const GameData::GameOfferStaticModel* StaticModel;
    eOfferType Type;
    eOfferPurchaseType PurchaseType;
    std::vector<OfferCondition> Conditions;

    bool IsActive = false;
    /// In seconds. Two days of frames would wear out a `float`.
    double RemainingDuration = 0;
    /// Since it came the last time.
    int PurchasesCount = 0;
    bool HasBeenShown = false;
    /// When a frequent one comes again, in seconds since 1970.
    std::int32_t NextAvailableTimestamp = 0;
};

struct IOfferController {
    virtual ~IOfferController() = default;
    virtual const OfferModel& Model() const = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual bool CanPurchase() const = 0;
};

/// Offers for sale that come and go.
struct IOffersSystem {
    virtual ~IOffersSystem() = default;
    /// In the order of their table, active or not.
    virtual const std::vector<IOfferController*>& Offers() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    /// False when it can't be bought now. Otherwise it is being bought, and ends as soon as that has worked.
    virtual bool Purchase(const std::string& offerId) = 0;
    /// None for an unknown id.
    virtual IOfferController* Find(const std::string& offerId) const = 0;
    virtual OffersSystemPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const OffersSystemPersistentData& data) = 0;
};

/// What a card shows of an offer, as it is at the moment of asking.
struct IOfferWidgetModel {
    virtual ~IOfferWidgetModel() = default;
    virtual const std::string& Id() const = 0;
    virtual eOfferType OfferType() const = 0;
    virtual std::string TimeLeft() const = 0;
    virtual std::string Title() const = 0;
    /// How many times its price the content is worth.
    virtual std::string XValue() const = 0;
    virtual bool ShowValueTab() const = 0;
    virtual Purchases::ePurchaseType Type() const = 0;
    virtual std::vector<Rewards::RewardUIModel> Rewards() const = 0;
    /// For IN_GAME.
    virtual UI::ResourceCost InGamePrice() const = 0;
    /// For IN_APP, as the store writes it. Empty while the store doesn't list the product.
    virtual std::string InAppPrice() const = 0;
    /// Without a price nothing can be bought, and there is nothing to show.
    virtual bool HasPrice() const = 0;
};

/// Hears what the player does with a card, and with the rewards on it.
struct IOfferWidgetEventsListener : Rewards::IRewardWidgetEventListener {
    virtual void ShowNotEnoughResources(const UI::ResourceCost& price) = 0;
    virtual void PurchaseOffer(const std::string& offerId) = 0;
    virtual void ShowPurchaseOfferIngameMenu(const std::string& offerId) = 0;
};

/// Offers for menus. It also answers whatever is done with their cards.
struct IOffersUIService : IOfferWidgetEventsListener {
    using Model = std::shared_ptr<const IOfferWidgetModel>;
    /// For the shop.
    virtual std::vector<Model> GetActiveOfferWidgetModels() = 0;
    /// None for an unknown id.
    virtual Model GetOfferWidgetModel(const std::string& offerId) = 0;
    virtual void ShowCardInfoMenu(const std::string& cardId) = 0;
    virtual void ShowChestInfoMenu(const std::string& chestId) = 0;
};

/// "OFFER", "NOADS_OFFER" for the removal of adverts, and "PURCHASE_OFFER_INGAME", which asks before a
/// currency of the game is spent. They close when their offer ends.
struct IOfferMenu {
    virtual ~IOfferMenu() = default;
    /// Before it opens. The callback comes whenever it has closed, until another is set.
    virtual void SetData(const std::string& offerId, Callback<void()> onHide) = 0;
};

// ---- what the offers need

struct IOfferConditionsService {
    virtual ~IOfferConditionsService() = default;
    virtual bool AreConditionsSatisfied(const OfferModel& offer) = 0;
};

struct IOffersPurchaseService {
    virtual ~IOffersPurchaseService() = default;
    /// One of the callbacks comes later; none when the offer names nothing to buy.
    virtual void Purchase(const OfferModel& offer, const Callback<void()>& onSuccess,
                          const Callback<void()>& onError) = 0;
    /// Tells what was bought earlier and is granted only now, by the ids of the purchases.
    virtual void SubscribeToLatePurchases(const Delegate<void(const std::string&)>& listener) = 0;
    virtual void UnsubscribeFromLatePurchases(const Delegate<void(const std::string&)>& listener) = 0;
};

struct IOffersEventsEmitter {
    virtual ~IOffersEventsEmitter() = default;
    virtual void EmitOfferStarted(const OfferModel& offer) = 0;
    virtual void EmitOfferPurchased(const OfferModel& offer) = 0;
    virtual void EmitOfferPurchasedError(const OfferModel& offer) = 0;
    virtual void EmitOfferExpired(const OfferModel& offer) = 0;
};

} // namespace Velmora::Offers
