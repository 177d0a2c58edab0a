/*
 * Declares the lookup of worker data by game level, with a cache that owns every model it hands
 * out.
 */
#pragma once

#include <map>

#include "economy/workers/WorkersPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::GameData {
class OstGameStaticModel;
}

namespace Velmora::Workers {

class WorkersRepository : public IWorkersRepository {
public:
    void Inject(Container& container);
    const WorkersDataStaticModel* GetWorkersData(int level) override;

private:
    // Map entries don't move when others are added, so handed-out pointers stay good.
    std::map<std::string, WorkersDataStaticModel> _data; // workers keep theirs
    GameData::OstGameStaticModel* _gameData = nullptr;
};

} // namespace Velmora::Workers
