/*
 * Sums up amounts by id until they are released, and offers that sum through two services. Each
 * service has its own store, so equal ids in the two don't mix, and each empties it both on
 * Initialize and on Dispose.
 */
#pragma once

#include <cmath>
#include <map>
#include <string>

#include "ui/shell/ShellPorts.h"

namespace Velmora::UI {

/// Amounts by id that are held back until they have arrived.
class HeldAmounts {
public:
    double Get(const std::string& id) const
    {
        // Looks up without the index operator, which would add an entry for each id that is merely
        // asked for. Add uses it on purpose: a new entry starts at 0.
        const auto found = _amounts.find(id);
        return found == _amounts.end() ? 0 : found->second;
    }
    void Add(const std::string& id, double amount) { _amounts[id] += amount; }
    /// Nothing for an id that never held any.
    void Release(const std::string& id, double amount)
    {
        if (const auto found = _amounts.find(id); found != _amounts.end()) {
            // Holding 0.3 and releasing 0.1 three times leaves about -3e-17 instead of 0. That is
            // below 0.1 * 1e-9, so it is set to exactly 0 and no trace stays in later sums.
            found->second -= amount;
            // The shares of an amount add up to it only nearly.
            if (std::abs(found->second) < amount * 1e-9) {
                found->second = 0;
            }
        }
    }
    void Clear() { _amounts.clear(); }

private:
    std::map<std::string, double> _amounts;
};

// CurrencyWidget takes these amounts off the balance, so a release here is what lets its number
// rise.
class ResourcesCacheService : public IResourcesCacheService {
public:
    void Initialize() override { _held.Clear(); }
    void Dispose() override { _held.Clear(); }
    double GetCachedAmount(const std::string& resource) const override { return _held.Get(resource); }
    void AddCacheAmount(const std::string& resource, double amount) override { _held.Add(resource, amount); }
    void ReleaseAmount(const std::string& resource, double amount) override
    {
        _held.Release(resource, amount);
    }

private:
    HeldAmounts _held;
};

class ValueCacheSystem : public IValueCacheSystem {
public:
    void Initialize() override { _held.Clear(); }
    void Dispose() override { _held.Clear(); }
    double GetValue(const std::string& valueId) const override { return _held.Get(valueId); }
    void AddValue(const std::string& valueId, double value) override { _held.Add(valueId, value); }
    void ReleaseValue(const std::string& valueId, double value) override { _held.Release(valueId, value); }

private:
    HeldAmounts _held;
};

} // namespace Velmora::UI
