#pragma once

#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/base/TypeName.h"

namespace Velmora {

/// Base of everything that others may remember beyond its life: scene objects, components, systems.
class Tracked {
public:
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;
    virtual ~Tracked() { Forget(); }

protected:
    Tracked() = default;

    /// Empties every reference to this object. The owner calls it before it starts to take the object apart.
    void Forget();

private:
    friend class Life;
    struct Token {
        Tracked* object;
        int holders;
    };
    mutable Token* _token = nullptr;
};

/// Answers whether a tracked object still lives. Part of every reference and callback; main thread only.
class Life {
public:
    Life() = default;
    explicit Life(const Tracked* object);
    Life(const Life& other);
    Life(Life&& other) noexcept : _token(std::exchange(other._token, nullptr)) {}
    Life& operator=(Life other) noexcept
    {
        std::swap(_token, other._token);
        return *this;
    }
    ~Life();

    bool IsAlive() const { return _token && _token->object; }
    Tracked* Object() const { return _token ? _token->object : nullptr; }
    /// False for a life that was never tied to an object.
    bool IsTied() const { return _token != nullptr; }

    /// Throws when there is an object, but none that can be tracked: its reference would always read as none.
    static const Tracked* Needed(const Tracked* tracked, const void* object, std::string_view typeName);
    [[noreturn]] static void ComplainOfNone(std::string_view typeName);

private:
    friend class Tracked;
    static void Release(Tracked::Token* token);
    Tracked::Token* _token = nullptr;
};

/// A pointer that reads as none once its object is gone. T may be an interface of a tracked object. To use
/// what isn't there throws.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : _life(TrackedPart(object)), _object(object) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(other.Get())
    {}

    T* Get() const { return _life.IsAlive() ? _object : nullptr; }
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (T* object = Get()) {
            return *object;
        }
        Life::ComplainOfNone(TypeName<T>());
    }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }
    bool operator==(std::nullptr_t) const { return Get() == nullptr; }
    /// The object itself, without the need to know T.
    Tracked* Object() const { return _life.Object(); }

private:
    static const Tracked* TrackedPart(const T* object)
    {
        static_assert(sizeof(T) > 0, "to point a Ref at an object, include the header of its class");
        if constexpr (std::is_convertible_v<const T*, const Tracked*>) {
            return object;
        } else {
            return Life::Needed(object ? dynamic_cast<const Tracked*>(object) : nullptr, object,
                                TypeName<T>());
        }
    }

    Life _life;
    T* _object = nullptr;
};

} // namespace Velmora
