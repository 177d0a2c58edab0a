#pragma once

#include "ui/framework/OstMenuController.h"
#include "ui/shell/elements/ElementMenuPorts.h"
#include "ui/shell/elements/ElementMenuView.h"

namespace Velmora::UI {

/// A menu in which the player claims something of the building.
class ElementMenuController
    : public OstMenuController<ElementMenuView, ElementMenuModel, IElementMenuViewEventsListener>,
      public IElementMenu {
public:
    void SetData(const std::string& obstacleId) override { _obstacleId = obstacleId; }
    /// Closes the menu first: nothing shall cover what happens then.
    void OnClaimButtonClicked(const std::string& obstacleId) override;

    void Inject(Container& container) override;

protected:
    std::unique_ptr<ElementMenuModel> CreateModel() override;

private:
    IElementMenuService* _service = nullptr;
    UISystem* _uiSystem = nullptr;
    std::string _obstacleId;
};

} // namespace Velmora::UI
