#include "server/account/AccountCalls.h"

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

} // namespace Velmora::Server
