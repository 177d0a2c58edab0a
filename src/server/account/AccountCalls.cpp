#include "server/account/AccountCalls.h"

#include "data/player/GameDynamicModel.h"
#include "server/calls/CallServices.h"
#include "server/profile/UserModel.h"
#include "server/settings/CoreServerSettings.h"

namespace Velmora::Server {
namespace {

/// Who else's profile a reply may hold is not read into the shared one.
struct LinkedPlayer {
    void Describe(Fields& fields) { fields("id_user", id_user); }
    std::string& id_user;
};

} // namespace

void CallUpdateNick::DescribeReply(Fields& reply)
{
    reply("player", Player());
}

void CallChangeAvatar::DescribeReply(Fields& reply)
{
    reply("player", Player());
}

void CallUserUpdateToken::OnInjected()
{
    CallBase::OnInjected();
    callParameters.Set("id_user", Player().id_user);
    callParameters.Set("session", Services().settings->Session());
    callParameters.Set("platform", "ANDROID");
}

void CallCheckLink::DescribeReply(Fields& reply)
{
    LinkedPlayer player{linkedUser};
    reply("player", player)("playerLevel", playerLevel);
}

void CallUpdateLink::DescribeReply(Fields& reply)
{
    reply("player", Player());
}

void CallAssignClientSideABTest::DescribeReply(Fields& reply)
{
    reply("player", Player())("dynamicData", DynamicData());
}

void CallForceABTest::DescribeReply(Fields& reply)
{
    reply("player", Player());
}

void CallSetCampaign::DescribeReply(Fields& reply)
{
    reply("player", Player());
}

void CallResolveAttribution::DescribeReply(Fields& reply)
{
    reply("player", Player())("dynamicData", DynamicData());
}

} // namespace Velmora::Server
