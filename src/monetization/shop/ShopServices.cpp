/*
 * Turns the ids in the shop's settings into the contents of its page, and into purchases. The
 * service copies the prefabs of sections, tabs and purchases into the containers it is given and
 * pairs each purchase widget with a model. Those purchase models keep little more than their id
 * and look up tables, texts, pictures and store prices whenever they are asked, so they needn't be
 * rebuilt when one of these changes. Buying takes one path for both kinds of purchase and runs
 * behind the loading screen, which is told about success and failure alike.
 */
#include <fmt/format.h>

#include <utility>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/InvariantText.h"
#include "engine/base/Log.h"
#include "engine/scene/Localization.h"
#include "kernel/texts/AmountTexts.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/purchases/PurchaseContent.h"
#include "monetization/shop/ShopInstaller.h"
#include "monetization/shop/ShopSettings.h"
#include "monetization/shop/ShopWidgets.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/ResourceWidget.h"
#include "ui/shell/LoadingUseCases.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/widgets/BasicTabButton.h"

namespace Velmora::Shop {
namespace {

using Purchases::ePurchaseType;
using Purchases::PurchasedReward;

// Keeps its own copy of the reward, so it may outlive the list it was made from. The pointers are
// null until Inject() has run, so the container has to make it.
class OfferRewardInfoWidgetModel : public IOfferRewardInfoWidgetModel {
public:
    explicit OfferRewardInfoWidgetModel(PurchasedReward reward) : _reward(std::move(reward)) {}
    void Inject(Container& container) { container.Fill(_cultures, _amounts, _localization); }

    const std::string& RewardType() const override { return _reward.id; }
    double Amount() const override { return _reward.amount; }
    std::string Description() const override
    {
        const ShortAmount amount = _amounts->ToShortNoDecimalsUnit(Amount());
        // Reads the amount as a factor and tells what it adds: 3 gives (3 - 1) * 100, so "200%".
        // The text is handed this value and the short amount, and can use whichever suits the
        // reward.
        const std::string more = _cultures->Current().Format((Amount() - 1) * 100, "N0") + '%';
        // The key holds the reward's type in capitals: "gems" asks for "OFFER_REWARD_GEMS_DESC".
        return _localization->Format(fmt::format("OFFER_REWARD_{}_DESC", ToUpper(RewardType())), "SHOP",
                                     {amount.number + amount.unit, more});
    }
    std::shared_ptr<Sprite> Icon() const override { return nullptr; }

private:
    Cultures* _cultures = nullptr;
    ExtensionsUtil* _amounts = nullptr;
    Localization* _localization = nullptr;
    PurchasedReward _reward;
};

class InAppPurchaseWidgetModel : public IInAppPurchaseWidgetModel {
public:
    explicit InAppPurchaseWidgetModel(std::string id) : _id(std::move(id)) {}
    void Inject(Container& container)
    {
        container.Fill(_assets, _cultures, _gameStaticModel, _localization, _nativeInAppSystem);
        // Kept because the reward models are made later, on request; the container must outlive
        // this model.
        _container = &container;
    }

    std::string Title() const override
    {
        // The first entry of the content supplies the number in the title, so a bundle is named
        // after whatever comes first in it. An unknown product, or one without content, shows 0.
        const std::vector<PurchasedReward> content = Content();
        const int amount = content.empty() ? 0 : content.front().amount;
        return _localization->Format(_id, "SHOP", {_cultures->Current().Format(amount, "N0")});
    }
    const std::string& Id() const override { return _id; }
    std::shared_ptr<Sprite> Icon() const override
    {
        const auto settings = UIShopSettings::GetSettings(*_assets);
        return settings ? settings->GetPurchaseIllustration(_id) : nullptr;
    }
    ePurchaseType Type() const override { return ePurchaseType::IN_APP; }
    std::string Price() const override
    {
        // The store's list may come, or change, at any time.
        const auto* inApp = _gameStaticModel->inApps.Find(_id);
        const auto& products = _nativeInAppSystem->NativeInApps();
        // An id that the table lacks ends at products.end() too, so both kinds of miss take the
        // same way below.
        const auto product = inApp ? products.find(inApp->sku) : products.end();
        if (product != products.end()) {
            return product->second.price;
        }
        // A missing product is only worth an error once the store's list has loaded. The order of
        // the two tests matters: the flag is set in the second, so turning them round would use up
        // the one report while the list is still on its way.
        if (_nativeInAppSystem->AreNativeInAppsLoaded() && !std::exchange(_isReported, true)) {
            Log::Error("#SHOP# Not found [{}] NativeInApp!", _id);
        }
        return "";
    }
    std::vector<std::shared_ptr<const IOfferRewardInfoWidgetModel>> RewardsInfoModels() const override
    {
        std::vector<std::shared_ptr<const IOfferRewardInfoWidgetModel>> models;
        // Each call makes new models, in the order of the content. An unknown product gives an
        // empty list.
        for (const PurchasedReward& reward : Content()) {
            models.push_back(_container->Make<OfferRewardInfoWidgetModel>(reward));
        }
        return models;
    }

private:
    std::vector<PurchasedReward> Content() const
    {
        const auto* inApp = _gameStaticModel->inApps.Find(_id);
        return inApp ? Purchases::ContentOf(*inApp) : std::vector<PurchasedReward>();
    }

    Assets* _assets = nullptr;
    Container* _container = nullptr;
    Cultures* _cultures = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Localization* _localization = nullptr;
    Store::INativeInAppSystem* _nativeInAppSystem = nullptr;
    std::string _id;
    /// That the store doesn't sell it: once, not at each look.
    mutable bool _isReported = false;
};

class InGamePurchaseWidgetModel : public IInGamePurchaseWidgetModel {
public:
    explicit InGamePurchaseWidgetModel(std::string id) : _id(std::move(id)) {}
    void Inject(Container& container)
    {
        container.Fill(_assets, _cultures, _gameStaticModel, _localization, _times, _timeTravelsUIService);
    }

    std::string Title() const override
    {
        // The first thing bought is asked how much time it skips. Above zero the title shows that
        // time in readable form; otherwise it shows the plain amount.
        const int skipTime = _timeTravelsUIService->GetTimeTravelSkipTime(ResourceType());
        const std::string amount =
            skipTime > 0 ? _times->ToShortReadableTime(skipTime, 2, TIME_UNIT::SECOND, TIME_UNIT::DAY, true)
                         : _cultures->Current().Format(ResourceAmount(), "N0");
        return _localization->Format(_id, "SHOP", {amount});
    }
    const std::string& Id() const override { return _id; }
    std::shared_ptr<Sprite> Icon() const override
    {
        const auto settings = UIShopSettings::GetSettings(*_assets);
        return settings ? settings->GetPurchaseIllustration(_id) : nullptr;
    }
    ePurchaseType Type() const override { return ePurchaseType::IN_GAME; }
    std::string ResourceType() const override { return First().id; }
    int ResourceAmount() const override { return First().amount; }
    std::vector<UI::ResourceCost> PriceButtonModel() const override
    {
        // There is one cost at most. An unknown id gives an empty list, not a cost of zero.
        const auto* inGame = _gameStaticModel->GetInGame(_id);
        return inGame ? std::vector<UI::ResourceCost>{{inGame->resource, static_cast<double>(inGame->amount)}}
                      : std::vector<UI::ResourceCost>();
    }

private:
    // Returned by value, because the list it comes from ends with this call. ResourceType() and
    // ResourceAmount() each build that list anew. An unknown id or empty content gives a default
    // reward, so callers needn't test for it.
    PurchasedReward First() const
    {
        const auto* inGame = _gameStaticModel->inGames.Find(_id);
        const auto content = inGame ? Purchases::ContentOf(*inGame) : std::vector<PurchasedReward>();
        return content.empty() ? PurchasedReward() : content.front();
    }

    Assets* _assets = nullptr;
    Cultures* _cultures = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Localization* _localization = nullptr;
    TimeFormatter* _times = nullptr;
    TimeTravels::ITimeTravelsUIService* _timeTravelsUIService = nullptr;
    std::string _id;
};

class ShopMenuService : public Tracked, public IShopMenuService {
public:
    void Inject(Container& container)
    {
        container.Fill(_assets, _gameStaticModel, _loadingUseCases, _localization, _purchasesSystem,
                       _uiSystem);
        _container = &container;
    }

    std::unique_ptr<IInAppPurchaseWidgetModel> CreateInAppPurchaseWidgetModel(
        const std::string& inAppId) override
    {
        return _container->Make<InAppPurchaseWidgetModel>(inAppId);
    }
    std::unique_ptr<IInGamePurchaseWidgetModel> CreateInGamePurchaseWidgetModel(
        const std::string& inGameId) override
    {
        return _container->Make<InGamePurchaseWidgetModel>(inGameId);
    }
    std::vector<Ref<ShopSectionWidget>> InstantiateShopSections(SceneObject& sectionsContainer,
                                                                SceneObject& tabButtonContainer) override;
    void PurchaseInApp(const std::string& inAppId) override
    {
        Purchase(inAppId, &Purchases::IPurchasesSystem::PurchaseInApp);
    }
    void PurchaseInGame(const std::string& inGameId) override
    {
        Purchase(inGameId, &Purchases::IPurchasesSystem::PurchaseInGame);
    }
    void OpenShop(eShopSection section) override
    {
        // Without a "SHOP" menu the call does nothing. Whether the page opens or only scrolls is
        // decided in the menu's Open().
        if (auto* shop = _uiSystem->FindController<IShopMenu>("SHOP")) {
            shop->Open(section);
        }
    }

private:
    using Buy = void (Purchases::IPurchasesSystem::*)(const std::string& id,
                                                      const Callback<void()>& onSuccess,
                                                      const Callback<void()>& onError);
    // Shared by both kinds of purchase; the method pointer is all that tells them apart, so the
    // two purchase methods must keep the same parameters.
    void Purchase(const std::string& id, Buy buy);
    std::vector<ShopSectionWidget::Purchase> CreateSectionPurchases(const ShopSectionData& section,
                                                                    SceneObject& purchasesContent);
    /// None for what the tables don't know.
    std::unique_ptr<IPurchaseWidgetModel> CreateModel(ePurchaseType type, const std::string& id);

    Assets* _assets = nullptr;
    Container* _container = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Localization* _localization = nullptr;
    Purchases::IPurchasesSystem* _purchasesSystem = nullptr;
    UI::LoadingUseCases* _loadingUseCases = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
};

// Builds the sections in the order of the settings, which becomes the order of the page and its
// tabs. The result refers to the new copies, not to the prefabs.
std::vector<Ref<ShopSectionWidget>> ShopMenuService::InstantiateShopSections(SceneObject& sectionsContainer,
                                                                             SceneObject& tabButtonContainer)
{
    std::vector<Ref<ShopSectionWidget>> sections;
    const auto settings = ShopSettings::GetSettings(*_assets);
    // The conditional yields a copy of the list, which lives as long as the loop does. Missing
    // settings give a page without sections.
    for (const ShopSectionData& data : settings ? settings->Sections : std::vector<ShopSectionData>()) {
        const auto* original = data.sectionPrefab ? data.sectionPrefab->Get<ShopSectionWidget>() : nullptr;
        if (!original) {
            Log::Error("#SHOP MENU SERVICE# Prefab for section is not ShopSectionWidget {}",
                       data.sectionPrefab ? data.sectionPrefab->Name() : data.id);
            // A section without a usable prefab is logged and left out; those after it are still
            // made.
            continue;
        }
        ShopSectionWidget& section = sectionsContainer.AddCopy(*original);
        section.Initialize();
        section.SetData({data.id, *_localization});
        // The button prefab is optional: without one the section stands on the page but has no
        // tab.
        if (const auto* tab = data.buttonPrefab ? data.buttonPrefab->Get<UI::BasicTabButton>() : nullptr) {
            // The tab must point to the copy on the page, since FindTab() compares it with that
            // very object.
            tabButtonContainer.AddCopy(*tab).SetSection(section.Object());
        }
        // The purchases are copied into the section's own container, so the section has to be
        // there first.
        section.SetPurchaseWidgets(CreateSectionPurchases(data, section.PurchasesContent()));
        sections.emplace_back(&section);
    }
    return sections;
}

std::vector<ShopSectionWidget::Purchase> ShopMenuService::CreateSectionPurchases(
    const ShopSectionData& section, SceneObject& purchasesContent)
{
    std::vector<ShopSectionWidget::Purchase> purchases;
    for (const PurchaseData& data : section.purchases) {
        const auto* original = data.purchasePrefab ? data.purchasePrefab->Get<PurchaseWidget>() : nullptr;
        // A bad entry costs only itself, not the section. A missing widget is logged here, an
        // unknown id in CreateModel().
        if (!original) {
            Log::Error("#SHOP MENU SERVICE# Prefab for purchase is not IPurchaseWidget {}",
                       data.purchasePrefab ? data.purchasePrefab->Name() : data.id);
        } else if (auto model = CreateModel(original->Type(), data.id)) {
            // The widget is copied only once its model exists, so an unknown id leaves no empty
            // widget in the section.
            PurchaseWidget& widget = purchasesContent.AddCopy(*original);
            widget.Object().SetName(data.id); // scripts tell them apart by it
            purchases.push_back({&widget, std::move(model)});
        }
    }
    return purchases;
}

std::unique_ptr<IPurchaseWidgetModel> ShopMenuService::CreateModel(ePurchaseType type, const std::string& id)
{
    // The type comes from the prefab and picks the table. An IN_APP widget whose id stands only in
    // inGames therefore counts as not found, and the error names "InApp".
    if (type == ePurchaseType::IN_APP && _gameStaticModel->inApps.Has(id)) {
        return CreateInAppPurchaseWidgetModel(id);
    }
    if (type == ePurchaseType::IN_GAME && _gameStaticModel->inGames.Has(id)) {
        return CreateInGamePurchaseWidgetModel(id);
    }
    Log::Error("#SHOP# {} ID {} not found", type == ePurchaseType::IN_APP ? "InApp" : "InGame", id);
    return nullptr;
}

void ShopMenuService::Purchase(const std::string& id, Buy buy)
{
    using Answer = UI::LoadingUseCases::Answer;
    // Copies the id, because the parameter refers to the caller's string and the callback may run
    // after this call has returned. The answer is copied into both inner callbacks for the same
    // reason.
    const auto purchase = [this, id, buy](const Answer& answer) {
        (_purchasesSystem->*buy)(id, {this, [answer] { answer(true); }}, {this, [answer] { answer(false); }});
    };
    _loadingUseCases->ActBehindLoading({this, purchase}, {});
}

} // namespace

void ShopModuleInstaller::InstallBindings(Container& container)
{
    container.Single<ShopMenuService, IShopMenuService>();
}

EnumNames NamesOf(eShopSection)
{
    // The numbers repeat those of the enum, so a new section has to be added in both places. The
    // names double as section ids: Open() scrolls to them, and CheckShop() accepts no others.
    static constexpr EnumName names[]{
        {"OFFERS", 0}, {"CHEST", 1}, {"TIME_TRAVELS", 2}, {"BLUEPRINTS", 3}, {"GEMS", 4}};
    return names;
}

} // namespace Velmora::Shop
