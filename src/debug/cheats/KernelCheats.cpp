/*
 * Feeds made-up events to the telemetry and lets content override kernel-level settings.
 * BiGameEventHacks builds an event from its fields and queues it, while sending is a separate
 * action that makes a server call. SettingsHack works in two stages: Inject merges its values with
 * those of the game, and OnUpdate then keeps the lesson switch in force. KernelHack merely exposes
 * a reference to settings. AddKernelCheats registers these, and the dialog shortcuts with them.
 */
#include <algorithm>

#include "debug/cheats/Cheat.h"
#include "debug/cheats/CheatTypes.h"
#include "debug/cheats/DialogShortcuts.h"
#include "engine/base/Container.h"
#include "engine/files/Json.h"
#include "engine/scene/Types.h"
#include "kernel/scenes/KernelSettings.h"
#include "kernel/settings/GameSettings.h"
#include "server/calls/CallFactory.h"
#include "server/catalogue/ReportCalls.h"
#include "telemetry/analytics/AnalyticsSettings.h"
#include "telemetry/gameevents/BiGameEventModel.h"
#include "telemetry/gameevents/BiGameEventPorts.h"

namespace Velmora::Tools {
namespace {

/// Notes deeds of the player that never happened, and sends what is noted.
class BiGameEventHacks : public Cheat {
public:
    void Describe(Fields& fields) override
    {
        fields("event_name", event_name)("event_values", event_values)("event_params", event_params);
        fields("custom_event_data", custom_event_data)("current_goal", current_goal);
        fields("current_subgoals", current_subgoals)("noads", noads)("ads_viewed", ads_viewed);
        fields("player_tags", player_tags)("current_resources_keys", current_resources_keys);
        fields("current_resources_values", current_resources_values);
    }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_biGameEventSystem, _callFactory);
    }

private:
    void OfferActions(CheatActions& actions) override
    {
        using Self = BiGameEventHacks;
        actions("StoreCustomEvent", this, &Self::StoreCustomEvent);
        actions("PrintAllData", this, &Self::PrintAllData);
        actions("CallGameDataEventsSend", this, &Self::CallGameDataEventsSend);
        actions("SendRandomEvent", this, &Self::SendRandomEvent);
    }
    // The name is a parameter so that the test event can replace it; all other values come from
    // the fields.
    GameEvents::BiGameEventModel MakeEvent(const std::string& name) const
    {
        GameEvents::BiGameEventModel event;
        event.event_name = name;
        event.event_values = event_values;
        event.event_params.assign(event_params.begin(), event_params.end());
        event.custom_event_data = custom_event_data;
        event.current_goal = current_goal;
        event.current_subgoals = current_subgoals;
        event.noads = noads;
        event.ads_viewed = ads_viewed;
        event.player_tags = player_tags;
        // Keys and values are two parallel lists, paired by index. The shorter one sets the count,
        // so three keys with two values give two resources and the third key is dropped.
        const std::size_t count = std::min(current_resources_keys.size(), current_resources_values.size());
        for (std::size_t i = 0; i < count; ++i) {
            event.current_resources.emplace(current_resources_keys[i], current_resources_values[i]);
        }
        return event;
    }
    void StoreCustomEvent() { Enqueue(MakeEvent(event_name), 1); }
    // Differs from the stored event only in its name and in being queued three times; the rest is
    // still taken from the fields.
    void SendRandomEvent() { Enqueue(MakeEvent("TEST_EVENT"), 3); }
    void Enqueue(const GameEvents::BiGameEventModel& event, int times)
    {
        // Leaves before the loop, so nothing is queued or printed while the system is inactive.
        if (!_biGameEventSystem->SystemActive()) {
            Tell("The server wants no events.");
            return;
        }
        for (int i = 0; i < times; ++i) {
            _biGameEventSystem->EnqueueEvent(event);
            // Prints after each event, so three copies give three prints.
            _biGameEventSystem->PrintAllData();
        }
    }
    void PrintAllData()
    {
        _biGameEventSystem->PrintAllData();
        // Besides the system's own print, the serialized events are told through the cheat.
        Tell(_biGameEventSystem->SerializedEvents());
    }
    // Makes a new call for each press. The event fields have no influence on it, nor is
    // SystemActive asked.
    void CallGameDataEventsSend() { _callFactory->Create<Server::Reports::CallGameDataEventsSend>()->Call(); }

    std::string event_name;
    std::vector<double> event_values;
    std::vector<std::string> event_params;
    std::string custom_event_data;
    std::string current_goal;
    std::vector<std::string> current_subgoals;
    bool noads = false;
    int ads_viewed = 0;
    std::vector<std::string> player_tags;
    std::vector<std::string> current_resources_keys;
    std::vector<double> current_resources_values;
    GameEvents::IBiGameEventSystem* _biGameEventSystem = nullptr;
    Server::CallFactory* _callFactory = nullptr;
};

/// Shows which settings the kernel goes by.
class KernelHack : public Cheat {
public:
    void Describe(Fields& fields) override { fields("settings", settings); }

private:
    // Stays null until it is set through the described field; no action or update reads it.
    std::shared_ptr<KernelSettings> settings;
};

/// Names the settings that the analytics go by, before those of the players' program, and lets developers
/// play without lessons.
class SettingsHack : public Cheat {
public:
    void Describe(Fields& fields) override
    {
        fields("analyticsSettings", analyticsSettings)("TUTORIAL_DISABLED", TUTORIAL_DISABLED);
    }
    void Inject(Container& container) override
    {
        Cheat::Inject(container);
        container.Fill(_gameSettings);
        // Either side can switch lessons off: a game setting of true wins over a false here. This
        // has to come before the first OnUpdate, which would otherwise replace the game's true
        // with this field's default.
        TUTORIAL_DISABLED |= _gameSettings->TUTORIAL_DISABLED;
        if (analyticsSettings) {
            // Copies the values by way of JSON into the object that the container already has, so
            // that whoever holds that object sees them. With no settings named, the container's
            // own stay untouched.
            ReadJson(WriteJson(*analyticsSettings), container.Get<Analytics::AnalyticsSettings>());
        }
    }
    // Written at each update, so an edit of the field takes effect while the game runs, and a
    // value set elsewhere is overwritten again.
    void OnUpdate(float) override { _gameSettings->TUTORIAL_DISABLED = TUTORIAL_DISABLED; }

private:
    std::shared_ptr<Analytics::AnalyticsSettings> analyticsSettings;
    bool TUTORIAL_DISABLED = false;
    GameSettings* _gameSettings = nullptr;
};

} // namespace

void AddKernelCheats(Types& types)
{
    // DialogShortcuts has a header of its own but is registered here, together with the cheats of
    // this group.
    types.Add<BiGameEventHacks, DialogShortcuts, KernelHack, SettingsHack>();
}

} // namespace Velmora::Tools
