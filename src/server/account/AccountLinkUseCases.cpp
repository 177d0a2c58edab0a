/*
 * Links the signed-in account with the player in two steps: it asks the server whether a link
 * exists, and sends CallUpdateLink only when the answer is that there is none.
 */
#include "server/account/AccountLinkUseCases.h"

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "server/account/AccountCalls.h"
#include "server/calls/CallFactory.h"
#include "server/profile/UserModel.h"
#include "server/settings/ErrorCodes.h"

namespace Velmora::Server {

void AccountLinkUseCases::Inject(Container& container)
{
    container.Fill(_authenticationSystem, _callFactory, _userModel);
}

void AccountLinkUseCases::LinkAccount()
{
    const auto check = _callFactory->Create<CallCheckLink>();
    check->id = _authenticationSystem->GetUserId();
    // Success needs no callback: the link is there already.
    check->Call({}, {this, [this](CallCheckLink& failed) { OnCheckFailed(failed); }});
}

void AccountLinkUseCases::OnCheckFailed(const CallCheckLink& check)
{
    Log::Info("CheckLink error: {}", check.errorCode);
    // Another error, such as a failed connection, doesn't prove that the link is missing, so
    // nothing is sent.
    if (check.errorCode != ErrorCodes::SocialNetworkLinkDoesNotExist) {
        return;
    }
    const auto link = _callFactory->Create<CallUpdateLink>();
    link->idUser = _userModel->id_user;
    link->id = _authenticationSystem->GetUserId();
    link->socialNetwork = _authenticationSystem->SocialNetworkName();
    link->Call();
}

} // namespace Velmora::Server
