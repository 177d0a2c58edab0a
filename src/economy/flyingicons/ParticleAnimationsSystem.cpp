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

void ParticleAnimationsSystem::Describe(Fields& fields)
{
    fields.Required("_animations", _animations)("_defaultConfig", _defaultConfig)("_configs", _configs);
}

void ParticleAnimationsSystem::Inject(Container& container)
{
    container.Fill(_uiSystem, _worldToUIService);
}

const CurrencyAnimationConfig& ParticleAnimationsSystem::ConfigOf(const std::string& currencyType) const
{
    const auto found = _configs.find(currencyType);
    return found == _configs.end() ? _defaultConfig : found->second;
}

void ParticleAnimationsSystem::ShowCurrencyReward(const std::string& currencyType, double amount,
                                                  const SceneObject& source, Callback<void()> onFinished)
{
    SceneObject* target = _uiSystem->Header().GetTargetForParticle(currencyType);
    ParticleAnimation* animation = target ? Spawn(currencyType) : nullptr;
    if (!animation) {
        onFinished();
        return;
    }
    Vec3 origin;
    if (source.Rect()) {
        origin = source.Rect()->WorldCenter();
    } else {
        const Vec2 pixel = _worldToUIService->ConvertToScreenSpaceUiPosition(source.Position());
        origin = {pixel.x, pixel.y, 0};
    }
    const int fragments = ConfigOf(currencyType).GetFragmentsForAmount(amount);
    animation->Play(amount, std::max(fragments, 1), origin, *target, std::move(onFinished));
    _uiSystem->Header().RefreshCurrency(currencyType);
}

ParticleAnimation* ParticleAnimationsSystem::Spawn(const std::string& currencyType)
{
    const ParticleAnimation* original = nullptr;
    for (const Ref<ParticleAnimation>& animation : _animations) {
        if (animation->CurrencyType() == currencyType) {
            if (!animation->IsPlaying()) {
                return animation.Get();
            }
            original = animation.Get();
        }
    }
    if (!original) {
        Log::Error("No pool found for currency animation for currency {} of type Default", currencyType);
        return nullptr;
    }
    return _animations.emplace_back(&Object().AddCopy(*original)).Get();
}

} // namespace Velmora::ParticleAnimations
