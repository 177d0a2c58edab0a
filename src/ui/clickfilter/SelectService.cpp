/*
 * Turns a simple tap into the selection of an object in the world and hands that object to the
 * scene's listener. The installer binds the listener and the service; from Initialize to Dispose
 * the service hears taps, drops those over a canvas, casts a ray from the main camera and compares
 * the name of what it hit with ObjectNameFilter.
 */
#include "engine/Gestures.h"
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/PointerEvents.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"
#include "engine/world/Colliders.h"
#include "engine/world/WorldRenderer.h"
#include "ui/clickfilter/ClickFilterInstaller.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/clickfilter/SelectPorts.h"

namespace Velmora::InputFilter {
namespace {

class SelectService : public Tracked, public ISelectService {
public:
    void Inject(Container& container)
    {
        container.Fill(_gestures, _world, _colliders, _pointerEvents, _types, _listener);
    }
    void Initialize() override { _gestures->onSimpleTap.Add({this, &SelectService::OnSimpleTap}); }
    void Dispose() override { _gestures->onSimpleTap.Remove({this, &SelectService::OnSimpleTap}); }
    // A name that no object should bear stands for the lock. It replaces a name set before, and
    // Unlock empties the filter instead of bringing that name back.
    void Lock() override { ObjectNameFilter = FilteredInputModule::nobodysName; }
    void Unlock() override { ObjectNameFilter.clear(); }

private:
    void OnSimpleTap(const Gesture& tap)
    {
        const Camera* camera = _world->Main();
        if (!camera || _pointerEvents->IsOverCanvas(tap.position)) {
            return;
        }
        // The mask leaves only the layer "Gameplay" to the ray, so colliders of other layers don't
        // block a selection.
        const ColliderHit hit =
            _colliders->CastFirst(camera->ScreenToRay(tap.position), _types->GetLayers().Mask("Gameplay"));
        // Only this one hit is tested: if it bears another name than the filter, nothing is
        // selected and no further object is looked for.
        if (hit && (ObjectNameFilter.empty() || hit.collider->Object().Name() == ObjectNameFilter)) {
            _listener->OnSceneObjectSelected(hit.collider->Object());
        }
    }

    Gestures* _gestures = nullptr;
    WorldRenderer* _world = nullptr;
    Colliders* _colliders = nullptr;
    PointerEvents* _pointerEvents = nullptr;
    Types* _types = nullptr;
    ISelectServiceEventsListener* _listener = nullptr;
};

/// Binds the selection of a scene, and who hears of it.
class SelectModuleInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields.Required("listener", _listener); }
    void InstallBindings(Container& container) override
    {
        // SelectService::Inject asks the container for this listener.
        container.Instance(*_listener);
        container.Single<SelectService, ISelectService>();
    }

private:
    Ref<ISelectServiceEventsListener> _listener;
};

} // namespace

void AddSelectionTypes(Types& types)
{
    types.Add<SelectModuleInstaller>();
}

} // namespace Velmora::InputFilter
