#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Application.h"
#include "engine/Assets.h"
#include "engine/Audio.h"
#include "engine/Clock.h"
#include "engine/Container.h"
#include "engine/Culture.h"
#include "engine/Device.h"
#include "engine/Fonts.h"
#include "engine/Input.h"
#include "engine/Localization.h"
#include "engine/Painter.h"
#include "engine/Random.h"
#include "engine/Routine.h"
#include "engine/Scenes.h"
#include "engine/Screen.h"
#include "engine/Secrets.h"
#include "engine/StoredSettings.h"
#include "engine/Tweens.h"
#include "engine/Types.h"
#include "engine/Web.h"
#include "engine/animation/Animations.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/PointerEvents.h"
#include "engine/world/Colliders.h"
#include "engine/world/WorldRenderer.h"

namespace Velmora {

struct EngineSettings {
    Clock::Mode clock = Clock::Mode::Real;
    ScreenSettings screen;
    /// Authored files and what the build prepared from them.
    std::vector<std::filesystem::path> contentFolders;
    /// Where progress, settings and secrets lie. Without one nothing outlives the engine.
    std::filesystem::path dataFolder;
    std::uint64_t seed = 1;
    /// Another device culture than the real one, such as "es-ES".
    std::string culture;
};

/// The platform under the game: owns everything the features ask for and runs the frames. Each part can be
/// had from the application's container.
class Engine {
public:
    explicit Engine(const EngineSettings& settings);
    ~Engine();

    Types& GetTypes() { return _types; }
    Container& GetContainer() { return _container; }
    Scenes& GetScenes() { return _scenes; }
    Assets& GetAssets() { return _assets; }
    Clock& GetClock() { return _clock; }
    Input& GetInput() { return _input; }
    Random& GetRandom() { return _random; }
    Tweens& GetTweens() { return _tweens; }
    Application& GetApplication() { return _application; }
    Audio& GetAudio() { return _audio; }
    Screen& GetScreen() { return _screen; }
    Device& GetDevice() { return _device; }
    Cultures& GetCultures() { return _cultures; }
    Localization& GetLocalization() { return _localization; }
    Web& GetWeb() { return _web; }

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
    void FindFonts(const std::vector<std::filesystem::path>& folders);

    std::filesystem::path _dataFolder;
    StoredSettings _storedSettings;
    Secrets _secrets;
    Device _device;
    Application _application;
    Screen _screen;
    Painter _painter;
    Audio _audio;
    Clock _clock;
    Input _input;
    Random _random;
    Types _types;
    Assets _assets;
    Cultures _cultures;
    Localization _localization;
    Web _web;
    Routines _routines;
    WorldRenderer _world;
    Colliders _colliders;
    Tweens _tweens;
    Animations _animations;
    std::unique_ptr<Fonts> _fonts;
    std::unique_ptr<Lifecycle> _lifecycle;
    Canvases _canvases;
    PointerEvents _pointerEvents;
    Container _container;
    Scenes _scenes;
    bool _isPaused = false;
    bool _drawsFrames = true;
    bool _hasQuit = false;
};

} // namespace Velmora
