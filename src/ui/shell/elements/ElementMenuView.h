#pragma once

#include "ui/framework/OstMenuView.h"
#include "ui/shell/elements/ElementMenuPorts.h"

namespace Velmora {
class Label;
}

namespace Velmora::UI {

/// A title, and a tab for each state. Only that of the first has the button that claims.
class ElementMenuView : public OstMenuView<ElementMenuModel, IElementMenuViewEventsListener> {
public:
    void Refresh() override;

    void Describe(Fields& fields) override;

protected:
    void InitializeInternal() override;
    void SubscribeToEventsInternal(Subscriptions& on) override;

private:
    void OnClaimClicked();

    Ref<Label> _title;
    Ref<SceneObject> _claimTab;
    Ref<SceneObject> _lockedTab;
    /// Not for apartments.
    Ref<SceneObject> _aparmentsAlertTab;
    Ref<BaseButton> _claimButton;
};

/// Also shows what becomes better.
class CheckpointMenuView : public ElementMenuView {
public:
    void Refresh() override;

    void Describe(Fields& fields) override;

private:
    Ref<Label> _bonusProfits;
    Ref<Label> _bonusWorkerPrice;
    Ref<Label> _bonusWorkerSpawn;
    Ref<Label> _bonusWorkerLimit;
};

} // namespace Velmora::UI
