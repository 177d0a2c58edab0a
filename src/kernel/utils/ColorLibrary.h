#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/files/Asset.h"

namespace Velmora {

/// The game's colours by name.
struct IColorLibrary {
    virtual ~IColorLibrary() = default;
    /// A default colour for unknown names.
    virtual Color GetAssociatedColor(std::string_view key) const = 0;
};

struct ColorLibraryNode {
    void Describe(Fields& fields);

    std::string key;
    Color color;
};

/// A colour table written as a settings file.
class ColorLibrary : public Asset, public IColorLibrary {
public:
    void Describe(Fields& fields) override;
    Color GetAssociatedColor(std::string_view key) const override;

    Color defaultColor;
    std::vector<ColorLibraryNode> colors;
};

} // namespace Velmora
