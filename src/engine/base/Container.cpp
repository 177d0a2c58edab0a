/*
 * Makes bound objects when they are first asked for, keeps one per entry, and asks the parent for
 * keys it doesn't have. Construction and filling are separate: new objects wait in a list at the
 * root, shared by the whole tree of containers, until the outermost build ends. Then they are
 * injected, told so and initialized, and those with an entry may start to tick. Dispose and
 * destruction go backwards through the order of making.
 */
#include "engine/base/Container.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/base/Log.h"

namespace Velmora {

Container::Container(Container* parent) : _parent(parent), _root(parent ? parent->_root : this) {}

Container::~Container()
{
    // Objects are disposed while all of them still exist, and only then destroyed. The root's
    // lists are used here, so the root must outlive its children.
    Dispose();
    for (std::size_t i = _made.size(); i-- > 0;) {
        _made[i]->operations->destroy(_made[i]->object);
    }
}

Container::Entry& Container::AddEntry(std::string_view name)
{
    // Bindings and lists keep pointers to entries; the unique_ptr keeps those valid when _entries
    // grows.
    Entry& entry = *_entries.emplace_back(std::make_unique<Entry>());
    entry.name = name;
    return entry;
}

void Container::AddBinding(const Key& key, Entry& entry, void* (*cast)(void*))
{
    // Only this container is searched for duplicates: a child may bind a key that its parent has
    // too, and its own binding then wins in Look.
    std::vector<Binding>& bindings = _bindings[key.type];
    for (const Binding& binding : bindings) {
        if (binding.id == key.id) {
            throw std::logic_error(
                fmt::format("{} is bound twice: to {} and to {}", key.name, binding.entry->name, entry.name));
        }
    }
    bindings.push_back({std::string(key.id), &entry, cast});
}

void* Container::Look(const Key& key)
{
    if (const auto found = _bindings.find(key.type); found != _bindings.end()) {
        for (const Binding& binding : found->second) {
            if (binding.id == key.id) {
                return binding.cast(InstanceOf(*binding.entry));
            }
        }
    }
    // The parent makes the object itself, so what that object needs is looked up from the parent
    // and not from this child.
    return _parent ? _parent->Look(key) : nullptr;
}

void* Container::Need(const Key& key)
{
    void* object = Look(key);
    if (!object) {
        throw std::logic_error(key.id.empty()
                                   ? fmt::format("nothing is bound for {}", key.name)
                                   : fmt::format("nothing is bound for {} \"{}\"", key.name, key.id));
    }
    return object;
}

void* Container::InstanceOf(Entry& entry)
{
    if (entry.object) {
        return entry.object;
    }
    // Only a circle of constructors ends here. Objects that ask for each other during injection
    // get along, as entry.object is already set by then.
    if (entry.isBeingMade) {
        throw std::logic_error(fmt::format("{} needs itself to be constructed", entry.name));
    }
    Build([&] {
        entry.isBeingMade = true;
        try {
            entry.object = entry.make(entry.maker, *this);
        } catch (...) {
            // Otherwise a later attempt would be mistaken for a circle.
            entry.isBeingMade = false;
            throw;
        }
        entry.isBeingMade = false;
        // What the constructor asked for was added earlier, so going backwards handles this object
        // before those it was built with.
        _made.push_back(&entry);
        AwaitFilling(entry.object, *entry.operations, &entry);
    });
    return entry.object;
}

void Container::AwaitFilling(void* object, const Operations& operations, Entry* entry)
{
    _root->_awaited.push_back({this, object, &operations, entry});
}

void Container::BeginBuild()
{
    ++_root->_buildDepth;
}

void Container::AbandonBuild()
{
    // A failed inner build leaves the lists alone, since they also hold objects of the builds
    // around it.
    if (--_root->_buildDepth == 0) {
        _root->_awaited.clear();
        _root->_atOnce.clear();
        _root->_beforeInitialize.clear();
    }
}

void Container::EndBuild()
{
    if (_root->_buildDepth > 1) {
        --_root->_buildDepth;
        return;
    }
    try {
        while (!_root->_atOnce.empty()) {
            const auto [container, entry] = _root->_atOnce.front();
            // Taken off the list before it is made, so an entry isn't started again from here.
            _root->_atOnce.erase(_root->_atOnce.begin());
            container->InstanceOf(*entry);
        }
    } catch (...) {
        AbandonBuild();
        throw;
    }
    _root->FillAwaited();
}

void Container::FillAwaited()
{
    std::string failures;
    const auto attempt = [&failures](std::string_view name, auto&& step) {
        try {
            step();
        } catch (const std::exception& exception) {
            failures += fmt::format("{}{}{}{}", failures.empty() ? "" : "; ", name, name.empty() ? "" : ": ",
                                    exception.what());
        }
    };
    const auto nameOf = [](const Awaited& awaited) { return awaited.operations->name(awaited.object); };
    // Filling one may make others: they join the list and are filled in the same go.
    for (std::size_t i = 0; i < _awaited.size(); ++i) {
        // A copy, because injecting may add to _awaited and move its elements.
        const Awaited awaited = _awaited[i];
        attempt(nameOf(awaited), [&] { awaited.operations->inject(awaited.object, *awaited.container); });
    }
    // The lists are emptied before the hooks run, so builds started by a hook collect only their
    // own objects.
    const std::vector<Awaited> filled = std::exchange(_awaited, {});
    const std::vector<std::function<void()>> beforeInitialize = std::exchange(_beforeInitialize, {});
    // From here on everything is usable; what the hooks ask for is made and filled before they get it.
    --_buildDepth;
    // Failures are gathered so that one message names them all. If any injection failed, no hook
    // of this build runs.
    if (!failures.empty()) {
        throw std::logic_error(failures);
    }
    for (const Awaited& awaited : filled) {
        attempt(nameOf(awaited), [&] { awaited.operations->onInjected(awaited.object); });
    }
    for (const auto& action : beforeInitialize) {
        attempt({}, action);
    }
    for (const Awaited& awaited : filled) {
        if (IInitializable* initializable = awaited.operations->initializable(awaited.object)) {
            attempt(nameOf(awaited), [&] { initializable->Initialize(); });
        }
        // Objects without an entry are filled and initialized, but are not put on the list for
        // ticking.
        if (awaited.entry) {
            awaited.entry->isReady = true;
            if (ITickable* tickable = awaited.operations->tickable(awaited.object)) {
                _ticking.push_back({awaited.container, awaited.entry->name, tickable});
            }
        }
    }
    if (!failures.empty()) {
        throw std::logic_error(failures);
    }
}

void Container::Tick(float deltaTime)
{
    // Counting by index and copying the element allow a Tick to make new objects: they join the
    // end and tick in the same pass.
    for (std::size_t i = 0; i < _ticking.size(); ++i) {
        const Ticking ticking = _ticking[i];
        try {
            ticking.tickable->Tick(deltaTime);
        } catch (const std::exception& exception) {
            Log::Exception(fmt::format("Tick of {}", ticking.name), exception);
        }
    }
}

void Container::Dispose()
{
    // Ticking stops before anything is disposed, and entries still waiting to be made at once are
    // dropped.
    std::erase_if(_root->_ticking, [this](const Ticking& ticking) { return ticking.container == this; });
    std::erase_if(_root->_atOnce, [this](const auto& entry) { return entry.first == this; });
    for (std::size_t i = _made.size(); i-- > 0;) {
        Entry& entry = *_made[i];
        IDisposable* disposable = entry.operations->disposable(entry.object);
        // Clearing isReady keeps a second call, such as the destructor's, from disposing an object
        // twice. Objects that were made but never got through filling are skipped.
        if (std::exchange(entry.isReady, false) && disposable) {
            try {
                disposable->Dispose();
            } catch (const std::exception& exception) {
                Log::Exception(fmt::format("Disposing {} failed", entry.name), exception);
            }
        }
    }
}

} // namespace Velmora
