#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/tweens/Sequence.h"
#include "monetization/purchases/PurchasesPorts.h"

namespace Velmora {
class SceneObject;
class Sprite;
} // namespace Velmora
namespace Velmora::UI {
struct ResourceCost;
}

namespace Velmora::Shop {

class ShopSectionWidget;

/// The parts of the shop. The names are the ids of its sections.
enum class eShopSection { OFFERS = 0, CHEST = 1, TIME_TRAVELS = 2, BLUEPRINTS = 3, GEMS = 4 };
EnumNames NamesOf(eShopSection);

/// What the shop shows of anything that can be bought.
struct IPurchaseWidgetModel {
    virtual ~IPurchaseWidgetModel() = default;
    virtual std::string Title() const = 0;
    virtual const std::string& Id() const = 0;
    virtual std::shared_ptr<Sprite> Icon() const = 0;
    virtual Purchases::ePurchaseType Type() const = 0;
};

/// One thing that a product contains.
struct IOfferRewardInfoWidgetModel {
    virtual ~IOfferRewardInfoWidgetModel() = default;
    virtual const std::string& RewardType() const = 0;
    virtual double Amount() const = 0;
    virtual std::string Description() const = 0;
    virtual std::shared_ptr<Sprite> Icon() const = 0;
};

/// What costs real money.
struct IInAppPurchaseWidgetModel : IPurchaseWidgetModel {
    /// Empty while the store does not list the product, which is hidden then.
    virtual std::string Price() const = 0;
    virtual std::vector<std::shared_ptr<const IOfferRewardInfoWidgetModel>> RewardsInfoModels() const = 0;
};

/// What costs a currency of the game.
struct IInGamePurchaseWidgetModel : IPurchaseWidgetModel {
    /// The first thing that is bought, and how much of it.
    virtual std::string ResourceType() const = 0;
    virtual int ResourceAmount() const = 0;
    virtual std::vector<UI::ResourceCost> PriceButtonModel() const = 0;
};

/// The shop for other menus.
struct IShopMenuService {
    virtual ~IShopMenuService() = default;
    virtual std::unique_ptr<IInAppPurchaseWidgetModel> CreateInAppPurchaseWidgetModel(
        const std::string& inAppId) = 0;
    virtual std::unique_ptr<IInGamePurchaseWidgetModel> CreateInGamePurchaseWidgetModel(
        const std::string& inGameId) = 0;
    /// Makes all sections below the first object, and their tabs below the second.
    virtual std::vector<Ref<ShopSectionWidget>> InstantiateShopSections(SceneObject& sectionsContainer,
                                                                        SceneObject& tabButtonContainer) = 0;
    /// Buys behind "LOADING".
    virtual void PurchaseInApp(const std::string& inAppId) = 0;
    virtual void PurchaseInGame(const std::string& inGameId) = 0;
    /// Shows "SHOP" at the section, whatever lies above it.
    virtual void OpenShop(eShopSection section) = 0;
};

/// Hears which of the shop's tabs is touched.
struct IShopNavigationWidgetEventsListener {
    virtual ~IShopNavigationWidgetEventsListener() = default;
    virtual void OnTabButtonSelected(int index) = 0;
};

/// "SHOP", the page itself.
struct IShopMenu {
    virtual ~IShopMenu() = default;
    /// Opens there if it is closed.
    virtual void Open(eShopSection section) = 0;
    /// By the section's id; to the top when there is no such section. The sequence always completes.
    virtual Sequence ScrollToSection(const std::string& sectionId) = 0;
    /// What a product for real money contains, once for each section that sells it.
    virtual std::vector<std::shared_ptr<const IOfferRewardInfoWidgetModel>> GetInAppRewards(
        const std::string& inAppId) const = 0;
    /// None to end it.
    virtual void SetTabsListener(IShopNavigationWidgetEventsListener* listener) = 0;
};

/// "IN_GAME_PURCHASE": asks before something is bought for a currency of the game.
struct IPurchaseInGameMenu {
    virtual ~IPurchaseInGameMenu() = default;
    /// Before it opens.
    virtual void SetInGame(const std::string& inGameId) = 0;
};

} // namespace Velmora::Shop
