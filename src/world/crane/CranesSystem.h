/*
 * Pairs a crane's id and grid position with its view, and keeps at most one such pair alive. The
 * system owns the controller, and the controller destroys the view's scene object in Dispose.
 * Crane gives null until CreateCrane has run and again after Dispose.
 */
#pragma once

#include <memory>

#include "engine/base/Tracked.h"
#include "world/crane/CranePorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::Cranes {

/// The crane with its view.
class CraneController : public ICraneController {
public:
    CraneController(std::string id, ICraneView& view) : _id(std::move(id)), _view(&view) {}

    const std::string& Id() const override { return _id; }
    ICraneView* View() const override { return _view.Get(); }
    Vec2Int GridPosition() const override { return _gridPosition; }
    // Only records the cell; moving the picture there is up to the caller.
    void SetGridPosition(Vec2Int gridPosition) override { _gridPosition = gridPosition; }
    /// Takes the view along.
    void Dispose();

private:
    std::string _id;
    Ref<ICraneView> _view;
    Vec2Int _gridPosition;
};

/// Holds the building's one crane.
class CranesSystem : public ICranesSystem {
public:
    void Inject(Container& container);

    ICraneController* Crane() const override { return _crane.get(); }
    void Initialize() override {}
    void Dispose() override;
    void Tick(float) override {}
    ICraneController& CreateCrane(const std::string& craneId) override;

private:
    std::unique_ptr<CraneController> _crane;
    ICranesVisualService* _visualService = nullptr;
};

} // namespace Velmora::Cranes
