/*
 * Declares the queue behind `IBiGameEventSystem`, which holds records in memory, copies them to
 * the stored settings and starts calls that send them. `Inject` has to come first, as the services
 * are null until then, and `Initialize` next, as it empties the lists before loading the last
 * run's records. After that `Tick` drives the timed sending, and `Dispose` saves and empties the
 * lists.
 */
#pragma once

#include "telemetry/gameevents/BiGameEventModel.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora {
class Container;
class StoredSettings;
namespace GameData {
class GameDynamicModel;
}
namespace Server {
class CallFactory;
class CoreServerSettings;
struct ITimeProvider;
} // namespace Server
} // namespace Velmora

namespace Velmora::GameEvents {

/// Keeps the records of what the player did until the server has them.
class BiGameEventSystem : public IBiGameEventSystem {
public:
    void Inject(Container& container);

    bool SystemActive() const override { return _systemActive; }
    std::string SerializedEvents() override;
    IBiGameEventModelProvider* DataProvider() override { return _dataProvider; }
    bool SendingEvents() const override { return _sendingEvents; }
    void EnableAutoSend() override { _autoSendEnabled = true; }
    void DisableAutoSend() override { _autoSendEnabled = false; }
    void Initialize() override;
    void Dispose() override;
    void SetDataProvider(IBiGameEventModelProvider* provider) override;
    void PrintAllData() override;
    void EnqueueEvent(const BiGameEventModel& event) override;
    void EnqueueSessionEvent(const BiGameEventModel& event) override;
    void CleanEvents() override;
    void SetSendingFlag(bool isSending) override { _sendingEvents = isSending; }
    void MarkEventsAsSending() override;
    void Tick(float deltaTime) override;
    void SaveData() override;
    void ForceSendEvents() override;

private:
    void RefreshGameVariables();
    void LoadData();
    std::size_t CountToSend() const;
    bool HasEnded(const BiGameEventModel& sessionEvent) const;

    Server::CallFactory* _callFactory = nullptr;
    GameData::GameDynamicModel* _dynamicData = nullptr;
    Server::ITimeProvider* _timeProvider = nullptr;
    Server::CoreServerSettings* _coreServerSettings = nullptr;
    StoredSettings* _storedSettings = nullptr;

    /// The oldest first.
    std::vector<BiGameEventModel> _eventModels;
    /// The play time of each session.
    std::vector<BiGameEventModel> _sessionEventModels;
    // Not owned. `Initialize` and `Dispose` leave it as it is, so whoever set it has to set it
    // back to null.
    IBiGameEventModelProvider* _dataProvider = nullptr;
    bool _systemActive = false;
    bool _autoSendEnabled = false;
    // Kept for others to ask; no decision in this class rests on it.
    bool _sendingEvents = false;
    // Set once `SaveData` has written, and not taken back: from then on `CleanEvents` renews the
    // stored copy.
    bool _isStored = false;
    double _sendRate = 60;
    // Grows only while timed sending is enabled and the system is on.
    double _timeElapsed = 0;
};

} // namespace Velmora::GameEvents
