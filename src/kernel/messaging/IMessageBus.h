#pragma once

#include <type_traits>
#include <typeindex>

#include "engine/base/Callback.h"
#include "engine/base/Container.h"

namespace Velmora {

/// Marks the records that travel on a message bus.
struct IMessageBusEvent {};

template <class T>
using EventHandler = Delegate<void(const T&)>;

/// Carries events between parts of the game that don't know each other. Publishing calls the handlers at
/// once, in the order in which they subscribed; who subscribes meanwhile hears the next event. A handler that
/// throws is dropped.
///
///     bus.Subscribe<LoadingEndEvent>({this, &Splash::OnLoaded});
class IMessageBus : public IDisposable {
public:
    template <class T>
    void Subscribe(const EventHandler<T>& handler)
    {
        static_assert(std::is_base_of_v<IMessageBusEvent, T>);
        Add(typeid(T), handler);
    }
    template <class T>
    void UnSubscribe(const EventHandler<T>& handler)
    {
        Remove(typeid(T), handler);
    }
    /// Reaches those who subscribed to exactly this type.
    template <class T>
    void Notify(const T& event)
    {
        static_assert(std::is_base_of_v<IMessageBusEvent, T>);
        Publish(typeid(T), Call<T>, &event);
    }

protected:
    using Caller = void (*)(const AnyDelegate& handler, const void* event);

    virtual void Add(std::type_index type, const AnyDelegate& handler) = 0;
    virtual void Remove(std::type_index type, const AnyDelegate& handler) = 0;
    virtual void Publish(std::type_index type, Caller call, const void* event) = 0;

private:
    friend class MessageBusController;

    template <class T>
    static void Call(const AnyDelegate& handler, const void* event)
    {
        EventHandler<T>{handler}(*static_cast<const T*>(event));
    }
};

/// A bus with a second, global one behind it, whose subscribers hear every event first. Only what is
/// published here reaches both.
class IMessageBusGlobalSubscriber : public IMessageBus {
public:
    template <class T>
    void SubscribeToGlobalBus(const EventHandler<T>& handler)
    {
        GlobalBus().template Subscribe<T>(handler);
    }
    template <class T>
    void UnSubscribeFromGlobalBus(const EventHandler<T>& handler)
    {
        GlobalBus().template UnSubscribe<T>(handler);
    }

protected:
    virtual IMessageBus& GlobalBus() = 0;
};

} // namespace Velmora
