/*
 * Runs the calls set on an event, each by offering its operation's name to the components of its
 * object, and then the event's own listeners.
 */
#include "engine/SceneEvent.h"

#include "engine/Log.h"
#include "engine/NearestWord.h"
#include "engine/Operations.h"
#include "engine/SceneObject.h"

namespace Velmora {

bool SceneCall::Invoke() const
{
    if (!object) {
        return false; // it is gone; the file's own mistakes are reported when it is read
    }
    Operations operations(call);
    for (const auto& component : object->Components()) {
        component->Offer(operations);
    }
    if (!operations.Found()) {
        Log::Error("{} has no operation \"{}\"{}", object->Name(), call,
                   Suggestion(call, operations.Names()));
        return false;
    }
    // Run after the loop, once all components have had the offer.
    operations.Found()();
    return true;
}

void SceneEvent::operator()()
{
    for (std::size_t i = 0; i < _calls.size(); ++i) {
        try {
            // Caught one by one, so that a failing operation stops neither the later calls nor the
            // listeners.
            _calls[i].Invoke();
        } catch (const std::exception& exception) {
            Log::Exception("The operation " + _calls[i].call, exception);
        }
    }
    Event::operator()();
}

} // namespace Velmora
