#pragma once

#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Math.h"

namespace Velmora {
class Container;
class GeneralSettings;
class SceneObject;
class Tweens;
} // namespace Velmora
namespace Velmora::Cranes {
struct ICranesSystem;
}
namespace Velmora::Effects {
class PooledEffects;
}
namespace Velmora::Generators {
struct IGeneratorsSystem;
}
namespace Velmora::Pickups {
struct IPickupsSystem;
}
namespace Velmora::Wheelbarrows {
struct IWheelbarrowsSystem;
}
namespace Velmora::Workers {
class WorkersUseCases;
struct IWorkersSystem;
} // namespace Velmora::Workers

namespace Velmora::Checkpoints {

/// Lets the player follow what the fall of a barrier has changed at once: first it breaks, then the view
/// glides up, and shed, crane, boxes, wheelbarrows and workers jump after it. Whoever asks meanwhile finds
/// everything done.
class BarrierShow {
public:
    /// Until everything stands. Then it is the floors' turn to shine.
    static constexpr float length = 1.5f;

    void Inject(Container& container);
    /// Remembers where everything stands. For the moment before the barrier falls.
    void Prepare();
    /// For the moment after it. The callback moves the view.
    void Play(Callback<void()> look);

private:
    struct Thing {
        Ref<SceneObject> object;
        Vec3 place;
        /// What its bubble hangs on; none for boxes.
        Ref<SceneObject> tag;
        Ref<SceneObject> GeneralSettings::*landing;
        /// Who may find work where he lands.
        std::string worker;
    };

    void Jump(const Thing& thing, float wait, std::size_t number);
    void HideTag(SceneObject& tag, float wait);

    std::vector<Thing> _things;
    Cranes::ICranesSystem* _cranesSystem = nullptr;
    Effects::PooledEffects* _effects = nullptr;
    Generators::IGeneratorsSystem* _generatorsSystem = nullptr;
    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    Tweens* _tweens = nullptr;
    Wheelbarrows::IWheelbarrowsSystem* _wheelbarrowsSystem = nullptr;
    Workers::IWorkersSystem* _workersSystem = nullptr;
    Workers::WorkersUseCases* _workersUseCases = nullptr;
};

} // namespace Velmora::Checkpoints
