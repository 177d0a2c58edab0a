#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/TypeName.h"

namespace Velmora {

/// Called by the container once everything that was made together has been filled.
struct IInitializable {
    virtual ~IInitializable() = default;
    virtual void Initialize() = 0;
};

/// Called by the container once per frame.
struct ITickable {
    virtual ~ITickable() = default;
    virtual void Tick(float deltaTime) = 0;
};

/// Called by the container before it lets go of what it made. May run twice.
struct IDisposable {
    virtual ~IDisposable() = default;
    virtual void Dispose() = 0;
};

/// Makes the single instances of the game and hands them to each other. Features need each other in rings,
/// so everything is made first and filled later: an instance's constructor only stores what it is given, its
/// `Inject(Container&)` fills its needs, `OnInjected()` may use them, then `Initialize` runs. What a
/// container does not bind it asks of its parent: the application's container lives as long as the process,
/// each scene that needs one gets a child of it.
class Container {
public:
    explicit Container(Container* parent = nullptr);
    ~Container();
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;

    template <class T>
    using Maker = std::unique_ptr<T> (*)(Container&);
    template <class T>
    static std::unique_ptr<T> MakeDefault(Container&)
    {
        return std::make_unique<T>();
    }

    /// One T, made when somebody first asks, known as itself and as each of the interfaces. What is
    /// `ITickable` is made in any case, at the end of the `Build` that binds it. A maker is needed only for
    /// constructors with arguments:
    ///
    ///     container.Single<Clock>([](Container& c) { return std::make_unique<Clock>(c.Get<IBus>()); });
    template <class T, class... Interfaces>
    void Single(Maker<T> make = MakeDefault<T>);
    /// The same, but made in any case, like what ticks.
    template <class T, class... Interfaces>
    void SingleAtOnce(Maker<T> make = MakeDefault<T>);
    /// An object that exists already and is owned elsewhere, such as a component of the scene.
    template <class T, class... Interfaces>
    void Instance(T& object, std::string_view id = {});

    /// Throws when nothing binds the type.
    template <class T>
    T& Get(std::string_view id = {})
    {
        return *static_cast<T*>(Need(Key{TypeKey<T>, id, TypeName<T>()}));
    }
    template <class T>
    T* Find(std::string_view id = {})
    {
        return static_cast<T*>(Look(Key{TypeKey<T>, id, TypeName<T>()}));
    }

    /// Fills the fields with what is bound for their types; throws, naming the type, when one is missing.
    template <class... T>
    void Fill(T*&... fields)
    {
        ((fields = &Get<T>()), ...);
    }
    template <class T>
    void FillNamed(std::string_view id, T*& field)
    {
        field = &Get<T>(id);
    }
    /// Leaves none in the fields that nothing is bound for.
    template <class... T>
    void FillOptional(T*&... fields)
    {
        ((fields = Find<T>()), ...);
    }

    /// A new object with the given constructor arguments, filled like a single one but owned by the caller.
    template <class T, class... Arguments>
    std::unique_ptr<T> Make(Arguments&&... arguments);
    /// Fills an object that others made and own.
    template <class T>
    void Inject(T& object)
    {
        Build([&] { AwaitFilling(&object, *OperationsOf<T>(), nullptr); });
    }

    /// Everything made or bound inside the work is filled together, at its end. Throws what went wrong, all
    /// of it.
    template <class Work>
    void Build(Work&& work)
    {
        BeginBuild();
        try {
            work();
        } catch (...) {
            AbandonBuild();
            throw;
        }
        EndBuild();
    }
    /// Inside a `Build`: runs once everything is filled, before anything is initialized. Scenes wake up
    /// there.
    void BeforeInitialize(std::function<void()> action)
    {
        _root->_beforeInitialize.push_back(std::move(action));
    }

    /// Calls `Tick` of the instances that have one, those of the containers below included.
    void Tick(float deltaTime);
    /// Calls `Dispose` of the instances that have one, the last made first. They live on, disposed of, until
    /// the container goes: scene objects that die after this call may still unsubscribe from them.
    void Dispose();

private:
    struct Key {
        const void* type;
        std::string_view id;
        std::string_view name;
    };
    /// What the container can do with an instance without knowing its class.
    struct Operations {
        std::string_view (*name)(void* object);
        void (*inject)(void* object, Container& container);
        void (*onInjected)(void* object);
        void (*destroy)(void* object);
        IInitializable* (*initializable)(void* object);
        ITickable* (*tickable)(void* object);
        IDisposable* (*disposable)(void* object);
    };
    struct Entry {
        std::string_view name;
        void* object = nullptr;
        bool isBeingMade = false;
        bool isReady = false; // filled and initialized, so that it can be disposed of
        const Operations* operations = nullptr;
        void* (*make)(void (*maker)(), Container& container) = nullptr;
        void (*maker)() = nullptr;
    };
    struct Binding {
        std::string id;
        Entry* entry;
        void* (*cast)(void* object);
    };
    struct Awaited {
        Container* container;
        void* object;
        const Operations* operations;
        Entry* entry; // none for an object that others own
    };

    struct Ticking {
        Container* container;
        std::string_view name;
        ITickable* tickable;
    };

    template <class T>
    static constexpr char typeTag = 0;
    template <class T>
    static constexpr const void* TypeKey = &typeTag<T>;

    template <class T>
    static const Operations* OperationsOf();
    template <class Interface, class T>
    static Interface* As(T* object)
    {
        if constexpr (std::is_polymorphic_v<T>) {
            return dynamic_cast<Interface*>(object);
        }
        return nullptr;
    }
    template <class T, class Interface>
    void BindAs(Entry& entry, std::string_view id)
    {
        AddBinding(Key{TypeKey<Interface>, id, TypeName<Interface>()}, entry,
                   [](void* object) -> void* { return static_cast<Interface*>(static_cast<T*>(object)); });
    }
    template <class T, class... Interfaces>
    Entry& AddSingle(Maker<T> make);

    void BeginBuild();
    void AbandonBuild();
    void EndBuild();
    Entry& AddEntry(std::string_view name);
    void AddBinding(const Key& key, Entry& entry, void* (*cast)(void*));
    void* Need(const Key& key);
    void* Look(const Key& key);
    void* InstanceOf(Entry& entry);
    void AwaitFilling(void* object, const Operations& operations, Entry* entry);
    void FillAwaited();

    Container* _parent;
    Container* _root;
    std::vector<std::unique_ptr<Entry>> _entries;
    std::unordered_map<const void*, std::vector<Binding>> _bindings; // by type
    std::vector<Entry*> _made;
    // Only the root's are used: what is made together may belong to several containers.
    std::vector<Ticking> _ticking;
    std::vector<std::pair<Container*, Entry*>> _atOnce;
    std::vector<Awaited> _awaited;
    std::vector<std::function<void()>> _beforeInitialize;
    int _buildDepth = 0;
};

// ---- templates, kept thin

template <class T>
concept CanInject = requires(T& object, Container& container)
{
    object.Inject(container);
};

/// Has a second `Inject`: which one is meant is unclear if T has any, public or not.
struct OtherInject {
    int Inject;
};
template <class T>
struct WithOtherInject : T, OtherInject {};
template <class T>
concept NamesInject = std::is_class_v<T> && !std::is_final_v<T> && !requires
{
    &WithOtherInject<T>::Inject;
};

template <class T>
const Container::Operations* Container::OperationsOf()
{
    static constexpr Operations operations{
        [](void* object) -> std::string_view {
            if constexpr (requires(T & t) { t.ClassName(); }) {
                return static_cast<T*>(object)->ClassName();
            }
            return TypeName<T>();
        },
        [](void* object, Container& container) {
            static_assert(CanInject<T> || !NamesInject<T>, "Inject must be public and take a Container&");
            if constexpr (CanInject<T>) {
                static_cast<T*>(object)->Inject(container);
            }
        },
        [](void* object) {
            if constexpr (requires(T & t) { t.OnInjected(); }) {
                static_cast<T*>(object)->OnInjected();
            }
        },
        [](void* object) { delete static_cast<T*>(object); },
        [](void* object) { return As<IInitializable>(static_cast<T*>(object)); },
        [](void* object) { return As<ITickable>(static_cast<T*>(object)); },
        [](void* object) { return As<IDisposable>(static_cast<T*>(object)); }};
    return &operations;
}

template <class T, class... Interfaces>
Container::Entry& Container::AddSingle(Maker<T> make)
{
    Entry& entry = AddEntry(TypeName<T>());
    entry.operations = OperationsOf<T>();
    entry.maker = reinterpret_cast<void (*)()>(make);
    entry.make = [](void (*maker)(), Container& container) -> void* {
        return reinterpret_cast<Maker<T>>(maker)(container).release();
    };
    BindAs<T, T>(entry, {});
    (BindAs<T, Interfaces>(entry, {}), ...);
    return entry;
}

template <class T, class... Interfaces>
void Container::Single(Maker<T> make)
{
    if constexpr (std::is_base_of_v<ITickable, T>) {
        SingleAtOnce<T, Interfaces...>(make);
    } else {
        AddSingle<T, Interfaces...>(make);
    }
}

template <class T, class... Interfaces>
void Container::SingleAtOnce(Maker<T> make)
{
    _root->_atOnce.emplace_back(this, &AddSingle<T, Interfaces...>(make));
}

template <class T, class... Interfaces>
void Container::Instance(T& object, std::string_view id)
{
    Entry& entry = AddEntry(TypeName<T>());
    entry.object = &object;
    BindAs<T, T>(entry, id);
    (BindAs<T, Interfaces>(entry, id), ...);
}

template <class T, class... Arguments>
std::unique_ptr<T> Container::Make(Arguments&&... arguments)
{
    auto object = std::make_unique<T>(std::forward<Arguments>(arguments)...);
    Inject(*object);
    return object;
}

} // namespace Velmora
