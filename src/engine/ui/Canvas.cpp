/*
 * Fits a topmost canvas to the screen and tells `Canvases` when the order of drawing changes.
 * `Inject` registers the canvas there and fits it for the first time; later calls of `FitToScreen`
 * do work only after the screen's size or the match has changed. Nested canvases skip the fitting.
 */
#include "engine/ui/Canvas.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Canvases.h"

namespace Velmora {

EnumNames NamesOf(ScreenMatch)
{
    static constexpr EnumName names[] = {{"whole", static_cast<int>(ScreenMatch::Whole)},
                                         {"width", static_cast<int>(ScreenMatch::Width)},
                                         {"height", static_cast<int>(ScreenMatch::Height)}};
    return names;
}

Canvas::~Canvas()
{
    if (_canvases) {
        _canvases->Remove(*this);
    }
}

void Canvas::Describe(Fields& fields)
{
    fields("order", _order)("ownOrder", _hasOwnOrder)("match", _match)("designSize", _designSize);
}

void Canvas::Inject(Container& container)
{
    UiComponent::Inject(container);
    Types* types = nullptr;
    container.Fill(_screen, types);
    _hasOwnOrder = _hasOwnOrder || _order != 0;
    // Only an object still on layer 0 is moved; a layer chosen elsewhere stays.
    if (Object().Layer() == 0) {
        Object().SetLayer(types->GetLayers().Of("UI"));
    }
    _canvases->Add(*this);
    FitToScreen();
}

void Canvas::Join(CanvasNode& node)
{
    node.canvas = this;
}

void Canvas::SetOrder(int order)
{
    _order = order;
    _canvases->MarkChanged();
}

void Canvas::SetHasOwnOrder(bool hasOwnOrder)
{
    _hasOwnOrder = hasOwnOrder;
    _canvases->MarkChanged();
}

void Canvas::SetMatch(ScreenMatch match)
{
    _match = match;
    // The screen still has the same size, so without this the next call would return at once.
    _fittedSize = {};
    FitToScreen();
}

bool Canvas::IsTopmost() const
{
    return !Object().Parent() || !Object().Parent()->GetUpwards<Canvas>();
}

float Canvas::ScaleFactor() const
{
    const Vec2Int size = _screen->Size();
    const float width = static_cast<float>(size.x) / _designSize.x;
    const float height = static_cast<float>(size.y) / _designSize.y;
    // A screen of 1080 x 2400 and a design of 1080 x 1920 give 1 and 1.25: `Whole` takes 1,
    // `Height` takes 1.25, which leaves room for 864 of the 1080 units in width.
    switch (_match) {
        case ScreenMatch::Width:
            return width;
        case ScreenMatch::Height:
            return height;
        default:
            return std::min(width, height);
    }
}

void Canvas::FitToScreen()
{
    const Vec2Int size = _screen->Size();
    if (_fittedSize == size || !IsTopmost()) {
        return;
    }
    _fittedSize = size;
    const Vec2 pixels{static_cast<float>(size.x), static_cast<float>(size.y)};
    const float scale = ScaleFactor();
    RectTransform& rect = *Object().Rect();
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetSizeDelta(pixels / scale);
    Object().SetLocalScale({scale, scale, scale});
    // With its middle at half the pixels, the rectangle spans 0 to the screen's size in the world.
    Object().SetLocalPosition({pixels.x / 2, pixels.y / 2, 0});
}

} // namespace Velmora
