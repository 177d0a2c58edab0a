#include "ui/shell/mainmenu/SpawnWorkerWidget.h"

#include "engine/Container.h"
#include "engine/Localization.h"
#include "engine/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/NumberFormatPorts.h"

namespace Velmora::UI {

EnumNames NamesOf(eSpawnWorkerState)
{
    static constexpr EnumName names[] = {{"AVAILABLE", 0}, {"NO_RESOURCES", 1}, {"MAX_REACHED", 2}};
    return names;
}

// ---- one look

void SpawnWorkerState::Describe(Fields& fields)
{
    fields("_workerState", _workerState)
        .Required("_slider", _slider)
        .Required("_levelLabel", _levelLabel)
        .Required("_costLabel", _costLabel)("_button", _button);
}

void SpawnWorkerState::Inject(Container& container)
{
    container.Fill(_numberFormatService, _localization);
}

void SpawnWorkerState::InitializeInternal()
{
    _owned.Add(_button.Get());
}

void SpawnWorkerState::SetListenerInternal(ISpawnWorkerWidgetEventsListener*)
{
    SubscribeToEvents();
}

void SpawnWorkerState::SubscribeToEventsInternal(Subscriptions& on)
{
    if (_listener) {
        on(_button, &BaseButton::onClick,
           {_listener, &ISpawnWorkerWidgetEventsListener::OnSpawnWorkerButtonClicked});
    }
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
    }
    if (const double cost = _model->SpawnCost(); cost != _shownCost) {
        _shownCost = cost;
        _costLabel->SetText(_numberFormatService->ToResourceValue(cost, "money"));
    }
}

// ---- all of them

void SpawnWorkerWidget::InitializeInternal()
{
    _states = Object().GetAllBelow<SpawnWorkerState>(Include::Inactive);
    for (SpawnWorkerState* state : _states) {
        _owned.Add(state);
    }
}

void SpawnWorkerWidget::SetDataInternal(const ISpawnWorkerWidgetModel* const& model)
{
    for (SpawnWorkerState* state : _states) {
        state->SetData(model);
    }
}

void SpawnWorkerWidget::SetListenerInternal(ISpawnWorkerWidgetEventsListener* listener)
{
    for (SpawnWorkerState* state : _states) {
        state->SetListener(listener);
    }
}

void SpawnWorkerWidget::RefreshInternal()
{
    const eSpawnWorkerState current = _model->State();
    for (SpawnWorkerState* state : _states) {
        state->Object().SetActive(state->State() == current);
        if (state->State() == current) {
            state->Refresh();
        }
    }
}

} // namespace Velmora::UI
