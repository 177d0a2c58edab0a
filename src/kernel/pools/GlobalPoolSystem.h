#pragma once

#include <vector>

#include "engine/base/Container.h"
#include "kernel/pools/GlobalPoolPorts.h"

namespace Velmora {

/// Keeps a pool for each template below one object of the game's scene. Whoever switches an object off has
/// given it back.
class GlobalPoolSystem : public IGlobalPoolSystem, public ITickable {
public:
    void Inject(Container& container);

    void Initialize() override;
    void Dispose() override;
    void Tick(float deltaTime) override;
    SceneObject* FindObject(const std::string& id) const override;
    SceneObject* SpawnObject(const SceneObject* original, const std::string& id) override;
    void Despawn(const std::string& id) override;

private:
    struct Entry {
        Ref<SceneObject> object;
        std::string id;
    };
    struct Pool {
        const SceneObject* original;
        Ref<SceneObject> parent;
        std::vector<Entry> entries;
    };

    Pool& PoolFor(const SceneObject& original);
    void Despawn(Pool& pool, Entry& entry);

    SceneObject* _poolParent = nullptr;
    Ref<SceneObject> _root;
    std::vector<Pool> _pools;
    /// Switched off with the next tick: whoever gives an object back may still be using it.
    std::vector<Ref<SceneObject>> _leaving;
};

} // namespace Velmora
