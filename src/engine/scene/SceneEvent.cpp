/*
 * Runs operations that content files name by text. A SceneCall keeps no function: at each use Ask
 * offers an Operations collector to the components of the object, and whatever answers to the name
 * is taken. Invoke runs the answer, while Problem only asks and words the reason when there is
 * none. Check finds the events of an object by walking its components' described fields.
 */
#include "engine/scene/SceneEvent.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/base/NearestWord.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

namespace {

Operations Ask(const SceneCall& call)
{
    Operations operations(call.call, call.number);
    // An empty reference ends the loop before its first round, so the result then has no
    // operation.
    for (std::size_t i = 0; call.object && i < call.object->Components().size(); ++i) {
        call.object->Components()[i]->Offer(operations);
    }
    return operations;
}

/// Visits the events among a component's fields.
class EventChecker : public Fields {
public:
    using Report = std::function<void(const std::string&)>;
    EventChecker(const SceneObject& object, const Report& report) : _object(object), _report(report) {}

protected:
    void Field(const char* name, void* value, const FieldType& type) override
    {
        // Field types are told apart by address, so the cast inside Calls is reached only for a
        // SceneEvent.
        if (&type != &FieldTypeOf<SceneEvent>) {
            return;
        }
        for (const SceneCall& call : FieldTypeFor<SceneEvent>::Calls(value)) {
            if (const std::string problem = call.Problem(); !problem.empty()) {
                _report(fmt::format("{}: {}: {}", _object.Name(), name, problem));
            }
        }
    }

private:
    const SceneObject& _object;
    const Report& _report;
};

} // namespace

std::string SceneCall::Problem() const
{
    if (!object) {
        return fmt::format("nobody is asked to \"{}\"", call);
    }
    const Operations operations = Ask(*this);
    return operations.Found() ? ""
                              : fmt::format("{} has no operation \"{}\"{}", object->Name(), call,
                                            Suggestion(call, operations.Names()));
}

void SceneCall::Invoke() const
{
    // Kept in a variable of its own, because the temporary Operations is gone before the operation
    // runs.
    if (const std::function<void()> operation = Ask(*this).Found()) {
        operation();
    } else if (object) { // one that is gone is no mistake
        Log::Error("{}", Problem());
    }
}

void SceneEvent::Check(const SceneObject& object, const std::function<void(const std::string&)>& report)
{
    EventChecker checker(object, report);
    for (const auto& component : object.Components()) {
        component->Describe(checker);
    }
}

void SceneEvent::operator()()
{
    for (std::size_t i = 0; i < _calls.size(); ++i) {
        // Caught call by call, so that one failing operation stops neither the following calls nor
        // the subscribers.
        try {
            _calls[i].Invoke();
        } catch (const std::exception& exception) {
            Log::Exception("The operation " + _calls[i].call, exception);
        }
    }
    Event::operator()();
}

} // namespace Velmora
