/*
 * Collects the badges below a menu once, in Initialize, and refreshes that stored list on demand,
 * so Initialize must come first and badges added later are left out.
 */
#include "ui/framework/AlertIndicators.h"

namespace Velmora::UI {

void AlertIndicatorsControllerWidget::Initialize()
{
    _alertIndicators = Object().GetAllBelow<IAlertIndicatorWidget>(Include::Inactive);
    for (IAlertIndicatorWidget* badge : _alertIndicators) {
        badge->Initialize();
    }
}

void AlertIndicatorsControllerWidget::Refresh()
{
    for (IAlertIndicatorWidget* badge : _alertIndicators) {
        badge->Refresh();
    }
}

} // namespace Velmora::UI
