#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "monetization/chests/ChestWidgets.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/UISystem.h"
#include "world/elementmenus/ElementMenuPorts.h"
#include "world/elementmenus/ElementMenusInstaller.h"

namespace Velmora::ElementMenus {
namespace {

struct IElementMenuViewEventsListener {
    virtual ~IElementMenuViewEventsListener() = default;
    virtual void OnClaimButtonClicked(const std::string& obstacleId) = 0;
};

/// A title, and a tab for each state. Only that of the first has the button that claims.
class ElementMenuView : public UI::OstMenuView<ElementMenuModel, IElementMenuViewEventsListener> {
public:
    void Refresh() override
    {
        if (!_model) {
            return;
        }
        _title->SetText(_model->Title);
        _chestInfoWidget->Object().SetActive(_model->Chest.has_value());
        if (_model->Chest) {
            _chestInfoWidget->SetData(*_model->Chest);
            _chestInfoWidget->Refresh();
        }
        _claimTab->SetActive(_model->State == ElementMenuModel::eState::CLAIMABLE);
        const bool isWon = _model->State == ElementMenuModel::eState::CLAIMABLE ||
                           _model->State == ElementMenuModel::eState::COMING_SOON;
        _party->SetActive(isWon);
        // It still keeps touches from the shade, which would close the menu.
        _panel->SetColor(isWon ? Color{1, 1, 1, 0} : Color{});
        _lockedTab->SetActive(_model->State == ElementMenuModel::eState::LOCKED);
        if (_aparmentsAlertTab) {
            _aparmentsAlertTab->SetActive(_model->State == ElementMenuModel::eState::APARTMENTS_LEFT);
        }
        if (_comingSoonTab) {
            _comingSoonTab->SetActive(_model->State == ElementMenuModel::eState::COMING_SOON);
        }
    }

    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_title", _title).Required("_claimButton", _claimButton);
        fields.Required("_claimTab", _claimTab).Required("_lockedTab", _lockedTab);
        fields.Required("_party", _party).Required("_panel", _panel);
        fields.Required("_chestInfoWidget", _chestInfoWidget);
        fields("_aparmentsAlertTab", _aparmentsAlertTab)("_comingSoonTab", _comingSoonTab);
        fields("_hoorayButton", _hoorayButton);
    }

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_claimButton, &UI::BaseButton::onClick, {this, &ElementMenuView::OnClaimClicked});
        on(_hoorayButton, &UI::BaseButton::onClick, {this, &ElementMenuView::OnClaimClicked});
    }

private:
    void OnClaimClicked()
    {
        if (_model) { // else the menu failed to find what it is about
            _listener->OnClaimButtonClicked(_model->ObstacleId);
        }
    }

    Ref<Label> _title;
    Ref<SceneObject> _claimTab;
    /// That something can be claimed is worth one, and so is the last building: the panel's face gives way to
    /// a stage.
    Ref<SceneObject> _party;
    Ref<Image> _panel;
    Ref<SceneObject> _lockedTab;
    /// Not for apartments.
    Ref<SceneObject> _aparmentsAlertTab;
    /// Only for lifts.
    Ref<SceneObject> _comingSoonTab;
    Ref<UI::BaseButton> _hoorayButton;
    Ref<UI::BaseButton> _claimButton;
    Ref<GachaChests::ChestInfoWidget> _chestInfoWidget;
};

/// Also shows what becomes better.
class CheckpointMenuView : public ElementMenuView {
public:
    void Refresh() override
    {
        ElementMenuView::Refresh();
        if (_model) {
            _bonusProfits->SetText(_model->BonusProfits);
            _bonusWorkerPrice->SetText(_model->BonusWorkerPrice);
            _bonusWorkerSpawn->SetText(_model->BonusWorkerSpawn);
            _bonusWorkerLimit->SetText(_model->BonusWorkerLimit);
        }
    }

    void Describe(Fields& fields) override
    {
        ElementMenuView::Describe(fields);
        fields.Required("_bonusProfits", _bonusProfits).Required("_bonusWorkerPrice", _bonusWorkerPrice);
        fields.Required("_bonusWorkerSpawn", _bonusWorkerSpawn);
        fields.Required("_bonusWorkerLimit", _bonusWorkerLimit);
    }

private:
    Ref<Label> _bonusProfits;
    Ref<Label> _bonusWorkerPrice;
    Ref<Label> _bonusWorkerSpawn;
    Ref<Label> _bonusWorkerLimit;
};

/// A menu in which the player claims something of the building.
class ElementMenuController
    : public UI::OstMenuController<ElementMenuView, ElementMenuModel, IElementMenuViewEventsListener>,
      public IElementMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_service, _uiSystem);
    }
    void SetData(const std::string& obstacleId) override { _obstacleId = obstacleId; }
    void Renew() override
    {
        CastedView().SetModel(CreateModel());
        CastedView().Refresh();
    }

    /// The menu goes first: nothing shall cover what happens in the building then. A chest comes while it
    /// goes.
    void OnClaimButtonClicked(const std::string& obstacleId) override
    {
        if (_uiSystem->IsTransitioning()) {
            return; // a second tap would claim a second time
        }
        const bool opensChest = CastedView().Model()->OpensChest;
        const Sequence hiding = _uiSystem->HideMenu(*this);
        if (opensChest) {
            _service->OnClaimButtonClicked(obstacleId);
        } else {
            hiding.OnComplete({this, [this, obstacleId] { _service->OnClaimButtonClicked(obstacleId); }});
        }
    }

protected:
    std::unique_ptr<ElementMenuModel> CreateModel() override { return _service->GetMenuModel(_obstacleId); }

private:
    IElementMenuService* _service = nullptr;
    UI::UISystem* _uiSystem = nullptr;
    std::string _obstacleId;
};

} // namespace

void AddElementMenusTypes(Types& types)
{
    types.Add<CheckpointMenuView, ElementMenuController, ElementMenuView>();
}

} // namespace Velmora::ElementMenus
