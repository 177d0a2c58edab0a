/*
 * Creates furniture, passes its state on to its view and takes the view away with it. A new piece
 * comes about only after its kind has been checked, and the registry then owns its controller.
 */
#include "world/decorations/DecorationsSystem.h"

#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/scene/SceneObject.h"
#include "kernel/utils/Texts.h"

namespace Velmora::Decorations {

DecorationController::DecorationController(DecorationModel model, IDecorationView& view)
    : _model(std::move(model)), _view(&view)
{
    view.SetState(_model.State);
}

void DecorationController::SetState(DecorationState state)
{
    // Set first and without regard to the view, so the model holds even when the view is gone.
    _model.State = state;
    if (_view) {
        _view->SetState(state);
    }
}

void DecorationController::Dispose()
{
    if (_view) {
        _view->GetSceneObject().Destroy();
        _view = nullptr;
    }
}

void DecorationSystem::Inject(Container& container)
{
    container.Fill(_repository, _viewService);
}

IDecorationController& DecorationSystem::CreateDecorationController(const std::string& decorationId)
{
    if (decorationId.empty()) {
        throw ArgumentError("Decoration identifier cannot be null or empty.", "decorationId");
    }
    if (!_repository->Knows(decorationId)) {
        throw InvalidOperationError(
            fmt::format("Static model not found for decoration id '{}'.", decorationId));
    }
    // The guid sets pieces of one kind apart. StaticId keeps the bare kind, which is also what the
    // view service is asked for.
    DecorationModel model{fmt::format("{}-{}", decorationId, NewGuid()), decorationId};
    return _decorations.Add(
        std::make_unique<DecorationController>(std::move(model), _viewService->CreateView(decorationId)));
}

bool DecorationSystem::IsDecoration(const std::string& decorationId) const
{
    return !decorationId.empty() && _repository->Knows(decorationId);
}

} // namespace Velmora::Decorations
