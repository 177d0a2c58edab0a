/*
 * Reports achievements to the platform and answers questions about them from the list it loaded
 * last. The game's ids are first translated into the platform's, and an empty translation stops
 * the work. After a successful report an event goes out and the list is loaded again, so answers
 * change only once that load arrives. The end of the file holds an example of the id container and
 * its installer.
 */
#include "telemetry/achievements/AchievementSystem.h"

#include <algorithm>

#include "engine/scene/Types.h"
#include "server/account/AuthenticationPorts.h"

namespace Velmora::Achievements {

void AchievementSystem::Inject(Container& container)
{
    container.Fill(_platform, _achievementsContainer, _gameServices, _messageBus);
}

// Empty stands for an empty id, a player who is not logged in, or whatever name the container
// answers with an empty text. Callers need to test only for that.
std::string AchievementSystem::NativeIdOf(const std::string& id) const
{
    return id.empty() || !_gameServices->IsLocalUserAuthenticated()
               ? ""
               : _achievementsContainer->GetAchivementNativeId(id);
}

// The callback runs only after a successful load. Without a login or with a failed load it is not
// called, and the earlier list stays.
void AchievementSystem::Refresh(const Callback<void()>& onRefreshed)
{
    if (!_gameServices->IsLocalUserAuthenticated()) {
        return;
    }
    _platform->LoadAchievements({this, [this, onRefreshed](const std::vector<PlatformAchievement>* loaded) {
                                     if (loaded) {
                                         _achievements = *loaded;
                                         onRefreshed();
                                     }
                                 }});
}

// The pointer leads into the kept list, so it must not be held across a Refresh, which replaces
// that list. Null also means that no list has been loaded yet.
const PlatformAchievement* AchievementSystem::FindAchievement(const std::string& id) const
{
    const std::string nativeId = NativeIdOf(id);
    if (nativeId.empty() || !_achievements) {
        return nullptr;
    }
    const auto found = std::find_if(
        _achievements->begin(), _achievements->end(),
        [&](const PlatformAchievement& achievement) { return achievement.nativeId == nativeId; });
    return found == _achievements->end() ? nullptr : &*found;
}

bool AchievementSystem::IsUnlocked(const std::string& id) const
{
    const PlatformAchievement* achievement = FindAchievement(id);
    return achievement && achievement->completed;
}

double AchievementSystem::GetProgress(const std::string& id) const
{
    const PlatformAchievement* achievement = FindAchievement(id);
    return achievement ? achievement->percentCompleted : 0;
}

// True says only that the report was sent; whether it succeeded shows in the event.
bool AchievementSystem::Unlock(const std::string& id)
{
    const std::string nativeId = NativeIdOf(id);
    if (nativeId.empty()) {
        return false;
    }
    _platform->ReportProgress(nativeId, 100,
                              {this, [this, id, nativeId](bool hasSucceeded) {
                                   if (hasSucceeded) {
                                       _messageBus->Notify(AchievementUnlockedEvent(id, nativeId));
                                       Refresh({});
                                   }
                               }});
    return true;
}

bool AchievementSystem::AddProgress(const std::string& id, int progressDelta)
{
    const std::string nativeId = NativeIdOf(id);
    if (nativeId.empty()) {
        return false;
    }
    SendProgress(nativeId, progressDelta,
                 {this, [this, id, nativeId, progressDelta](bool hasSucceeded) {
                      if (!hasSucceeded) {
                          return;
                      }
                      // The event goes out before the reload, so it carries the delta, not the new
                      // total.
                      _messageBus->Notify(AchievementProgressUpdatedEvent(id, nativeId, progressDelta));
                      Refresh({this, [this, id] {
                                   // The total is known only from the reloaded list. At 99.5
                                   // nothing more happens; at 100 Unlock sends its own report, and
                                   // its event follows on success.
                                   if (GetProgress(id) >= 100) {
                                       Unlock(id);
                                   }
                               }});
                  }});
    return true;
}

namespace {

/// The example for games: one name, and a placeholder for what the service calls it.
class ExampleContainer : public IAchievementsContainer {
public:
    std::string GetAchivementNativeId(const std::string& name) const override
    {
        return name == "ACHIEVEMENT_01" ? _nativeId : "";
    }

protected:
    explicit ExampleContainer(const char* nativeId) : _nativeId(nativeId) {}

private:
    // Only the pointer is kept, so the text must outlive the container, as the literals below do.
    const char* _nativeId;
};
class AndroidAchievementsContainer : public ExampleContainer {
public:
    AndroidAchievementsContainer() : ExampleContainer("<GPGS static variable reference here>") {}
};
class iOSAchievementsContainer : public ExampleContainer {
public:
    iOSAchievementsContainer() : ExampleContainer("<AppStore Achievement Code here>") {}
};

// Each platform gets its own container under the same interface, so the system needs no knowledge
// of the platform.
class DiAchievementSystemInstallerExampe : public DiAchievementSystemInstaller {
protected:
    void InstallAndroidContainer(Container& container) override
    {
        container.Single<AndroidAchievementsContainer, IAchievementsContainer>();
    }
    void InstalliOSContainer(Container& container) override
    {
        container.Single<iOSAchievementsContainer, IAchievementsContainer>();
    }
};

} // namespace

void AddAchievementsTypes(Types& types)
{
    types.Add<DiAchievementSystemInstallerExampe>();
}

} // namespace Velmora::Achievements
