#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <string>

#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "support/TemporaryFolder.h"

namespace Velmora {

/// An engine without a window over content files that the test writes itself. A test that causes warnings or
/// errors must say so by reading `TakeLog`.
class EngineTest : public ::testing::Test {
protected:
    EngineTest();
    ~EngineTest() override;

    /// The content folder of this test alone, with room for more. Gone afterwards.
    const std::filesystem::path& Folder() const { return _folder.Path(); }
    /// Writes a file below the content folder; the engine sees the files written before it is first asked
    /// for.
    void Write(const std::string& path, const std::string& text);
    /// Before the engine is first asked for: the game's own fonts and pictures are there, too.
    void UseAssets() { _usesAssets = true; }
    Engine& GetEngine();
    /// For destructors of fixtures: the game must end before what they lent to it.
    void CloseEngine() { _engine.reset(); }
    template <class... T>
    void AddTypes()
    {
        _types = [previous = _types](Types& types) {
            previous(types);
            types.Add<T...>();
        };
    }
    /// A scene that holds these objects, opened beside the others.
    Scene& Open(const std::string& objects);
    void Frames(int count);
    void Seconds(double seconds);
    /// A component of the only object with that name.
    template <class T>
    T& Find(const char* name)
    {
        return *GetEngine().GetScenes().Find(name)->template Get<T>();
    }
    /// The pixel of a place that is given in units of the design from the middle. The screen is half as large
    /// as the design.
    static Vec2 Pixel(Vec2 place) { return Vec2{270, 480} + place * 0.5f; }
    /// One finger, a frame each.
    void Press(Vec2 place = {});
    void Move(Vec2 place);
    void Lift(Vec2 place = {});
    void Tap(Vec2 place = {});
    /// Warnings and errors since the last call, a line each.
    std::string TakeLog();

private:
    TemporaryFolder _folder;
    std::function<void(Types&)> _types = [](Types&) {};
    std::string _log;
    Log::Listening _listening;
    std::unique_ptr<Engine> _engine;
    bool _usesAssets = false;
    int _sceneCount = 0;
};

} // namespace Velmora
