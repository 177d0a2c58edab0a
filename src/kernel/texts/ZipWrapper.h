#pragma once

#include <string>
#include <string_view>

namespace Velmora {

/// The form in which a save travels: compressed, in characters that need no escaping.
class ZipWrapper {
public:
    static std::string CompressString(std::string_view text);
    /// A text that is not in this form comes back as it is: old saves were stored so.
    static std::string DecompressToString(std::string_view text);
};

} // namespace Velmora
