/*
 * Declares the lookup of a level's chest in the static game data, which Inject has to supply
 * before GetChest is called.
 */
#pragma once

#include "world/levels/EndLevelPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}

namespace Velmora::EndLevel {

class EndLevelSystem : public IEndLevelSystem {
public:
    void Inject(Container& container);
    std::string GetChest(int level) const override;

private:
    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace Velmora::EndLevel
