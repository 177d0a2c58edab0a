#pragma once

#include <string>

#include "engine/tweens/Sequence.h"

namespace Velmora {
class Component;
enum class LogLevel;
} // namespace Velmora

namespace Velmora::UI {

/// What menus and their stacks answer to a request that they refuse: nothing happens, and the reason is
/// written when the sequence plays.
Sequence Refuse(const Component& owner, LogLevel level, std::string reason);
/// The answer of a menu that is asked to show or hide in the wrong state: "already visible", "Show".
Sequence Refuse(const Component& menu, const char* state, const char* operation);

} // namespace Velmora::UI
