#pragma once

#include "engine/scene/Component.h"
#include "engine/sound/Voice.h"

namespace Velmora {

/// Plays sounds as part of a scene; they end when its object is switched off.
class AudioSource : public Component, public Voice {
public:
    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    bool _playsAtOnce = false;
};

} // namespace Velmora
