#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/files/Fields.h"

namespace Velmora {

/// An operation that one of an object's components offers.
struct SceneCall {
    Ref<SceneObject> object;
    std::string call;
    int number = 0; // for operations that take one

    void Describe(Fields& fields) { fields("object", object)("call", call)("number", number); }
    /// A line in the log when nobody there offers it.
    void Invoke() const;
    /// Why it can't be called; empty when it can.
    std::string Problem() const;
};

/// An event that content files wire, too: `"onClick": [{ "object": "Menu", "call": "Close" }]`. What the file
/// asks for is called first.
class SceneEvent : public Event<> {
public:
    void operator()();

    /// Reports the calls of an object that nobody answers.
    static void Check(const SceneObject& object, const std::function<void(const std::string&)>& report);

private:
    friend struct FieldTypeFor<SceneEvent>;
    std::vector<SceneCall> _calls;
};

template <>
struct FieldTypeFor<SceneEvent> {
    static std::vector<SceneCall>& Calls(void* event) { return static_cast<SceneEvent*>(event)->_calls; }
    static constexpr ListAccess access{
        &FieldTypeOf<SceneCall>,
        [](const void* event) { return static_cast<const SceneEvent*>(event)->_calls.size(); },
        [](void* event, std::size_t size) { Calls(event).resize(size); },
        [](void* event, std::size_t index) -> void* { return &Calls(event)[index]; }};
    /// A copy is wired like its original, but whoever subscribed to the original did not mean the copy.
    static void Copy(void* to, const void* from)
    {
        static_cast<SceneEvent*>(to)->_calls = static_cast<const SceneEvent*>(from)->_calls;
    }
    static constexpr FieldType value{.kind = FieldType::Kind::List, .copy = Copy, .list = &access};
};

} // namespace Velmora
