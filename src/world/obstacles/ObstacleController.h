#pragma once

#include "engine/base/Tracked.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Obstacles {

/// An obstacle from the first blow to the moment that it is out of the way.
class ObstacleController : public IObstacleController, public Tracked {
public:
    ObstacleController(ObstacleModel model, IObstaclesEventsEmitter& events,
                       IObstaclesRewardsService& rewards)
        : _model(std::move(model)), _events(events), _rewards(rewards)
    {}

    const ObstacleModel& Model() const override { return _model; }
    IObstacleView* View() const override { return _view.Get(); }
    void BindView(IObstacleView& view);
    void ApplyDamage(double amount) override;
    void MarkAsDestroyed() override;
    /// As it was when it was saved. The health counts only if the level has not changed since.
    void Load(int level, double currentHealth, ObstacleState state);
    /// Takes the view along.
    void Dispose();

private:
    void SetState(ObstacleState state);
    void OnClicked() { _events.OnObstacleClicked(*this); }

    ObstacleModel _model;
    Ref<IObstacleView> _view;
    IObstaclesEventsEmitter& _events;
    IObstaclesRewardsService& _rewards;
};

} // namespace Velmora::Obstacles
