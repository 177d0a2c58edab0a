/*
 * Binds the rules, the building system, its server calls and the dispatcher in three installers,
 * and registers these as types that a scene can use. They depend on each other's bindings: the
 * system asks for the rules and the dispatcher for the system.
 */
#include "template/buildings/BuildingsInstaller.h"

#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "server/calls/CallFactory.h"
#include "template/buildings/BuildingCalls.h"
#include "template/buildings/BuildingSystem.h"
#include "template/buildings/BuildingsEventsDispatcher.h"
#include "template/rules/BuildingsController.h"

namespace Velmora::Buildings {
namespace {

/// Binds the rules of buildings and the system over them.
class DIBuildingInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<Rules::BuildingsController>();
        container.Single<BuildingSystem>();
    }
};

/// Offers the calls for each deed.
class DIBuildingServiceInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        using namespace Server::Buildings;
        // The building system creates its calls through the call factory by type. A call added to
        // its table of sendings belongs in this list as well.
        container.SingleAtOnce<
            Server::CallCreators<CallCreateMainBuilding, CallCreate, CallCreateInstantly, CallCancelLevelUp,
                                 CallLevelUp, CallLevelUpInstantly, CallFinishLevelUp,
                                 CallFinishLevelUpInstantly, CallProduce, CallCollect, CallBoost>>();
    }
};

/// Binds who looks after the buildings while no menu does.
class DIBuildingsEventsDispatcher : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        // Binding alone starts no checks, because the dispatcher waits for Enable.
        container.SingleAtOnce<BuildingsEventsDispatcher>();
    }
};

} // namespace

void AddBuildingsTypes(Types& types)
{
    types.Add<DIBuildingInstaller, DIBuildingServiceInstaller, DIBuildingsEventsDispatcher>();
}

} // namespace Velmora::Buildings
