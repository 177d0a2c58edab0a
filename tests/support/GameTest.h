#pragma once

#include <gtest/gtest.h>

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "app/Game.h"
#include "app/ScriptedPlayer.h"
#include "engine/Engine.h"
#include "engine/base/Container.h"
#include "support/TemporaryFolder.h"

namespace Velmora {

/// The whole game without a window, with a folder for its data and somebody to play it.
class GameTest : public ::testing::Test {
protected:
    GameTest();
    ~GameTest() override { Stop(); }
    /// Up to its first frame, which hasn't run yet. Frames are not drawn.
    void Load();
    /// As if the player had closed the game and opened it again.
    void Start();
    void Stop();
    /// Taps through the chest that was just given, up to its end.
    void OpenChest();
    void WatchVideo();
    /// In seconds. Whoever is away for so long finds that the game starts again by itself.
    double LongPause();
    /// What a long run is told by the environment.
    static int NumberFrom(const char* variable, int fallback);
    /// The building's scene.
    Container& Building();
    template <class T>
    T& Get()
    {
        return Building().Get<T>();
    }

    TemporaryFolder folder;
    /// These count from the next start on.
    CommandLine line;
    Program program;
    /// Only then lessons begin.
    bool isNewcomer = false;
    /// Otherwise the first start of a day opens an offer, from the second building on.
    bool hasSeenOffer = true;
    /// In milliseconds, by default the first start's. Each start begins at the same moment, however busy the
    /// machine is: between two of them nobody was away.
    std::int64_t timeOfStart = 0;
    std::shared_ptr<Engine> engine;
    std::optional<ScriptedPlayer> player;
};

} // namespace Velmora
