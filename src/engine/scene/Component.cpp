/*
 * Passes a component's requests on to the lifecycle that its object's scene leads to. Routines
 * start only on active objects, and a flag remembers whether there is something to stop.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"

namespace Velmora {

std::string_view Component::ClassName() const
{
    return _type->name;
}

Tweens& Component::GetTweens() const
{
    return _object->GetScene()->All().GetLifecycle().GetTweens();
}

void Component::SetEnabled(bool isEnabled)
{
    _isEnabled = isEnabled;
    // Before the object is in a scene, just the flag is set.
    if (_object && _object->GetScene()) {
        _object->GetScene()->All().GetLifecycle().RefreshComponent(*this);
    }
}

RoutineHandle Component::StartRoutine(Routine routine)
{
    if (!_object->IsActive()) {
        // While the scene is being left, the refusal stays silent.
        if (!_object->GetScene() || !_object->GetScene()->IsLeaving()) {
            Log::Error("{} on {} can't start a routine: it is not active", ClassName(), _object->Name());
        }
        return {};
    }
    _hasRoutines = true;
    return _object->GetScene()->All().GetLifecycle().GetRoutines().Start(*this, std::move(routine));
}

void Component::StopRoutines()
{
    // Without a started routine, the scene isn't touched.
    if (std::exchange(_hasRoutines, false)) {
        _object->GetScene()->All().GetLifecycle().GetRoutines().StopAll(*this);
    }
}

} // namespace Velmora
