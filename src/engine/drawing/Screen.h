#pragma once

#include <atomic>
#include <memory>
#include <string>

#include "engine/base/Math.h"

struct SDL_Renderer;
struct SDL_Texture;
struct SDL_Window;
union SDL_Event;

namespace Velmora {

struct ScreenSettings {
    /// What the game sees. With a window, zero means: as large as the window is.
    Vec2Int size;
    /// Draws into memory; needs neither a display nor a driver for one.
    bool isHeadless = false;
    std::string title;
    /// A picture for the window's title bar and the list of programs.
    std::string icon{};
};

/// The screen that the game sees, in pixels from its lower left corner. A size that was asked for stays,
/// however large the window is; the picture is then fitted into it.
class Screen {
public:
    /// Throws when a window is wanted and there is no display.
    explicit Screen(const ScreenSettings& settings);
    ~Screen();
    Screen(const Screen&) = delete;
    Screen& operator=(const Screen&) = delete;

    /// Changes only after a frame was shown, never within one.
    Vec2Int Size() const { return _size; }
    /// As if the player turned the phone. Holds as soon as the frame at hand has been shown.
    void Resize(Vec2Int size);
    /// The part without notches and rounded corners; of a wide one the middle.
    Rect SafeArea() const;
    void SetSafeArea(const Insets& insets) { _safeArea = insets; }

    /// From the window's own points (y down), as pointer events have them.
    Vec2 ToGame(Vec2 windowPoint) const;
    /// Pixels of the game for an inch of the device. Where nobody knows, those of a usual phone.
    float DotsPerInch() const;
    /// The window's size in its own points; the game's size without a window.
    Vec2 WindowSize() const;

    /// How many frames a second the display takes, when showing one waits for it; 0 when nothing waits.
    int FramesPerSecond() const;
    /// The player sees no window any more.
    void Hide();

    /// The last frame as a PNG file. False, and a line in the log, when it can't be written.
    bool SavePicture(const std::string& file) const;
    /// A pixel of the last frame.
    Color ColorAt(Vec2Int pixel) const;

    /// What some devices do on their own: every picture that was handed to them is gone. The next frame shows
    /// everything again.
    void LoseTextures() { _areTexturesLost = true; }

private:
    friend class Painter;
    struct Surface;

    static int OnEvent(void* screen, SDL_Event* event);
    void OpenWindow(const ScreenSettings& settings);
    void MakeWindow(const std::string& title, Vec2Int size);
    void CloseWindow();
    void OpenMemory();
    /// True when all textures made before are gone, and what was on them.
    bool BeginFrame();
    void ShowFrame();
    void MakeFrame();
    Vec2Int WindowPixels() const;
    Rect FrameInWindow(Vec2 window) const;

    SDL_Window* _window = nullptr;
    SDL_Renderer* _renderer = nullptr;
    /// Everything is drawn here first, so that the last frame can be read, fitted into any window, and added
    /// to.
    SDL_Texture* _frame = nullptr;
    std::unique_ptr<Surface> _memory;
    Vec2Int _size, _nextSize, _frameSize;
    bool _followsWindow = false;
    Insets _safeArea;
    std::atomic<bool> _areTexturesLost = false;
};

} // namespace Velmora
