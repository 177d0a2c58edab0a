#pragma once

#include "engine/base/Container.h"
#include "ui/audio/AudioPorts.h"
#include "ui/framework/FrameworkPorts.h"

namespace Velmora::UI {

/// Plays the sounds of menus among the effects of the game.
class SoundService : public ISoundService {
public:
    void Inject(Container& container) { container.Fill(_soundService); }

    void Play(const std::string& soundName) override { _soundService->PlaySound(soundName); }
    void PlayDefaultClick() override { _soundService->PlaySound(DEFAULT_CLICK); }

private:
    static constexpr const char* DEFAULT_CLICK = "pressButton";
    Music::ISoundService* _soundService = nullptr;
};

} // namespace Velmora::UI
