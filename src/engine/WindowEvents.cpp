#include "engine/WindowEvents.h"

#include <SDL.h>

#include <algorithm>
#include <csignal>

#include "engine/Application.h"
#include "engine/Device.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/WindowCoverInternal.h"

namespace Velmora {
namespace {

void HandleMouse(Engine& engine, const SDL_Event& event)
{
    const auto toGame = [&](int x, int y) {
        return engine.GetScreen().ToGame({static_cast<float>(x), static_cast<float>(y)});
    };
    const auto button = [&] {
        return event.button.button == SDL_BUTTON_LEFT ? 0 : event.button.button == SDL_BUTTON_RIGHT ? 1 : 2;
    };
    Input& input = engine.GetInput();
    switch (event.type) {
        case SDL_MOUSEMOTION:
            input.MoveMouse(toGame(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONDOWN:
            if (const Vec2 position = toGame(event.button.x, event.button.y);
                IsOnPicture(engine.GetScreen(), position)) {
                input.PressButton(button(), position);
            }
            break;
        case SDL_MOUSEBUTTONUP:
            input.ReleaseButton(button(), toGame(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL:
            input.TurnWheel(event.wheel.preciseY);
            break;
        default:
            break;
    }
}

void HandleFinger(Engine& engine, const SDL_TouchFingerEvent& event)
{
    const Vec2 position = engine.GetScreen().ToGame(Vec2{event.x, event.y} * engine.GetScreen().WindowSize());
    const int finger = static_cast<int>(event.fingerId);
    Input& input = engine.GetInput();
    switch (event.type) {
        case SDL_FINGERDOWN:
            if (IsOnPicture(engine.GetScreen(), position)) {
                input.PutFinger(finger, position);
            }
            break;
        case SDL_FINGERMOTION:
            input.MoveFinger(finger, position);
            break;
        case SDL_FINGERUP:
            input.LiftFinger(finger, position);
            break;
        default:
            break;
    }
}

void HandleWindow(Engine& engine, const SDL_WindowEvent& event)
{
    switch (event.event) {
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            // First the clock learns how long nobody was there.
            engine.Resume();
            engine.SetFocus(true);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            engine.SetFocus(false);
            if (!engine.GetApplication().RunsWithoutFocus()) {
                engine.Pause();
            }
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
            engine.Pause();
            break;
        case SDL_WINDOWEVENT_RESTORED:
            engine.Resume();
            break;
        default:
            break;
    }
}

void HandleKey(Engine& engine, SDL_Keycode key)
{
    switch (key) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            engine.GetInput().PressKey(Key::Escape);
            break;
        case SDLK_1:
            engine.GetInput().PressKey(Key::Digit1);
            break;
        case SDLK_2:
            engine.GetInput().PressKey(Key::Digit2);
            break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            engine.GetInput().Type({&Input::enter, 1});
            break;
        default:
            break;
    }
}

void HandleEvents(Engine& engine, WindowCover& cover)
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        cover.HandleEvent(event);
        switch (event.type) {
            case SDL_QUIT:
                engine.GetApplication().Quit();
                break;
            case SDL_APP_WILLENTERBACKGROUND:
                engine.Pause();
                break;
            case SDL_APP_DIDENTERFOREGROUND:
                engine.Resume();
                break;
            case SDL_WINDOWEVENT:
                HandleWindow(engine, event.window);
                break;
            case SDL_TEXTINPUT:
                engine.GetInput().Type(event.text.text);
                break;
            case SDL_KEYUP:
                engine.GetInput().HoldAlt(event.key.keysym.mod & KMOD_LALT);
                break;
            case SDL_KEYDOWN:
                engine.GetInput().HoldAlt(event.key.keysym.mod & KMOD_LALT);
                if (event.key.keysym.sym == SDLK_BACKSPACE) { // held, it deletes on
                    engine.GetInput().Type({&Input::backspace, 1});
                } else if (!event.key.repeat) {
                    HandleKey(engine, event.key.keysym.sym);
                }
                break;
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP:
                HandleFinger(engine, event.tfinger);
                break;
            default:
                HandleMouse(engine, event);
                break;
        }
    }
}

/// Who closes the terminal, or ends the desktop's session, loses no more than who closes the window.
void SaveWhenHungUp()
{
    // SDL turns this one into the end of the game.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) {
        std::signal(SIGHUP, SIG_IGN); // somebody wants the game to outlive the terminal
    }
    std::signal(SIGPIPE, SIG_IGN); // nobody has to read what the log says
}

bool HasFocus()
{
    return SDL_GetKeyboardFocus() != nullptr;
}

/// Keeps the frames apart. Where showing one waits for the display, a wait of our own would only make them
/// uneven.
class FramePace {
public:
    FramePace(Engine& engine, WindowCover& cover) : _engine(engine), _cover(cover) {}

    void BeginFrame() { _frameStart = SDL_GetTicks64(); }
    void Wait()
    {
        if (!DisplayWaits()) {
            const int wanted = std::max(_engine.GetApplication().TargetFrameRate(), 1);
            const Uint64 end = _frameStart + 1000u / static_cast<Uint64>(wanted);
            const Uint64 now = SDL_GetTicks64();
            SDL_Delay(now < end ? static_cast<Uint32>(end - now) : 0);
        }
    }
    /// Ten frames a second do where nobody looks. The player's return ends the wait, and so does a window
    /// that comes to light: what was behind another one must be drawn at once.
    void Rest()
    {
        const Uint64 end = _frameStart + 100;
        const bool wasHidden = _cover.HidesWindow();
        for (Uint64 now = SDL_GetTicks64();
             now < end && (!HasFocus() || _cover.HidesWindow()) && _cover.HidesWindow() == wasHidden &&
             !_engine.IsPaused() && !_engine.GetApplication().IsQuitting();
             now = SDL_GetTicks64()) {
            SDL_WaitEventTimeout(nullptr, static_cast<int>(end - now));
            HandleEvents(_engine, _cover);
        }
        _frames = 0;
        _displayWaits = true;
    }

private:
    /// Some drivers promise it and come back at once: that shows after a few frames.
    bool DisplayWaits()
    {
        constexpr int trial = 30;
        if (_frames == 0) {
            _trialStart = _frameStart;
        }
        if (_displayWaits && ++_frames == trial) {
            _frames = 0;
            const int rate = _engine.GetScreen().FramesPerSecond();
            const Uint64 taken = SDL_GetTicks64() - _trialStart;
            _displayWaits = rate > 0 && taken * static_cast<Uint64>(rate) > 1000u * trial * 3 / 4;
        }
        return _displayWaits;
    }

    Engine& _engine;
    WindowCover& _cover;
    Uint64 _frameStart = 0;
    Uint64 _trialStart = 0;
    int _frames = 0;
    bool _displayWaits = true;
};

/// On a phone this brings the keyboard up.
void LetType(bool may)
{
    if (may && SDL_IsTextInputActive() == SDL_FALSE) {
        SDL_StartTextInput();
    } else if (!may && SDL_IsTextInputActive() == SDL_TRUE) {
        SDL_StopTextInput();
    }
}

void LetScreenSleep(bool may)
{
    if (may) {
        SDL_EnableScreenSaver();
    } else {
        SDL_DisableScreenSaver();
    }
}

} // namespace

bool IsOnPicture(const Screen& screen, Vec2 position)
{
    const Vec2Int size = screen.Size();
    return position.x >= 0 && position.y >= 0 && position.x <= static_cast<float>(size.x) &&
           position.y <= static_cast<float>(size.y);
}

void RunInWindow(Engine& engine)
{
    // Input makes the mouse follow the first finger by itself; a second copy of each tap would click twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SaveWhenHungUp();
    engine.GetDevice().ConnectBrowser(OpenInBrowser);
    engine.GetDevice().ConnectClipboard([](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
    const Application& application = engine.GetApplication();
    WindowCover cover;
    FramePace pace(engine, cover);
    while (!application.IsQuitting()) {
        pace.BeginFrame();
        HandleEvents(engine, cover);
        LetType(engine.GetInput().IsTyping());
        LetScreenSleep(application.MayScreenSleep() || engine.IsPaused() || !HasFocus());
        if (engine.IsPaused()) {
            SDL_WaitEventTimeout(nullptr, 100);
            continue;
        }
        engine.SetDrawsFrames(!cover.HidesWindow());
        engine.RunFrame();
        // Until the game runs without focus it is starting, which should not take longer for that.
        if (application.RunsWithoutFocus() && (!HasFocus() || cover.HidesWindow())) {
            pace.Rest();
        } else {
            pace.Wait();
        }
    }
}

} // namespace Velmora
