#pragma once

#include <memory>
#include <string>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/TypeName.h"
#include "engine/files/Asset.h"
#include "engine/scene/Assets.h"

namespace Velmora {

inline constexpr const char* RUNTIME_SETTINGS_PATH = "Settings/";

/// Where the one asset of a settings class lies.
template <class T>
std::string GetRuntimeAssetPath()
{
    return RUNTIME_SETTINGS_PATH + std::string(TypeName<T>());
}

/// Base of settings classes of which there is one asset, found by the class's name: T is the deriving class.
template <class T>
class ProjectWideSettings : public Asset {
public:
    /// None when there is no such asset or it is of another class.
    static std::shared_ptr<T> GetSettings(Assets& assets)
    {
        return assets.Load<T>(Velmora::GetRuntimeAssetPath<T>());
    }
    static std::string GetRuntimeAssetPath() { return Velmora::GetRuntimeAssetPath<T>(); }

    /// Gives a newly made asset its first values.
    virtual void SetupFirstTime() { throw InvalidOperationError("these settings have no first values"); }
};

/// Binds the settings that an installer was given. Without any: those at the usual path, else the defaults of
/// their class.
template <class T, class... Interfaces>
void BindSettings(Container& container, std::shared_ptr<T>& settings)
{
    if (!settings) {
        settings = container.Get<Assets>().template Load<T>(GetRuntimeAssetPath<T>());
    }
    if (!settings) {
        settings = std::make_shared<T>();
    }
    container.Instance<T, Interfaces...>(*settings);
}

} // namespace Velmora
