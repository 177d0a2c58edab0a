/*
 * Runs an engine in steps that the test controls, and collects its warnings and errors. The engine
 * is built when it is first asked for, out of the files, types and choices made until then. Input
 * and waiting work by running frames, and whatever is left in the log at the end fails the test.
 */
#include "support/EngineTest.h"

#include <fmt/format.h>

#include <fstream>

namespace Velmora {

EngineTest::EngineTest()
    : _listening([this](LogLevel level, const std::string& message) {
          if (level != LogLevel::Log) {
              _log += message + '\n';
          }
      })
{}

EngineTest::~EngineTest()
{
    // The engine goes first, so that warnings from its shutdown are checked as well.
    _engine.reset();
    EXPECT_EQ(_log, "") << "the log holds lines that the test did not expect";
}

void EngineTest::Write(const std::string& path, const std::string& text)
{
    const std::filesystem::path file = Folder() / path;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
}

Engine& EngineTest::GetEngine()
{
    if (!_engine) {
        EngineSettings settings;
        settings.clock = Clock::Mode::Stepped;
        settings.screen = {.size = {540, 960}, .isHeadless = true, .title = ""};
        settings.contentFolders = {Folder()};
        if (_usesAssets) {
            settings.contentFolders.emplace_back(VELMORA_ASSETS);
        }
        settings.culture = "en-US";
        _engine = std::make_unique<Engine>(settings);
        // Types are added once, right after building, so `AddTypes` has no effect on an engine
        // that already exists.
        _types(_engine->GetTypes());
    }
    return *_engine;
}

Scene& EngineTest::Open(const std::string& objects)
{
    // The counter gives each scene a file and name of its own, so several can be open together.
    const std::string name = fmt::format("Scene{}", ++_sceneCount);
    Write("scenes/" + name + ".jsonc", "{ \"objects\": [" + objects + "] }");
    return GetEngine().GetScenes().Load(name, LoadMode::Add);
}

void EngineTest::Frames(int count)
{
    for (int i = 0; i < count; ++i) {
        GetEngine().RunFrame();
    }
}

void EngineTest::Seconds(double seconds)
{
    // The millisecond taken off keeps a rounding error in the sum of frame times from costing one
    // more frame.
    const double end = GetEngine().GetClock().PreciseGameTime() + seconds - 0.001;
    while (GetEngine().GetClock().PreciseGameTime() < end) {
        GetEngine().RunFrame();
    }
}

void EngineTest::Press(Vec2 place)
{
    GetEngine().GetInput().PutFinger(1, Pixel(place));
    Frames(1);
}

void EngineTest::Move(Vec2 place)
{
    GetEngine().GetInput().MoveFinger(1, Pixel(place));
    Frames(1);
}

void EngineTest::Lift(Vec2 place)
{
    GetEngine().GetInput().LiftFinger(1, Pixel(place));
    Frames(1);
}

void EngineTest::Tap(Vec2 place)
{
    // Press and lift each run a frame, so the game sees the finger down before it goes up.
    Press(place);
    Lift(place);
}

std::string EngineTest::TakeLog()
{
    return std::exchange(_log, {});
}

} // namespace Velmora
