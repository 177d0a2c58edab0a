#pragma once

#include "engine/Device.h"
#include "engine/Input.h"

namespace Velmora {

/// Whether the key is held that tells the shortcuts of developers from all other keys: the left Alt. Never on
/// a player's device.
inline bool IsEditorInputPrefixPressed(const Device& device, const Input& input)
{
    return device.Facts().isDebugBuild && input.IsAltHeld();
}

} // namespace Velmora
