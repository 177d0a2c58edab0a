/*
 * The shop's page: sections in a scroll view, tabs that lead to them, and the controller that
 * opens the page and sends buy clicks on their way. As the controller initializes, the shop's
 * service builds sections and tabs below the view's containers; the view then keeps the sections
 * and passes them on to the navigation, which needs the tabs to exist by then. While the page is
 * up, the view ticks sections and badges, and the navigation matches the lit tab to the scroll
 * position. View and navigation each hold a list of the same sections, and both lists have to be
 * emptied when the page is disposed of.
 */
#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/base/Container.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/ScrollView.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/shop/ShopInstaller.h"
#include "monetization/shop/ShopWidgets.h"
#include "monetization/store/StorePorts.h"
#include "ui/framework/AlertIndicators.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/TabButtonsGroup.h"
#include "ui/framework/UIScrollUtils.h"
#include "ui/framework/UISystem.h"
#include "ui/shell/widgets/BasicTabButton.h"

namespace Velmora::Shop {
namespace {

using Sections = std::vector<Ref<ShopSectionWidget>>;

/// Out of sight at once: menus that end may begin again in the same frame, and make their page anew.
void Discard(SceneObject& object)
{
    object.SetParent(nullptr);
    object.Destroy();
}

/// A tab for each section. They lead there, and follow the page when the finger moves it.
class ShopNavigationWidget : public UI::BaseWidget {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_scrollRect", _scrollRect).Required("_tabButtonsGroup", _tabButtonsGroup);
        fields("_minDistanceTop", _minDistanceTop)("_maxDistanceBottom", _maxDistanceBottom);
    }

    SceneObject& ButtonsContainer() const { return _tabButtonsGroup->Object(); }
    /// Their tabs stand in the container by now.
    void SetShopSections(const Sections& sections)
    {
        _sections = sections;
        _tabButtonsGroup->Initialize();
        _tabButtonsGroup->SelectInstantly(0);
    }
    void SetListener(IShopNavigationWidgetEventsListener* listener) { _listener = listener; }
    void Clear()
    {
        _sections.clear();
        for (const UI::TabButton* tab : _tabButtonsGroup->TabButtons()) {
            Discard(tab->Object());
        }
    }
    void RefreshVisibility()
    {
        for (UI::TabButton* tab : _tabButtonsGroup->TabButtons()) {
            // The cast is unchecked: each tab in the group must be a BasicTabButton, as those are
            // that InstantiateShopSections() adds.
            static_cast<UI::BasicTabButton*>(tab)->RefreshVisibility();
        }
    }
    Sequence ScrollTo(const ShopSectionWidget& section, float duration);
    void ScrollToTop()
    {
        // A jump that is still running would pull the page away from the top again. Its resting
        // place is forgotten too, so that OnLateUpdate() chooses the tab by position.
        _jump->Kill();
        _jumpedTo.reset();
        // Vertically 1 is the top of the page and 0 its end.
        _scrollRect->SetPosition({0, 1});
    }

    /// In each frame: sections also come and go while the page stands still.
    void OnLateUpdate(float) override;

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_tabButtonsGroup, &UI::TabButtonsGroup::onTabSelected,
           {this, &ShopNavigationWidget::OnTabSelected});
    }

private:
    void OnTabSelected(int index);
    int FindTab(const ShopSectionWidget& section) const;
    float DistanceToTop(const ShopSectionWidget& section) const;

    Ref<ScrollView> _scrollRect;
    /// The tabs' container, too.
    Ref<UI::TabButtonsGroup> _tabButtonsGroup;
    /// A section whose upper edge lies so far below that of the page counts as the one that is looked at.
    float _minDistanceTop = -50;
    // The lower bound counts and the upper one doesn't: with these defaults a distance of -50 is
    // still looked at, 200 no longer is.
    float _maxDistanceBottom = 200;
    Sections _sections;
    IShopNavigationWidgetEventsListener* _listener = nullptr;
    SequenceSlot _jump;
    /// Where the last jump came to rest, until the page is moved.
    std::optional<float> _jumpedTo;
};

// Matches by the object that a tab points to, not by index: a section without a button prefab has
// no tab, so the third section can own the tab with index 1. Gives -1 if there is no tab.
int ShopNavigationWidget::FindTab(const ShopSectionWidget& section) const
{
    const auto& tabs = _tabButtonsGroup->TabButtons();
    const auto found = std::ranges::find_if(tabs, [&section](const UI::TabButton* tab) {
        return static_cast<const UI::BasicTabButton*>(tab)->Section() == &section.Object();
    });
    return found == tabs.end() ? -1 : static_cast<int>(found - tabs.begin());
}

Sequence ShopNavigationWidget::ScrollTo(const ShopSectionWidget& section, float duration)
{
    _tabButtonsGroup->SelectInstantly(FindTab(section));
    // Read when the scroll has ended, not when it starts, because a section near the end of the
    // page stops short of the top. OnLateUpdate() compares the page with this value.
    const auto rest = [this] { _jumpedTo = _scrollRect->Position().y; };
    // Renewing the slot ends a jump that is still under way, so two of them can't pull at the page
    // together.
    return _jump.Renew(GetTweens(), Previous::Kill)
        .Append(UI::UIScrollUtils::ScrollToTop(*_scrollRect, section.ScrollPoint(), duration))
        .AppendCallback({this, rest});
}

void ShopNavigationWidget::OnTabSelected(int index)
{
    constexpr float duration = 0.5f;
    // Goes from the tab's index back to its section through FindTab(), as the two lists needn't
    // have the same order or length.
    for (const Ref<ShopSectionWidget>& section : _sections) {
        if (FindTab(*section) == index) {
            ScrollTo(*section, duration);
        }
    }
    // The listener hears of the tab even if no section belongs to it and nothing scrolls.
    if (_listener) {
        _listener->OnTabButtonSelected(index);
    }
}

// Tells how far the section's upper edge lies below that of the viewport, in the viewport's own
// coordinates. With the viewport's edge at 300, a section's edge at 250 gives 50; once it has
// moved up to 320 the result is -20.
float ShopNavigationWidget::DistanceToTop(const ShopSectionWidget& section) const
{
    const RectTransform& viewport = _scrollRect->Viewport();
    return viewport.LocalRect().Max().y -
           UI::UIScrollUtils::TransformBoundsTo(&section.Object(), viewport).Max().y;
}

void ShopNavigationWidget::OnLateUpdate(float)
{
    // A drag takes over at once: the jump ends, and so does its hold on the lit tab.
    if (_scrollRect->IsDragged()) {
        _jump->Kill();
        _jumpedTo.reset();
    }
    // The last sections can't come to the top: their tabs stay lit where the jump to them has ended.
    if (_jump->IsActive() || (_jumpedTo && std::abs(*_jumpedTo - _scrollRect->Position().y) < 0.001f)) {
        return;
    }
    // From here the position decides. A jump that came to rest at 0.2 keeps its tab lit while the
    // page stays within 0.001 of that; once something moves it further, the remembered place is
    // worth nothing.
    _jumpedTo.reset();
    // At the very end each visible section with a tab qualifies, whatever its distance, so the
    // last of them is lit even if it can't rise into the range.
    const bool isAtEnd = _scrollRect->Position().y < 0.001f;
    int current = -1;
    // Later sections overwrite earlier ones: with the default range and distances of -30 and 150,
    // the second is lit. If none qualifies, current stays -1 and the lit tab is left as it is.
    for (const Ref<ShopSectionWidget>& section : _sections) {
        const int tab = section->IsVisible() ? FindTab(*section) : -1;
        const float distance = DistanceToTop(*section);
        if (tab >= 0 && (isAtEnd || (distance >= _minDistanceTop && distance < _maxDistanceBottom))) {
            current = tab;
        }
    }
    const auto& tabs = _tabButtonsGroup->TabButtons();
    // Selects only when the tab differs from the current one, since this runs in each frame.
    if (current >= 0 && _tabButtonsGroup->CurrentTabButton() != tabs[static_cast<std::size_t>(current)]) {
        _tabButtonsGroup->SelectInstantly(current);
    }
}

/// The shop only shows what lives elsewhere.
struct ShopMenuModel {};

/// One page of sections, made when the game starts.
class ShopMenuView : public UI::OstMenuView<ShopMenuModel, IPurchaseWidgetEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_sectionsContainer", _sectionsContainer);
        fields.Required("_navigationWidget", _navigationWidget).Required("_badges", _badges);
    }
    void Inject(Container& container) override
    {
        OstMenuView::Inject(container);
        container.Fill(_nativeInAppSystem);
    }
    void Refresh() override
    {
        // TickInternal() compares this number with the store's to see whether the page is out of
        // date.
        _shownProducts = _nativeInAppSystem->NativeInApps().size();
        // Visibility is settled for all sections first, then for the tabs that point to them, and
        // only then do the sections refresh their contents.
        for (const Ref<ShopSectionWidget>& section : _sections) {
            section->RefreshVisibility();
        }
        _navigationWidget->RefreshVisibility();
        for (const Ref<ShopSectionWidget>& section : _sections) {
            section->Refresh();
        }
    }

    SceneObject& SectionsContainer() const { return *_sectionsContainer; }
    SceneObject& TabButtonsContainer() const { return _navigationWidget->ButtonsContainer(); }
    void SetSections(Sections sections)
    {
        _sections = std::move(sections);
        _navigationWidget->SetShopSections(_sections);
        // The badges sit on the tabs, so this has to wait until those have been made.
        _badges->Initialize();
    }
    Sequence ScrollToSection(const std::string& sectionId, float duration)
    {
        for (const Ref<ShopSectionWidget>& section : _sections) {
            // A hidden section is passed over, so its id leads to the top just like an unknown
            // one.
            if (section->Model().Id() == sectionId && section->IsVisible()) {
                return _navigationWidget->ScrollTo(*section, duration);
            }
        }
        const auto toTop = [this] { _navigationWidget->ScrollToTop(); };
        // The way to the top is wrapped in a sequence as well, so callers can wait for it or
        // complete it without knowing which case they got. The page moves when the sequence runs,
        // not at this call.
        return GetTweens().Create().AppendCallback({this, toTop});
    }
    std::vector<std::shared_ptr<const IOfferRewardInfoWidgetModel>> GetInAppRewards(
        const std::string& inAppId) const;
    void SetTabsListener(IShopNavigationWidgetEventsListener* listener)
    {
        _navigationWidget->SetListener(listener);
    }

protected:
    // Each opening begins at the top; a section that was asked for is reached afterwards, through
    // the controller's BeginAt().
    void PreShow() override { _navigationWidget->ScrollToTop(); }
    void TickInternal(float deltaTime) override
    {
        // Only the number of products is compared. Refresh() stores the new number, so one change
        // leads to one refresh and not to one in each frame.
        if (_shownProducts != _nativeInAppSystem->NativeInApps().size()) { // the store may answer late
            Refresh();
        }
        for (const Ref<ShopSectionWidget>& section : _sections) {
            section->Tick(deltaTime);
        }
        _badges->Refresh();
    }
    void SetListenerInternal(IPurchaseWidgetEventsListener* listener) override
    {
        // Reaches the sections that exist at this moment, so SetSections() has to come before the
        // listener is set.
        for (const Ref<ShopSectionWidget>& section : _sections) {
            section->SetListener(listener);
        }
    }
    void DisposeInternal() override
    {
        // The member is emptied before the first section goes, so nothing that runs during the
        // disposal can find a half-removed section in it. Empty references are skipped.
        for (const Ref<ShopSectionWidget>& section : std::exchange(_sections, {})) {
            if (section) {
                section->Dispose();
                Discard(section->Object());
            }
        }
        // The navigation has its own list of these sections, and tabs that point to their objects;
        // both must go with them.
        _navigationWidget->Clear();
    }

private:
    Ref<SceneObject> _sectionsContainer;
    Ref<ShopNavigationWidget> _navigationWidget;
    /// On the tabs: what the badge of the shop's button has promised.
    Ref<UI::AlertIndicatorsControllerWidget> _badges;
    Store::INativeInAppSystem* _nativeInAppSystem = nullptr;
    Sections _sections;
    std::size_t _shownProducts = 0;
};

std::vector<std::shared_ptr<const IOfferRewardInfoWidgetModel>> ShopMenuView::GetInAppRewards(
    const std::string& inAppId) const
{
    std::vector<std::shared_ptr<const IOfferRewardInfoWidgetModel>> rewards;
    for (const Ref<ShopSectionWidget>& section : _sections) {
        const auto& sold = section->PurchaseWidgets();
        // The type is compared before the id, since a product for real money and one for game
        // currency could share an id. At most one purchase is taken from each section.
        const auto found = std::ranges::find_if(sold, [&](const ShopSectionWidget::Purchase& purchase) {
            return purchase.widget->Type() == Purchases::ePurchaseType::IN_APP &&
                   purchase.model->Id() == inAppId;
        });
        if (found != sold.end()) {
            // The type test above makes this cast valid: the service gives a widget of type IN_APP
            // an in-app model.
            const auto content =
                static_cast<const IInAppPurchaseWidgetModel&>(*found->model).RewardsInfoModels();
            // A product with three contents that two sections sell gives six entries, in the order
            // of the sections.
            rewards.insert(rewards.end(), content.begin(), content.end());
        }
    }
    return rewards;
}

class ShopMenuController
    : public UI::OstMenuController<ShopMenuView, ShopMenuModel, IPurchaseWidgetEventsListener>,
      public IShopMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_gachaChestsUIService, _purchasesSystem, _shopMenuService, _uiSystem);
    }

    void OnBuyButtonClicked(const IPurchaseWidgetModel& model) override;
    void Open(eShopSection section) override;
    Sequence ScrollToSection(const std::string& sectionId) override
    {
        return CastedView().ScrollToSection(sectionId, 0.3f);
    }
    std::vector<std::shared_ptr<const IOfferRewardInfoWidgetModel>> GetInAppRewards(
        const std::string& inAppId) const override
    {
        return CastedView().GetInAppRewards(inAppId);
    }
    void SetTabsListener(IShopNavigationWidgetEventsListener* listener) override
    {
        CastedView().SetTabsListener(listener);
    }

protected:
    void InitializeInternal() override
    {
        ShopMenuView& view = CastedView();
        // The service's call is an argument, so sections and tabs are complete before
        // SetSections() sets up the tab group and the badges over them.
        view.SetSections(
            _shopMenuService->InstantiateShopSections(view.SectionsContainer(), view.TabButtonsContainer()));
    }
    // The view doesn't read its model: what it shows comes from the sections, whose purchases have
    // models of their own.
    std::unique_ptr<ShopMenuModel> CreateModel() override { return nullptr; }
    void PreShow() override
    {
        _purchasesSystem->GrantOwedPurchases();
        if (_firstSection) {
            // The wish is taken out as it is used, so that a later opening without one stays at
            // the top.
            StartRoutine(BeginAt(*std::exchange(_firstSection, {})));
        }
    }

private:
    Routine BeginAt(eShopSection section);

    GachaChests::IGachaChestsUIService* _gachaChestsUIService = nullptr;
    Purchases::IPurchasesSystem* _purchasesSystem = nullptr;
    IShopMenuService* _shopMenuService = nullptr;
    UI::UISystem* _uiSystem = nullptr;
    /// Where it opens, unless that is the top.
    std::optional<eShopSection> _firstSection;
};

// There are three cases. If the shop is already in the stack, the menus above it are hidden and
// the page scrolls. If it isn't, the section is remembered and the menu shown. If it isn't but its
// view is still in transition, the call does nothing.
void ShopMenuController::Open(eShopSection section)
{
    const auto& open = _uiSystem->MenusInStack();
    if (std::ranges::find(open, this) != open.end()) {
        const auto scroll = [this, section] { ScrollToSection(std::string(EnumText(section))); };
        // The scroll waits until the menus above are gone, so the player sees the page move.
        _uiSystem->HideTo(*this).OnComplete({this, scroll});
    } else if (!View().IsTransitioning()) {
        // PreShow() picks this up, so it has to be set before the menu is shown.
        _firstSection = section;
        _uiSystem->ShowMenu(*this);
    }
}

Routine ShopMenuController::BeginAt(eShopSection section)
{
    // The page goes to its top as it opens, and has its sections in place only after that frame.
    co_await NextFrame{};
    // A duration of 0 and Complete() bring the page there at once, without a visible glide from
    // the top.
    CastedView().ScrollToSection(std::string(EnumText(section)), 0).Complete();
}

// Products for real money are bought straight away, chests go to a menu of their own, and the rest
// is confirmed in "IN_GAME_PURCHASE" first. If that menu isn't found, the click has no effect.
void ShopMenuController::OnBuyButtonClicked(const IPurchaseWidgetModel& model)
{
    if (model.Type() == Purchases::ePurchaseType::IN_APP) {
        _shopMenuService->PurchaseInApp(model.Id());
    } else if (model.Id().find("CHEST") != std::string::npos) {
        // What isn't IN_APP has an in-game model here, which makes the cast valid. Chests are
        // known by "CHEST" anywhere in the id, as in "BIG_CHEST_1"; Checker uses the same test to
        // excuse them from a "_GET" text, so keep the two alike.
        const auto& chest = static_cast<const IInGamePurchaseWidgetModel&>(model);
        _gachaChestsUIService->ShowPurchaseChestsMenu(chest.ResourceType(), chest.Id());
    } else if (auto* menu = _uiSystem->FindController<IPurchaseInGameMenu>("IN_GAME_PURCHASE")) {
        // The id comes before the menu is shown, because the menu builds its model from it.
        menu->SetInGame(model.Id());
        _uiSystem->ShowMenu("IN_GAME_PURCHASE");
    }
}

} // namespace

void AddShopMenuTypes(Types& types)
{
    types.Add<ShopMenuController, ShopMenuView, ShopNavigationWidget>();
}

} // namespace Velmora::Shop
