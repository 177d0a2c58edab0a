#pragma once

#include <algorithm>

#include "server/calls/CallBase.h"
#include "server/settings/ErrorCodes.h"

namespace Velmora::Server {

/// Whether the server has heard the failed call and says no: asked again, it would say the same. Silence,
/// trouble of its own and a session that is over are no refusals.
inline bool IsRefused(const CallBase& failed)
{
    static constexpr int noRefusals[]{ErrorCodes::UnexpectedException, ErrorCodes::ServerUnderMaintenance,
                                      ErrorCodes::ResultSessionNotFound,
                                      ErrorCodes::ResultSessionAnotherDevice};
    return failed.result != CallBase::RESULT_FATAL_ERROR &&
           std::ranges::count(noRefusals, failed.errorCode) == 0;
}

} // namespace Velmora::Server
