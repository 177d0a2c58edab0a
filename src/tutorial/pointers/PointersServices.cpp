/*
 * Binds the screen pointer, the world pointer and the camera they work with, and gives tutorial
 * scripts one service to steer both pointers. A script's call first hides the pointer it doesn't
 * need and then hands its callback to the other, so the two don't compete. The hands that stand in
 * the building are bound and registered through calls to their own module.
 */
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "engine/world/Camera.h"
#include "tutorial/pointers/PointersInstaller.h"
#include "tutorial/pointers/ScreenPointer.h"
#include "tutorial/pointers/StandingHands.h"
#include "tutorial/pointers/WorldPointer.h"
#include "tutorial/textcommands/TextCommandPorts.h"

namespace Velmora::Pointers {
namespace {

class PointersCameraService : public IPointersCameraService {
public:
    void Inject(Container& container) { container.FillNamed("World", _worldCamera); }
    Camera& WorldCamera() const override { return *_worldCamera; }
    // The zoom is fixed, so whoever scales by it gets sizes unchanged.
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
        // Hidden first and with an empty callback, so that `onReached` is left to the pointer
        // about to show.
        _worldPointer->HideWorldPointer({});
        _screenPointer->ShowScreenPointer(&target, offset, type != 0, std::move(onReached));
    }
    void PointToWorld(SceneObject& target, Vec3 offset, int type, Callback<void()> onReached) override
    {
        // Just x and y of the offset count; they are applied on the canvas of the screen pointer,
        // not in the building.
        PointToInterface(target, {offset.x, offset.y}, type, std::move(onReached));
    }
    void FollowWorldObject(SceneObject& target, Vec3 offset, Callback<void()> onReached) override
    {
        _screenPointer->HideScreenPointer({});
        // Here the offset keeps all three parts, as the world pointer stands in the building
        // beside its target.
        _worldPointer->ShowWorldPointer(target, offset, std::move(onReached));
    }
    void SwipeToWorld(SceneObject& from, SceneObject& to, Callback<void()> onReached) override
    {
        _worldPointer->HideWorldPointer({});
        _screenPointer->ShowSwipePointer(from, to, std::move(onReached));
    }
    void HidePointers(Callback<void()> onHidden) override
    {
        // One callback serves both pointers and is therefore copied. It can run once for each, so
        // it shouldn't count on being called a single time.
        _screenPointer->HideScreenPointer(onHidden);
        _worldPointer->HideWorldPointer(onHidden);
    }

private:
    IScreenPointerService* _screenPointer = nullptr;
    IWorldPointerService* _worldPointer = nullptr;
};

/// Binds both pointers, and what scripts do with them.
class PointersModuleInstaller : public Installer {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_worldPointer", _worldPointer).Required("_screenPointer", _screenPointer);
    }
    void InstallBindings(Container& container) override
    {
        // Reads the two required fields, which therefore have to be filled before the bindings are
        // installed.
        container.Instance(*_screenPointer);
        container.Instance(*_worldPointer);
        container.SingleAtOnce<ScreenPointerService, IScreenPointerService>();
        container.SingleAtOnce<WorldPointerService, IWorldPointerService>();
        container.Single<PointersCameraService, IPointersCameraService>();
        container.Single<TxtCommandPointerService, TextCommands::ITxtCommandPointerService>();
        // The standing hands need the camera service and the screen pointer service bound above.
        BindStandingHands(container);
    }

private:
    Ref<WorldPointer> _worldPointer;
    Ref<ScreenPointer> _screenPointer;
};

} // namespace

void AddPointersTypes(Types& types)
{
    types.Add<PointersModuleInstaller, ScreenPointer, WorldPointer>();
    // Without this call, content that names the components of the standing hands would lack their
    // types.
    AddStandingHandsTypes(types);
}

} // namespace Velmora::Pointers
