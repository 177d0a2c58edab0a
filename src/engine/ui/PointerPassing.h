#pragma once

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/PointerEvent.h"

// How an event finds its receiver: for `PointerEvents`, and for whoever passes on what it gets.

namespace Velmora {

/// Whether it listens to the event now.
template <class Handler>
bool Takes(Component& component)
{
    return component.IsActive() && dynamic_cast<Handler*>(&component);
}

template <>
inline bool Takes<IDragHandler>(Component& component)
{
    const auto* handler = component.IsActive() ? dynamic_cast<IDragHandler*>(&component) : nullptr;
    return handler && handler->TakesDrags();
}

/// The object itself or its nearest ancestor with an active component that takes the event.
template <class Handler>
SceneObject* TakerOf(SceneObject* object)
{
    for (; object; object = object->Parent()) {
        for (const auto& component : object->Components()) {
            if (Takes<Handler>(*component)) {
                return object;
            }
        }
    }
    return nullptr;
}

/// To all components of the object that take it. None may be given.
template <class Handler>
void Send(SceneObject* object, PointerEvent& event, void (Handler::*call)(PointerEvent&))
{
    // By index: a handler may add components.
    for (std::size_t i = 0; object && i < object->Components().size(); ++i) {
        Component& component = *object->Components()[i];
        Handler* handler = component.IsActive() ? dynamic_cast<Handler*>(&component) : nullptr;
        if (handler) {
            try {
                (handler->*call)(event);
            } catch (const std::exception& exception) {
                Log::Exception("A pointer event of " + object->Name(), exception);
            }
        }
    }
}

} // namespace Velmora
