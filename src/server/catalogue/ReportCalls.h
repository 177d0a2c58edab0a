#pragma once

#include "server/calls/CallBase.h"

namespace Velmora {
class Device;
class StoredSettings;
namespace Analytics {
struct IAnalyticsAppsFlyerInfo;
}
} // namespace Velmora

namespace Velmora::Server::Reports {

/// Base of the calls that tell how far the player has come.
class GoalCall : public CallBase {
public:
    void Inject(Container& container) override;

    /// JSON, as a text.
    Parameter<std::string> ExtraData{this, "extra_body"};
    Parameter<std::string> PlayerTag1{this, "player_tag_1"};
    Parameter<std::string> PlayerTag2{this, "player_tag_2"};
    Parameter<std::string> PlayerTag3{this, "player_tag_3"};
    Parameter<std::string> PlayerTag4{this, "player_tag_4"};

protected:
    explicit GoalCall(std::string command) : CallBase(std::move(command), Session::Last) {}
    void AddLastParameters() override;

private:
    Device* _device = nullptr;
};

class CallProgressGoalReached : public GoalCall {
public:
    CallProgressGoalReached() : GoalCall("/ProgressGoal/ProgressGoalReached") {}
    Parameter<std::string> Goal{this, "goal"};
};

class CallEventGoalCompleted : public GoalCall {
public:
    CallEventGoalCompleted() : GoalCall("/ProgressGoal/EventGoalCompleted") {}
    Parameter<std::string> Event{this, "event"};
};

/// Tells how far the player has come in a chapter.
class CallProgressSet : public CallBase {
public:
    CallProgressSet() : CallBase("Progress/Set", Session::Last, Changes::DynamicData) {}
    Parameter<std::string> chapter{this, "chapter"};
    Parameter<std::int32_t> currentLevel{this, "current_level"};
};

class CallAdViewed : public CallBase {
public:
    CallAdViewed() : CallBase("/ProgressGoal/AdViewed", Session::Last) {}
    Parameter<double> Revenue{this, "revenue"};
    /// JSON, as a text.
    Parameter<std::string> ExtraInfo{this, "extra_info"};
};

/// Adverts were bought away.
class CallNoAdsConverted : public CallBase {
public:
    CallNoAdsConverted() : CallBase("/ProgressGoal/NoAdsConverted", Session::Last) {}
};

/// Carries nothing of its own: the records of what the player did ride along with every call.
class CallGameDataEventsSend : public CallBase {
public:
    CallGameDataEventsSend() : CallBase("/GameDataEvents/SendEvents", Session::First) {}
};

/// Tells of errors before anybody is logged in. Goes straight to the engine, not through `Call`.
class CallSendAnonimousEvents : public CallBase {
public:
    CallSendAnonimousEvents() : CallBase("GameDataEvents/SendEventsAnonymous") {}
    void Inject(Container& container) override;
    void OnInjected() override;

    /// The JSON text of a list.
    Parameter<std::string> Events{this, "analytics_events"};

private:
    StoredSettings* _storedSettings = nullptr;
    Analytics::IAnalyticsAppsFlyerInfo* _attributionInfo = nullptr;
};

/// Asks whether the player is to be asked for his advertising id.
class CallAdvertisingTrackingRequest : public CallBase {
public:
    CallAdvertisingTrackingRequest() : CallBase("Config/AdvertisingTrackingRequest") {}

    bool showPrevious = false;
    bool isEnabled = false;

private:
    /// Without a session the server would not know whose they are.
    bool ShouldSendBiGameEvents() const override { return false; }
    void DescribeReply(Fields& reply) override
    {
        reply("showPrevious", showPrevious)("isEnabled", isEnabled);
    }
};

} // namespace Velmora::Server::Reports
