#pragma once

#include <string>
#include <string_view>

namespace Velmora {

/// How a reader sees a text in any language.
struct Letters {
    explicit Letters(std::string_view text);

    /// Also the blanks.
    int count = 0;
    int visible = 0;
    /// Line ends, and signs that turn the direction of what follows.
    bool hasControls = false;
};

/// The form in which texts are compared that differ in small and capital letters alone.
std::string FoldLetters(std::string_view text);

} // namespace Velmora
