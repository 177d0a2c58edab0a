#pragma once

#include "engine/Sequence.h"

namespace Velmora {
class Component;
}

namespace Velmora::UI {

/// What a menu answers when it is asked to show or hide in the wrong state: "already visible", "Show". The
/// warning is written when the sequence plays.
Sequence Refuse(const Component& menu, const char* state, const char* operation);

} // namespace Velmora::UI
