#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Velmora::Tutorials {

struct ITutorialProgressService;

/// Says when a tutorial begins, and when it is not needed any more.
class TutorialConditions : public Component {
public:
    virtual bool ShouldBeCompleted() = 0;
    virtual bool ShouldStart() = 0;
};

/// One tutorial of the scene. Its object's name is its id, and its place in the hierarchy its rank.
class TutorialController : public Component {
public:
    /// The letters, digits and underscores of the object's name.
    std::string Id() const;
    bool IsCompleted() const;

    virtual void Initialize();
    virtual void Dispose() { _conditions = nullptr; }
    virtual void Event(const std::string& eventName) = 0;

    void SubscribeToEvents();
    void UnSubscribeToEvents();
    void StartTutorial();
    void Complete();
    /// Never without conditions.
    bool ShouldStart() const { return _conditions && _conditions->ShouldStart(); }
    bool ShouldBeCompleted() const { return _conditions && _conditions->ShouldBeCompleted(); }

    void Describe(Fields& fields) override { fields("_disabledInEditor", _disabledInEditor); }
    void Inject(Container& container) override;

protected:
    virtual void SubscribeToEventsInternal() {}
    virtual void UnSubscribeToEventsInternal() {}
    virtual void StartTutorialInternal() = 0;

private:
    ITutorialProgressService* _progressService = nullptr;
    Ref<TutorialConditions> _conditions;
    /// Only for editors of the content.
    bool _disabledInEditor = false;
    bool _isSubscribedToEvents = false;
};

} // namespace Velmora::Tutorials
