/*
 * Shows a rewarded advert in two steps: Next subscribes to the mediation service on its own object
 * and asks for a load, and OnLoaded shows the advert. Subscribing first means even an immediate
 * answer is heard.
 */
#include "debug/menus/PosterStage.h"

#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::MenuStage {

using Adverts::EAdType;
using Adverts::IMediationService;

void PosterStage::Offer(Operations& operations)
{
    operations("Next", this, &PosterStage::Next);
}

void PosterStage::Next()
{
    auto& service = *Object().Get<IMediationService>();
    service.Subscribe(EAdType::Rewarded, *this);
    service.Load(EAdType::Rewarded, "");
}

void PosterStage::OnLoaded(const Adverts::MediatedAd*)
{
    Object().Get<IMediationService>()->Show(EAdType::Rewarded, "");
}

} // namespace Velmora::MenuStage
