/*
 * Runs the opening of the main menu and of the header side by side. The game elements widget
 * appears, and the task ends, only once both are through.
 */
#include "ui/shell/TaskShowMainMenu.h"

#include "engine/base/Container.h"
#include "engine/tweens/Tweens.h"
#include "ui/shell/OstUISystem.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::UI {

void TaskShowMainMenu::Inject(Container& container)
{
    Task::Inject(container);
    container.Fill(_uiSystem, _gameElementsWidget);
}

void TaskShowMainMenu::DoStart()
{
    GetTweens()
        .Create()
        .Append(_uiSystem->ShowMainMenu())
        .Join(_uiSystem->ShowHeader())
        .OnComplete({this, [this] {
                         _gameElementsWidget->Show();
                         _gameElementsWidget->Refresh();
                         // Comes last, so the widget is shown and refreshed before the task counts
                         // as done.
                         Complete();
                     }});
}

} // namespace Velmora::UI
