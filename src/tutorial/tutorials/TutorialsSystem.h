/*
 * Keeps at most one tutorial active at a time and records which tutorials were completed or given
 * up. The system holds the running one as a single pointer, while the outcomes sit in a separate
 * service as plain id strings that can be exchanged as persistent data. The two classes meet
 * through the ITutorialProgressService interface.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/files/OrderedMap.h"
#include "tutorial/tutorials/TutorialsPersistence.h"
#include "tutorial/tutorials/TutorialsPorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::Tutorials {

class TutorialsSystem : public ITutorialsSystem {
public:
    void Inject(Container& container);

    TutorialController* ActiveTutorial() const override { return _activeTutorial; }
    // Derived from the pointer, not from a flag of its own, so it cannot disagree with
    // ActiveTutorial().
    bool IsAnyTutorialRunning() const override { return _activeTutorial != nullptr; }
    bool AreTutorialsEditorDisabled() const override;
    void Initialize() override;
    void Dispose() override;
    void Enable() override { _enabled = true; }
    bool TryStartTutorial(const std::vector<std::string>& tutorialIds) override;
    bool TryStartTutorial(const std::string& id) override;
    bool TryStartAnyTutorial() override;
    void CompleteActiveTutorial() override;
    void GiveUpActiveTutorial() override;
    bool IsTutorialCompleted(const std::string& id) const override;
    bool IsTutorialRunning(const std::string& id) const override;
    int GetTutorialIndex(const std::string& id) const override;

private:
    struct Registered {
        // An entry refers to its controller by raw pointer, so removing the entry does not destroy
        // the controller.
        std::string id;
        TutorialController* controller;
    };

    const Registered* Find(const std::string& id) const;
    bool MayStartAny() const;
    /// Those whose time is over without them.
    void CompleteWhatIsOver();
    bool TryStart(const Registered& tutorial);

    // These interface pointers start null, so code that follows them depends on their having been
    // set before.
    ITutorialControllerRepository* _controllerRepository = nullptr;
    ITutorialEventsListener* _eventsListener = nullptr;
    ITutorialProgressService* _progressService = nullptr;
    ITutorialSettingsRepository* _tutorialsSettingsRepository = nullptr;
    // Growing this vector may move its entries, so a Registered pointer or reference into it must
    // not be kept across an insertion.
    std::vector<Registered> _controllers;
    TutorialController* _activeTutorial = nullptr;
    bool _enabled = false;
};

class TutorialProgressService : public ITutorialProgressService {
public:
    void Complete(const std::string& id) override;
    bool IsCompleted(const std::string& id) const override;
    void GiveUp(const std::string& id) override;
    void LoadPersistentData(const TutorialsPersistentData& data) override;
    TutorialsPersistentData GeneratePersistentData() const override;

private:
    // Kept apart from the given-up ids so that the two outcomes stay distinguishable. A vector
    // does not refuse duplicates by itself.
    std::vector<std::string> _completedTutorials;
    std::vector<std::string> _givenUpTutorials;
};

} // namespace Velmora::Tutorials
