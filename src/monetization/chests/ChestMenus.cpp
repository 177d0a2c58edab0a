/*
 * Opens the menus that show a chest: one where it is for sale or free, and one that only lists its
 * contents. Other code enters the purchase menu through the UI service, which hands ids to the
 * controller before showing it. The controller builds a model from those ids, and the view passes
 * its parts on to the chest widgets. An empty in-game purchase id turns the purchase menu into the
 * free chest menu. Clicks and watched videos come back through the listener to the controller,
 * which calls the UI service or the shop. When free chests change, the events emitter redraws the
 * topmost menu if it shows them.
 */
#include <algorithm>
#include <utility>

#include "data/tables/OstGameStaticModel.h"
#include "economy/cards/CardsPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/texts/FormatUtils.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/chests/ChestWidgets.h"
#include "monetization/chests/ChestsInstaller.h"
#include "monetization/chests/GachaChestSystem.h"
#include "monetization/shop/ShopPorts.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::GachaChests {
namespace {

/// "PURCHASE_CHEST": one chest, and how to get it.
struct IPurchaseChestMenu {
    virtual ~IPurchaseChestMenu() = default;
    /// Before it opens. Without the purchase that sells the chest it shows the next free one.
    virtual void SetData(const std::string& chestId, const std::string& inGameId) = 0;
    /// While it is open.
    virtual void RefreshData(const std::string& chestId, const std::string& inGameId) = 0;
    virtual bool ShowsFreeChest() const = 0;
};

class FreeChestWidgetModel : public IFreeChestWidgetModel {
public:
    void Inject(Container& container)
    {
        container.Fill(_freeGachaChestsSystem, _gameStaticModel, _assets, _cultures, _localization, _times);
    }

    // A waiting chest wins over the rest, so no video is offered while one can be claimed for
    // nothing. Only when none waits does CanBeSkipped choose between a video and plain waiting.
    eState State() const override
    {
        if (_freeGachaChestsSystem->HasAvailableFreeGachaChests()) {
            return eState::FREE;
        }
        return _freeGachaChestsSystem->CanBeSkipped() ? eState::VIDEO : eState::COOLDOWN;
    }
    std::string Id() const override
    {
        // The chest at the front is the one shown. An empty id means that the list is empty, and
        // whoever uses the id has to cope with that.
        const auto& chests = _freeGachaChestsSystem->AvailableFreeGachaChests();
        return chests.empty() ? "" : chests.front();
    }
    std::shared_ptr<Sprite> Icon() const override
    {
        // An id without a row in the table gives no sprite instead of a load through null.
        const auto* chest = _gameStaticModel->gachaChests.Find(Id());
        return chest ? _assets->Load<Sprite>(chest->icon) : nullptr;
    }
    std::string Name() const override { return _localization->Text(Id(), "SHOP"); }
    std::string Cooldown() const override
    {
        return _times->ToShortReadableTime(_freeGachaChestsSystem->NextTime(), -1, TIME_UNIT::SECOND,
                                           TIME_UNIT::DAY, true);
    }
    std::string FreeAmount() const override
    {
        return FormatUtils::ToXValue(
            _cultures->Current().Format(_freeGachaChestsSystem->AvailableDequeues(), "N0"));
    }
    // True while the stack is not full, even when a chest can be claimed already: with 2 of 3
    // collected the next one is still on its way, with 3 of 3 there is none to wait for.
    bool HasCooldown() const override
    {
        return _freeGachaChestsSystem->AvailableDequeues() < _freeGachaChestsSystem->MaxDequeueStack();
    }

private:
    IFreeGachaChestsSystem* _freeGachaChestsSystem = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Assets* _assets = nullptr;
    Cultures* _cultures = nullptr;
    Localization* _localization = nullptr;
    TimeFormatter* _times = nullptr;
};

class GachaChestsUIService : public IGachaChestsUIService {
public:
    void Inject(Container& container)
    {
        _container = &container;
        container.Fill(_gachaChestUseCases, _gachaChestSystem, _freeGachaChestsSystem);
        container.Fill(_uiSystem, _cardsSystem, _assets, _cultures, _localization);
    }

    void ShowPurchaseChestsMenu(const std::string& id, const std::string& inGameId) override
    {
        // SetData only stores the ids, and the menu's model is built from them, so it comes before
        // ShowMenu. The other way round the menu could open with the chest it showed last.
        _uiSystem->FindController<IPurchaseChestMenu>("PURCHASE_CHEST")->SetData(id, inGameId);
        _uiSystem->ShowMenu("PURCHASE_CHEST");
    }
    std::unique_ptr<IFreeChestWidgetModel> GetFreeChestWidgetModel() override
    {
        return _container->Make<FreeChestWidgetModel>();
    }
    ChestInfoWidgetModel GetChestInfoWidgetModel(const std::string& chestId) const override;
    void ClaimFreeGachaChest() override { _gachaChestUseCases->LaunchFreeGachaChest(); }
    void SkipFreeGachaChestCooldown() override
    {
        // The cooldown ends first, so that the claim that follows finds a chest ready.
        _freeGachaChestsSystem->SkipCooldown();
        ClaimFreeGachaChest();
    }

private:
    Container* _container = nullptr;
    IGachaChestsOpening* _gachaChestUseCases = nullptr;
    IGachaChestSystem* _gachaChestSystem = nullptr;
    IFreeGachaChestsSystem* _freeGachaChestsSystem = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Cards::ICardsSystem* _cardsSystem = nullptr;
    Assets* _assets = nullptr;
    Cultures* _cultures = nullptr;
    Localization* _localization = nullptr;
};

ChestInfoWidgetModel GachaChestsUIService::GetChestInfoWidgetModel(const std::string& chestId) const
{
    ChestInfoWidgetModel info;
    info.ChestName = _localization->Text("UI_" + chestId);
    info.Icon = _assets->Load<Sprite>(_gachaChestSystem->GetIcon(chestId));
    const auto write = [this](double amount) { return _cultures->DeviceLanguage().Format(amount, "N0"); };
    double fragments = 0;
    // Without known amounts the fragments stay 0 and the blueprints text stays empty, which hides
    // its tab in the widget.
    if (const auto ranges = _gachaChestSystem->GetGachaChestRewardsAmounts(chestId)) {
        for (const auto& [reward, range] : *ranges) {
            // Both the general CARDS reward and a reward that names a single card count as
            // fragments. Their upper ends are added up: CARDS up to 20 and one card up to 5 show
            // 25. Other rewards, blueprints aside, are not shown.
            if (reward == "CARDS" || _cardsSystem->Find(reward)) {
                fragments += range.max;
            } else if (reward == "BLUEPRINTS") {
                info.Blueprints = write(range.min) + " - " + write(GetMost(range.min, range.max));
            }
        }
    }
    info.Fragments = write(fragments);
    return info;
}

/// Keeps the open menu that shows free chests up to date.
class GachaChestEventsEmitter : public IGachaChestEventsEmitter {
public:
    void Inject(Container& container) { container.Fill(_uiSystem); }
    void OnFreeGachaChestsUpdated() override
    {
        // This may be null. The first test guards against it and dynamic_cast turns null into
        // null, so nothing happens then.
        UI::MenuController* top = _uiSystem->TopMostMenu();
        if (top && top->Id() == "SHOP") {
            top->View().Refresh();
        } else if (auto* menu = dynamic_cast<IPurchaseChestMenu*>(top); menu && menu->ShowsFreeChest()) {
            // Empty ids keep the menu in its free mode and make it build a fresh model, so icon,
            // name and contents follow when another chest has come to the front.
            menu->RefreshData("", "");
        }
    }

private:
    UI::OstUISystem* _uiSystem = nullptr;
};

// ---- PURCHASE_CHEST

struct PurchaseChestMenuModel {
    // For a free chest this is the id that the free chest model gives, not the one handed to
    // SetData.
    std::string Id;
    ChestInfoWidgetModel ChestInfo;
    /// One of these: what sells the chest, or the way to a free one.
    std::unique_ptr<Shop::IInGamePurchaseWidgetModel> InGamePurchase;
    std::unique_ptr<IFreeChestWidgetModel> FreeChestWidget;
};

// Extends the widget's own listener, so that one object can be passed to the free chest widget and
// also hear the buy button.
struct IPurchaseChestMenuViewEventsListener : IFreeChestWidgetEventsListener {
    virtual void OnBuyButtonClicked() = 0;
    virtual void OnBuyButtonNoResourcesClicked() = 0;
};

class PurchaseChestMenuView
    : public UI::OstMenuView<PurchaseChestMenuModel, IPurchaseChestMenuViewEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_chestInfoWidget", _chestInfoWidget).Required("_freeChestWidget", _freeChestWidget);
        fields.Required("_buyInGameButton", _buyInGameButton);
        fields("_inGameElements", _inGameElements)("_freeElements", _freeElements);
    }
    void Refresh() override
    {
        _chestInfoWidget->Refresh();
        // Which of the two pointers the model carries decides between the groups; CreateModel
        // fills one or the other.
        for (const Ref<SceneObject>& element : _inGameElements) {
            element->SetActive(_model->InGamePurchase != nullptr);
        }
        for (const Ref<SceneObject>& element : _freeElements) {
            element->SetActive(_model->FreeChestWidget != nullptr);
        }
        if (_model->InGamePurchase) {
            _buyInGameButton->SetData(_model->InGamePurchase->PriceButtonModel());
        }
        _freeChestWidget->Refresh();
    }

protected:
    void SetModelInternal(PurchaseChestMenuModel* model) override
    {
        _chestInfoWidget->SetData(model->ChestInfo);
        // A borrowed pointer, null when the chest is for sale. The model keeps ownership and has
        // to outlive its use in the widget.
        _freeChestWidget->SetData(model->FreeChestWidget.get());
    }
    void SetListenerInternal(IPurchaseChestMenuViewEventsListener* listener) override
    {
        _freeChestWidget->SetListener(listener);
    }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        using Listener = IPurchaseChestMenuViewEventsListener;
        on(_buyInGameButton, &UI::BaseButton::onClick, {_listener, &Listener::OnBuyButtonClicked});
        on(_buyInGameButton, &UI::BuyButton::onClickNoResources,
           {_listener, &Listener::OnBuyButtonNoResourcesClicked});
    }

private:
    Ref<ChestInfoWidget> _chestInfoWidget;
    Ref<UI::BuyButton> _buyInGameButton;
    Ref<FreeChestWidget> _freeChestWidget;
    /// Seen only while the chest is for sale, or free.
    std::vector<Ref<SceneObject>> _inGameElements;
    std::vector<Ref<SceneObject>> _freeElements;
};

class PurchaseChestMenuController
    : public UI::OstMenuController<PurchaseChestMenuView, PurchaseChestMenuModel,
                                   IPurchaseChestMenuViewEventsListener>,
      public IPurchaseChestMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_gachaChestsUIService, _shopMenuService, _uiSystem);
    }
    void SetData(const std::string& chestId, const std::string& inGameId) override
    {
        _chestId = chestId;
        _inGameId = inGameId;
    }
    void RefreshData(const std::string& chestId, const std::string& inGameId) override
    {
        // New ids first, then a model built from them, then the redraw. CreateModel reads the
        // stored ids and Refresh shows the model that the view holds, so another order would show
        // the old chest.
        SetData(chestId, inGameId);
        CastedView().SetModel(CreateModel());
        CastedView().Refresh();
    }
    // The same test as in CreateModel. The two must stay in step, or updates would pass over a
    // menu that shows a free chest.
    bool ShowsFreeChest() const override { return _inGameId.empty(); }

    void OnBuyButtonClicked() override { _shopMenuService->PurchaseInGame(_inGameId); }
    void OnBuyButtonNoResourcesClicked() override
    {
        const auto showGems = [this] { _shopMenuService->OpenShop(Shop::eShopSection::GEMS); };
        // The shop opens when the hiding is complete and not at the click, so it does not come up
        // over a menu that is still closing.
        _uiSystem->HideMenu(*this).OnComplete({this, showGems});
    }
    // The widget's listener demands this method, but in this menu the main button leads nowhere.
    void OnMainButtonClicked() override {}
    void OnClaimFreeClicked() override { _gachaChestsUIService->ClaimFreeGachaChest(); }
    void OnVideoWatched() override { _gachaChestsUIService->SkipFreeGachaChestCooldown(); }

protected:
    std::unique_ptr<PurchaseChestMenuModel> CreateModel() override
    {
        auto model = std::make_unique<PurchaseChestMenuModel>();
        model->Id = _chestId;
        // The free chest's model is made first because the id comes from it: after SetData("", "")
        // with A and B in the list, Id becomes A. A chest id that was handed in is replaced here,
        // while a chest for sale keeps it.
        if (_inGameId.empty()) {
            model->FreeChestWidget = _gachaChestsUIService->GetFreeChestWidgetModel();
            model->Id = model->FreeChestWidget->Id();
        } else {
            model->InGamePurchase = _shopMenuService->CreateInGamePurchaseWidgetModel(_inGameId);
        }
        model->ChestInfo = _gachaChestsUIService->GetChestInfoWidgetModel(model->Id);
        return model;
    }

private:
    IGachaChestsUIService* _gachaChestsUIService = nullptr;
    Shop::IShopMenuService* _shopMenuService = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    std::string _chestId;
    std::string _inGameId;
};

// ---- CHEST_INFO

class ChestInfoMenuModel : public IChestInfoMenuModel {
public:
    // Both are taken by value and moved in, so the model owns its texts and does not change when
    // the controller is given another id.
    ChestInfoMenuModel(std::string chestId, ChestInfoWidgetModel content)
        : _chestId(std::move(chestId)), _content(std::move(content))
    {}
    const ChestInfoWidgetModel& ChestInfoModel() const override { return _content; }
    const std::string& ChestID() const override { return _chestId; }

private:
    std::string _chestId;
    ChestInfoWidgetModel _content;
};

class ChestInfoMenuView : public UI::OstMenuView<IChestInfoMenuModel, UI::NoListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_chestInfoWidget", _chestInfoWidget);
    }
    void Refresh() override { _chestInfoWidget->Refresh(); }

protected:
    void SetModelInternal(IChestInfoMenuModel* model) override
    {
        _chestInfoWidget->SetData(model->ChestInfoModel());
    }

private:
    Ref<ChestInfoWidget> _chestInfoWidget;
};

class ChestInfoMenuController
    : public UI::OstMenuController<ChestInfoMenuView, IChestInfoMenuModel, UI::NoListener>,
      public IChestInfoMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_gachaChestsUIService);
    }
    // Takes effect with the next model that is created; one that is already shown keeps its chest.
    void SetChestId(const std::string& chestId) override { _chestId = chestId; }

protected:
    std::unique_ptr<IChestInfoMenuModel> CreateModel() override
    {
        return std::make_unique<ChestInfoMenuModel>(_chestId,
                                                    _gachaChestsUIService->GetChestInfoWidgetModel(_chestId));
    }

private:
    IGachaChestsUIService* _gachaChestsUIService = nullptr;
    std::string _chestId;
};

} // namespace

void ChestMenusInstaller::InstallBindings(Container& container)
{
    container.Single<GachaChestsUIService, IGachaChestsUIService>();
    container.Single<GachaChestEventsEmitter, IGachaChestEventsEmitter>();
}

void AddChestsTypes(Types& types)
{
    types.Add<ChestInfoMenuController, ChestInfoMenuView, PurchaseChestMenuController,
              PurchaseChestMenuView>();
    // The menu views hold these widgets as fields, so their types are registered along with the
    // menus.
    AddChestWidgetTypes(types);
}

} // namespace Velmora::GachaChests
