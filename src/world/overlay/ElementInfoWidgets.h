#pragma once

#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/tweens/Sequence.h"
#include "world/crane/CranePorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/GameElementWidget.h"
#include "world/overlay/GameElementsWidgetModel.h"

namespace Velmora {
class Image;
class Localization;
class Slider;
class Sprite;
class TimeFormatter;
class UnitUtils;
} // namespace Velmora
namespace Velmora::Checkpoints {
class CheckpointsUseCases;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}
namespace Velmora::Obstacles {
class ObstaclesUseCases;
}
namespace Velmora::UI {
class BaseButton;
}
namespace Velmora::Workers {
class WorkersUseCases;
}

namespace Velmora::Overlay {

/// Says how good a worker is.
class WorkerInfoWidget : public GameElementWidget<Workers::IWorkerController> {
public:
    void LateTick(float deltaTime) override;
    void Describe(Fields& fields) override;

protected:
    void Show(const Workers::IWorkerController& worker) override;

private:
    LiveLabel<int> _level;
    Ref<Workers::IWorkerView> _worker;
    /// In cells above the floor.
    float _height = 0;
};

/// Says how good a wheelbarrow is.
class WheelbarrowInfoWidget : public GameElementWidget<Wheelbarrows::IWheelbarrowController> {
public:
    void Describe(Fields& fields) override;

protected:
    void Show(const Wheelbarrows::IWheelbarrowController& wheelbarrow) override;

private:
    LiveLabel<int> _level;
};

/// Says how much lies there, unless it is one thing.
class PickupInfoWidget : public GameElementWidget<Pickups::IPickupController> {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void Show(const Pickups::IPickupController& pickup) override;

private:
    LiveLabel<double> _amount;
    UnitUtils* _units = nullptr;
};

/// Says how hard an obstacle is; once somebody has struck it, how much of it is left, and for how long.
class ObstacleInfoWidget : public GameElementWidget<Obstacles::IObstacleController> {
public:
    /// Somebody works on it.
    bool HasFocus() const { return _hasFocus; }
    /// The bar glides to its new value, and grows when it has to hold the time.
    void LateTick(float deltaTime) override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override { _shownHealth = _roomForTime = -1; }
    void Show(const Obstacles::IObstacleController& obstacle) override;
    Anchor AnchorOf(const Obstacles::IObstacleController& obstacle) const override;

private:
    /// From 0, a slim bar, to 1.
    void MakeRoomForTime(float room);

    Ref<SceneObject> _levelTab;
    LiveLabel<int> _level;
    Ref<SceneObject> _healthTab;
    Ref<Slider> _healthProgress;
    LiveLabel<float, std::string> _timeLeft;
    bool _hasFocus = false;
    float _health = 1;
    float _shownHealth = -1;
    float _roomForTime = -1;
    Localization* _localization = nullptr;
    Obstacles::ObstaclesUseCases* _obstaclesUseCases = nullptr;
    TimeFormatter* _times = nullptr;
};

/// Says what a wheelbarrow in the hand would leave of an obstacle.
class WheelbarrowDamageInfoWidget : public GameElementWidget<Strike> {
public:
    void LateTick(float deltaTime) override;

    void Describe(Fields& fields) override;

protected:
    void InitializeInternal() override { _lastFinalHealth = -1; }
    void Show(const Strike& strike) override;
    Anchor AnchorOf(const Strike& strike) const override;

private:
    LiveLabel<int> _level;
    Ref<Slider> _healthProgress;
    Ref<Slider> _healthFinalProgress;
    float _lastFinalHealth = -1;
    SequenceSlot _draining;
};

/// The face of a button over a barrier or a lift: it looks ready only once all homes below are open.
class WayUp {
public:
    void Describe(Fields& fields);
    void Inject(Container& container);
    void Show(const Obstacles::IObstacleController& obstacle) const;

private:
    Ref<Image> _face;
    std::shared_ptr<Sprite> _open;
    std::shared_ptr<Sprite> _closed;
    Checkpoints::CheckpointsUseCases* _checkpointsUseCases = nullptr;
};

/// The button that opens the menu of a finished apartment or checkpoint.
class ObstacleFinishedInfoWidget : public GameElementWidget<Obstacles::IObstacleController> {
public:
    SceneObject* ActionButton() const override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void Show(const Obstacles::IObstacleController& obstacle) override;
    Anchor AnchorOf(const Obstacles::IObstacleController& obstacle) const override;

private:
    void OnClicked() { _listener->OnActionButtonClicked(Id()); }

    LiveLabel<eObstacleReward, std::string> _buttonLabel;
    Ref<UI::BaseButton> _actionButton;
    WayUp _wayUp;
    Localization* _localization = nullptr;
};

/// The button that leads to the next building, or says that there is none yet.
class EndLevelInfoWidget : public GameElementWidget<Obstacles::IObstacleController> {
public:
    SceneObject* ActionButton() const override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void SubscribeToEventsInternal(UI::Subscriptions& on) override;
    void Show(const Obstacles::IObstacleController& obstacle) override;
    Anchor AnchorOf(const Obstacles::IObstacleController& obstacle) const override;

private:
    void OnClicked() { _listener->OnNextLevelButtonClicked(Id()); }

    Ref<UI::BaseButton> _actionButton;
    Ref<SceneObject> _activateState;
    Ref<SceneObject> _comingSoonState;
    WayUp _wayUp;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

/// Says when the crane brings the next worker, and how good that one is.
class CraneInfoWidget : public GameElementWidget<Cranes::ICraneController> {
public:
    void LateTick(float deltaTime) override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void Show(const Cranes::ICraneController&) override {}
    Anchor AnchorOf(const Cranes::ICraneController& crane) const override;

private:
    LiveLabel<int> _levelLabel;
    LiveLabel<int, std::string> _timeLabel;
    Ref<Image> _progress;
    /// Instead of the time, which stands still while there is no room for a box.
    Ref<SceneObject> _rest;
    Localization* _localization = nullptr;
    TimeFormatter* _times = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Workers::WorkersUseCases* _workersUseCases = nullptr;
};

} // namespace Velmora::Overlay
