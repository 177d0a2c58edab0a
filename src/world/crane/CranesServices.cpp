/*
 * Makes, keeps and removes the crane, shows it, and binds these classes in the container.
 * CreateCrane asks the visual service for a view and wraps it in a controller that the system
 * owns; disposing of the controller destroys the view's scene object. A drop runs from
 * PlayAnimation through the arm's clip to the listener, and from there up to the view, which runs
 * the stored callback. The visual service must be filled in by Inject before the first
 * CreateCrane.
 */
#include <memory>
#include <utility>

#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/Tracked.h"
#include "engine/files/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/elements/ViewFactory.h"
#include "world/crane/CranePorts.h"
#include "world/crane/CranesInstaller.h"
#include "world/crane/CranesUseCases.h"

namespace Velmora::Cranes {
namespace {

class CranesVisualService : public ICranesVisualService {
public:
    void Inject(Container& container) { _views.Inject(container); }
    ICraneView& CreateView(const std::string& craneId) override;

private:
    ViewFactory _views{"CranesRoot"};
};

/// The crane with its view.
class CraneController : public ICraneController {
public:
    CraneController(std::string id, ICraneView& view) : _id(std::move(id)), _view(&view) {}

    const std::string& Id() const override { return _id; }
    ICraneView* View() const override { return _view.Get(); }
    Vec2Int GridPosition() const override { return _gridPosition; }
    void SetGridPosition(Vec2Int gridPosition) override { _gridPosition = gridPosition; }
    /// Takes the view along.
    void Dispose();

private:
    std::string _id;
    // Only refers to the view; Dispose clears it after destroying the object behind it.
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
    // Owned here: references from CreateCrane and pointers from Crane end with the next
    // CreateCrane or Dispose.
    std::unique_ptr<CraneController> _crane;
    ICranesVisualService* _visualService = nullptr;
};

/// The crane, and the arm that brings boxes to their cells.
class CraneView : public Component, public ICraneView {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    SceneObject* UIPosition() const override { return _uiPosition.Get(); }
    void PlayAnimation(Vec3 worldPosition, bool isMystery, Callback<void()> onDrop) override;

    void Describe(Fields& fields) override;
    /// The arm lets go.
    void DropBox();

private:
    /// Moves the arm to the cell.
    Ref<Animator> _animator;
    /// The one that stands there and heaves.
    Ref<Animator> _machine;
    Ref<SceneObject> _uiPosition;
    Ref<SceneObject> _regularBox;
    Ref<SceneObject> _mysteryBox;
    Callback<void()> _onDrop;
};

/// Beside the animator of the arm: hears the moment of its clip at which the box drops.
class CraneAnimationEventsListener : public Component {
public:
    void Offer(Operations& operations) override;

private:
    void DropBox();
};

} // namespace

void CraneController::Dispose()
{
    // Clearing the reference lets a second call pass without destroying anything twice.
    if (_view) {
        _view->GetSceneObject().Destroy();
        _view = nullptr;
    }
}

void CranesSystem::Inject(Container& container)
{
    container.Fill(_visualService);
}

void CranesSystem::Dispose()
{
    if (_crane) {
        _crane->Dispose();
        _crane = nullptr;
    }
}

ICraneController& CranesSystem::CreateCrane(const std::string& craneId)
{
    // Checked before Dispose, so a call with an empty id leaves the present crane standing.
    if (craneId.empty()) {
        throw ArgumentError("Crane id cannot be null or empty.", "id");
    }
    // The old crane goes first, view and all, so the system never holds two. If making the new
    // view throws, there is no crane left.
    Dispose();
    _crane = std::make_unique<CraneController>(craneId, _visualService->CreateView(craneId));
    return *_crane;
}

void CraneView::Describe(Fields& fields)
{
    // The mystery box and the machine are not asked for as required; the code below does without
    // either.
    fields.Required("_animator", _animator)("_uiPosition", _uiPosition)("_regularBox", _regularBox);
    fields("_mysteryBox", _mysteryBox)("_machine", _machine);
}

void CraneView::PlayAnimation(Vec3 worldPosition, bool isMystery, Callback<void()> onDrop)
{
    // Only with both pictures is there a choice; with the regular box alone it is left as it is,
    // mystery or not.
    if (_regularBox && _mysteryBox) {
        _regularBox->SetActive(!isMystery);
        _mysteryBox->SetActive(isMystery);
    }
    DropBox(); // the one before is not there yet: it appears at once
    // Stored only after DropBox above, or the earlier box's callback would be lost and never run.
    _onDrop = std::move(onDrop);
    _animator->Object().SetPosition(worldPosition);
    _animator->Object().SetActive(true);
    _animator->Play("action");
    if (_machine) {
        _machine->SetTrigger("delivers");
    }
}

void CraneView::DropBox()
{
    // Taken out before it is called, so a callback that starts the next animation doesn't have its
    // new callback wiped.
    std::exchange(_onDrop, {})();
}

void CraneAnimationEventsListener::Offer(Operations& operations)
{
    operations("DropBox", this, &CraneAnimationEventsListener::DropBox);
}

void CraneAnimationEventsListener::DropBox()
{
    if (auto* crane = Object().GetUpwards<CraneView>()) {
        crane->DropBox();
    }
}

ICraneView& CranesVisualService::CreateView(const std::string&)
{
    // The id plays no part: the same view name serves for any crane.
    return _views.Create<CraneView>("CraneView");
}

void CranesModuleInstaller::InstallBindings(Container& container)
{
    container.Single<CranesSystem, ICranesSystem>();
    container.Single<CranesVisualService, ICranesVisualService>();
    container.Single<CranesUseCases>();
}

void AddCraneTypes(Types& types)
{
    types.Add<CraneAnimationEventsListener, CraneView>();
}

} // namespace Velmora::Cranes
