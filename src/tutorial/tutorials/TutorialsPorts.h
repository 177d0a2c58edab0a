#pragma once

#include <string>
#include <vector>

namespace Velmora::Tutorials {

class TutorialController;
struct TutorialsPersistentData;

// ---- what the tutorials offer

/// Starts tutorials, one at a time, when their moment has come.
struct ITutorialsSystem {
    virtual ~ITutorialsSystem() = default;
    virtual TutorialController* ActiveTutorial() const = 0;
    virtual bool IsAnyTutorialRunning() const = 0;
    virtual bool AreTutorialsEditorDisabled() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// Until then none starts, also after one was given up.
    virtual void Enable() = 0;
    /// The first of them that can.
    virtual bool TryStartTutorial(const std::vector<std::string>& tutorialIds) = 0;
    virtual bool TryStartTutorial(const std::string& id) = 0;
    virtual bool TryStartAnyTutorial() = 0;
    virtual void CompleteActiveTutorial() = 0;
    /// It comes again; the second time completes it.
    virtual void GiveUpActiveTutorial() = 0;
    /// True for a tutorial that does not exist.
    virtual bool IsTutorialCompleted(const std::string& id) const = 0;
    virtual bool IsTutorialRunning(const std::string& id) const = 0;
    /// Its place among all, 0 for one that does not exist.
    virtual int GetTutorialIndex(const std::string& id) const = 0;
};

/// Remembers which tutorials are done.
struct ITutorialProgressService {
    virtual ~ITutorialProgressService() = default;
    virtual void Complete(const std::string& id) = 0;
    virtual bool IsCompleted(const std::string& id) const = 0;
    /// The second time completes it.
    virtual void GiveUp(const std::string& id) = 0;
    virtual void LoadPersistentData(const TutorialsPersistentData& data) = 0;
    virtual TutorialsPersistentData GeneratePersistentData() const = 0;
};

// ---- what they need

struct ITutorialControllerRepository {
    virtual ~ITutorialControllerRepository() = default;
    /// In the order in which they are tried.
    virtual std::vector<TutorialController*> GetTutorialControllers() const = 0;
};

struct ITutorialEventsListener {
    virtual ~ITutorialEventsListener() = default;
    virtual void OnTutorialStarted(TutorialController& tutorial) = 0;
    virtual void OnTutorialAutocompleted(TutorialController& tutorial) = 0;
    virtual void OnTutorialFinished(TutorialController& tutorial) = 0;
    virtual void OnReturnToGameplay() = 0;
};

struct ITutorialSettingsRepository {
    virtual ~ITutorialSettingsRepository() = default;
    virtual bool AreTutorialsDisabled() const = 0;
};

} // namespace Velmora::Tutorials
