/*
 * Ties each piece of furniture to its view and keeps the pieces in a registry. The system forwards
 * finding, tidying and clearing to that registry and adds only the creation of new pieces and the
 * test for a kind. Inject must run before either of these, as both ask the repository.
 */
#pragma once

#include "engine/base/Tracked.h"
#include "kernel/elements/ControllerRegistry.h"
#include "world/decorations/DecorationsPorts.h"

namespace Velmora {
class Container;
} // namespace Velmora

namespace Velmora::Decorations {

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
    Ref<IDecorationView> _view;
};

/// Keeps the furniture of the level that is played.
class DecorationSystem : public IDecorationSystem {
public:
    void Inject(Container& container);

    // The list itself, not a copy: creating or clearing decorations while looping over it changes
    // it.
    const std::vector<IDecorationController*>& Decorations() const override { return _decorations.All(); }
    // Starts from nothing, even when called again without Dispose.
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

} // namespace Velmora::Decorations
