/*
 * Supplies the bars of timed jobs and binds the system that runs the jobs. The installer is itself
 * the pool: it takes a prefab and a container object from the content, builds the pool at the
 * first `Spawn` and lends views through their interface. A lent bar stores a world position and is
 * placed on the screen anew at each late update.
 */
#include "world/timedjobs/TimedJobsInstaller.h"

#include <optional>

#include "engine/base/Container.h"
#include "engine/files/Fields.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "kernel/pools/InternalPool.h"
#include "ui/shell/ShellPorts.h"
#include "world/timedjobs/TimedJobsSystem.h"

namespace Velmora::TimedJobs {
namespace {

/// A bar that fills over its place in the world.
class TimedJobView : public Component, public ITimedJobView {
public:
    void Describe(Fields& fields) override { fields.Required("_fillImage", _fillImage); }
    void Inject(Container& container) override { container.Fill(_worldToUIService); }

    // The world position, kept apart from the object's own, which `OnLateUpdate` overwrites with
    // screen coordinates.
    Vec3 Position() const override { return _position; }
    void SetPosition(Vec3 position) override { _position = position; }
    void ShowStart() override { Object().SetActive(true); }
    // Passed on as it comes, with no clamping here.
    void ShowProgress(float progress) override { _fillImage->SetFillAmount(progress); }
    void ShowFinish() override { Object().SetActive(false); }
    /// Only now the camera has moved.
    void OnLateUpdate(float) override
    {
        const Vec2 pixel = _worldToUIService->ConvertToScreenSpaceUiPosition(_position);
        Object().SetPosition({pixel.x, pixel.y, 0});
    }

private:
    Ref<Image> _fillImage;
    Vec3 _position;
    UI::IWorldToUIService* _worldToUIService = nullptr;
};

/// Binds the timed jobs, and lends them their bars.
class TimedJobsModuleInstaller : public Installer, public ITimedJobViewsPool {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("TimedJobViewPrefab", _timedJobViewPrefab);
        fields.Required("TimedJobPoolContainer", _timedJobPoolContainer);
    }
    void InstallBindings(Container& container) override
    {
        // The container gets this very object, so the installer must outlive whoever borrows bars
        // from it.
        container.Instance<TimedJobsModuleInstaller, ITimedJobViewsPool>(*this);
        container.Single<TimedJobsSystem, ITimedJobsSystem>();
    }

    ITimedJobView& Spawn() override
    {
        // Built on first use, when `Describe` has already supplied the prefab and the container
        // object.
        if (!_pool) {
            _pool.emplace(*_timedJobViewPrefab, *_timedJobPoolContainer, 10);
        }
        return _pool->Spawn();
    }
    void Despawn(ITimedJobView& view) override
    {
        // A view of another class, or one returned before anything was spawned, is ignored.
        if (auto* own = dynamic_cast<TimedJobView*>(&view); own && _pool) {
            _pool->Despawn(*own);
        }
    }

private:
    Ref<TimedJobView> _timedJobViewPrefab;
    Ref<SceneObject> _timedJobPoolContainer;
    std::optional<InternalPool<TimedJobView>> _pool;
};

} // namespace

void AddTimedJobsTypes(Types& types)
{
    types.Add<TimedJobView, TimedJobsModuleInstaller>();
}

} // namespace Velmora::TimedJobs
