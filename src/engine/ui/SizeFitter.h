#pragma once

#include <optional>

#include "engine/ui/LayoutRule.h"

namespace Velmora {

/// Makes its object as large as its content wants to be: a text, a picture or what a layout places. Sides
/// that the anchors stretch stay as they are.
class SizeFitter : public LayoutRule {
public:
    void Describe(Fields& fields) override { fields("width", _fitsWidth)("height", _fitsHeight); }

private:
    void Collect() override;
    bool Apply() override;

    bool _fitsWidth = true;
    bool _fitsHeight = true;
    std::optional<LayoutItem> _self;
};

} // namespace Velmora
