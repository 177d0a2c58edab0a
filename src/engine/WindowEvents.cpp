#include "engine/WindowEvents.h"

#include <SDL.h>

#include <algorithm>

#include "engine/Application.h"
#include "engine/Device.h"
#include "engine/Engine.h"
#include "engine/Input.h"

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
            input.PressButton(button(), toGame(event.button.x, event.button.y));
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
            input.PutFinger(finger, position);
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
            engine.SetFocus(true);
            engine.Resume();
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
        default:
            break;
    }
}

void HandleEvents(Engine& engine)
{
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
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
            case SDL_KEYDOWN:
                if (!event.key.repeat) {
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

void ApplyOptions(const Application& application)
{
    if (application.MayScreenSleep()) {
        SDL_EnableScreenSaver();
    } else {
        SDL_DisableScreenSaver();
    }
}

} // namespace

void RunInWindow(Engine& engine)
{
    // Input makes the mouse follow the first finger by itself; a second copy of each tap would click twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    engine.GetDevice().ConnectBrowser(OpenInBrowser);
    engine.GetDevice().ConnectClipboard([](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
    const Application& application = engine.GetApplication();
    while (!application.IsQuitting()) {
        const Uint64 start = SDL_GetTicks64();
        HandleEvents(engine);
        if (engine.IsPaused()) {
            SDL_WaitEventTimeout(nullptr, 100);
            continue;
        }
        engine.RunFrame();
        ApplyOptions(application);
        const Uint64 wanted = 1000u / static_cast<Uint64>(std::max(application.TargetFrameRate(), 1));
        const Uint64 taken = SDL_GetTicks64() - start;
        if (taken < wanted) {
            SDL_Delay(static_cast<Uint32>(wanted - taken));
        }
    }
}

} // namespace Velmora
