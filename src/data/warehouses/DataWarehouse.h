#pragma once

#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/base/Log.h"
#include "engine/base/SymbolName.h"
#include "engine/files/OrderedMap.h"
#include "kernel/collections/LinkedQueue.h"

namespace Velmora::GameData {

/// The running models of one kind by their id. Some point to others: those whose counterparts have not
/// arrived yet wait and are tried again.
template <class T>
class DataWarehouse {
public:
    virtual ~DataWarehouse() = default;

    /// An id that is taken keeps its model.
    void Register(const std::string& id, std::shared_ptr<T> model)
    {
        T* waiting = model.get();
        if (_models.emplace(id, std::move(model)).second) {
            _waiting.Enqueue(waiting);
        } else {
            Log::Warning("#Warehouse# Model element with id {} is already in warehouse {}", id, Name());
        }
    }
    void Unregister(const std::string& id)
    {
        if (const std::shared_ptr<T> model = Find(id)) {
            _waiting.Remove(model.get());
            _models.erase(id);
        } else {
            Log::Warning("#Warehouse# Model elemen with id {} is not registered in the warehouse {}", id,
                         Name());
        }
    }
    void RegisterAndResolve(const std::string& id, std::shared_ptr<T> model)
    {
        Register(id, std::move(model));
        ResolveReferences(id);
    }
    void Clear()
    {
        _waiting.Clear();
        _models.clear();
    }

    /// `for (const auto& [id, model] : warehouse)`, in the order in which they came.
    auto begin() const { return _models.begin(); }
    auto end() const { return _models.end(); }
    /// None for an unknown id.
    std::shared_ptr<T> Find(const std::string& id) const
    {
        const auto found = _models.find(id);
        return found == _models.end() ? nullptr : found->second;
    }
    std::vector<std::shared_ptr<T>> Find(const std::function<bool(const T& model)>& filter) const
    {
        std::vector<std::shared_ptr<T>> matches;
        for (const auto& [id, model] : _models) {
            if (filter(*model)) {
                matches.push_back(model);
            }
        }
        return matches;
    }

    /// Tries this model and then all that wait. True when it, or all of them, found what they point to.
    bool ResolveReferences(const std::string& id)
    {
        const std::shared_ptr<T> model = Find(id);
        const bool isResolved = model && Resolve(*model);
        if (isResolved) {
            _waiting.Remove(model.get());
        }
        const bool areAllResolved = ResolveFailed();
        return isResolved || areAllResolved;
    }
    /// Tries all models, also those that were resolved before.
    bool ResolveAllReferences()
    {
        _waiting.Clear();
        for (const auto& [id, model] : _models) {
            _waiting.Enqueue(model.get());
        }
        return ResolvePending();
    }
    /// Twice, since models of one kind may point to each other.
    bool ResolvePending() { return ResolveFailed() || ResolveFailed(); }
    /// Tries each model that waits once.
    bool ResolveFailed()
    {
        for (std::size_t left = _waiting.Count(); left > 0; --left) {
            T* model = _waiting.Dequeue();
            if (!Resolve(*model)) {
                _waiting.Enqueue(model);
            }
        }
        return _waiting.Count() == 0;
    }

protected:
    /// False when the model points to something that is not there yet.
    virtual bool Resolve(T&) { return true; }

private:
    std::string Name() const { return SymbolName(typeid(*this).name()); }

    OrderedMap<std::shared_ptr<T>> _models;
    LinkedQueue<T*> _waiting;
};

} // namespace Velmora::GameData
