/*
 * Draws one state of the button that buys a worker, and passes its click to the listener. The
 * surrounding widget refreshes in every frame, so the last shown level, language and cost are
 * remembered and texts are rebuilt only when one of them changes.
 */
#include "ui/shell/mainmenu/SpawnWorkerWidget.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Localization.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/NumberFormatPorts.h"

namespace Velmora::UI {

// The argument serves only to choose the overload by its type. The numbers must stay equal to
// those of the enum.
EnumNames NamesOf(eSpawnWorkerState)
{
    static constexpr EnumName names[] = {{"AVAILABLE", 0}, {"NO_RESOURCES", 1}, {"MAX_REACHED", 2}};
    return names;
}

void SpawnWorkerState::Describe(Fields& fields)
{
    fields("_workerState", _workerState).Required("_slider", _slider).Required("_levelLabel", _levelLabel);
    // The button and portrait aren't required, so a state can do without them.
    fields.Required("_costLabel", _costLabel)("_button", _button)("_portrait", _portrait);
    fields("_portraits", _portraits);
}

void SpawnWorkerState::Inject(Container& container)
{
    container.Fill(_numberFormatService, _localization);
}

void SpawnWorkerState::SubscribeToEventsInternal(Subscriptions& on)
{
    on(_button, &BaseButton::onClick,
       {_listener, &ISpawnWorkerWidgetEventsListener::OnSpawnWorkerButtonClicked});
}

void SpawnWorkerState::RefreshInternal()
{
    _slider->SetValue(_model->LevelProgress());
    // Texts only when they change: this runs in every frame.
    const int level = _model->WorkerSpawnLevel();
    if (level != _shownLevel || _localization->Language() != _shownLanguage) {
        _shownLevel = level;
        _shownLanguage = _localization->Language();
        _levelLabel->SetText(_localization->Format("UI_LEVEL_X", "UI", {std::to_string(level)}));
        if (_portrait && !_portraits.empty()) {
            // Levels count from 1 and the list from 0. With 4 portraits, level 2 takes index 1,
            // level 9 is held to 4 and takes index 3, and level 0 is held to 1 and takes index 0.
            // The list must not be empty here, or the upper bound would fall below the lower.
            _portrait->SetSprite(_portraits[static_cast<std::size_t>(
                std::clamp(level, 1, static_cast<int>(_portraits.size())) - 1)]);
        }
    }
    if (const double cost = _model->SpawnCost(); cost != _shownCost) {
        _shownCost = cost;
        _costLabel->SetText(_numberFormatService->ToResourceValue(cost, "money"));
    }
}

} // namespace Velmora::UI
