/*
 * Declares the two-step linking of an account: LinkAccount starts the check, and its failure
 * decides whether a link is sent.
 */
#pragma once

#include "engine/base/Tracked.h"
#include "server/account/AuthenticationPorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::Server {

class CallCheckLink;
class CallFactory;
class UserModel;

class AccountLinkUseCases : public IAccountLinks, public Tracked {
public:
    void Inject(Container& container);
    void LinkAccount() override;

private:
    // Runs for each failed check, whatever the error code.
    void OnCheckFailed(const CallCheckLink& check);

    IAuthenticationSystem* _authenticationSystem = nullptr;
    CallFactory* _callFactory = nullptr;
    UserModel* _userModel = nullptr;
};

} // namespace Velmora::Server
