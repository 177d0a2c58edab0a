#pragma once

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"

namespace Velmora::Exterior {

/// The celebration of a finished house. Its object is switched on only while it lasts, and the animation on
/// it calls the two moments.
class EndLevelAnimationController : public Component {
public:
    /// Completes when everything has been seen; the last of it then plays on by itself.
    void Play(Callback<void()> onComplete);

    void Offer(Operations& operations) override;

private:
    void OnEndLevelAnimationCompleted();
    void OnEndLevelAnimationFinished();

    Callback<void()> _onComplete;
};

} // namespace Velmora::Exterior
