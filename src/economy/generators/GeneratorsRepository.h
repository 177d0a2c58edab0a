#pragma once

#include <map>

#include "economy/generators/GeneratorsPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}
namespace Velmora::Levels {
struct ILevelsSystem;
}

namespace Velmora::Generators {

/// Puts a generator's row together with that of its level.
class GeneratorsRepository : public IGeneratorsRepository {
public:
    void Inject(Container& container);
    const GeneratorStaticModel* GetGeneratorStaticModel(const std::string& id) override;

private:
    std::map<std::string, GeneratorStaticModel> _staticModels; // by the id of the level's row
    GameData::OstGameStaticModel* _gameData = nullptr;
    Levels::ILevelsSystem* _levelsSystem = nullptr;
};

} // namespace Velmora::Generators
