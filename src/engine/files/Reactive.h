#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/files/Fields.h"

namespace Velmora {

/// Somebody's interest in a reactive value, which ends when it is disposed of, by whichever copy.
class Subscription {
public:
    Subscription() = default;

    void Dispose()
    {
        if (_isWanted) {
            *_isWanted = false;
        }
    }
    /// False for one that never was, or was disposed of.
    explicit operator bool() const { return _isWanted && *_isWanted; }
    bool operator==(const Subscription&) const = default;

private:
    template <class T>
    friend class Reactive;
    explicit Subscription(std::shared_ptr<bool> isWanted) : _isWanted(std::move(isWanted)) {}
    std::shared_ptr<bool> _isWanted;
};

/// A value that others watch: each new subscriber gets it at once, then every change. In JSON it is its
/// value, and a read text changes the cell that is there.
template <class T>
class Reactive {
public:
    using Subscriber = Callback<void(const T&)>;

    Reactive() = default;
    explicit Reactive(T value) : _value(std::move(value)) {}
    /// A copy has the value, not those who watch it.
    Reactive(const Reactive& other) : _value(other._value) {}
    Reactive(Reactive&&) noexcept = default;
    Reactive& operator=(const Reactive& other)
    {
        Set(other._value);
        return *this;
    }

    const T& Get() const { return _value; }
    void Set(T value)
    {
        if (value == _value) {
            return;
        }
        _value = std::move(value);
        std::erase_if(_watchers,
                      [](const Watcher& watcher) { return !watcher.subscription || !watcher.hear; });
        // Over a copy: who hears of it may subscribe, unsubscribe or set the value again.
        for (const Watcher& watcher : std::vector<Watcher>(_watchers)) {
            if (watcher.subscription) {
                watcher.hear(_value);
            }
        }
    }

    Subscription Subscribe(Subscriber subscriber)
    {
        const Subscription subscription(std::make_shared<bool>(true));
        _watchers.push_back({subscriber, subscription});
        subscriber(_value);
        return subscription;
    }

private:
    struct Watcher {
        Subscriber hear;
        Subscription subscription;
    };

    T _value{};
    std::vector<Watcher> _watchers;
};

template <class T>
struct FieldTypeFor<Reactive<T>> {
    using Cell = Reactive<T>;
    static constexpr ReactiveAccess access{
        &FieldTypeOf<T>,
        [](const void* cell) -> const void* { return &static_cast<const Cell*>(cell)->Get(); },
        [](void* cell, const std::function<void(void* value)>& change) {
            T value = static_cast<Cell*>(cell)->Get();
            change(&value);
            static_cast<Cell*>(cell)->Set(std::move(value));
        }};
    static constexpr FieldType value{
        .kind = FieldType::Kind::Reactive, .copy = CopyField<Cell>, .reactive = &access};
};

} // namespace Velmora
