#pragma once

#include <concepts>
#include <map>
#include <memory>
#include <typeindex>
#include <vector>

#include "engine/base/Container.h"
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
    void Add(std::type_index type, Creator creator, bool ignoreOverwrite = false);
    /// Forgets the creators of the container. An earlier one of another container counts again.
    void Remove(std::type_index type, const Container& container);

    /// None for a class that no installer names.
    template <class T>
    std::shared_ptr<T> Create() const
    {
        return std::static_pointer_cast<T>(Create(typeid(T)));
    }

    /// One of each class.
    std::vector<std::shared_ptr<CallBase>> CreateAll() const;

private:
    std::shared_ptr<CallBase> Create(std::type_index type) const;

    /// Holds no empty list.
    std::map<std::type_index, std::vector<Creator>> factories;
};

/// Base of what tells the factory of calls. It does so as long as its container lives.
class CallOffer : public IDisposable {
public:
    void Inject(Container& container)
    {
        _container = &container;
        container.Fill(_callFactory);
    }

protected:
    template <class T>
    static std::shared_ptr<CallBase> Make(Container& container)
    {
        return container.Make<T>();
    }

    Container* _container = nullptr;
    CallFactory* _callFactory = nullptr;
};

/// Offers the calls of a feature:
///
///     container.SingleAtOnce<CallCreators<CallEcho, CallInGame>>();
template <class... Calls>
class CallCreators : public CallOffer {
public:
    void OnInjected() { (_callFactory->Add(typeid(Calls), {Make<Calls>, _container}), ...); }
    void Dispose() override { (_callFactory->Remove(typeid(Calls), *_container), ...); }
};

/// Has the game get a class of its own wherever it asks for the one that this derives from:
///
///     container.SingleAtOnce<CallFactoryOverwrite<CallEcho, CallLoudEcho>>();
template <class Original, std::derived_from<Original> New>
class CallFactoryOverwrite : public CallOffer {
public:
    void OnInjected() { _callFactory->Add(typeid(Original), {Make<New>, _container}, true); }
    void Dispose() override { _callFactory->Remove(typeid(Original), *_container); }
};

} // namespace Velmora::Server
