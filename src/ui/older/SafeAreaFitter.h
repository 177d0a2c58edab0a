#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"

namespace Velmora {
class Screen;
}

namespace Velmora::Older {

/// Keeps a rectangle, and all that hangs in it, clear of notches, rounded corners and system bars. Its parent
/// must fill the screen.
class SafeAreaFitter : public Component {
public:
    static constexpr bool isFlat = true;

    /// The screen's safe area, without the sides that are ignored.
    Rect SafeArea() const;
    void FitToSafeArea();

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnCreated() override { FitToSafeArea(); }
    void OnUpdate(float deltaTime) override;

private:
    void EnsureSymmetry(Vec2& min, Vec2& max, Vec2 screen) const;

    Screen* _screen = nullptr;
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
};

} // namespace Velmora::Older
