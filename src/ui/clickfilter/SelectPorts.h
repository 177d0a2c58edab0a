#pragma once

#include <string>

namespace Velmora {
class SceneObject;
}

namespace Velmora::InputFilter {

/// Lets the player select what stands in the world by a tap: objects of the layer "Gameplay" that no menu
/// covers.
struct ISelectService {
    virtual ~ISelectService() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// Nothing can be selected.
    virtual void Lock() = 0;
    virtual void Unlock() = 0;

    /// Only the object of that name can be selected; empty: all of them.
    std::string ObjectNameFilter;
};

/// What it needs: somebody who does something with the selected object.
struct ISelectServiceEventsListener {
    virtual ~ISelectServiceEventsListener() = default;
    virtual void OnSceneObjectSelected(SceneObject& object) = 0;
};

} // namespace Velmora::InputFilter
