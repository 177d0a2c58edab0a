#pragma once

#include <optional>

#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora {
class Container;
class Scenes;
namespace GameData {
class GameDynamicModel;
}
namespace Server {
class CoreServerSettings;
}
} // namespace Velmora

namespace Velmora::GameEvents {

/// Makes a record of each thing that the player does, and puts it into the queue.
class BiGameEventUseCases : public IBiGameEvents {
public:
    void Inject(Container& container);

    void EnqueueSessionStart() override;
    void EnqueueEndSessionEvent(double sessionTime) override;
    void EnqueueGoalDurationEvent() override;
    void EnqueueGoalEvent() override;
    void EnqueueResourceEvent(eResourceEventType eventType, double amount, const std::string& resource,
                              const std::vector<std::string>& parameters) override;
    void EnqueueUniqueObjectiveEvent(const std::string& objective, const std::vector<double>& values,
                                     const std::vector<std::string>& parameters) override;
    void EnqueueMultipleObjectiveEvent(const std::string& objective, const std::vector<double>& values,
                                       const std::vector<std::string>& parameters) override;
    void EnqueueRewardedAdEvent(double price, const std::vector<std::string>& parameters) override;
    void EnqueueInterstitialAdEvent(double price, const std::vector<std::string>& parameters) override;
    void EnqueueBannerAdEvent(double price) override;
    void EnqueueErrorEvent(const std::string& errorMessage, const std::string& stackTrace,
                           const std::string& errorType) override;

    /// Tells of the session once, however often its scene starts, and sends what is waiting.
    void StartSession();

private:
    using Parameters = std::vector<std::optional<std::string>>;

    void Enqueue(const char* name, std::vector<double> values, Parameters parameters);
    /// What it is about is its first parameter.
    void EnqueueAbout(const char* name, const std::string& subject, const std::vector<double>& values,
                      const std::vector<std::string>& parameters);
    /// None when the server does not count them.
    std::optional<int> SessionCount() const;

    IBiGameEventSystem* _biGameEventSystem = nullptr;
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    Server::CoreServerSettings* _coreServerSettings = nullptr;
    Scenes* _scenes = nullptr;
    int _lastSessionCount = 0;
};

} // namespace Velmora::GameEvents
