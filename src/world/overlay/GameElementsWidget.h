/*
 * Gathers the bubbles over the building behind one interface: a pool for each kind of element and
 * a single bubble for the crane. The model says which elements need a bubble, and the pools hold
 * the widgets that show them. Two flags carry the state between frames: _isReady lets LateTick
 * work at all, and _isStale tells it to match the pools with the model first.
 */
#pragma once

#include "ui/framework/BaseWidget.h"
#include "world/overlay/ElementInfoWidgets.h"
#include "world/overlay/GameElementsWidgetModel.h"
#include "world/overlay/GeneratorInfoWidgets.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::UI {
// Declaring it is enough for a Ref; the .cpp includes the full type, which it needs to call Show
// and Hide.
class UIVisibilityAnimationBase;
}

namespace Velmora::Overlay {

// Content files ask for them by these names.
class ApartmentInfoWidgetPool : public GameElementWidgetPool<ApartmentInfoWidget> {};
// These are classes and not aliases, since an alias would give the template no type name of its
// own.
class EndLevelInfoWidgetPool : public GameElementWidgetPool<EndLevelInfoWidget> {};
class GeneratorInfoWidgetPool : public GameElementWidgetPool<GeneratorInfoWidget> {};
class ObstacleFinishedInfoWidgetPool : public GameElementWidgetPool<ObstacleFinishedInfoWidget> {};
class ObstacleInfoWidgetPool : public GameElementWidgetPool<ObstacleInfoWidget> {};
class PickupInfoWidgetPool : public GameElementWidgetPool<PickupInfoWidget> {};
class WheelbarrowDamageInfoWidgetPool : public GameElementWidgetPool<WheelbarrowDamageInfoWidget> {};
class WheelbarrowInfoWidgetPool : public GameElementWidgetPool<WheelbarrowInfoWidget> {};
class WorkerInfoWidgetPool : public GameElementWidgetPool<WorkerInfoWidget> {};

/// All bubbles over the building. They are matched with its elements at most once a frame, however many have
/// asked for it, when everything has moved.
class GameElementsWidget : public UI::BaseWidget, public IGameElementsWidget {
public:
    // Costs next to nothing however often it is called, but a bubble for a new element can be
    // found only after the next LateTick.
    void Refresh() override { _isStale = true; }
    void LateTick(float deltaTime) override;
    Sequence Show() override;
    Sequence Hide() override;

    IGameElementWidget* GetGeneratorWidget(const std::string& id) const override;
    IGameElementWidget* GetApartmentWidget(const std::string& id) const override;
    IGameElementWidget* GetObstacleWidget(const std::string& id) const override;
    IGameElementWidget* GetObstacleFinishedWidget(const std::string& id) const override;
    IGameElementWidget* GetEndLevelInfoWidget(const std::string& id) const override;
    IGameElementWidget* GetWorkerWidget(const std::string& id) const override;
    IGameElementWidget* GetPickupWidget(const std::string& id) const override;
    IGameElementWidget* GetWheelbarrowWidget(const std::string& id) const override;
    IGameElementWidget* GetWheelbarrowDamageWidget(const std::string& id) const override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;
    // From here until the next InitializeInternal, LateTick touches neither the model nor the
    // pools.
    void DisposeInternal() override { _isReady = false; }

private:
    // Its body is in the .cpp, so it can be used only there. It leaves out the crane's bubble,
    // which is in no pool.
    template <class Visit>
    void ForEachPool(const Visit& visit) const;
    void Match();
    /// What a wheelbarrow would leave of an obstacle is said in its place.
    void HideStruckObstacles() const;

    Ref<UI::UIVisibilityAnimationBase> _animation;
    Ref<GeneratorInfoWidgetPool> _generatorsPool;
    Ref<ObstacleFinishedInfoWidgetPool> _obstacleFinishedPool;
    Ref<ObstacleInfoWidgetPool> _obstaclesPool;
    Ref<WorkerInfoWidgetPool> _workersPool;
    Ref<WheelbarrowInfoWidgetPool> _wheelbarrowsPool;
    Ref<PickupInfoWidgetPool> _pickupsPool;
    Ref<ApartmentInfoWidgetPool> _apartmentShowPool;
    Ref<WheelbarrowDamageInfoWidgetPool> _wheelbarrowDamagePool;
    Ref<EndLevelInfoWidgetPool> _endLevelInfoWidgetPool;
    // Match switches it on and off, as there is no pool to do so.
    Ref<CraneInfoWidget> _craneWidget;

    GameElementsWidgetModel _model;
    // Not owned; Inject fills it, and the pools get it as their listener.
    IGameElementsWidgetService* _service = nullptr;
    bool _isReady = false;
    bool _isStale = true;
};

} // namespace Velmora::Overlay
