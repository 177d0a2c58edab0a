#pragma once

#include "engine/base/Math.h"
#include "engine/ui/UiComponent.h"

namespace Velmora {

/// Tells the layout around its object how large the object wants to be, whatever its content says.
class LayoutElement : public UiComponent {
public:
    /// 0 leaves a side to the content.
    Vec2 PreferredSize() const { return _preferredSize; }
    void SetPreferredSize(Vec2 size) { _preferredSize = size; }
    /// Its share of the room that is left along a row or column.
    float Grow() const { return _grow; }
    void SetGrow(float grow) { _grow = grow; }
    /// The layout takes no notice of the object.
    bool IsIgnored() const { return _isIgnored; }

    void Describe(Fields& fields) override
    {
        fields("preferredSize", _preferredSize)("grow", _grow)("ignored", _isIgnored);
    }

private:
    Vec2 _preferredSize;
    float _grow = 0;
    bool _isIgnored = false;
};

} // namespace Velmora
