/*
 * Launches gacha spins and credits the prizes that any prize call brings back. LaunchSpin checks
 * the spin locally and sends the call through Ask. When such a call succeeds, its reply is first
 * worked into the player's resources, slots and stacks, then announced on the message bus, and
 * then the base class finishes the call.
 */
#include "template/gacha/GachaSpinSystem.h"

#include "data/player/GameDynamicModel.h"
#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/utils/Bounded.h"
#include "server/calls/CallFactory.h"
#include "server/calls/CallServices.h"
#include "server/clock/ServerTimeController.h"
#include "server/profile/UserController.h"
#include "server/profile/UserModel.h"
#include "template/rules/ItemDeeds.h"
#include "template/rules/PrizeDeeds.h"

namespace Velmora {

// Works with differences rather than totals, so what the player did while waiting survives. If he
// held 100, spent 10 meanwhile and the reply says +20, he ends with 110.
void Server::Chests::CallWithPrizes::TakePrizes()
{
    for (const auto& [resource, change] : _changes) {
        Reactive<std::int32_t>& held = Player().resources[resource];
        // Added in 64 bits because the sum may not fit in 32: 2000000000 plus 1000000000 would
        // overflow before Bounded saw it.
        held.Set(Bounded(std::int64_t(held.Get()) + change));
    }
    GameData::GameDynamicModel& player = DynamicData();
    for (const auto& [id, slots] : _placed) {
        GameData::InventoryDynamicModel* inventory = player.inventories.Find(id);
        for (const GameData::Slot& slot : slots) {
            // Slots of an inventory the player doesn't have are skipped.
            if (inventory) {
                Rules::ItemDeeds::SetOrRemoveSlot(*inventory, slot.position, slot.itemId);
            }
        }
    }
    for (const GameData::GachaPrizesModel& prize : prizes) {
        for (const std::string& id : prize.items_created) {
            if (GameData::ItemDynamicModel* stack = player.items.Find(id)) {
                // Every stack named by the prize gets the full value: with a value of 5 and two
                // ids, both grow by 5. Ids without a record are passed over.
                stack->quantity = Bounded(std::int64_t(stack->quantity) + prize.value);
            }
        }
    }
}

// The order matters: listeners look into the inventories, so the prizes must be in place before
// the event goes out.
void Server::Chests::CallWithPrizes::OnTerminatedOk()
{
    TakePrizes();
    Services().messageBus->Notify(EventGachaCallSuccessful(prizes));
    CallBase::OnTerminatedOk();
}

namespace Gacha {

using Server::Chests::CallSpinLaunch;

void GachaSpinSystem::Inject(Container& container)
{
    GameData::OstGameStaticModel* tables = nullptr;
    container.Fill(tables, _serverTime, _userController, _callFactory);
    _staticModel = tables;
}

void GachaSpinSystem::LaunchSpin(const std::string& spinId, const OnPrizes& onSuccess, const OnError& onError)
{
    const GameData::GachaSpinStaticModel* spin = _staticModel->GetGachaSpin(spinId);
    // An unknown spin counts as nothing owned, and its null pointer goes to CheckSpin, which
    // decides on the refusal.
    const std::int32_t owned = spin ? _userController->GetResourceAmount(spin->resource) : 0;
    const auto call = _callFactory->Create<CallSpinLaunch>();
    call->spin = spinId;
    Ask<CallSpinLaunch>(
        this, Rules::CheckSpin(spin, _serverTime->GetServerTime(), owned), call,
        [onSuccess](CallSpinLaunch& launched) { onSuccess(launched.prizes); }, onError);
}

namespace {

/// Binds the system and offers its call.
class DIGachaInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<GachaSpinSystem>();
        container.SingleAtOnce<Server::CallCreators<CallSpinLaunch>>();
    }
};

} // namespace

void AddGachaTypes(Types& types)
{
    types.Add<DIGachaInstaller>();
}

} // namespace Gacha
} // namespace Velmora
