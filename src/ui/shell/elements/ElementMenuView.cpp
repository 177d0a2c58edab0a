/*
 * Binds the parts of the claim menus to their scene fields, fills them from the model and passes a
 * tap on the claim button to the listener with the model's id. Refresh does nothing without a
 * model.
 */
#include "ui/shell/elements/ElementMenuView.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseButton.h"

namespace Velmora::UI {

void ElementMenuView::Describe(Fields& fields)
{
    OstMenuView::Describe(fields);
    // The alert tab is the only field without Required: a scene may leave it out, so Refresh
    // checks it before use.
    fields.Required("_title", _title)
        .Required("_claimTab", _claimTab)
        .Required("_lockedTab", _lockedTab)
        .Required("_claimButton", _claimButton)("_aparmentsAlertTab", _aparmentsAlertTab);
}

void ElementMenuView::InitializeInternal()
{
    _owned.Add(_claimButton);
}

void ElementMenuView::SubscribeToEventsInternal(Subscriptions& on)
{
    on(_claimButton, &BaseButton::onClick, {this, &ElementMenuView::OnClaimClicked});
}

void ElementMenuView::OnClaimClicked()
{
    if (_model) { // else the menu failed to find what it is about
        _listener->OnClaimButtonClicked(_model->ObstacleId);
    }
}

void ElementMenuView::Refresh()
{
    if (!_model) {
        return;
    }
    _title->SetText(_model->Title);
    // The tabs compare the same state with different values, so at most one shows: LOCKED turns
    // the locked tab on and the others off.
    _claimTab->SetActive(_model->State == ElementMenuModel::eState::CLAIMABLE);
    _lockedTab->SetActive(_model->State == ElementMenuModel::eState::LOCKED);
    if (_aparmentsAlertTab) {
        _aparmentsAlertTab->SetActive(_model->State == ElementMenuModel::eState::APARTMENTS_LEFT);
    }
}

void CheckpointMenuView::Describe(Fields& fields)
{
    ElementMenuView::Describe(fields);
    fields.Required("_bonusProfits", _bonusProfits)
        .Required("_bonusWorkerPrice", _bonusWorkerPrice)
        .Required("_bonusWorkerSpawn", _bonusWorkerSpawn)
        .Required("_bonusWorkerLimit", _bonusWorkerLimit);
}

void CheckpointMenuView::Refresh()
{
    ElementMenuView::Refresh();
    // The base returns early without a model, but that ends only its own part, so the check is
    // needed again here.
    if (_model) {
        _bonusProfits->SetText(_model->BonusProfits);
        _bonusWorkerPrice->SetText(_model->BonusWorkerPrice);
        _bonusWorkerSpawn->SetText(_model->BonusWorkerSpawn);
        _bonusWorkerLimit->SetText(_model->BonusWorkerLimit);
    }
}

} // namespace Velmora::UI
