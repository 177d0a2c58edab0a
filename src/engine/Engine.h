#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/drawing/Screen.h"

namespace Velmora {

class Application;
class Assets;
class Audio;
class Container;
class Device;
class Input;
class Scenes;
class Tweens;
class Types;
class Web;

struct EngineSettings {
    Clock::Mode clock = Clock::Mode::Real;
    ScreenSettings screen;
    /// Authored files and what the build prepared from them. Earlier folders win.
    std::vector<std::filesystem::path> contentFolders;
    /// Where progress, settings and secrets lie. Without one nothing outlives the engine.
    std::filesystem::path dataFolder;
    std::uint64_t seed = 1;
    /// Another device culture than the real one, such as "es-ES".
    std::string culture;
    /// What the device says of this program.
    bool isDebugBuild = false;
};

/// The platform under the game: owns everything the features ask for and runs the frames. Each part can be
/// had from the application's container.
class Engine {
public:
    explicit Engine(const EngineSettings& settings);
    ~Engine();

    Types& GetTypes();
    Container& GetContainer();
    Scenes& GetScenes();
    Assets& GetAssets();
    Clock& GetClock();
    Input& GetInput();
    Tweens& GetTweens();
    Application& GetApplication();
    Audio& GetAudio();
    Screen& GetScreen();
    Device& GetDevice();
    Web& GetWeb();

    /// One frame, in the order that the game relies on.
    void RunFrame();
    /// For whoever looks at few frames only, and asks for those: drawing takes most of a frame's time.
    void SetDrawsFrames(bool drawsFrames) { _drawsFrames = drawsFrames; }
    void Draw();
    /// The application goes to the background: no frame runs until it comes back. A second pause changes
    /// nothing.
    void Pause();
    void Resume();
    void SetFocus(bool hasFocus);
    bool IsPaused() const { return _isPaused; }
    /// Tells the game that it ends, then takes everything down. Later calls change nothing.
    void Quit();

private:
    // Apart, so that whoever includes this header does not compile every part of the engine.
    struct Parts;

    void BindParts();
    void FindFonts(const std::vector<std::filesystem::path>& folders);

    std::unique_ptr<Parts> _parts;
    bool _isPaused = false;
    bool _drawsFrames = true;
    bool _hasQuit = false;
};

} // namespace Velmora
