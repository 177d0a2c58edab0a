/*
 * Replaces and removes the one crane together with its view: CreateCrane disposes of the present
 * crane before it asks the visual service for the next view, which Inject must have filled in.
 */
#include "world/crane/CranesSystem.h"

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::Cranes {

void CraneController::Dispose()
{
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
    if (craneId.empty()) {
        throw ArgumentError("Crane id cannot be null or empty.", "id");
    }
    // After the id check, so that a refused id costs no crane.
    Dispose();
    _crane = std::make_unique<CraneController>(craneId, _visualService->CreateView(craneId));
    return *_crane;
}

} // namespace Velmora::Cranes
