#include <SDL.h>

#include "engine/WindowCoverInternal.h"
// Its X11 headers define words such as None and Status, so this file is compiled by itself.
#include <SDL_syswm.h>

namespace Velmora {

#ifdef SDL_VIDEO_DRIVER_X11

namespace {

/// SDL asks for other events only. It has the library open already.
void AskForCover(SDL_Window* window)
{
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    if (!window || !SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11) {
        return;
    }
    void* library = SDL_LoadObject("libX11.so.6");
    const auto read =
        reinterpret_cast<decltype(&XGetWindowAttributes)>(SDL_LoadFunction(library, "XGetWindowAttributes"));
    const auto select = reinterpret_cast<decltype(&XSelectInput)>(SDL_LoadFunction(library, "XSelectInput"));
    XWindowAttributes attributes;
    if (read && select && read(info.info.x11.display, info.info.x11.window, &attributes)) {
        SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
        select(info.info.x11.display, info.info.x11.window,
               attributes.your_event_mask | VisibilityChangeMask);
    }
}

} // namespace

void WindowCover::HandleEvent(const SDL_Event& event)
{
    if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_SHOWN) {
        _hidesWindow = false;
        AskForCover(SDL_GetWindowFromID(event.window.windowID));
    } else if (event.type == SDL_SYSWMEVENT && event.syswm.msg->subsystem == SDL_SYSWM_X11 &&
               event.syswm.msg->msg.x11.event.type == VisibilityNotify) {
        _hidesWindow = event.syswm.msg->msg.x11.event.xvisibility.state == VisibilityFullyObscured;
    }
}

#else

void WindowCover::HandleEvent(const SDL_Event&) {}

#endif

} // namespace Velmora
