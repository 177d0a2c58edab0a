/*
 * Plays one flight of currency icons from a source to a target. Play sets the amount, the places
 * and the size of the particle burst, and OnUpdate keeps the attractor on the target while the
 * flight runs. Each arrival comes back through OnFragmentReachesTarget, which releases a share of
 * the amount, and the last one starts Finish. _amount and _fragments hold what is still in the air
 * and shrink together.
 */
#include "economy/flyingicons/ParticleAnimation.h"

#include <utility>

#include "engine/base/Container.h"
#include "engine/base/Random.h"
#include "engine/particles/ParticleAttractor.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioSource.h"
#include "engine/ui/Label.h"
#include "ui/framework/NumberFormatPorts.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::ParticleAnimations {

void ParticleAnimation::Describe(Fields& fields)
{
    fields.Required("_currencyType", _currencyType).Required("_particles", _particles);
    fields.Required("_attractor", _attractor).Required("_label", _label).Required("_tickSound", _tickSound);
    fields.Required("_explosionSound", _explosionSound)("_explosionClips", _explosionClips);
    fields("_reachTargetParticles", _reachTargetParticles);
    fields("_limitTickSounds", _limitTickSounds)("_maxPlaysTickSound", _maxPlaysTickSound);
}

void ParticleAnimation::Inject(Container& container)
{
    container.Fill(_random, _numberFormatService, _resourcesCacheService, _worldToUIService);
    _attractor->onArrival.Add({this, &ParticleAnimation::OnFragmentReachesTarget});
}

void ParticleAnimation::Play(const ParticleAnimationCreateInfo& createInfo, int fragments)
{
    _createInfo = createInfo;
    _source = createInfo.Source;
    _target = createInfo.Target;
    _amount = createInfo.Amount;
    _fragments = fragments;
    _landed = 0;
    _isPlaying = true;
    // Each arrival releases its share from the cache, so the whole amount has to be put there
    // first. With a delayed appearance the caller has done so already, and adding it again would
    // hold back twice as much.
    if (!createInfo.IsAppearanceDelayed) {
        _resourcesCacheService->AddCacheAmount(_currencyType, _amount);
    }
    Object().SetPosition(PlaceOnScreen(*_source));
    FollowTarget();
    ShowAmount();
    // The burst has to bring as many arrivals as _fragments counts, since the flight ends when
    // that count reaches 0.
    _particles->SetBurstCount(fragments);
    _particles->Play();
    PlayStart();
    _createInfo.OnAnimationStarted();
}

void ParticleAnimation::ShowAmount()
{
    _label->Object().SetActive(false); // so that it comes anew
    if (_createInfo.ShowsAmount) {
        _label->SetText("+" + _numberFormatService->ToResourceValue(_amount, _currencyType));
        _label->Object().SetActive(true);
    }
}

void ParticleAnimation::PlayStart()
{
    if (!_explosionClips.empty()) {
        const int chosen = _random->Range(0, static_cast<int>(_explosionClips.size()));
        _explosionSound->clip = _explosionClips[static_cast<std::size_t>(chosen)];
    }
    _explosionSound->Play();
}

void ParticleAnimation::OnUpdate(float)
{
    if (_isPlaying) {
        if (_createInfo.ShouldFollowSource && _source) {
            Object().SetPosition(PlaceOnScreen(*_source));
        }
        FollowTarget();
    }
}

void ParticleAnimation::FollowTarget()
{
    if (_target) {
        _attractor->Object().SetPosition(PlaceOnScreen(*_target));
    }
}

Vec3 ParticleAnimation::PlaceOnScreen(const SceneObject& object) const
{
    if (object.Rect()) {
        return object.Rect()->WorldCenter();
    }
    // An object without a Rect stands in the world, so its position is converted to the screen
    // before icons can use it.
    const Vec2 pixel = _worldToUIService->ConvertToScreenSpaceUiPosition(object.Position());
    return {pixel.x, pixel.y, 0};
}

void ParticleAnimation::OnFragmentReachesTarget()
{
    // Dividing the rest by the icons left gives equal shares and hands the last icon all that
    // remains: 90 with 3 icons gives 30, then 60 / 2, then 30 / 1.
    const double share = _amount / _fragments;
    _amount -= share;
    --_fragments;
    _resourcesCacheService->ReleaseAmount(_currencyType, share);
    // _landed is raised after this test, so a limit of 10 lets the first ten icons sound.
    if (!_limitTickSounds || _landed < _maxPlaysTickSound) {
        _tickSound->PlayOneShot(_tickSound->clip); // beside the one before, which still rings
    }
    ++_landed;
    if (_reachTargetParticles) {
        _reachTargetParticles->Play();
    }
    _createInfo.OnAnimationFragmentsReachesTarget(share);
    if (_fragments == 0) {
        StartRoutine(Finish());
    }
}

Routine ParticleAnimation::Finish()
{
    co_await Seconds{0.5f}; // the counter stays until its new amount has been read
    _label->Object().SetActive(false);
    // From here on Spawn may hand this animation out again; until then the wait above keeps it
    // taken.
    _isPlaying = false;
    // Emptied before the callback runs, because that callback could start a new flight on this
    // same object, and its request must not be wiped afterwards.
    const ParticleAnimationCreateInfo finished = std::exchange(_createInfo, {});
    finished.OnAnimationFinished();
}

} // namespace Velmora::ParticleAnimations
