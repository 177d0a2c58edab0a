#include "monetization/store/StoreInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "kernel/tasks/Task.h"
#include "monetization/store/InAppSystem.h"
#include "monetization/store/NativeInAppSystem.h"
#include "monetization/store/StoreCalls.h"
#include "server/calls/CallFactory.h"

namespace Velmora::Store {
namespace {

/// Binds what buys for real money. Stands beside the device's store in the first scene.
class DIInAppInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields("settings", settings); }
    void InstallBindings(Container& container) override
    {
        auto* store = Object().Get<IDeviceStore>();
        if (!store) {
            throw std::logic_error("there is no store beside the DIInAppInstaller of " + Object().Name());
        }
        container.Instance(*store);
        BindSettings(container, settings);
        container.SingleAtOnce<NativeInAppSystem, INativeInAppSystem>();
        container.SingleAtOnce<InAppSystem, IInAppSystem, ISaleStore>();
        container.SingleAtOnce<Server::CallCreators<CallInApp>>();
    }

private:
    std::shared_ptr<InAppSettings> settings;
};

/// Opens the store at each start of the game. The player must be known by then: payments of earlier starts
/// may wait for the server.
class TaskInitNativeInApps : public Task {
public:
    void Inject(Container& container) override { container.Fill(_nativeInAppSystem, _inAppSystem); }

private:
    void DoStart() override
    {
        _nativeInAppSystem->Initialize();
        _inAppSystem->Initialize();
        Complete();
    }

    INativeInAppSystem* _nativeInAppSystem = nullptr;
    InAppSystem* _inAppSystem = nullptr;
};

} // namespace

void AddStoreTypes(Types& types)
{
    types.Add<DIInAppInstaller, InAppSettings, TaskInitNativeInApps>();
    AddTestStoreTypes(types);
}

} // namespace Velmora::Store
