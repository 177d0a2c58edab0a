#pragma once

#include "engine/ui/LayoutGroup.h"

namespace Velmora {

/// Places its children on an arc around its middle, their heads outwards.
class RadialLayout : public LayoutGroup {
public:
    /// It asks for no room of its own.
    Vec2 PreferredSize() const override { return {}; }
    void Describe(Fields& fields) override;

private:
    void Arrange() override;

    float _distance = 100;
    /// In degrees, against the clock; 0 lies to the right. The first child lies at the start, the last one at
    /// the other end of the span: on a full circle both meet.
    float _startAngle = 0;
    float _minAngle = 0;
    float _maxAngle = 360;
};

} // namespace Velmora
