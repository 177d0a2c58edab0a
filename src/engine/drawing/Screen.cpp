/*
 * Opens a window, or a renderer in memory when headless, and keeps one texture, the frame, that is
 * drawn on and then shown. BeginFrame makes that texture anew when its size has changed or
 * textures were lost; ShowFrame brings it to the window, whole or only in its changed places. A
 * new size waits in _nextSize until ShowFrame has finished, so _size holds still while a frame is
 * drawn. Window events only raise a flag that the next ShowFrame takes down.
 */
#include "engine/drawing/Screen.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/base/Log.h"

namespace Velmora {
namespace {

/// The width of a phone's screen, in inches.
constexpr float usualWidth = 2.7f;
constexpr Vec2Int smallestWindow{360, 500};
/// That of a tablet: width by height.
constexpr float widestShape = 0.75f;
constexpr const char* noDisplay =
    "There is no screen here. The game runs without one, driven by a script: ./play --headless --script FILE";

/// What SDL falls back to without a word when no display answers. Whoever names one means it.
bool IsInvisible(std::string_view driver)
{
    return !SDL_GetHint(SDL_HINT_VIDEODRIVER) && (driver == "offscreen" || driver == "dummy");
}

/// Without a graphics card OpenGL takes four times as long as SDL's own drawing.
bool IsOpenGlInSoftware()
{
    constexpr int rendererName = 0x1F01;
    using GetString = const char* (*)(unsigned int);
    // Without a current OpenGL context the renderer is of another kind; the name stays empty and
    // the answer is no.
    const auto getString = SDL_GL_GetCurrentContext()
                               ? reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"))
                               : nullptr;
    const char* answer = getString ? getString(rendererName) : nullptr;
    const std::string_view name = answer ? answer : "";
    const auto is = [name](std::string_view part) { return name.find(part) != std::string_view::npos; };
    return is("llvmpipe") || is("softpipe") || is("Software Rasterizer") || is("SwiftShader");
}

} // namespace

// Owns an SDL surface. It may hold null, which SDL_FreeSurface ignores.
struct Screen::Surface {
    SDL_Surface* surface;
    explicit Surface(SDL_Surface* made) : surface(made) {}
    ~Surface() { SDL_FreeSurface(surface); }
};

Screen::Screen(const ScreenSettings& settings)
    : _size(settings.size), _followsWindow(!settings.isHeadless && settings.size == Vec2Int{})
{
    if (settings.isHeadless) {
        OpenMemory();
    } else {
        OpenWindow(settings);
    }
    if (!_renderer) {
        throw std::runtime_error(std::string("nothing to draw on: ") + SDL_GetError());
    }
    // Can only be asked for now that there is a renderer. Both sides are then kept at 1 or more,
    // as later code divides by them.
    _size = _followsWindow ? WindowPixels() : _size;
    _size = {std::max(_size.x, 1), std::max(_size.y, 1)};
    _nextSize = _size;
    MakeFrame();
    // Last, so no event meets a half-made screen, and a constructor that throws leaves no watch
    // behind.
    SDL_AddEventWatch(OnEvent, this);
}

Screen::~Screen()
{
    // First, so no event reaches a screen that is being taken down.
    SDL_DelEventWatch(OnEvent, this);
    // Before the renderer goes, for that destroys the textures it still has.
    SDL_DestroyTexture(_frame);
    // Remembered because CloseWindow clears _window. Without a window the video subsystem was
    // never started here.
    const bool hadWindow = _window;
    CloseWindow();
    if (hadWindow) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
}

void Screen::OpenWindow(const ScreenSettings& settings)
{
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0 || IsInvisible(SDL_GetCurrentVideoDriver())) {
        throw std::runtime_error(noDisplay);
    }
    // The shape of a phone, as large as a desktop has room for.
    SDL_Rect room{0, 0, 1080, 1920};
    SDL_GetDisplayUsableBounds(0, &room);
    const Vec2Int shape = _followsWindow ? Vec2Int{9, 16} : _size;
    // Nine tenths of the height, or less where the width is short. A room of 1920 by 1080 gives a
    // 9 to 16 window of 546 by 972.
    const int height = std::min(room.h * 9 / 10, room.w * shape.y / shape.x);
    const Vec2Int size{std::max(height * shape.x / shape.y, 1), std::max(height, 1)};
    MakeWindow(settings.title, size);
    // The name of the OpenGL renderer is known only once a context exists, so the window is made,
    // closed and made again. A driver that was named by a hint is kept.
    if (_renderer && !SDL_GetHint(SDL_HINT_RENDER_DRIVER) && IsOpenGlInSoftware()) {
        CloseWindow();
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "software");
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
        MakeWindow(settings.title, size);
    }
    if (_window) {
        SDL_SetWindowMinimumSize(_window, smallestWindow.x, smallestWindow.y);
        const Surface icon(settings.icon.empty() ? nullptr : IMG_Load(settings.icon.c_str()));
        if (icon.surface) {
            SDL_SetWindowIcon(_window, icon.surface);
        }
        // The window is created hidden and shown only now, with its smallest size and its icon in
        // place.
        SDL_ShowWindow(_window);
    }
}

void Screen::MakeWindow(const std::string& title, Vec2Int size)
{
    _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x, size.y,
                               SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (_window) {
        _renderer = SDL_CreateRenderer(_window, -1, SDL_RENDERER_PRESENTVSYNC | SDL_RENDERER_TARGETTEXTURE);
    }
}

void Screen::CloseWindow()
{
    // The renderer goes before the window it draws on. Cleared pointers let MakeWindow start
    // afresh.
    SDL_DestroyRenderer(std::exchange(_renderer, nullptr));
    if (_window) {
        SDL_DestroyWindow(std::exchange(_window, nullptr));
    }
}

void Screen::OpenMemory()
{
    // One pixel is enough: drawing goes to the frame's texture, and the surface is there only
    // because a software renderer needs one. It must live as long as the renderer.
    _memory = std::make_unique<Surface>(SDL_CreateRGBSurfaceWithFormat(0, 1, 1, 32, SDL_PIXELFORMAT_RGB888));
    _renderer = SDL_CreateSoftwareRenderer(_memory->surface);
}

int Screen::OnEvent(void* screen, SDL_Event* event)
{
    // May come from any thread. Some devices lose only what was drawn on, the frame among it.
    if (event->type == SDL_RENDER_DEVICE_RESET || event->type == SDL_RENDER_TARGETS_RESET) {
        static_cast<Screen*>(screen)->LoseTextures();
    } else if (event->type == SDL_WINDOWEVENT) {
        static_cast<Screen*>(screen)->_isWindowStale = true;
    }
    return 0;
}

// Takes effect when the next ShowFrame ends. From then on the size no longer follows the window,
// and the frame is fitted into it.
void Screen::Resize(Vec2Int size)
{
    _nextSize = {std::max(size.x, 1), std::max(size.y, 1)};
    _followsWindow = false;
}

void Screen::MakeFrame()
{
    if (_frame) {
        SDL_DestroyTexture(_frame);
    }
    _frameSize = _size;
    _frame = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGB888, SDL_TEXTUREACCESS_TARGET, _size.x, _size.y);
    if (!_frame) {
        throw std::runtime_error(std::string("no room for a frame: ") + SDL_GetError());
    }
    // Showing the frame replaces what lies beneath it instead of blending with it.
    SDL_SetTextureBlendMode(_frame, SDL_BLENDMODE_NONE);
    SDL_SetTextureScaleMode(_frame, SDL_ScaleModeLinear);
}

// True only when textures were lost. A frame that is new merely because of its size gives false.
bool Screen::BeginFrame()
{
    const bool areLost = _areTexturesLost.exchange(false);
    if (areLost || !(_frameSize == _size)) {
        MakeFrame();
    }
    return areLost;
}

void Screen::ShowFrame(std::span<const SDL_Rect> changes)
{
    if (_window) {
        // First, for the window's size can only be asked for while nothing else is drawn on.
        SDL_SetRenderTarget(_renderer, nullptr);
        const Vec2Int pixels = WindowPixels();
        const bool isStale = _isWindowStale.exchange(false);
        // Copying single places works only while window and frame match pixel for pixel and the
        // window still holds the last frame.
        if (isStale || !(pixels == _frameSize) || !ShowChanges(changes)) {
            ShowWhole(pixels);
        }
        // A window without any extent keeps the last size.
        _nextSize = _followsWindow && pixels.x > 0 && pixels.y > 0 ? pixels : _nextSize;
    } else {
        // Carries out the drawing that SDL has gathered so far, as nothing is presented here.
        SDL_RenderFlush(_renderer);
    }
    // Only after showing, because FrameInWindow reckons with the size of the frame just drawn.
    _size = _nextSize;
}

/// Only without a graphics card, where the window keeps what was shown, and copying all of it takes as long
/// as drawing a resting game.
bool Screen::ShowChanges(std::span<const SDL_Rect> changes)
{
    SDL_RendererInfo info;
    // Other renderers don't promise to keep the window's content after presenting.
    if (SDL_GetRendererInfo(_renderer, &info) != 0 || !(info.flags & SDL_RENDERER_SOFTWARE)) {
        return false;
    }
    for (const SDL_Rect& place : changes) {
        SDL_RenderCopy(_renderer, _frame, &place, &place);
    }
    SDL_RenderFlush(_renderer);
    // No changes count as success: the window already shows this frame.
    return changes.empty() ||
           SDL_UpdateWindowSurfaceRects(_window, changes.data(), static_cast<int>(changes.size())) == 0;
}

void Screen::ShowWhole(Vec2Int pixels)
{
    const Rect place = FrameInWindow({static_cast<float>(pixels.x), static_cast<float>(pixels.y)});
    const auto round = [](float length) { return static_cast<int>(std::lround(length)); };
    const SDL_Rect target{round(place.min.x), round(place.min.y), round(place.size.x), round(place.size.y)};
    // Only beside it: where there is no graphics card, a whole window takes as long as a resting game.
    const int right = target.x + target.w, bottom = target.y + target.h;
    // The strips above, below, left and right of the frame; those on sides that it fills are
    // empty.
    const SDL_Rect margins[] = {{0, 0, pixels.x, target.y},
                                {0, bottom, pixels.x, pixels.y - bottom},
                                {0, 0, target.x, pixels.y},
                                {right, 0, pixels.x - right, pixels.y}};
    SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 255);
    SDL_RenderFillRects(_renderer, margins, 4);
    SDL_RenderCopy(_renderer, _frame, nullptr, &target);
    SDL_RenderPresent(_renderer);
}

Vec2Int Screen::WindowPixels() const
{
    Vec2Int pixels;
    SDL_GetRendererOutputSize(_renderer, &pixels.x, &pixels.y);
    return pixels;
}

Rect Screen::SafeArea() const
{
    const Vec2 size{static_cast<float>(_size.x), static_cast<float>(_size.y)};
    // The corners of a wide screen lie too far from its middle to be kept in view.
    const float margin = (size.x - size.y * widestShape) / 2;
    // On a screen narrower than that shape the margin is negative and the device's own edges win.
    // A frame of 1600 by 1200 gets 350 on each side, which leaves 900.
    const float left = std::max(_safeArea.left, margin), right = std::max(_safeArea.right, margin);
    return {{left, _safeArea.bottom}, {size.x - left - right, size.y - _safeArea.bottom - _safeArea.top}};
}

Rect Screen::FrameInWindow(Vec2 window) const
{
    const Vec2 size{static_cast<float>(_size.x), static_cast<float>(_size.y)};
    // The largest size of the same shape that fits. A frame of 500 by 800 in a window of 1000 by
    // 800 keeps its size and starts at x = 250.
    const Vec2 fitted = size * std::min(window.x / size.x, window.y / size.y);
    return {(window - fitted) * 0.5f, fitted};
}

Vec2 Screen::WindowSize() const
{
    Vec2Int size = _size;
    if (_window) {
        // In the units of window coordinates, which on dense displays are fewer than the pixels of
        // WindowPixels.
        SDL_GetWindowSize(_window, &size.x, &size.y);
    }
    return {static_cast<float>(size.x), static_cast<float>(size.y)};
}

float Screen::DotsPerInch() const
{
    const float width = static_cast<float>(_size.x);
    float windowDots = 0;
    if (_window && SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(_window), 0), nullptr, &windowDots,
                                     nullptr) == 0) {
        const Vec2Int pixels = WindowPixels();
        const Vec2 window{static_cast<float>(pixels.x), static_cast<float>(pixels.y)};
        // Converts from window pixels to those of the frame: at 160 dots per inch, a frame 540
        // wide that is shown 1080 wide has 80.
        return windowDots * width / FrameInWindow(window).size.x;
    }
    return width / usualWidth;
}

Vec2 Screen::ToGame(Vec2 windowPoint) const
{
    const Rect place = FrameInWindow(WindowSize());
    const Vec2 part = (windowPoint - place.min) / place.size;
    // Turns y upwards. Points beside the frame give coordinates below 0 or beyond its size.
    return {part.x * static_cast<float>(_size.x), (1 - part.y) * static_cast<float>(_size.y)};
}

int Screen::FramesPerSecond() const
{
    SDL_RendererInfo info;
    SDL_DisplayMode mode;
    // 0 tells that showing a frame waits for no display. With such waiting but an unknown rate, 60
    // is assumed.
    if (!_window || SDL_GetRendererInfo(_renderer, &info) != 0 || !(info.flags & SDL_RENDERER_PRESENTVSYNC)) {
        return 0;
    }
    const bool isKnown =
        SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(_window), 0), &mode) == 0 &&
        mode.refresh_rate > 0;
    return isKnown ? mode.refresh_rate : 60;
}

void Screen::Hide()
{
    if (_window) {
        SDL_HideWindow(_window);
    }
}

bool Screen::SavePicture(const std::string& file) const
{
    // _frameSize rather than _size, which may already be that of the next frame.
    const Surface picture(
        SDL_CreateRGBSurfaceWithFormat(0, _frameSize.x, _frameSize.y, 24, SDL_PIXELFORMAT_RGB24));
    // Pixels are read from the current target, and ShowFrame leaves the window as that.
    SDL_SetRenderTarget(_renderer, _frame);
    const bool isRead =
        picture.surface && SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGB24,
                                                picture.surface->pixels, picture.surface->pitch) == 0;
    if (!isRead || IMG_SavePNG(picture.surface, file.c_str()) != 0) {
        Log::Error("No picture of the screen in {}: {}", file, SDL_GetError());
        return false;
    }
    return true;
}

Color Screen::ColorAt(Vec2Int pixel) const
{
    // y counts from below, rows from the top: in a frame 100 high, y = 0 is row 99.
    const SDL_Rect place{pixel.x, _frameSize.y - 1 - pixel.y, 1, 1};
    // Zeroed, so a failed read gives black.
    unsigned char rgb[4] = {};
    SDL_SetRenderTarget(_renderer, _frame);
    SDL_RenderReadPixels(_renderer, &place, SDL_PIXELFORMAT_RGB24, rgb, 4);
    return {static_cast<float>(rgb[0]) / 255, static_cast<float>(rgb[1]) / 255,
            static_cast<float>(rgb[2]) / 255, 1};
}

} // namespace Velmora
