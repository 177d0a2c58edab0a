#pragma once

#include <map>

#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {

/// How strong obstacles are, until the game's tables say it.
class PendingObstaclesHealth : public Obstacles::IObstaclesHealth {
public:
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

} // namespace Velmora
