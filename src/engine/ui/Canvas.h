#pragma once

#include "engine/base/Enum.h"
#include "engine/ui/UiComponent.h"

namespace Velmora {

class Screen;

/// How a design for one shape of screen fits another: everything that was designed is seen, or the design
/// is as wide or as high as the screen.
enum class ScreenMatch { Whole, Width, Height };
EnumNames NamesOf(ScreenMatch);

/// Shows the menus below it on the screen. The topmost canvas is the screen itself, measured in the units of
/// the design; its menus' places in the world are pixels. A canvas within another one only sets a drawing
/// order of its own.
class Canvas : public UiComponent {
public:
    ~Canvas() override;

    /// Higher ones are drawn over the others.
    int Order() const { return _order; }
    void SetOrder(int order);
    /// Within another canvas the order counts only when this is set; an order written in a content file sets
    /// it.
    bool HasOwnOrder() const { return _hasOwnOrder; }
    void SetHasOwnOrder(bool hasOwnOrder);

    bool IsTopmost() const;
    ScreenMatch Match() const { return _match; }
    void SetMatch(ScreenMatch match);
    /// Pixels of the screen for one unit of the design.
    float ScaleFactor() const;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    friend class Canvases;
    void Join(CanvasNode& node) override;
    void FitToScreen();

    int _order = 0;
    bool _hasOwnOrder = false;
    ScreenMatch _match = ScreenMatch::Whole;
    Vec2 _designSize{1080, 1920};
    Screen* _screen = nullptr;
    Vec2Int _fittedSize;
};

} // namespace Velmora
