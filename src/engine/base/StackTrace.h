#pragma once

#include <string>

namespace Velmora {

/// Who called whom to get here, the innermost first, a line each. For reports, not for rules.
std::string StackTrace();

} // namespace Velmora
