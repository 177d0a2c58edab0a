/*
 * Opens gacha chests: draws their rewards, grants and saves them, and only then shows them in the
 * rewards menu, so the menu displays what has already been given. The owners of opened chests are
 * remembered and saved, which keeps an owner's main chest from paying twice. A second set, which
 * is not saved, stops a launch for an owner whose rewards are still on show. Free chests take the
 * same path without naming an owner.
 */
#include <algorithm>
#include <cmath>
#include <set>

#include "data/save/SavePorts.h"
#include "engine/base/Container.h"
#include "monetization/chests/ChestsInstaller.h"
#include "monetization/chests/FreeGachaChestsSystem.h"
#include "monetization/chests/GachaChestSystem.h"
#include "monetization/rewards/RewardsUseCases.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::GachaChests {
namespace {

class GachaChestUseCases : public IGachaChestsOpening {
public:
    void Inject(Container& container);
    void LaunchGachaChest(const ChestOpening& opening, Callback<void()> onComplete,
                          Callback<void()> onRewardsAdded) override;
    void LaunchFreeGachaChest(Callback<void()> onComplete) override;
    bool IsOpened(const std::string& ownerId) const override
    {
        return std::ranges::count(_openedChests, ownerId) > 0;
    }
    std::vector<std::string> GeneratePersistentData() const override { return _openedChests; }
    void LoadPersistentData(const std::vector<std::string>& openedChests) override
    {
        _openedChests = openedChests;
    }

private:
    void Draw(const std::string& gachaChestId, Rewards::RewardSet& rewards);
    Rewards::RewardSet GiveAndSave(const ChestOpening& opening);

    IGachaChestSystem* _gachaChestSystem = nullptr;
    IFreeGachaChestsSystem* _freeGachaChestsSystem = nullptr;
    UI::OstUISystem* _uiSystem = nullptr;
    Rewards::RewardsUseCases* _rewardsUseCases = nullptr;
    Save::ISaveService* _saveService = nullptr;
    std::vector<std::string> _openedChests; // by owner
    // Left out of the persistent data: an owner stays in here only while its rewards menu is up.
    std::set<std::string> _shownChests;     // by owner
};

void GachaChestUseCases::Inject(Container& container)
{
    container.Fill(_gachaChestSystem, _freeGachaChestsSystem, _uiSystem, _rewardsUseCases, _saveService);
}

void GachaChestUseCases::LaunchGachaChest(const ChestOpening& opening, Callback<void()> onComplete,
                                          Callback<void()> onRewardsAdded)
{
    const std::string& owner = opening.ownerId;
    // A repeated launch while the owner's rewards are on show is dropped, and neither of its
    // callbacks is called.
    if (_shownChests.contains(owner)) {
        return;
    }
    // An opened owner that still brings moreChestIds goes on from here and gets just those.
    if (IsOpened(owner) && opening.moreChestIds.empty()) {
        onComplete();
        return;
    }
    const Rewards::RewardSet rewards = GiveAndSave(opening);
    onRewardsAdded();
    // The menus end together with this.
    const Callback<void()> onShown(_uiSystem, [=, this] {
        // The closure holds its own copy of owner, although that is a reference here, so opening
        // need not outlive this call.
        _shownChests.erase(owner);
        onComplete();
    });
    auto* menu = _uiSystem->FindController<Rewards::IRewardsMenu>("REWARDS");
    // With nothing drawn, no menu or a refusal by ShowRewards, the launch completes at once.
    // Nothing is lost by that, as GiveAndSave has already granted the rewards.
    if (rewards.empty() || !menu ||
        !menu->ShowRewards(rewards, opening.menuType, opening.gachaChestId, onShown)) {
        onComplete();
    } else if (!owner.empty()) {
        // Chests without an owner are not tracked, or one of them on show would block all others.
        _shownChests.insert(owner);
    }
}

void GachaChestUseCases::LaunchFreeGachaChest(Callback<void()> onComplete)
{
    // Saved together: that it is taken, and what was in it.
    const Save::SaveScope scope(*_saveService);
    if (const std::optional<std::string> chest = _freeGachaChestsSystem->DequeueFreeGachaChest()) {
        LaunchGachaChest({*chest}, std::move(onComplete), {});
    } else {
        onComplete();
    }
}

/// Whoever ends the game from here on has all of it, and finds the chest open.
Rewards::RewardSet GachaChestUseCases::GiveAndSave(const ChestOpening& opening)
{
    const Save::SaveScope scope(*_saveService);
    Rewards::RewardSet rewards;
    for (const std::string& chest : opening.moreChestIds) {
        Draw(chest, rewards);
    }
    // This has to be asked before the owner is recorded below, or the main chest would never be
    // drawn.
    if (!IsOpened(opening.ownerId)) { // the best comes out last
        Draw(opening.gachaChestId, rewards);
    }
    _rewardsUseCases->GiveRewards(rewards, "GACHA_CHEST", false);
    // An empty owner stays out of the list, since otherwise every later chest without an owner
    // would count as opened.
    if (!opening.ownerId.empty() && !IsOpened(opening.ownerId)) {
        _openedChests.push_back(opening.ownerId);
    }
    _saveService->Save(nullptr);
    return rewards;
}

/// Whole amounts, as they are granted, so that the player sees what he gets.
void GachaChestUseCases::Draw(const std::string& gachaChestId, Rewards::RewardSet& rewards)
{
    if (gachaChestId.empty()) {
        return; // there is none
    }
    for (const GachaRewardModel& drawn : _gachaChestSystem->LaunchGachaChest(gachaChestId)) {
        // Each draw is cut on its own before it is added up: two draws of 2.7 of the same reward
        // give 4, not 5, and a draw of 0.9 leaves no entry at all.
        if (const double amount = std::trunc(drawn.Value); amount >= 1) {
            rewards[drawn.Reward] += amount;
        }
    }
}

} // namespace

// GachaChestUseCases cannot be named outside this file, so callers reach it through
// IGachaChestsOpening.
void GachaChestModuleInstaller::InstallBindings(Container& container)
{
    container.Single<GachaChestSystem, IGachaChestSystem>();
    container.Single<FreeGachaChestsSystem, IFreeGachaChestsSystem>();
    container.Single<GachaChestUseCases, IGachaChestsOpening>();
    ChestMenusInstaller::InstallBindings(container);
}

} // namespace Velmora::GachaChests
