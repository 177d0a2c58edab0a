/*
 * Passes named events to their listeners and keeps the table in which scripts look up objects by
 * key. A Targetable enters itself there when it is injected, or later through SetKey, and whoever
 * holds a key keeps it against others.
 */
#include "tutorial/textcommands/TxtEventService.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::TextCommands {

void TxtEventService::RemoveListener(ITxtEventReceiver& receiver)
{
    const auto found = std::find(_listeners.begin(), _listeners.end(), &receiver);
    if (found != _listeners.end()) {
        _listeners.erase(found);
    }
}

void TxtEventService::SendEvent(const std::string& eventName)
{
    // Noted first, so a listener that asks HasBeenFired during the call gets yes.
    _eventHistory.insert(eventName);
    // A copy, because a listener may add or remove listeners in OnEvent, which would break a loop
    // over the member.
    const std::vector<ITxtEventReceiver*> listeners = _listeners;
    for (ITxtEventReceiver* listener : listeners) {
        listener->OnEvent(eventName);
    }
}

void TargetableService::Register(const std::string& key, ITargetable& targetable)
{
    // A holder that is gone gives null, which frees its key; the same object may register again.
    const ITargetable* holder = GetTarget(key);
    if (holder && holder != &targetable) {
        Log::Error("{} can't have the key {}: it belongs to {}", targetable.SceneName(), key,
                   holder->SceneName());
        return;
    }
    _targetables.insert_or_assign(key, &targetable);
}

ITargetable* TargetableService::GetTarget(const std::string& key) const
{
    const auto found = _targetables.find(key);
    return found == _targetables.end() ? nullptr : found->second.Get();
}

const std::string& Targetable::SceneName() const
{
    return Object().Name();
}

void Targetable::SetKey(const std::string& key)
{
    _keyId = key;
    Register();
}

void Targetable::Register()
{
    if (!_keyId.empty()) {
        _targetableService->Register(_keyId, *this);
    }
}

void Targetable::UnRegister()
{
    if (!_keyId.empty()) {
        _targetableService->Unregister(_keyId);
    }
}

void Targetable::Describe(Fields& fields)
{
    fields("_keyId", _keyId)("_autoRegister", _autoRegister);
}

void Targetable::Inject(Container& container)
{
    container.Fill(_targetableService);
    // Injection may come again, but only the first one registers.
    if (!_injected && _autoRegister) {
        Register();
    }
    _injected = true;
}

} // namespace Velmora::TextCommands
