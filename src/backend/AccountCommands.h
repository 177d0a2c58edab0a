#pragma once

#include "backend/Commands.h"

namespace Velmora::Backend {

/// What somebody has who has just begun.
Account NewAccount(const Work& work, const std::string& id);

// Who plays.
void Register(Work& work);
void Login(Work& work);
void RefreshGameData(Work& work);
void CheckLink(Work& work);
void UpdateLink(Work& work);
void UpdateToken(Work& work);
void UpdateNick(Work& work);
void ChangeAvatar(Work& work);

// Where players come from and what is tried with them.
void ResolveAttribution(Work& work);
void SetCampaign(Work& work);
void AssignTest(Work& work);
void ForceTest(Work& work);
void AdvertisingTracking(Work& work);

// What they own.
void AddPremium(Work& work);
void UsePremium(Work& work);
void BuyInApp(Work& work);
void BuyInGame(Work& work);

// How far they are.
void SaveData(Work& work);
void LoadData(Work& work);
void SetProgress(Work& work);

// What they did.
void KeepReport(Work& work);
void AdViewed(Work& work);
void SendEventsAnonymous(Work& work);

} // namespace Velmora::Backend
