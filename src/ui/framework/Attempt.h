#pragma once

#include <fmt/core.h>

#include "engine/base/Log.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::UI {

/// As the log calls a menu: "Settings (SettingsMenuController)".
inline std::string TextForm(const Component& component)
{
    return fmt::format("{} ({})", component.Object().Name(), component.ClassName());
}

/// Runs a hook of a menu. One that throws is logged with the menu's name, and whatever comes after it has its
/// turn: else a single broken menu would leave the whole game locked. False when it threw.
template <class Hook>
bool Attempt(const Component& menu, const Hook& hook)
{
    try {
        hook();
        return true;
    } catch (const std::exception& exception) {
        Log::Exception("Menu " + TextForm(menu), exception);
        return false;
    }
}

} // namespace Velmora::UI
