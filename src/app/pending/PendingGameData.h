#pragma once

#include "data/tables/GameDataBundles.h"
#include "engine/Container.h"

namespace Velmora {

/// Fills the tables from the game's own files, until a login does it.
class PendingGameData : public IInitializable {
public:
    void Inject(Container& container) { container.Fill(_bundles); }
    void Initialize() override { _bundles->UseShipped(); }

private:
    GameData::GameDataBundles* _bundles = nullptr;
};

} // namespace Velmora
