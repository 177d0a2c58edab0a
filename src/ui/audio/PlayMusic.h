#pragma once

#include <memory>

#include "engine/scene/Component.h"

namespace Velmora {
class Sound;
}

namespace Velmora::Music {

struct IMusicService;

/// Starts the music with its scene: the next song of the list, or one of its own.
class PlayMusic : public Component {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnFirstUpdate() override;

private:
    IMusicService* _musicService = nullptr;
    bool _useCustomSong = false;
    std::shared_ptr<Sound> _song;
};

} // namespace Velmora::Music
