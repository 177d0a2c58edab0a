#pragma once

#include <map>
#include <memory>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/Container.h"
#include "server/calls/CallBase.h"

namespace Velmora::Server {

/// Makes calls by their class, for everyone who has something to ask of the server.
///
///     const auto echo = _callFactory->Create<CallEcho>();
class CallFactory {
public:
    /// How a call is made, and whose container fills it.
    struct Creator {
        std::shared_ptr<CallBase> (*create)(Container& container);
        Container* container;
    };
    /// The later creator of a class counts. With `ignoreOverwrite` that is no mistake: a game replaces a call
    /// by a class derived from it.
    void Add(std::type_index type, std::string_view name, Creator creator, bool ignoreOverwrite = false);
    /// Forgets the class, unless another container has taken it over.
    void Remove(std::type_index type, const Container& container);

    /// None for a class that no installer names.
    template <class T>
    std::shared_ptr<T> Create() const
    {
        return std::static_pointer_cast<T>(Create(typeid(T), TypeName<T>()));
    }

    /// One of each class.
    std::vector<std::shared_ptr<CallBase>> CreateAll() const;

private:
    std::shared_ptr<CallBase> Create(std::type_index type, std::string_view name) const;

    std::map<std::type_index, Creator> factories;
};

/// Offers calls as long as their installer's container lives:
///
///     container.SingleAtOnce<CallCreators<CallEcho, CallInGame>>();
template <class... Calls>
class CallCreators : public IDisposable {
public:
    void Inject(Container& container)
    {
        _container = &container;
        container.Fill(_callFactory);
    }
    void OnInjected()
    {
        (_callFactory->Add(typeid(Calls), TypeName<Calls>(), {Create<Calls>, _container}), ...);
    }
    void Dispose() override { (_callFactory->Remove(typeid(Calls), *_container), ...); }

private:
    template <class T>
    static std::shared_ptr<CallBase> Create(Container& container)
    {
        return container.Make<T>();
    }

    Container* _container = nullptr;
    CallFactory* _callFactory = nullptr;
};

} // namespace Velmora::Server
