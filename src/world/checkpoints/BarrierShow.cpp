/*
 * Replays as an animation a move that the game has already made. Prepare notes where each visible
 * thing stands, the caller then moves everything at once, and Play compares the noted places with
 * the new ones. Whatever has moved is put back and jumps to its new place by tween, one thing
 * after another, while its price tag shrinks away and returns. The order Prepare, move, Play is
 * essential, since the target of a jump is simply the position found when Play runs.
 */
#include "world/checkpoints/BarrierShow.h"

#include <fmt/format.h>

#include <utility>

#include "data/looks/VisualSettings.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersUseCases.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "world/crane/CranePorts.h"
#include "world/effects/PooledEffects.h"
#include "world/effects/Shaking.h"

namespace Velmora::Checkpoints {
namespace {

// Jump number n starts at 0.45 + 0.1 * n seconds and takes 0.6 + 0.2 more, so the first thing
// lands at 1.25 and the second at 1.35.
constexpr float breakTime = 0.45f;
constexpr float riseTime = 0.6f;
constexpr float fallTime = 0.2f;
/// From one landing to the next.
constexpr float beat = 0.1f;
constexpr float tagTime = 0.15f;
/// How far above its new place everything begins to fall.
constexpr Vec3 height{0, 0, 2};

// Objects without a Shaking component are left still.
void Shake(const SceneObject& object)
{
    if (auto* shaking = object.Get<Effects::Shaking>()) {
        shaking->Shake();
    }
}

} // namespace

void BarrierShow::Inject(Container& container)
{
    container.Fill(_cranesSystem, _effects, _generatorsSystem, _pickupsSystem, _tweens, _wheelbarrowsSystem,
                   _workersSystem, _workersUseCases);
}

// The order in which things are added is the order in which they jump: generators, crane, boxes,
// wheelbarrows, workers. Starting from an empty list drops whatever an earlier call left unplayed.
void BarrierShow::Prepare()
{
    _things.clear();
    // Skips missing views and inactive objects. The landing effect is kept as a pointer to a
    // settings member, so only the choice between heavy and box is stored here, not the effect
    // itself.
    const auto add = [this](const auto* view, Ref<SceneObject> GeneralSettings::*landing,
                            SceneObject* tag = nullptr, const std::string& worker = {}) {
        if (view && view->GetSceneObject().IsActive()) {
            _things.push_back(
                {&view->GetSceneObject(), view->GetSceneObject().Position(), tag, landing, worker});
        }
    };
    for (const Generators::IGeneratorController* generator : _generatorsSystem->Generators()) {
        if (const Generators::IGeneratorView* view = generator->View()) {
            add(view, &GeneralSettings::heavyLandingFx, view->GenerationUITransform());
        }
    }
    if (const Cranes::ICraneController* crane = _cranesSystem->Crane()) {
        if (const Cranes::ICraneView* view = crane->View()) {
            add(view, &GeneralSettings::heavyLandingFx, view->UIPosition());
        }
    }
    for (const Pickups::IPickupController* pickup : _pickupsSystem->Pickups()) {
        add(pickup->View(), &GeneralSettings::boxLandingFX);
    }
    for (const Wheelbarrows::IWheelbarrowController* wheelbarrow : _wheelbarrowsSystem->Wheelbarrows()) {
        add(wheelbarrow->View(), &GeneralSettings::boxLandingFX);
    }
    for (const Workers::IWorkerController* worker : _workersSystem->Workers()) {
        // Only resting workers are noted; the others get no jump, even if their position changes.
        // The id is kept so that the worker can be offered work on landing.
        if (Workers::WorkersUseCases::IsResting(*worker)) {
            add(worker->View(), &GeneralSettings::boxLandingFX, nullptr, worker->Model().Id);
        }
    }
}

void BarrierShow::Play(Callback<void()> look)
{
    // Runs even if nothing has moved, so the view still glides up after the break.
    _tweens->Create().InsertCallback(breakTime, std::move(look));
    std::size_t number = 0;
    // The list is emptied as it is taken, so a second Play without a new Prepare makes nothing
    // jump.
    for (const Thing& thing : std::exchange(_things, {})) {
        // The object may be gone since Prepare, and one that stayed in place needs no jump. Only
        // real jumps raise the number, so skipped things leave no gap in the beat.
        if (thing.object && thing.object->Position() != thing.place) {
            Jump(thing, breakTime + beat * static_cast<float>(number), number);
            ++number;
        }
    }
}

void BarrierShow::Jump(const Thing& thing, float wait, std::size_t number)
{
    SceneObject& object = *thing.object;
    // Has to be read before the object is put back, or the target would be the old place.
    // Something noted at z 5 and now at z 15 is set to 5, rises to 17 and drops to 15.
    const Vec3 target = object.Position();
    object.SetPosition(thing.place);
    const auto move = [&object](Vec3 to, float seconds, EasingKind easing) {
        return TweenTo(object, &SceneObject::Position, &SceneObject::SetPosition, to, seconds).Ease(easing);
    };
    const Callback<void()> onLanded(&object, [this, &object, target, thing, number] {
        // An exact comparison is enough, because the last tween ends on this very target; any
        // other position means that something else has moved the object meanwhile.
        if (object.Position() != target) {
            return; // caught by the player
        }
        // The number gives each landing of one Play its own effect name, such as barrier_landing_0
        // and barrier_landing_1.
        _effects->Play(thing.landing, fmt::format("barrier_landing_{}", number), target);
        Shake(object);
        // The id is empty for everything but workers. Work is sought only now, so that a worker
        // doesn't walk off in the middle of his jump.
        _workersUseCases->TryStartWork(thing.worker, nullptr);
    });
    _tweens->Create()
        .AppendInterval(wait)
        .Append(move(target + height, riseTime, EasingKind::InOutSine))
        .Append(move(target, fallTime, EasingKind::InQuad))
        .AppendCallback(onLanded);
    if (thing.tag) {
        HideTag(*thing.tag, wait);
    }
}

/// Prices that ride along would lie over those of the homes on the way.
void BarrierShow::HideTag(SceneObject& tag, float wait)
{
    const auto resize = [&tag](float size, EasingKind easing) {
        return TweenTo(tag, &SceneObject::LocalScale, &SceneObject::SetLocalScale, Vec3{size, size, size},
                       tagTime)
            .Ease(easing);
    };
    // The tag starts to shrink 0.15 seconds before the jump and is gone as it begins; it grows
    // back from the moment of landing. The shortest wait is breakTime, 0.45, so the first interval
    // is at least 0.3 and never negative.
    _tweens->Create()
        .AppendInterval(wait - tagTime)
        .Append(resize(0, EasingKind::InQuad))
        .AppendInterval(riseTime + fallTime)
        .Append(resize(1, EasingKind::OutBack));
}

} // namespace Velmora::Checkpoints
