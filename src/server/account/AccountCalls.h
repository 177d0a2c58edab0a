#pragma once

#include "server/calls/CallBase.h"

namespace Velmora::Server {

/// Gives the player the name that others see.
class CallUpdateNick : public CallBase {
public:
    CallUpdateNick() : CallBase("User/UpdateNick", Session::First, Changes::Player) {}
    Parameter<std::string> nick{this, "nick", Sent::Once};
};

class CallChangeAvatar : public CallBase {
public:
    CallChangeAvatar() : CallBase("User/ChangeAvatar", Session::First, Changes::Player) {}
    Parameter<std::string> Avatar{this, "avatar", Sent::Once};
};

/// Tells the server where messages reach this device.
class CallUserUpdateToken : public CallBase {
public:
    CallUserUpdateToken() : CallBase("User/UpdateToken") {}
    void OnInjected() override;
    Parameter<std::string> token{this, "token", Sent::Once};
    Parameter<std::string> language{this, "language", Sent::Once};

    std::string session;

private:
    void DescribeReply(Fields& reply) override { reply("session", session); }
};

/// Asks whether an account elsewhere is linked with a player.
class CallCheckLink : public CallBase {
public:
    CallCheckLink() : CallBase("User/CheckLink", Session::First) {}
    Parameter<std::string> id{this, "id"};

    /// The linked player, when it is this one. Another one's id is nobody's business.
    std::string linkedUser;
    std::int32_t playerLevel = 0;

private:
    void DescribeReply(Fields& reply) override;
};

/// Links the player with an account elsewhere.
class CallUpdateLink : public CallBase {
public:
    CallUpdateLink() : CallBase("User/UpdateLink", Session::First, Changes::Player) {}
    Parameter<std::string> id{this, "id"};
    Parameter<std::string> idUser{this, "idUser"};
    Parameter<std::string> socialNetwork{this, "socialNetwork"};
    Parameter<std::string> realName{this, "realName"};
    Parameter<std::string> email{this, "email"};
    Parameter<std::string> extra{this, "extra"};
    Parameter<bool> forceOverride{this, "forceOverride"};
};

/// Lets the player take part in a test of the game.
class CallAssignClientSideABTest : public CallBase {
public:
    CallAssignClientSideABTest()
        : CallBase("/ABTests/AssignClientSide", Session::Last, Changes::Player | Changes::DynamicData)
    {}
    Parameter<std::string> ABTest{this, "abTest"};
    Parameter<std::string> Campaign{this, "campaign"};
};

/// Puts the player into one variant of a test.
class CallForceABTest : public CallBase {
public:
    CallForceABTest() : CallBase("/ABTests/ForceABTest", Session::Last, Changes::Player) {}
    Parameter<std::string> ABTest{this, "abTest"};
    Parameter<std::string> Variant{this, "variant"};

private:
    bool ShouldSendBiGameEvents() const override { return false; }
};

/// Says which campaign has brought the player.
class CallSetCampaign : public CallBase {
public:
    CallSetCampaign() : CallBase("/User/SetCampaign", Session::Last, Changes::Player) {}
    Parameter<std::string> Campaign{this, "campaign"};
};

/// Has the server find out which campaign has brought the player.
class CallResolveAttribution : public CallBase {
public:
    CallResolveAttribution()
        : CallBase("User/ResolveAttribution", Session::First, Changes::Player | Changes::DynamicData)
    {}
    Parameter<std::string> AppsFlyerId{this, "appsflyer_id", Sent::Once};
    Parameter<std::int32_t> ResolveTestAB{this, "resolve_test_ab", Sent::Once};
};

} // namespace Velmora::Server
