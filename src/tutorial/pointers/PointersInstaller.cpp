/*
 * Binds the hand on the screen and the pointer in the building, and lets tutorial scripts use them
 * so that showing one hides the other. It also settles which of the hands standing in the building
 * may show. Each `StandingHand` enters itself in the shared `StandingHands` list when enabled,
 * asks it on every update whether it may show, and leaves it when disabled. The list is sorted by
 * urgency, and just its front hand may show, provided that no screen pointer is up and no tutorial
 * runs.
 */
#include "tutorial/pointers/PointersInstaller.h"

#include <algorithm>
#include <vector>

#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "engine/world/Camera.h"
#include "tutorial/pointers/ScreenPointer.h"
#include "tutorial/pointers/WorldPointer.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"

namespace Velmora::Pointers {
namespace {

class PointersCameraService : public IPointersCameraService {
public:
    // The camera is looked up by name, so one has to be bound as "World".
    void Inject(Container& container) { container.FillNamed("World", _worldCamera); }
    Camera& WorldCamera() const override { return *_worldCamera; }
    float ZoomFactor() const override { return 1; }

private:
    Camera* _worldCamera = nullptr;
};

/// Points for the scripts of tutorials. Whichever pointer they ask for, the other one goes.
class TxtCommandPointerService : public TextCommands::ITxtCommandPointerService {
public:
    void Inject(Container& container) { container.Fill(_screenPointer, _worldPointer); }

    void PointToInterface(SceneObject& target, Vec2 offset, int type, Callback<void()> onReached) override
    {
        // The empty callback means that nobody waits for this hiding; the script hears from the
        // pointer that is shown.
        _worldPointer->HideWorldPointer({});
        // Type 0 gives the moving hand, any other number the resting one.
        _screenPointer->ShowScreenPointer(&target, offset, type != 0, std::move(onReached));
    }
    void PointToWorld(SceneObject& target, Vec3 offset, int type, Callback<void()> onReached) override
    {
        // The screen pointer can follow objects in the building too, so this takes the same way as
        // for menus. The depth of the offset is dropped: {3, 4, 5} becomes {3, 4}.
        PointToInterface(target, {offset.x, offset.y}, type, std::move(onReached));
    }
    void FollowWorldObject(SceneObject& target, Vec3 offset, Callback<void()> onReached) override
    {
        _screenPointer->HideScreenPointer({});
        _worldPointer->ShowWorldPointer(target, offset, std::move(onReached));
    }
    void SwipeToWorld(SceneObject& from, SceneObject& to, Callback<void()> onReached) override
    {
        _worldPointer->HideWorldPointer({});
        _screenPointer->ShowSwipePointer(from, to, std::move(onReached));
    }
    void HidePointers(Callback<void()> onHidden) override
    {
        // Both pointers get the callback, so it is copied and not moved, and whoever passes it
        // must cope with being called more than once.
        _screenPointer->HideScreenPointer(onHidden);
        _worldPointer->HideWorldPointer(onHidden);
    }

private:
    IScreenPointerService* _screenPointer = nullptr;
    IWorldPointerService* _worldPointer = nullptr;
};

class StandingHand;

/// Lets one of the hands that stand in the building show, and none while a tutorial or the hint points at
/// something.
class StandingHands {
public:
    void Inject(Container& container) { container.Fill(_screenPointer, _tutorialsSystem); }

    void Add(const StandingHand& hand);
    void Remove(const StandingHand& hand) { std::erase(_hands, &hand); }
    bool MayShow(const StandingHand& hand) const
    {
        // `front()` needs a list that isn't empty. That holds because a hand asks only between its
        // own `Add` and `Remove`.
        return _hands.front() == &hand && _screenPointer->CurrentShow() == 0 &&
               !_tutorialsSystem->IsAnyTutorialRunning();
    }

private:
    // The hands aren't owned. Each must take itself out before it goes, or its address stays
    // behind.
    std::vector<const StandingHand*> _hands; // the most urgent first
    IScreenPointerService* _screenPointer = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

/// The hand of something in the building that waits for the player.
class StandingHand : public Component {
public:
    int Urgency() const { return _urgency; }

    void Describe(Fields& fields) override { fields.Required("_hand", _hand)("_urgency", _urgency); }
    void Inject(Container& container) override { container.FillOptional(_hands); }
    void OnEnabled() override
    {
        if (_hands) {
            _hands->Add(*this);
            // Sets the hand right at once instead of leaving it as the scene had it until the next
            // update. It must follow `Add`, as `MayShow` counts on the hand being listed.
            OnUpdate(0);
        }
    }
    void OnUpdate(float) override
    {
        if (_hands) {
            // Asked on each update, because a tutorial, a screen pointer or a more urgent hand can
            // come and go without notice to this one.
            _hand->SetActive(_hands->MayShow(*this));
        }
    }
    void OnDisabled() override
    {
        if (_hands) {
            _hands->Remove(*this);
        }
    }

private:
    Ref<SceneObject> _hand;
    int _urgency = 0;
    /// None in scenes without pointers.
    StandingHands* _hands = nullptr;
};

void StandingHands::Add(const StandingHand& hand)
{
    // A higher number is more urgent. The strict comparison puts a newcomer behind those of equal
    // urgency: 3 goes into 5, 2 between the two, while another 2 goes to the end, so the hand
    // already showing keeps its turn.
    const auto isLessUrgent = [&](const StandingHand* other) { return other->Urgency() < hand.Urgency(); };
    _hands.insert(std::find_if(_hands.begin(), _hands.end(), isLessUrgent), &hand);
}

/// Binds both pointers, and what scripts do with them.
class PointersModuleInstaller : public Installer {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_worldPointer", _worldPointer).Required("_screenPointer", _screenPointer);
    }
    void InstallBindings(Container& container) override
    {
        // Both pointers are dereferenced here, so the scene must have set the two required fields
        // by then.
        container.Instance(*_screenPointer);
        container.Instance(*_worldPointer);
        container.SingleAtOnce<ScreenPointerService, IScreenPointerService>();
        container.SingleAtOnce<WorldPointerService, IWorldPointerService>();
        container.Single<PointersCameraService, IPointersCameraService>();
        container.Single<TxtCommandPointerService, TextCommands::ITxtCommandPointerService>();
        // Bound without an interface, since `StandingHand` asks for the class itself. Where this
        // installer doesn't run, that optional field stays null and the hands leave themselves as
        // they are.
        container.Single<StandingHands>();
    }

private:
    Ref<WorldPointer> _worldPointer;
    Ref<ScreenPointer> _screenPointer;
};

} // namespace

void AddPointersTypes(Types& types)
{
    types.Add<PointersModuleInstaller, ScreenPointer, StandingHand, WorldPointer>();
}

} // namespace Velmora::Pointers
