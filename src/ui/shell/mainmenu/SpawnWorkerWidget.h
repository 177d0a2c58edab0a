#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/framework/WidgetWithStates.h"
#include "ui/shell/mainmenu/MainMenuPorts.h"

namespace Velmora {
class Image;
class Label;
class Localization;
class Slider;
class Sprite;
} // namespace Velmora

namespace Velmora::UI {

class BaseButton;
struct INumberFormatService;

/// One look of the button that buys the next worker.
class SpawnWorkerState : public StateWidget<eSpawnWorkerState, const ISpawnWorkerWidgetModel*,
                                            ISpawnWorkerWidgetEventsListener> {
public:
    eSpawnWorkerState State() const override { return _workerState; }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void SubscribeToEventsInternal(Subscriptions& on) override;
    void RefreshInternal() override;

private:
    INumberFormatService* _numberFormatService = nullptr;
    Localization* _localization = nullptr;
    eSpawnWorkerState _workerState = eSpawnWorkerState::AVAILABLE;
    /// The way to workers of a higher level.
    Ref<Slider> _slider;
    Ref<Label> _levelLabel;
    Ref<Label> _costLabel;
    /// Shows who is in the next box: one portrait a level, the last one also for all above.
    Ref<Image> _portrait;
    std::vector<std::shared_ptr<Sprite>> _portraits;
    /// Only where a worker can be bought.
    Ref<BaseButton> _button;
    int _shownLevel = 0;
    std::string _shownLanguage;
    double _shownCost = -1;
};

/// Sells workers. It follows the game in every frame.
class SpawnWorkerWidget
    : public WidgetWithStates<eSpawnWorkerState, SpawnWorkerState, const ISpawnWorkerWidgetModel*,
                              ISpawnWorkerWidgetEventsListener> {
protected:
    eSpawnWorkerState GetCurrentState() const override { return _model->State(); }
    void TickInternal(float) override { Refresh(); }
};

} // namespace Velmora::UI
