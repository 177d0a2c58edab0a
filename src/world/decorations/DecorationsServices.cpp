/*
 * Creates furniture from the grid elements, keeps it for the level and shows it dirty or cleaned.
 * CreateDecorationController checks the kind with the repository, gives the piece its own id, has
 * the view service make the view, and hands a controller with both to the registry. A change of
 * state goes through the controller to its model and then to the view. Repository and view service
 * both work from the same grid elements, the one for the kind and the other for its view.
 */
#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/Tracked.h"
#include "engine/files/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/elements/ControllerRegistry.h"
#include "kernel/elements/ViewFactory.h"
#include "kernel/enums/GridElement.h"
#include "kernel/utils/Texts.h"
#include "world/decorations/DecorationsInstaller.h"
#include "world/decorations/DecorationsPorts.h"
#include "world/grid/LoadGridElementsUseCases.h"

namespace Velmora::Decorations {
namespace {

// Answers from the grid elements which texts are kinds of decoration; it keeps no list of its own.
class DecorationsRepository : public IDecorationsRepository {
public:
    void Inject(Container& container);
    bool Knows(const std::string& decorationId) override;

private:
    Grid::LoadGridElementsUseCases* _gridElements = nullptr;
};

// Makes views from what the grid elements hold for a kind, not from the id of a single piece.
class DecorationViewService : public IDecorationViewService {
public:
    void Inject(Container& container);
    IDecorationView& CreateView(const std::string& elementId) override;

private:
    Grid::LoadGridElementsUseCases* _gridElements = nullptr;
    ViewFactory _views{"DecorationsRoot"};
};

/// A piece of furniture with its view.
class DecorationController : public IDecorationController {
public:
    DecorationController(DecorationModel model, IDecorationView& view);

    const DecorationModel& Model() const override { return _model; }
    IDecorationView* View() const override { return _view.Get(); }
    void SetState(DecorationState state) override;
    /// Takes the view along.
    void Dispose();

private:
    DecorationModel _model;
    // The view can go before the controller does, so it is tested before use.
    Ref<IDecorationView> _view;
};

/// Keeps the furniture of the level that is played.
class DecorationSystem : public IDecorationSystem {
public:
    void Inject(Container& container);

    const std::vector<IDecorationController*>& Decorations() const override { return _decorations.All(); }
    // Clears as well, so a second start doesn't keep the furniture of the one before.
    void Initialize() override { ClearDecorations(); }
    void Dispose() override { ClearDecorations(); }
    void Tick(float) override { _decorations.Tidy(); }
    IDecorationController* Find(const std::string& id) const override { return _decorations.Find(id); }
    IDecorationController& CreateDecorationController(const std::string& decorationId) override;
    void ClearDecorations() override { _decorations.Clear(); }
    bool IsDecoration(const std::string& decorationId) const override;

private:
    ControllerRegistry<IDecorationController, DecorationController> _decorations;
    IDecorationsRepository* _repository = nullptr;
    IDecorationViewService* _viewService = nullptr;
};

/// Furniture as it looks before and after its floor has been cleaned.
class DecorationView : public Component, public IDecorationView {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    void SetState(DecorationState state) override;
    void Describe(Fields& fields) override;

private:
    Ref<SceneObject> _dirtyVisual;
    Ref<SceneObject> _cleanedVisual;
};

} // namespace

void DecorationsRepository::Inject(Container& container)
{
    container.Fill(_gridElements);
}

bool DecorationsRepository::Knows(const std::string& decorationId)
{
    const auto& elements = _gridElements->GetGridElements();
    const auto found = elements.find(decorationId);
    // Being in the list isn't enough: an element of another type is not a decoration and is
    // refused here.
    return found != elements.end() && found->second->elementType == eGridElementType::DECORATION;
}

void DecorationViewService::Inject(Container& container)
{
    container.Fill(_gridElements);
    _views.Inject(container);
}

IDecorationView& DecorationViewService::CreateView(const std::string& elementId)
{
    return _views.Create<DecorationView>(_gridElements->GetView(elementId),
                                         fmt::format("assigned to grid element '{}'", elementId));
}

DecorationController::DecorationController(DecorationModel model, IDecorationView& view)
    : _model(std::move(model)), _view(&view)
{
    // The view starts in the model's state, whatever look it was saved with. This reads _model
    // because the parameter has been moved from.
    view.SetState(_model.State);
}

void DecorationController::SetState(DecorationState state)
{
    // The model changes even when the view is gone, so Model stays right without one.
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
    // Asked before a view is made, so an unknown kind leaves nothing behind in the scene.
    if (!_repository->Knows(decorationId)) {
        throw InvalidOperationError(
            fmt::format("Static model not found for decoration id '{}'.", decorationId));
    }
    // Two pieces of kind 'sofa' get ids that both begin with 'sofa-' and end in different guids,
    // so Find can tell them apart. The state is left out and so starts as Dirty.
    DecorationModel model{fmt::format("{}-{}", decorationId, NewGuid()), decorationId};
    return _decorations.Add(
        std::make_unique<DecorationController>(std::move(model), _viewService->CreateView(decorationId)));
}

bool DecorationSystem::IsDecoration(const std::string& decorationId) const
{
    // An empty text is simply no decoration here, while creating one from it throws.
    return !decorationId.empty() && _repository->Knows(decorationId);
}

void DecorationView::Describe(Fields& fields)
{
    fields("_dirtyVisual", _dirtyVisual)("_cleanedVisual", _cleanedVisual);
}

void DecorationView::SetState(DecorationState state)
{
    // Both tests compare with Cleaned, so exactly one picture is on when both are there.
    if (_dirtyVisual) {
        _dirtyVisual->SetActive(state != DecorationState::Cleaned);
    }
    if (_cleanedVisual) {
        _cleanedVisual->SetActive(state == DecorationState::Cleaned);
    }
}

void DecorationsModuleInstaller::InstallBindings(Container& container)
{
    container.Single<DecorationSystem, IDecorationSystem>();
    container.Single<DecorationsRepository, IDecorationsRepository>();
    container.Single<DecorationViewService, IDecorationViewService>();
}

void AddDecorationsTypes(Types& types)
{
    types.Add<DecorationView>();
}

} // namespace Velmora::Decorations
