/*
 * Sends the requests to refresh, delete and claim messages, and reads the messages themselves from
 * the shared dynamic model. The two sides meet only in that model: a request here changes nothing
 * locally, so the reading methods show a difference only once the model has been updated. Callers'
 * handlers go to the calls unchanged. Inject has to supply the model and the factory first.
 */
#include "server/inbox/InBoxSystem.h"

#include <algorithm>

#include "data/player/GameDynamicModel.h"
#include "engine/base/Log.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "server/calls/CallFactory.h"
#include "server/inbox/InBoxCalls.h"

namespace Velmora::Server::InBox {

void CoreInBoxSystem::Inject(Container& container)
{
    container.Fill(_gameDynamicModel, _callFactory);
}

void CoreInBoxSystem::Refresh(CallHandler onOk, CallHandler onFail)
{
    _callFactory->Create<CallInBoxRefresh>()->Call(onOk, onFail);
}

void CoreInBoxSystem::Delete(const std::string& messageId, CallHandler onOk, CallHandler onFail)
{
    const auto call = _callFactory->Create<CallInBoxDelete>();
    call->MessageId = messageId;
    call->Call(onOk, onFail);
}

void CoreInBoxSystem::Claim(const std::string& messageId, CallHandler onOk, CallHandler onFail)
{
    const auto call = _callFactory->Create<CallInBoxClaim>();
    call->MessageId = messageId;
    call->Call(onOk, onFail);
}

std::vector<std::string> CoreInBoxSystem::GetMessagesIds() const
{
    std::vector<std::string> ids;
    for (const auto& [id, message] : _gameDynamicModel->inbox.messages) {
        ids.push_back(id);
    }
    return ids;
}

int CoreInBoxSystem::GetMessageCount() const
{
    // The count is a value of its own in the model, not the size of messages.
    return _gameDynamicModel->inbox.message_count.Get();
}

// The pointer leads into the model's own map, so it is good only while that entry stays there; do
// not keep it across an update of the inbox.
const GameData::Message* CoreInBoxSystem::GetMessage(const std::string& messageId) const
{
    const auto& messages = _gameDynamicModel->inbox.messages;
    const auto found = messages.find(messageId);
    if (found == messages.end()) {
        Log::Error("#InBox# The InBoxModel does not contains a message with key: {}", messageId);
        return nullptr;
    }
    return &found->second;
}

std::vector<std::string> CoreInBoxSystem::GetSortedMessagesIds() const
{
    std::vector<std::string> ids = GetMessagesIds();
    // Sorts the ids by the expiration looked up for each; the lookup finds them all, since they
    // were just read from the same map. Equal times keep the map's order: a, b and c with 30, 10
    // and 30 give b, a, c.
    std::ranges::stable_sort(ids, {}, [this](const std::string& id) {
        return _gameDynamicModel->inbox.messages.at(id).expiration;
    });
    return ids;
}

namespace {

/// Gives a scene the messages to the player.
class DIInboxSystemInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.SingleAtOnce<CoreInBoxSystem, IInBoxSystem>();
        container.SingleAtOnce<CallCreators<CallInBoxClaim, CallInBoxDelete, CallInBoxRefresh>>();
    }
};

} // namespace

void AddInBoxTypes(Types& types)
{
    types.Add<DIInboxSystemInstaller>();
}

} // namespace Velmora::Server::InBox
