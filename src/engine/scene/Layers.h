#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Velmora {

/// A set of layers.
using LayerMask = std::uint32_t;

/// The names of the layers that objects lie on: cameras choose what they show by them, rays what they hit.
class Layers {
public:
    /// The layer's number; a new name gets the next one. 32 at most.
    int Of(std::string_view name);
    bool Has(std::string_view name) const
    {
        return std::find(_names.begin(), _names.end(), name) != _names.end();
    }
    LayerMask Mask(std::string_view name) { return LayerMask{1} << Of(name); }
    const std::string& NameOf(int layer) const { return _names[static_cast<std::size_t>(layer)]; }

private:
    std::vector<std::string> _names{"Default"};
};

} // namespace Velmora
