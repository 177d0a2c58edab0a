#pragma once

#include <vector>

#include "engine/drawing/TextLayout.h"
#include "engine/ui/LayoutRule.h"

namespace Velmora {

/// Base of everything that places its object's children. A child whose anchors lie apart leaves its size
/// along that side to the layout, as one does that nobody described; any other one keeps its own.
class LayoutGroup : public LayoutRule, public IPreferredSize {
public:
    void Describe(Fields& fields) override;

protected:
    /// The active children that take part.
    const std::vector<LayoutItem>& Items() const { return _items; }
    /// The size of its own rectangle within the padding.
    Vec2 InnerSize() const;
    Vec2 PaddingSize() const;
    /// The lower left corner counts from that of the inner rectangle.
    void Place(const LayoutItem& item, Vec2 corner, Vec2 size) const;
    /// Places the children.
    virtual void Arrange() = 0;

    HorizontalAlignment _horizontal = HorizontalAlignment::Center;
    VerticalAlignment _vertical = VerticalAlignment::Middle;

private:
    void Collect() override;
    bool Apply() override;
    LayoutInputs Inputs() const;

    Insets _padding;
    std::vector<LayoutItem> _items;
    LayoutInputs _inputs;
};

} // namespace Velmora
