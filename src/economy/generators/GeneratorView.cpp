/*
 * Shows one generator in the world and turns a tap on it into a claim. SetVisualData hangs the
 * rooms below the unlocked part and gathers the animators; until then Celebrate has nothing to
 * play. SetState swaps the locked and the unlocked part, and a tap passes on the id that
 * Initialize has stored.
 */
#include "economy/generators/GeneratorView.h"

#include "economy/generators/GeneratorsUseCases.h"
#include "engine/animation/Animator.h"
#include "engine/base/Container.h"
#include "engine/files/Fields.h"
#include "engine/scene/SceneObject.h"
#include "world/input/PointerLook.h"

namespace Velmora::Generators {

void GeneratorView::Describe(Fields& fields)
{
    // Required because SetVisualData uses it unchecked; the anchors below may be missing, as their
    // getters then return the view's own object.
    fields("_lockedVisual", _lockedVisual).Required("_unlockedVisual", _unlockedVisual);
    fields("_generationUITransform", _generationUITransform)("_infoUITransform", _infoUITransform);
    fields("_cameraPosition", _cameraPosition)("_tenantsUITransform", _tenantsUITransform);
    fields("_infoFxUITransform", _infoFxUITransform);
}

void GeneratorView::Inject(Container& container)
{
    container.Fill(_generatorsUseCases, _pointerLook);
}

void GeneratorView::SetVisualData(const SceneObject& visual)
{
    _unlockedVisual->AddCopy(visual);
    // Inactive ones count too, since the rooms may be hidden while the generator is locked.
    for (Animator* animator : Object().GetAllBelow<Animator>(Include::Inactive)) {
        _animators.emplace_back(animator);
    }
}

void GeneratorView::Celebrate(GeneratorMoment moment)
{
    // In the order of GeneratorMoment, whose value is the index: LeveledUp is 1 and gives
    // "upgraded".
    static constexpr std::string_view states[] = {"opens", "upgraded", "pays"};
    const std::string_view state = states[static_cast<std::size_t>(moment)];
    for (const Ref<Animator>& animator : _animators) {
        // Payments may come faster than their show, which then would never get beyond its beginning.
        const bool isBusy = moment == GeneratorMoment::Paid && animator && animator->IsIn(state);
        if (animator && !isBusy && animator->HasTrigger(state)) {
            animator->Play(state);
        }
    }
}

void GeneratorView::SetState(GeneratorState state)
{
    if (_lockedVisual) {
        _lockedVisual->SetActive(state == GeneratorState::LOCKED);
    }
    if (_unlockedVisual) {
        _unlockedVisual->SetActive(state == GeneratorState::UNLOCKED);
    }
}

void GeneratorView::Reverse()
{
    // A negative x mirrors around the origin: what spanned 0 to 1 now spans -1 to 0, and the step
    // of 1 brings it back. A second call would restore the scale but move the building one
    // further.
    const Vec3 scale = Object().LocalScale();
    Object().SetLocalScale({-scale.x, scale.y, scale.z});
    Object().SetLocalPosition(Object().LocalPosition() + Vec3{1, 0, 0});
}

void GeneratorView::OnColliderReleased()
{
    if (_pointerLook->HasTappedBuilding()) {
        _generatorsUseCases->ClaimGenerator(_id);
    }
}

} // namespace Velmora::Generators
