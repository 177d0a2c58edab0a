#pragma once

#include <memory>
#include <string>

#include "app/Game.h"
#include "engine/Engine.h"
#include "support/TemporaryFolder.h"

namespace Velmora {

/// The real game up to its first touch, never on the progress of whoever measures. Frames are not drawn.
class PlayedGame {
public:
    explicit PlayedGame(const std::string& scene = "Boot", const Program& program = {}, unsigned seed = 1);
    ~PlayedGame();
    PlayedGame(const PlayedGame&) = delete;
    PlayedGame& operator=(const PlayedGame&) = delete;

    /// The container of the scene that the player sees.
    Container& Building() const;

    const TemporaryFolder folder;
    const std::shared_ptr<Engine> engine;
};

} // namespace Velmora
