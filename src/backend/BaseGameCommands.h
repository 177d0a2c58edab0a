#pragma once

#include "backend/Commands.h"
#include "template/rules/BuildingDeeds.h"
#include "template/rules/PrizeDeeds.h"

namespace Velmora::Backend {

// The maker's base game: the rules are those that the game itself has applied already.

void DoBuilding(Work& work, Rules::EBuildingDeed deed);
template <Rules::EBuildingDeed DEED>
void DoBuilding(Work& work)
{
    DoBuilding(work, DEED);
}

void DoChest(Work& work, Rules::EChestDeed deed);
template <Rules::EChestDeed DEED>
void DoChest(Work& work)
{
    DoChest(work, DEED);
}
void LaunchSpin(Work& work);
/// Also within one inventory.
void MoveItem(Work& work);
void RemoveItem(Work& work);
void CraftItem(Work& work);
void ImproveItem(Work& work);
/// Those that are over are gone.
void RefreshSales(Work& work);

/// Premium currency into another resource: a given amount, or what is missing to a part of all that the
/// player can hold.
void ConvertResource(Work& work);
void FillWarehouse(Work& work);

} // namespace Velmora::Backend
