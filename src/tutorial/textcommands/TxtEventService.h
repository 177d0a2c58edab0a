/*
 * Declares the event service, the table of keys and the component that puts an object into it.
 * Events and keys are separate: the first tell scripts what has happened, the second where to
 * point.
 */
#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "tutorial/textcommands/TextCommandPorts.h"

namespace Velmora::TextCommands {

/// Passes on by name what happens in the game, and remembers it.
class TxtEventService : public ITxtEventService {
public:
    // Nothing checks for duplicates: a receiver added twice hears each event twice, and
    // RemoveListener takes away one entry at a time.
    void AddListener(ITxtEventReceiver& receiver) override { _listeners.push_back(&receiver); }
    void RemoveListener(ITxtEventReceiver& receiver) override;
    void SendEvent(const std::string& eventName) override;
    // The history is never cleared, so whoever begins to wait after the event can still learn of
    // it.
    bool HasBeenFired(const std::string& eventName) const override
    {
        return _eventHistory.contains(eventName);
    }

private:
    // Not owned, so a receiver has to remove itself before it goes.
    std::vector<ITxtEventReceiver*> _listeners;
    std::set<std::string> _eventHistory;
};

/// Finds objects by their keys.
class TargetableService : public ITargetableService {
public:
    void Initialize() override {}
    void Dispose() override { _targetables.clear(); }
    void Register(const std::string& key, ITargetable& targetable) override;
    // Erases the key whoever holds it.
    void Unregister(const std::string& key) override { _targetables.erase(key); }
    ITargetable* GetTarget(const std::string& key) const override;
    bool HasTarget(const std::string& key) const override { return GetTarget(key) != nullptr; }

private:
    // Holds references that may turn null, so an entry alone doesn't prove that its object is
    // there; HasTarget therefore asks GetTarget.
    std::map<std::string, Ref<ITargetable>> _targetables;
};

/// Gives its object a key by which scripts find it.
class Targetable : public Component, public ITargetable {
public:
    const std::string& SceneName() const override;
    const std::string& KeyId() const override { return _keyId; }
    SceneObject& Transform() override { return Object(); }
    void SetKey(const std::string& key) override;
    void Register();
    void UnRegister();

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    std::string _keyId;
    // When false, the object stays unknown until SetKey or Register is called.
    bool _autoRegister = true;
    ITargetableService* _targetableService = nullptr;
    bool _injected = false;
};

/// A label by which FILTER_FINDABLE finds an object.
class ComponentFindable : public Component {
public:
    std::string tag;
    void Describe(Fields& fields) override { fields("tag", tag); }
};

} // namespace Velmora::TextCommands
