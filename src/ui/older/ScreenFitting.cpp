#include <algorithm>
#include <set>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "ui/older/OlderInstaller.h"

namespace Velmora::Older {
namespace {

Vec2 SizeOf(const Screen& screen)
{
    return {static_cast<float>(screen.Size().x), static_cast<float>(screen.Size().y)};
}

Vec2 Clamp01(Vec2 value)
{
    return {std::clamp(value.x, 0.0f, 1.0f), std::clamp(value.y, 0.0f, 1.0f)};
}

std::string ToText(const Rect& rect)
{
    return fmt::format("({}, {}, {}, {})", rect.min.x, rect.min.y, rect.size.x, rect.size.y);
}

/// Lets the log tell each thing once while the screen stays as it is, however many rectangles are fitted.
class FittingLog {
public:
    void Tell(const Screen& screen, const std::string& text)
    {
        if (!(_size == screen.Size() && _safeArea == screen.SafeArea())) {
            _told.clear();
            _size = screen.Size();
            _safeArea = screen.SafeArea();
        }
        if (_told.insert(text).second) {
            Log::Info("{}", text);
        }
    }

private:
    Vec2Int _size;
    Rect _safeArea;
    std::set<std::string> _told;
};

/// Keeps a rectangle, and all that hangs in it, clear of notches, rounded corners and system bars. Its parent
/// must fill the screen.
class SafeAreaFitter : public Component {
public:
    static constexpr bool isFlat = true;

    /// The screen's safe area, without the sides that are ignored.
    Rect SafeArea() const;
    void FitToSafeArea();

    void Describe(Fields& fields) override
    {
        fields("_safeArea", _safeArea)("_ensureNotchSymmetry", _ensureNotchSymmetry);
        fields("_ignoreVerticalSafeArea", _ignoreVerticalSafeArea)("_ignoreTopSafeArea", _ignoreTopSafeArea);
        fields("_ignoreBottomSafeArea", _ignoreBottomSafeArea);
        fields("_applyOffset", _applyOffset)("_offset", _offset);
        fields("_debugInfo", _debugInfo)("_debugLabel", _debugLabel);
    }
    void Inject(Container& container) override
    {
        container.Fill(_screen);
        container.FillOptional(_log);
    }
    void OnCreated() override
    {
        FitToSafeArea();
        if (_debugInfo) {
            _debugInfo->SetActive(false);
        }
    }
    void OnUpdate(float) override
    {
        if (!(_lastScreenResolution == _screen->Size() && _lastSafeArea == SafeArea())) {
            Tell("#SAFE AREA# Safe area changed");
            FitToSafeArea();
        }
    }

private:
    void Tell(const std::string& text) const
    {
        if (_log) {
            _log->Tell(*_screen, text);
        }
    }
    void EnsureSymmetry(Vec2& min, Vec2& max, Vec2 screen) const;

    Screen* _screen = nullptr;
    FittingLog* _log = nullptr;
    Vec2Int _lastScreenResolution;
    Rect _lastSafeArea;

    /// The object's own rectangle, unless the scene names another.
    Ref<SceneObject> _safeArea;
    /// What lies opposite the notch keeps the same distance from its edge.
    bool _ensureNotchSymmetry = false;
    /// Lets the next two count.
    bool _ignoreVerticalSafeArea = false;
    bool _ignoreTopSafeArea = true;
    bool _ignoreBottomSafeArea = true;
    /// Lets the offset count: so many pixels less on each side.
    bool _applyOffset = false;
    Vec2 _offset;
    /// Tells developers what the device says of its safe area. Hidden until one of them shows it.
    Ref<SceneObject> _debugInfo;
    Ref<Label> _debugLabel;
};

Rect SafeAreaFitter::SafeArea() const
{
    const Rect area = _screen->SafeArea();
    if (!_ignoreVerticalSafeArea) {
        return area;
    }
    const float bottom = _ignoreBottomSafeArea ? 0 : area.min.y;
    const float top = _ignoreTopSafeArea ? SizeOf(*_screen).y : area.Max().y;
    return {{area.min.x, bottom}, {area.size.x, top - bottom}};
}

void SafeAreaFitter::EnsureSymmetry(Vec2& min, Vec2& max, Vec2 screen) const
{
    // The notch lies at one end of the longer side; which one depends on how the phone is held.
    float Vec2::*const along = screen.y >= screen.x ? &Vec2::y : &Vec2::x;
    const float gap = std::max(min.*along, screen.*along - max.*along);
    min.*along = gap;
    max.*along = screen.*along - gap;
}

void SafeAreaFitter::FitToSafeArea()
{
    const Vec2 screen = SizeOf(*_screen);
    const Rect area = SafeArea();
    Tell(fmt::format("#SAFE AREA# Full screen rect is {}\nSafe area rect is {}", ToText({{}, screen}),
                     ToText(area)));
    Vec2 min = area.min, max = area.Max();
    if (_ensureNotchSymmetry) {
        EnsureSymmetry(min, max, screen);
    }
    Tell(fmt::format("#ANCHORS# min: ({}, {}) max: ({}, {})", min.x, min.y, max.x, max.y));
    if (_applyOffset) {
        min += _offset;
        max -= _offset;
    }
    const Ref<SceneObject> fitted = _safeArea ? _safeArea : Ref<SceneObject>(&Object());
    fitted->Rect()->SetAnchors(Clamp01(min / screen), Clamp01(max / screen));
    _lastScreenResolution = _screen->Size();
    _lastSafeArea = area;
    if (_debugLabel) {
        const Rect device = _screen->SafeArea();
        _debugLabel->SetText(
            fmt::format("Device SafeArea Position: ({}, {})\n Device SafeArea Size: ({}, {})", device.min.x,
                        device.min.y, device.size.x, device.size.y));
    }
}

/// Lets the canvas of its object scale with the width of phones and with the height of tablets: menus fill
/// the one and don't grow out of the other.
class iPadCanvasScaler : public Component {
public:
    bool IsMobileAspectRatio() const
    {
        return static_cast<float>(_screen->Size().x) < static_cast<float>(_screen->Size().y) * 0.625f;
    }
    bool IsTabletAspectRatio() const { return !IsMobileAspectRatio(); }

    void Inject(Container& container) override { container.Fill(_screen); }
    void OnEnabled() override { Adjust(); }
    void OnUpdate(float) override
    {
        // The window of a desktop may become another device at any time.
        if (!(_lastScreenSize == _screen->Size())) {
            Adjust();
        }
    }

private:
    void Adjust()
    {
        _lastScreenSize = _screen->Size();
        if (Canvas* canvas = Object().Get<Canvas>()) {
            canvas->SetMatch(IsMobileAspectRatio() ? ScreenMatch::Width : ScreenMatch::Height);
        }
    }

    Screen* _screen = nullptr;
    Vec2Int _lastScreenSize;
};

} // namespace

void AddScreenFittingTypes(Types& types)
{
    types.Add<SafeAreaFitter, iPadCanvasScaler>();
}

void BindScreenFitting(Container& container)
{
    container.Single<FittingLog>();
}

} // namespace Velmora::Older
