#include "server/calls/CallFactory.h"

#include "engine/Log.h"

namespace Velmora::Server {

void CallFactory::Add(std::type_index type, std::string_view name, Creator creator, bool ignoreOverwrite)
{
    if (factories.contains(type) && !ignoreOverwrite) {
        Log::Error("Overwriting call: CallFactory already contains {} registered call type.", name);
    }
    factories.insert_or_assign(type, creator);
}

void CallFactory::Remove(std::type_index type, const Container& container)
{
    const auto found = factories.find(type);
    if (found != factories.end() && found->second.container == &container) {
        factories.erase(found);
    }
}

std::vector<std::shared_ptr<CallBase>> CallFactory::CreateAll() const
{
    std::vector<std::shared_ptr<CallBase>> calls;
    for (const auto& [type, creator] : factories) {
        calls.push_back(creator.create(*creator.container));
    }
    return calls;
}

std::shared_ptr<CallBase> CallFactory::Create(std::type_index type, std::string_view name) const
{
    const auto found = factories.find(type);
    if (found == factories.end()) {
        Log::Error("CallFactory::Create doesn't contains definition for {}", name);
        return nullptr;
    }
    return found->second.create(*found->second.container);
}

} // namespace Velmora::Server
