#include "economy/flyingicons/ParticleAnimation.h"

#include <utility>

#include "engine/base/Container.h"
#include "engine/particles/ParticleAttractor.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/sound/AudioSource.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::ParticleAnimations {

void ParticleAnimation::Describe(Fields& fields)
{
    fields.Required("_currencyType", _currencyType).Required("_particles", _particles);
    fields.Required("_attractor", _attractor).Required("_tickSound", _tickSound);
    fields("_explosionSound", _explosionSound)("_reachTargetParticles", _reachTargetParticles);
}

void ParticleAnimation::Inject(Container& container)
{
    container.Fill(_resourcesCacheService);
    _attractor->onArrival.Add({this, &ParticleAnimation::OnFragmentReachesTarget});
}

void ParticleAnimation::Play(double amount, int fragments, Vec3 origin, SceneObject& target,
                             Callback<void()> onFinished)
{
    _onFinished = std::move(onFinished);
    _amount = amount;
    _fragments = fragments;
    _resourcesCacheService->AddCacheAmount(_currencyType, amount);
    Object().SetPosition(origin);
    _target = &target;
    FollowTarget();
    _particles->SetBurstCount(fragments);
    _particles->Play();
    if (_explosionSound) {
        _explosionSound->Play();
    }
}

void ParticleAnimation::OnUpdate(float)
{
    if (IsPlaying()) {
        FollowTarget();
    }
}

void ParticleAnimation::FollowTarget()
{
    if (_target) {
        _attractor->Object().SetPosition(_target->Rect()->WorldCenter());
    }
}

void ParticleAnimation::OnFragmentReachesTarget()
{
    const double share = _amount / _fragments;
    _amount -= share;
    --_fragments;
    _resourcesCacheService->ReleaseAmount(_currencyType, share);
    _tickSound->PlayOneShot(_tickSound->clip); // beside the one before, which still rings
    if (_reachTargetParticles) {
        _reachTargetParticles->Play();
    }
    if (_fragments == 0) {
        StartRoutine(Finish(std::exchange(_onFinished, {})));
    }
}

Routine ParticleAnimation::Finish(Callback<void()> onFinished)
{
    co_await Seconds{0.5f}; // the counter stays until its new amount has been read
    onFinished();
}

} // namespace Velmora::ParticleAnimations
