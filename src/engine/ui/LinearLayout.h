#pragma once

#include "engine/ui/LayoutGroup.h"

namespace Velmora {

/// Places its children one after the other. What room is left goes to those that grow: the ones that ask for
/// it and the ones without any size of their own.
class LinearLayout : public LayoutGroup {
public:
    Vec2 PreferredSize() const override;
    void Describe(Fields& fields) override;

protected:
    enum class Axis { X, Y };
    explicit LinearLayout(Axis axis) : _axis(axis) {}

private:
    void Arrange() override;
    float Grow(const LayoutItem& item) const;

    Axis _axis;
    float _spacing = 0;
};

/// A row, from left to right.
class HorizontalLayout : public LinearLayout {
public:
    HorizontalLayout() : LinearLayout(Axis::X) {}
};

/// A column, from top to bottom.
class VerticalLayout : public LinearLayout {
public:
    VerticalLayout() : LinearLayout(Axis::Y) {}
};

} // namespace Velmora
