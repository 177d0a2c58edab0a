#include "engine/Engine.h"

#include "engine/Lifecycle.h"
#include "engine/Sound.h"
#include "engine/Sprite.h"
#include "engine/SpriteList.h"

namespace Velmora {
namespace {

DeviceFacts FactsOfDevice(StoredSettings& storedSettings, const std::string& culture)
{
    DeviceFacts facts = ReadDeviceFacts(storedSettings);
    if (!culture.empty()) {
        facts.language = LanguageOfLocale(culture);
    }
    return facts;
}

} // namespace

Engine::Engine(const EngineSettings& settings)
    : _dataFolder(settings.dataFolder),
      // Only downloaded pictures lie in the data folder itself, so that no name can hit anything else.
      _storedSettings(settings.dataFolder.empty() ? "" : settings.dataFolder / "settings"),
      _secrets(settings.dataFolder),
      _device(FactsOfDevice(_storedSettings, settings.culture)),
      _screen(settings.screen),
      _painter(_screen),
      _audio(settings.screen.isHeadless ? Audio::Output::Silence : Audio::Output::Device),
      _clock(settings.clock),
      _random(settings.seed),
      _assets(_types, settings.contentFolders),
      _cultures(settings.culture, _device.Facts().language),
      _localization(_assets, _storedSettings, _device.Facts().language),
      _lifecycle(std::make_unique<Lifecycle>(_routines, _tweens)),
      _canvases(*_lifecycle),
      _scenes(_assets, *_lifecycle, _container)
{
    const std::string sprites = _assets.Exists("art/sprites") ? _assets.ReadText("art/sprites.json") : "";
    _assets.AddLoader<Sprite>(
        ".png", [list = SpriteList(sprites)](const std::filesystem::path& file) { return list.Load(file); });
    _assets.AddLoader<Sound>(
        ".ogg", [](const std::filesystem::path& file) { return std::make_shared<Sound>(file.string()); });
    _container.Instance(_screen);
    _container.Instance(_audio);
    _container.Instance(_audio.Mixer());
    _container.Instance(_world);
    _container.Instance(_colliders);
    _container.Instance(_dataFolder, "DataFolder");
    _container.Instance(_storedSettings);
    _container.Instance(_secrets);
    _container.Instance(_device);
    _container.Instance(_canvases);
    _container.Instance(_pointerEvents);
    _container.Instance(_application);
    _container.Instance(_clock);
    _container.Instance(_input);
    _container.Instance(_random);
    _container.Instance(_types);
    _container.Instance(_assets);
    _container.Instance(_cultures);
    _container.Instance(_localization);
    _container.Instance(_web);
    _container.Instance(_routines);
    _container.Instance(_tweens);
    _container.Instance(_animations);
    _container.Instance(_container);
    _container.Instance(_scenes);
    _pointerEvents.AddCaster(_canvases);
    FindFonts(settings.contentFolders);
}

void Engine::FindFonts(const std::vector<std::filesystem::path>& folders)
{
    for (const std::filesystem::path& folder : folders) {
        if (!_fonts && std::filesystem::exists(folder / "fonts")) {
            _fonts = std::make_unique<Fonts>(folder / "fonts");
            _container.Instance(*_fonts);
        }
    }
}

Engine::~Engine()
{
    Quit();
}

void Engine::RunFrame()
{
    if (_isPaused) {
        return;
    }
    if (_clock.IsStepped()) {
        _web.WaitForAnswers();
    }
    _clock.BeginFrame();
    _audio.Update(_clock.Delta());
    _routines.BeginFrame(_clock.PreciseGameTime(), _clock.RealTime());
    _tweens.BeginFrame();
    _web.Deliver();
    _scenes.Update();
    _input.BeginFrame();
    _canvases.FitToScreen();
    _colliders.UpdatePointer(_input, _world);
    _pointerEvents.Update(_input);
    _container.Tick(_clock.Delta());
    _lifecycle->Update(_clock.Delta());
    _routines.Update();
    _tweens.Update(_clock.Delta());
    _animations.Update(_clock.Delta());
    _lifecycle->LateUpdate(_clock.Delta());
    _canvases.UpdateLayout();
    if (_drawsFrames) {
        Draw();
    }
    _routines.FinishFrame();
    _scenes.Bury();
    _storedSettings.Tick(_clock.Delta());
}

void Engine::Draw()
{
    _painter.Begin({0, 0, 0, 1});
    _world.Draw(_painter, _screen);
    _canvases.Draw(_painter);
    _painter.End();
}

void Engine::Pause()
{
    if (!_isPaused) {
        _isPaused = true;
        _audio.SetPaused(true);
        _input.CancelAll();
        _lifecycle->ForEachListener([](Component& component) { component.OnPause(true); });
        _storedSettings.Flush(); // the system may end a game in the background without a word
    }
}

void Engine::Resume()
{
    if (_isPaused) {
        _isPaused = false;
        _clock.SkipToNow();
        _audio.SetPaused(false);
        _lifecycle->ForEachListener([](Component& component) { component.OnPause(false); });
    }
}

void Engine::SetFocus(bool hasFocus)
{
    _lifecycle->ForEachListener([hasFocus](Component& component) { component.OnFocus(hasFocus); });
}

void Engine::Quit()
{
    if (!_hasQuit) {
        _hasQuit = true;
        _lifecycle->ForEachListener([](Component& component) { component.OnQuit(); });
        _scenes.UnloadAll();
        _container.Dispose();
        _storedSettings.Flush();
    }
}

} // namespace Velmora
