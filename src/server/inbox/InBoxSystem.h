#pragma once

#include "server/inbox/InBoxPorts.h"

namespace Velmora {
class Container;
class Types;
namespace GameData {
class GameDynamicModel;
}
} // namespace Velmora

namespace Velmora::Server {

class CallFactory;

namespace InBox {

/// Reads the messages where the server's last answer has put them.
class CoreInBoxSystem : public IInBoxSystem {
public:
    void Inject(Container& container);

    void Refresh(CallHandler onOk = {}, CallHandler onFail = {}) override;
    void Delete(const std::string& messageId, CallHandler onOk = {}, CallHandler onFail = {}) override;
    void Claim(const std::string& messageId, CallHandler onOk = {}, CallHandler onFail = {}) override;
    void SubscribeToMessageCount(Reactive<int>::Subscriber) override {}
    std::vector<std::string> GetMessagesIds() const override;
    int GetMessageCount() const override;
    const GameData::Message* GetMessage(const std::string& messageId) const override;
    /// What is over first comes first.
    std::vector<std::string> GetSortedMessagesIds() const;

private:
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    CallFactory* _callFactory = nullptr;
};

/// `DIInboxSystemInstaller`, for scenes that show messages.
void AddInBoxTypes(Types& types);

} // namespace InBox
} // namespace Velmora::Server
