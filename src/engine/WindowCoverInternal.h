#pragma once

union SDL_Event;

namespace Velmora {

/// Knows whether other windows hide the game's one altogether. Only X11 tells, and only where no compositor
/// keeps the pictures of hidden windows, too: elsewhere the window always counts as seen.
class WindowCover {
public:
    void HandleEvent(const SDL_Event& event);
    bool HidesWindow() const { return _hidesWindow; }

private:
    bool _hidesWindow = false;
};

} // namespace Velmora
