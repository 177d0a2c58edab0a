/*
 * Builds the parts of the engine, introduces them to each other through the container and drives
 * them frame by frame. RunFrame advances the clock, takes in web answers and input, runs the
 * game's code and then draws the result. Pause, Resume, SetFocus and Quit pass on what happens to
 * the application, to the components and to parts such as audio and settings. The parts live in
 * one heap object until the engine is destroyed, so references from the getters stay valid even
 * after Quit.
 */
#include "engine/Engine.h"

#include "engine/Application.h"
#include "engine/Device.h"
#include "engine/Gestures.h"
#include "engine/Input.h"
#include "engine/animation/Animations.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/Random.h"
#include "engine/drawing/Fonts.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Sprite.h"
#include "engine/drawing/SpriteList.h"
#include "engine/files/Secrets.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "engine/sound/Audio.h"
#include "engine/sound/Sound.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/PointerEvents.h"
#include "engine/web/Web.h"
#include "engine/world/Colliders.h"
#include "engine/world/DebugLines.h"
#include "engine/world/WorldRenderer.h"

namespace Velmora {
namespace {

DeviceFacts FactsOfDevice(StoredSettings& storedSettings, const EngineSettings& settings)
{
    DeviceFacts facts = ReadDeviceFacts(storedSettings);
    facts.isDebugBuild = settings.isDebugBuild;
    // A culture in the settings beats the device: with "es-ES" the language is taken from that
    // text, whatever the device reports. An empty one leaves the device's language.
    if (!settings.culture.empty()) {
        facts.language = LanguageOfLocale(settings.culture);
    }
    return facts;
}

} // namespace

/// For what the game still has to tell a server when it ends. The player is gone already.
constexpr std::chrono::seconds longestFarewell{2};

/// In the order in which they need each other.
struct Engine::Parts {
    // Members are built in the order of their declaration below, not of this list, and destroyed
    // in reverse. A part that is handed another one here must therefore be declared after it.
    explicit Parts(const EngineSettings& settings)
        : dataFolder(settings.dataFolder),
          // Only downloaded pictures lie in the data folder itself, so that no name can hit anything else.
          storedSettings(settings.dataFolder.empty() ? "" : settings.dataFolder / "settings"),
          secrets(settings.dataFolder),
          device(FactsOfDevice(storedSettings, settings)),
          screen(settings.screen),
          painter(screen),
          audio(settings.screen.isHeadless ? Audio::Output::Silence : Audio::Output::Device),
          clock(settings.clock),
          random(settings.seed),
          debugLines(clock, settings.isDebugBuild),
          assets(types, settings.contentFolders),
          cultures(settings.culture, device.Facts().language),
          localization(assets, storedSettings, device.Facts().language),
          lifecycle(routines, tweens),
          canvases(lifecycle),
          scenes(assets, lifecycle, container)
    {}

    std::filesystem::path dataFolder;
    // Declared before device and localization, which both read from it while they are built.
    StoredSettings storedSettings;
    Secrets secrets;
    Device device;
    Application application;
    Screen screen;
    Painter painter;
    Audio audio;
    // debugLines is built with it, so it has to come first.
    Clock clock;
    Input input;
    Gestures gestures;
    Random random;
    DebugLines debugLines;
    // assets takes it in its constructor, so it must stay above that.
    Types types;
    SpriteList sprites;
    Assets assets;
    Cultures cultures;
    Localization localization;
    Web web;
    // Like tweens, it is handed to lifecycle and must be declared before it.
    Routines routines;
    WorldRenderer world;
    Colliders colliders;
    Tweens tweens;
    Animations animations;
    // Stays null when no content folder has fonts. Declared after localization, which its language
    // callback refers to, so it is destroyed first.
    std::unique_ptr<Fonts> fonts;
    // Needs routines and tweens above it; canvases and scenes below need it in turn.
    Lifecycle lifecycle;
    Canvases canvases;
    PointerEvents pointerEvents;
    Container container;
    // Built from assets, lifecycle and container, and as the last member it is the first to be
    // destroyed.
    Scenes scenes;
};

// The parts must be complete before BindParts, which reaches them through _parts.
Engine::Engine(const EngineSettings& settings) : _parts(std::make_unique<Parts>(settings))
{
    BindParts();
    FindFonts(settings.contentFolders);
}

void Engine::BindParts()
{
    if (_parts->assets.Exists("art/sprites")) {
        _parts->sprites.ReadSettings(_parts->assets.ReadText("art/sprites.json"));
    }
    // The loader keeps this, so the engine must stay where it is. It can be neither copied nor
    // moved, because it owns a unique_ptr and declares its destructor.
    _parts->assets.AddLoader<Sprite>(
        ".png", [this](const std::filesystem::path& file) { return _parts->sprites.Load(file); });
    _parts->assets.AddLoader<Sound>(
        ".ogg", [](const std::filesystem::path& file) { return std::make_shared<Sound>(file.string()); });
    _parts->container.Instance(_parts->screen);
    _parts->container.Instance(_parts->audio);
    _parts->container.Instance(_parts->audio.Mixer());
    _parts->container.Instance(_parts->world);
    _parts->container.Instance(_parts->debugLines);
    _parts->container.Instance(_parts->colliders);
    // Bound under a name, because a bare path does not tell by its type what it is for.
    _parts->container.Instance(_parts->dataFolder, "DataFolder");
    _parts->container.Instance(_parts->storedSettings);
    _parts->container.Instance(_parts->secrets);
    _parts->container.Instance(_parts->device);
    _parts->container.Instance(_parts->canvases);
    _parts->container.Instance(_parts->pointerEvents);
    _parts->container.Instance(_parts->application);
    _parts->container.Instance(_parts->clock);
    _parts->container.Instance(_parts->input);
    _parts->container.Instance(_parts->gestures);
    _parts->container.Instance(_parts->random);
    _parts->container.Instance(_parts->types);
    _parts->container.Instance(_parts->assets);
    _parts->container.Instance(_parts->cultures);
    _parts->container.Instance(_parts->localization);
    _parts->container.Instance(_parts->web);
    _parts->container.Instance(_parts->routines);
    _parts->container.Instance(_parts->tweens);
    _parts->container.Instance(_parts->animations);
    // The container holds itself too, so that it can be asked for like the other parts.
    _parts->container.Instance(_parts->container);
    _parts->container.Instance(_parts->scenes);
    _parts->pointerEvents.AddCaster(_parts->canvases);
}

void Engine::FindFonts(const std::vector<std::filesystem::path>& folders)
{
    for (const std::filesystem::path& folder : folders) {
        // The first folder with fonts wins and later ones are passed over: of three folders where
        // the second and third have fonts, the second is used. With none, no Fonts is bound in the
        // container.
        if (!_parts->fonts && std::filesystem::exists(folder / "fonts")) {
            // The language is asked for through a callback rather than handed over once, so a
            // later change of language can be seen without building the fonts again.
            _parts->fonts = std::make_unique<Fonts>(
                folder / "fonts", [&localization = _parts->localization]() -> std::string_view {
                    return localization.Language();
                });
            _parts->container.Instance(*_parts->fonts);
        }
    }
}

Engine::~Engine()
{
    // Runs while the parts still exist, so that components can use them when they hear of the end.
    // After an earlier Quit it does nothing.
    Quit();
}

Types& Engine::GetTypes()
{
    return _parts->types;
}
Container& Engine::GetContainer()
{
    return _parts->container;
}
Scenes& Engine::GetScenes()
{
    return _parts->scenes;
}
Assets& Engine::GetAssets()
{
    return _parts->assets;
}
Clock& Engine::GetClock()
{
    return _parts->clock;
}
Input& Engine::GetInput()
{
    return _parts->input;
}
Tweens& Engine::GetTweens()
{
    return _parts->tweens;
}
Application& Engine::GetApplication()
{
    return _parts->application;
}
Audio& Engine::GetAudio()
{
    return _parts->audio;
}
Screen& Engine::GetScreen()
{
    return _parts->screen;
}
Device& Engine::GetDevice()
{
    return _parts->device;
}
Web& Engine::GetWeb()
{
    return _parts->web;
}

void Engine::RunFrame()
{
    // Returns before the clock is touched, so neither game time nor the delay of the stored
    // settings moves on during a pause.
    if (_isPaused) {
        return;
    }
    if (_parts->clock.HasSlept()) {
        // As if the player had left with the last frame: it is saved with its own time, and the rest made up
        // for.
        Pause();
        Resume();
    }
    if (_parts->clock.IsStepped()) {
        // In a stepped run the answers are waited for here, so that Deliver hands them out in this
        // frame.
        _parts->web.WaitForAnswers();
    }
    // Comes before whatever reads Delta or the times below, or those would work with the last
    // frame's values.
    _parts->clock.BeginFrame();
    _parts->audio.Update(_parts->clock.Delta());
    _parts->routines.BeginFrame(_parts->clock.PreciseGameTime(), _parts->clock.RealTime());
    _parts->tweens.BeginFrame();
    _parts->web.Deliver();
    _parts->scenes.Update();
    // From here on the queued events count. The pointer, gesture and component updates below all
    // see the same input, while scenes.Update above still saw that of the last frame.
    _parts->input.BeginFrame();
    _parts->canvases.FitToScreen();
    _parts->colliders.UpdatePointer(_parts->input, _parts->world);
    _parts->pointerEvents.Update(_parts->input);
    _parts->gestures.Update(_parts->input);
    _parts->container.Tick(_parts->clock.Delta());
    _parts->lifecycle.Update(_parts->clock.Delta());
    _parts->routines.Update();
    _parts->tweens.Update(_parts->clock.Delta());
    _parts->animations.Update(_parts->clock.Delta());
    // Runs after routines, tweens and animations, so that components can react to where those have
    // moved things in this frame.
    _parts->lifecycle.LateUpdate(_parts->clock.Delta());
    // Laid out after the last component update, so that Draw shows changes of this very frame.
    _parts->canvases.UpdateLayout();
    if (_drawsFrames) {
        Draw();
    }
    _parts->routines.FinishFrame();
    _parts->scenes.Bury();
    // Counts down to the next write. Being last, it also covers what the game has stored in this
    // frame.
    _parts->storedSettings.Tick(_parts->clock.Delta());
}

void Engine::Draw()
{
    _parts->sprites.ReadAhead();
    // Drawing happens between Begin and End, and what comes later lies on top: the world, then the
    // debug lines, then the canvases.
    _parts->painter.Begin({0, 0, 0, 1});
    _parts->world.Draw(_parts->painter);
    // Debug lines need a camera, so without a main one they are left out while the rest is still
    // drawn.
    if (const Camera* camera = _parts->world.Main()) {
        _parts->debugLines.Draw(_parts->painter, *camera);
    }
    _parts->canvases.Draw(_parts->painter);
    _parts->painter.End();
}

void Engine::Pause()
{
    if (!_isPaused) {
        // Set before the listeners are called, so that one of them calling Pause again changes
        // nothing.
        _isPaused = true;
        _parts->audio.SetPaused(true);
        _parts->input.CancelAll();
        _parts->lifecycle.ForEachListener([](Component& component) { component.OnPause(true); });
        // Comes after the listeners, so that what they store in OnPause is written too.
        _parts->storedSettings.Flush(); // the system may end a game in the background without a word
    }
}

void Engine::Resume()
{
    if (_isPaused) {
        _isPaused = false;
        // Leaves out the time spent in the background, which would otherwise reach the game as one
        // huge step.
        _parts->clock.SkipToNow();
        _parts->audio.SetPaused(false);
        _parts->lifecycle.ForEachListener([](Component& component) { component.OnPause(false); });
    }
}

void Engine::SetFocus(bool hasFocus)
{
    if (!hasFocus) {
        _parts->input.CancelAll(); // the other window hears where the finger leaves
    }
    // Losing the focus alone does not pause: frames go on unless Pause is called as well.
    _parts->lifecycle.ForEachListener([hasFocus](Component& component) { component.OnFocus(hasFocus); });
}

void Engine::Quit()
{
    if (!_hasQuit) {
        // Set first, so that a listener that calls Quit from OnQuit does not start it all over.
        _hasQuit = true;
        _parts->screen.Hide();
        _parts->lifecycle.ForEachListener([](Component& component) { component.OnQuit(); });
        // After OnQuit, so that requests made there still get their two seconds, and before the
        // scenes are taken down.
        _parts->web.Finish(longestFarewell);
        _parts->scenes.UnloadAll();
        _parts->container.Dispose();
        // Last, so that values stored while scenes and container were taken down are kept as well.
        _parts->storedSettings.Flush();
    }
}

} // namespace Velmora
