/*
 * Gets its model for the id given to SetData, which has to come first, and claims only once the
 * menu has hidden.
 */
#include "ui/shell/elements/ElementMenuController.h"

#include "engine/base/Container.h"
#include "ui/framework/UISystem.h"

namespace Velmora::UI {

void ElementMenuController::Inject(Container& container)
{
    OstMenuController::Inject(container);
    container.Fill(_service, _uiSystem);
}

std::unique_ptr<ElementMenuModel> ElementMenuController::CreateModel()
{
    return _service->GetMenuModel(_obstacleId);
}

void ElementMenuController::OnClaimButtonClicked(const std::string& obstacleId)
{
    // A second tap would claim a second time.
    if (!_uiSystem->IsTransitioning()) {
        // The id is captured by value: the view passes a reference into its model, and the claim
        // runs later.
        const Callback<void()> claim(this,
                                     [this, obstacleId] { _service->OnClaimButtonClicked(obstacleId); });
        _uiSystem->HideMenu(*this).OnComplete(claim);
    }
}

} // namespace Velmora::UI
