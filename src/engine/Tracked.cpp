/*
 * Lets holders outlive a tracked object: its first Life makes a shared token, Forget empties the
 * token, and whoever gives up the last hold deletes it.
 */
#include "engine/Tracked.h"

namespace Velmora {

void Tracked::Forget()
{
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
        // The 1 is the object's own hold, which Forget gives up.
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

void Life::Release(Tracked::Token* token)
{
    if (--token->holders == 0) {
        delete token;
    }
}

} // namespace Velmora
