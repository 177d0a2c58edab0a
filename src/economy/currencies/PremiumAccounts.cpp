/*
 * Queues changes to premium currencies and sends them to the server one at a time, oldest first.
 * Change appends an entry, GeneratePersistentData marks the present entries as saved, and Tick
 * sends the front one when it is saved, no call is under way and the pause is over. An accepted or
 * finally refused entry leaves through DropFirst, while silence or the hourly limit keeps it for
 * another try.
 */
#include "economy/currencies/PremiumAccounts.h"

#include <algorithm>
#include <cstdint>
#include <limits>

#include "data/player/GameDynamicModel.h"
#include "economy/currencies/PremiumCalls.h"
#include "engine/base/Log.h"
#include "kernel/utils/Texts.h"
#include "server/calls/CallFactory.h"
#include "server/profile/UserModel.h"
#include "server/settings/ErrorCodes.h"

namespace Velmora::Currencies {
namespace {

/// Seconds until the server is asked again, after silence and after "not so much in an hour".
constexpr float pauseWithoutAnswer = 10;
constexpr float pauseAtTheLimit = 300;

} // namespace

void PremiumAccounts::Inject(Container& container)
{
    container.Fill(_callFactory, _player);
}

int PremiumAccounts::GetAmount(const std::string& currency) const
{
    const auto held = _player->resources.find(currency);
    std::int64_t amount = held == _player->resources.end() ? 0 : held->second.Get();
    // Changes still in the queue count already: 50 held with +20 and -30 waiting gives 40. The sum
    // is made in 64 bits so that it is clamped before it is narrowed to int.
    for (const PremiumChangeSaveModel& change : _changes) {
        amount += change.currencyType == currency ? change.amount : 0;
    }
    return static_cast<int>(std::clamp<std::int64_t>(amount, 0, std::numeric_limits<int>::max()));
}

void PremiumAccounts::Change(const std::string& currency, int amount)
{
    _changes.push_back({NewGuid(), currency, amount});
}

std::vector<PremiumChangeSaveModel> PremiumAccounts::GeneratePersistentData()
{
    // Change appends and DropFirst takes from the front, so the saved entries are the first _saved
    // ones in the queue.
    _saved = _changes.size();
    return _changes;
}

void PremiumAccounts::LoadPersistentData(const std::vector<PremiumChangeSaveModel>& changes)
{
    _changes = changes;
    _saved = changes.size();
}

void PremiumAccounts::Tick(float deltaTime)
{
    _pause = std::max(0.0f, _pause - deltaTime);
    if (_isUnderWay || _pause > 0 || _saved == 0) {
        return;
    }
    _isUnderWay = true;
    const PremiumChangeSaveModel first = _changes.front();
    // The calls carry the size without the sign: -30 goes out as a use of 30.
    if (first.amount < 0) {
        Send<CallUsePremiumName>(first, -first.amount);
    } else {
        Send<CallAddPremium>(first, first.amount);
    }
}

template <class Call>
void PremiumAccounts::Send(const PremiumChangeSaveModel& change, int amount)
{
    const auto call = _callFactory->Create<Call>();
    call->currency = change.currencyType;
    call->amount = amount;
    // Made once in Change and kept in the entry, so a retry carries the same number as the first
    // try.
    call->number = change.number;
    call->Call({this, [this](Call&) { DropFirst(); }}, {this, [this](Call& refused) { OnRefused(refused); }});
}

void PremiumAccounts::OnRefused(const Server::CallBase& call)
{
    const bool isHeard = call.result != Server::CallBase::RESULT_FATAL_ERROR &&
                         call.errorCode != Server::ErrorCodes::ResultSessionNotFound &&
                         call.errorCode != Server::ErrorCodes::ResultSessionAnotherDevice;
    if (!isHeard || call.result == CallAddPremium::TOO_MUCH_AN_HOUR) {
        _pause = isHeard ? pauseAtTheLimit : pauseWithoutAnswer;
        _isUnderWay = false;
        return;
    }
    // Logged before DropFirst, which removes the entry that is read here. A refusal for good must
    // leave the queue, or it would block those behind it.
    Log::Warning("The server refuses {} {} with code {}", _changes.front().amount,
                 _changes.front().currencyType, call.errorCode);
    DropFirst();
}

void PremiumAccounts::DropFirst()
{
    _changes.erase(_changes.begin());
    --_saved;
    _isUnderWay = false;
}

} // namespace Velmora::Currencies
