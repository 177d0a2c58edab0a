/*
 * Passes achievement progress to the device's game service. The abstract base holds the ports and
 * the loaded list, while a subclass for each device supplies the one call that differs,
 * SendProgress. A container has to inject the ports first, since Initialize at once asks for a
 * refresh of the list. The installer binds a system that is the same for every game and leaves the
 * table of native ids to the game's own installer.
 */
#pragma once

#include <optional>

#include "engine/base/Tracked.h"
#include "engine/scene/Installer.h"
#include "telemetry/achievements/AchievementsPorts.h"

namespace Velmora {
class Types;
namespace Server {
struct IGameServicesPlatform;
}
} // namespace Velmora

namespace Velmora::Achievements {

/// Base of the achievements on all devices, which differ in how progress is told.
class AchievementSystem : public IAchievementSystem, public IInitializable, public Tracked {
public:
    void Inject(Container& container);
    // The empty callback means that nobody is told when this first refresh ends.
    void Initialize() override { Refresh({}); }

    bool IsUnlocked(const std::string& id) const override;
    bool Unlock(const std::string& id) override;
    bool AddProgress(const std::string& id, int progressDelta) override;
    double GetProgress(const std::string& id) const override;
    const PlatformAchievement* FindAchievement(const std::string& id) const override;

protected:
    // Both overrides hand onEnd straight to the platform, which reports success or failure through
    // its bool.
    virtual void SendProgress(const std::string& nativeId, int progressDelta,
                              const IPlatformAchievements::OnEnd& onEnd) = 0;

    // Protected because the subclasses call it directly. They don't check for null, so it must be
    // set before any progress is sent.
    IPlatformAchievements* _platform = nullptr;

private:
    /// Empty while nobody is signed in, too.
    std::string NativeIdOf(const std::string& id) const;
    void Refresh(const Callback<void()>& onRefreshed);

    IAchievementsContainer* _achievementsContainer = nullptr;
    Server::IGameServicesPlatform* _gameServices = nullptr;
    IMessageBus* _messageBus = nullptr;
    // No value means that no list is held, which differs from a list that is held but has no
    // achievements in it.
    std::optional<std::vector<PlatformAchievement>> _achievements;
};

/// Adds steps.
class AndroidAchievementSystem : public AchievementSystem {
protected:
    void SendProgress(const std::string& nativeId, int progressDelta,
                      const IPlatformAchievements::OnEnd& onEnd) override
    {
        _platform->IncrementAchievement(nativeId, progressDelta, onEnd);
    }
};

/// Sets the percentage.
class iOSAchievementSystem : public AchievementSystem {
protected:
    void SendProgress(const std::string& nativeId, int progressDelta,
                      const IPlatformAchievements::OnEnd& onEnd) override
    {
        _platform->ReportProgress(nativeId, progressDelta, onEnd);
    }
};

/// Base of the installers of games, which bring their own names.
class DiAchievementSystemInstaller : public Installer {
public:
    // The system comes from a static helper, the container from a virtual call that lands in the
    // game's installer.
    void InstallBindings(Container& container) override
    {
        InstallAndroidSystem(container);
        InstallAndroidContainer(container);
    }

protected:
    static void InstallAndroidSystem(Container& container)
    {
        container.SingleAtOnce<AndroidAchievementSystem, IAchievementSystem>();
    }
    static void InstalliOSystem(Container& container)
    {
        container.SingleAtOnce<iOSAchievementSystem, IAchievementSystem>();
    }
    // Both container hooks are pure, so a game's installer must define the two of them before it
    // can be created.
    virtual void InstallAndroidContainer(Container& container) = 0;
    virtual void InstalliOSContainer(Container& container) = 0;
};

void AddAchievementsTypes(Types& types);

} // namespace Velmora::Achievements
