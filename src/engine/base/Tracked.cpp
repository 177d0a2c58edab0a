/*
 * Ties references to an object's life through a small counted token that can outlive the object. A
 * Life creates the token when the object has none; Forget clears its pointer, so the remaining
 * holders read none, and the last holder deletes it.
 */
#include "engine/base/Tracked.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/base/Errors.h"

namespace Velmora {

void Tracked::Forget()
{
    // Detaching the token first makes a second call, such as the destructor's, do nothing.
    if (Token* token = std::exchange(_token, nullptr)) {
        token->object = nullptr;
        Life::Release(token);
    }
}

Life::Life(const Tracked* object)
{
    if (!object) {
        return;
    }
    if (!object->_token) {
        // The count starts at 1 for the object's own hold, which Forget gives up.
        object->_token = new Tracked::Token{const_cast<Tracked*>(object), 1};
    }
    _token = object->_token;
    ++_token->holders;
}

Life::Life(const Life& other) : _token(other._token)
{
    if (_token) {
        ++_token->holders;
    }
}

Life::~Life()
{
    if (_token) {
        Release(_token);
    }
}

const Tracked* Life::Needed(const Tracked* tracked, const void* object, std::string_view typeName)
{
    if (object && !tracked) {
        throw std::logic_error(
            fmt::format("a Ref<{}> needs an object whose class derives from Tracked, too", typeName));
    }
    return tracked;
}

void Life::ComplainOfNone(std::string_view typeName)
{
    throw InvalidOperationError(fmt::format("there is no {}: it is gone, or nothing named it", typeName));
}

void Life::Release(Tracked::Token* token)
{
    if (--token->holders == 0) {
        delete token;
    }
}

} // namespace Velmora
