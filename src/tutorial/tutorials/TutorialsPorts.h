#pragma once

#include <string>

namespace Velmora::Tutorials {

struct TutorialsPersistentData;

/// Starts tutorials, one at a time, when their moment has come.
struct ITutorialsSystem {
    virtual ~ITutorialsSystem() = default;
    virtual bool IsAnyTutorialRunning() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// Until then none starts.
    virtual void Enable() = 0;
    virtual bool TryStartTutorial(const std::string& id) = 0;
    virtual bool TryStartAnyTutorial() = 0;
    /// True for a tutorial that does not exist.
    virtual bool IsTutorialCompleted(const std::string& id) const = 0;
    virtual bool IsTutorialRunning(const std::string& id) const = 0;
};

/// Remembers which tutorials are done.
struct ITutorialProgressService {
    virtual ~ITutorialProgressService() = default;
    virtual TutorialsPersistentData GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const TutorialsPersistentData& data) = 0;
};

} // namespace Velmora::Tutorials
