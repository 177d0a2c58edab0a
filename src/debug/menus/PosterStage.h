#pragma once

#include "engine/scene/Component.h"
#include "monetization/adverts/AdvertsPorts.h"

namespace Velmora::MenuStage {

/// Puts up the next poster of those that stand for adverts: "call Adverts Next".
class PosterStage : public Component, private Adverts::IMediationListener {
public:
    void Offer(Operations& operations) override;

private:
    void Next();
    void OnLoaded(const Adverts::MediatedAd*) override;
    void OnLoadFailed(const Adverts::MediatedError&) override {}
};

} // namespace Velmora::MenuStage
