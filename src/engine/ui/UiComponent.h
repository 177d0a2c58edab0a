#pragma once

#include "engine/scene/Component.h"

namespace Velmora {

class Canvas;
class CanvasGroup;
class Canvases;
class Graphic;
class LayoutRule;

/// What the components of one object do for the canvas above them.
struct CanvasNode {
    SceneObject* object = nullptr;
    const Canvas* canvas = nullptr; // the nearest one, its own included
    const Graphic* graphic = nullptr;
    const CanvasGroup* group = nullptr;
    bool isMask = false;
    bool isArea = false; // hit by pointers even where nothing is drawn
    int parent = -1;
};

/// Base of everything that canvases draw, hit or lay out. Who overrides a hook of it calls it, too.
class UiComponent : public Component {
public:
    /// Its object gets a rectangle by itself; one that nobody described fills its parent.
    static constexpr bool isFlat = true;

    void Inject(Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override;

protected:
    /// None on templates.
    Canvases* _canvases = nullptr;

private:
    friend class Canvases;
    virtual void Join(CanvasNode&) {}
    /// Whether it does so even while the component alone is switched off.
    virtual bool JoinsWhenOff() const { return false; }
};

} // namespace Velmora
