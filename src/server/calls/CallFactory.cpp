/*
 * Keeps a list of creators for each call class and makes calls with the one added last. Taking a
 * container's creators out puts the one beneath back in force, so a replacement lasts as long as
 * the container that offered it. No list stays behind empty, which lets both creating methods take
 * the last element unchecked.
 */
#include "server/calls/CallFactory.h"

#include "engine/base/Log.h"
#include "engine/base/SymbolName.h"

namespace Velmora::Server {

void CallFactory::Add(std::type_index type, Creator creator, bool ignoreOverwrite)
{
    std::vector<Creator>& creators = factories[type];
    if (!creators.empty() && !ignoreOverwrite) {
        Log::Error("Overwriting call: CallFactory already contains {} registered call type.",
                   SymbolName(type.name()));
    }
    creators.push_back(creator);
}

void CallFactory::Remove(std::type_index type, const Container& container)
{
    const auto found = factories.find(type);
    // A container that offered a class and its replacement calls this twice for one type; the
    // first call takes out both, the second ends here.
    if (found == factories.end()) {
        return;
    }
    std::erase_if(found->second,
                  [&container](const Creator& creator) { return creator.container == &container; });
    if (found->second.empty()) {
        factories.erase(found);
    }
}

std::vector<std::shared_ptr<CallBase>> CallFactory::CreateAll() const
{
    std::vector<std::shared_ptr<CallBase>> calls;
    for (const auto& [type, creators] : factories) {
        calls.push_back(creators.back().create(*creators.back().container));
    }
    return calls;
}

std::shared_ptr<CallBase> CallFactory::Create(std::type_index type) const
{
    const auto found = factories.find(type);
    if (found == factories.end()) {
        Log::Error("CallFactory::Create doesn't contains definition for {}", SymbolName(type.name()));
        return nullptr;
    }
    const Creator& creator = found->second.back();
    return creator.create(*creator.container);
}

} // namespace Velmora::Server
