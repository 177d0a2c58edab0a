#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>

#include "engine/Container.h"
#include "engine/Engine.h"
#include "support/TemporaryFolder.h"

namespace Velmora {

/// The whole game without a window, with a folder for its data.
class GameTest : public ::testing::Test {
protected:
    ~GameTest() override { Stop(); }
    /// Up to its first frame, which hasn't run yet. Without an address it brings its own server.
    void Load(const std::string& server = {});
    /// As if the player had closed the game and opened it again.
    void Start();
    void Stop();
    /// The building's scene.
    Container& Building();
    template <class T>
    T& Get()
    {
        return Building().Get<T>();
    }

    TemporaryFolder folder;
    std::shared_ptr<Engine> engine;
};

} // namespace Velmora
