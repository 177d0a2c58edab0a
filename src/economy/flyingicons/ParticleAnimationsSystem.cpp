/*
 * Starts a flight of icons for a currency reward. ShowCurrencyReward gets an animation from Spawn,
 * fills in the source, target and icon count that the request leaves open, plays it and has the
 * header refresh the currency. _animations serves as a pool that grows by a copy when those of a
 * currency are all busy.
 */
#include "economy/flyingicons/ParticleAnimationsSystem.h"

#include <algorithm>

#include "economy/flyingicons/ParticleAnimation.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "ui/shell/HeaderWidget.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::ParticleAnimations {
namespace {

/// More can't be told apart.
constexpr int mostForcedFragments = 25;

} // namespace

void ParticleAnimationsSystem::Describe(Fields& fields)
{
    fields.Required("_animations", _animations)("_sources", _sources);
    fields("_defaultConfig", _defaultConfig)("_configs", _configs);
}

void ParticleAnimationsSystem::Inject(Container& container)
{
    container.Fill(_resourcesCacheService, _uiSystem);
}

const CurrencyAnimationConfig& ParticleAnimationsSystem::ConfigOf(const std::string& currencyType) const
{
    const auto found = _configs.find(currencyType);
    return found == _configs.end() ? _defaultConfig : found->second;
}

void ParticleAnimationsSystem::ShowCurrencyReward(const ParticleAnimationCreateInfo& createInfo)
{
    const std::string& currency = createInfo.Id;
    ParticleAnimation* animation = Spawn(currency);
    if (!animation) {
        if (createInfo.IsAppearanceDelayed) {
            // No icon will land to release the amount that the caller has set aside, so it is
            // released here in one go.
            _resourcesCacheService->ReleaseAmount(currency, createInfo.Amount);
        }
        createInfo.OnAnimationFinished();
        return;
    }
    ParticleAnimationCreateInfo complete = createInfo;
    if (!complete.Source) {
        const auto source = _sources.find(currency);
        complete.Source = source == _sources.end() ? &_uiSystem->UIContainer() : source->second.Get();
    }
    if (!complete.Target) {
        const SceneObject* counter = _uiSystem->Header().GetTargetForParticle(currency);
        complete.Target = counter ? counter : &_uiSystem->UIContainer();
    }
    // A forced count of 40 becomes 25, while 0 or less leaves the choice to the currency's config.
    int fragments = createInfo.ForcedFragmentCount > 0
                        ? std::min(createInfo.ForcedFragmentCount, mostForcedFragments)
                        : ConfigOf(currency).GetFragmentsForAmount(createInfo.Amount);
    // At least one icon has to fly, because the flight ends with its last arrival. An amount of
    // 0.5 is one that can come out as 0.
    if (fragments <= 0) {
        Log::Info("Trying to set {} fragments to {}. Forcing 1.", currency, fragments);
        fragments = 1;
    }
    animation->Play(complete, fragments);
    // Comes after Play, which may only then have set the amount aside in the cache.
    _uiSystem->Header().RefreshCurrency(currency);
}

ParticleAnimation* ParticleAnimationsSystem::Spawn(const std::string& currencyType)
{
    const ParticleAnimation* original = nullptr;
    for (const Ref<ParticleAnimation>& animation : _animations) {
        if (animation->CurrencyType() == currencyType) {
            if (!animation->IsPlaying()) {
                return animation.Get();
            }
            // Busy, but still good as a pattern for a copy if no resting one turns up.
            original = animation.Get();
        }
    }
    if (!original) {
        Log::Error("No pool found for currency animation for currency {} of type Default", currencyType);
        return nullptr;
    }
    // The original may be in the middle of a flight. Play sets the amount, places and counts anew,
    // so nothing of that flight carries over into the next.
    return _animations.emplace_back(&Object().AddCopy(*original)).Get();
}

} // namespace Velmora::ParticleAnimations
