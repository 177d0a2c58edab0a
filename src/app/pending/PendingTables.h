/*
 * Supplies fixed obstacle health and currency definitions, and keeps a balance of gems in memory.
 * That balance begins at 50 with each new object, and its changes are answered through callbacks
 * that run before the call returns.
 */
#pragma once

#include <map>

#include "economy/currencies/CurrenciesPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {

/// How strong obstacles are, until the game's tables say it.
class PendingObstaclesHealth : public Obstacles::IObstaclesHealth {
public:
    // The pointer leads into the constant map, so it is good only while this object lives. An
    // unknown key gives null.
    const std::vector<double>* GetHealthByLevel(const std::string& key) override
    {
        const auto found = _health.find(key);
        return found == _health.end() ? nullptr : &found->second;
    }

private:
    const std::map<std::string, std::vector<double>> _health{
        {"BASIC_OBSTACLE", {15, 45, 140, 420, 1300, 4000, 12000, 36000}},
        {"APARTMENT", {300, 2500, 20000}},
        {"CHECKPOINT", {1500, 9000}},
        {"END_LEVEL", {12000, 70000}}};
};

class PendingCurrencyRepository : public Currencies::ICurrencyRepository {
public:
    std::vector<Currencies::CurrencyStaticModel> GetCurrenciesStaticModel() override
    {
        return {{"money", 30, false}, {"blueprints", 0, false}, {"gems", 50, true}};
    }
};

/// Lets the player have gems without a server.
class PendingPremiumAccounts : public Currencies::IPremiumAccounts {
public:
    int GetAmount(const std::string&) const override { return _gems; }
    void Add(const std::string&, int amount, const std::string&, Callback<void()> onSuccess,
             Callback<void()>) override
    {
        // The balance changes before the callback, so a callback that asks for the amount sees the
        // new one.
        _gems += amount;
        onSuccess();
    }
    void Spend(const std::string&, int amount, const std::string&, Callback<void()> onSuccess,
               Callback<void()> onError) override
    {
        // Spending exactly what is held is allowed: of 50 gems, 50 leaves 0, while 51 calls
        // onError and changes nothing.
        if (amount > _gems) {
            onError();
            return;
        }
        _gems -= amount;
        onSuccess();
    }

private:
    int _gems = 50;
};

/// Nobody shows or reports amounts yet.
class PendingCurrencyListener : public Currencies::ICurrencyEventListener {
public:
    void OnAmountAdded(double, double, const std::string&, const std::string&) override {}
    void OnAmountSpent(double, double, const std::string&, const std::string&) override {}
};

} // namespace Velmora
