#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/files/OrderedMap.h"
#include "monetization/rewards/RewardsPorts.h"

namespace Velmora::GachaChests {

struct FreeGachaChestsPersistentModel;

/// One reward that came out of a chest. Fragments bear the id of their card.
struct GachaRewardModel {
    std::string Reward;
    double Value = 0;
};

/// How much of a reward can be in a chest.
struct RewardRange {
    double min = 0, max = 0;
};

/// Knows what is in a chest, and draws it. All is as it is in the present building.
struct IGachaChestSystem {
    virtual ~IGachaChestSystem() = default;
    /// By reward; "CARDS" are fragments of cards that chance will choose. None for an unknown chest.
    virtual std::optional<OrderedMap<RewardRange>> GetGachaChestRewardsAmounts(
        const std::string& gachaChestId) const = 0;
    /// The name of its picture; empty for an unknown chest.
    virtual std::string GetIcon(const std::string& chest) const = 0;
    /// Grants nothing: whoever asks does. Nothing comes out of an unknown chest.
    virtual std::vector<GachaRewardModel> LaunchGachaChest(const std::string& gachaChestId) = 0;
};

/// What opens a chest, and what is shown of it.
struct ChestOpening {
    std::string gachaChestId;
    Rewards::eRewardsMenuType menuType = Rewards::eRewardsMenuType::CHEST_BACKGROUND;
    /// The obstacle or generator whose one chest it is; empty for all other chests.
    std::string ownerId = {};
    /// Further chests, whose contents come out of this one.
    std::vector<std::string> moreChestIds = {};
};

/// Opens chests for the player. What comes out is granted and saved within the call, then it is shown.
struct IGachaChestsOpening {
    virtual ~IGachaChestsOpening() = default;
    /// The second callback comes as soon as the rewards are granted, the first when the player has seen them.
    /// With nothing to show, such as a chest that its owner has given before, the first one comes at once.
    /// Ignored while the owner's chest is still being shown.
    virtual void LaunchGachaChest(const ChestOpening& opening, Callback<void()> onComplete,
                                  Callback<void()> onRewardsAdded = {}) = 0;
    /// Opens the next free chest. While none waits, the callback comes at once.
    virtual void LaunchFreeGachaChest(Callback<void()> onComplete = {}) = 0;
    /// Whether the owner's chest has been given.
    virtual bool IsOpened(const std::string& ownerId) const = 0;

    /// The owners in this building whose chests have been given. They are forgotten with it.
    virtual std::vector<std::string> GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const std::vector<std::string>& openedChests) = 0;
};

/// Gives a chest away from time to time.
struct IFreeGachaChestsSystem {
    virtual ~IFreeGachaChestsSystem() = default;
    /// The ids of those that come next, the first one in front.
    virtual const std::deque<std::string>& AvailableFreeGachaChests() const = 0;
    /// The present wait may be ended by a video.
    virtual bool CanBeSkipped() const = 0;
    virtual float TimeElapsed() const = 0;
    /// Seconds until the next one.
    virtual float NextTime() const = 0;
    /// How many wait to be opened, and how many can.
    virtual int AvailableDequeues() const = 0;
    virtual int MaxDequeueStack() const = 0;

    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Tick(float deltaTime) = 0;
    virtual void GenerateChest() = 0;
    /// The id of the chest to open; none while there is none to give away.
    virtual std::optional<std::string> DequeueFreeGachaChest() = 0;
    /// Gives the next one now.
    virtual void SkipCooldown() = 0;
    virtual bool HasAvailableFreeGachaChests() const = 0;
    /// Whether the player has ever opened one.
    virtual bool WasAnyOpened() const = 0;
    virtual std::optional<FreeGachaChestsPersistentModel> GeneratePersistentData() const = 0;
    /// None for a new player, who keeps the chest that waits from the start.
    virtual void LoadPersistentData(const std::optional<FreeGachaChestsPersistentModel>& data) = 0;
};

/// Hears of every change of the free chests.
struct IGachaChestEventsEmitter {
    virtual ~IGachaChestEventsEmitter() = default;
    virtual void OnFreeGachaChestsUpdated() = 0;
};

/// What can be in a chest in the building where it was asked for.
struct ChestInfoWidgetModel {
    std::string ChestName;
    std::shared_ptr<Sprite> Icon;
    /// The most that there can be.
    std::string Fragments;
    /// Empty for a chest without.
    std::string Blueprints;
};

/// What the free chest's widget shows, as it is at the moment of asking.
struct IFreeChestWidgetModel {
    enum class eState { FREE, VIDEO, COOLDOWN };
    virtual ~IFreeChestWidgetModel() = default;
    virtual eState State() const = 0;
    virtual std::string Id() const = 0;
    virtual std::shared_ptr<Sprite> Icon() const = 0;
    virtual std::string Name() const = 0;
    virtual std::string Cooldown() const = 0;
    virtual std::string FreeAmount() const = 0;
    virtual bool HasCooldown() const = 0;
};

/// The way to chests for other menus.
struct IGachaChestsUIService {
    virtual ~IGachaChestsUIService() = default;
    /// Opens "PURCHASE_CHEST". Without a purchase it shows the next free chest.
    virtual void ShowPurchaseChestsMenu(const std::string& id, const std::string& inGameId) = 0;
    virtual std::unique_ptr<IFreeChestWidgetModel> GetFreeChestWidgetModel() = 0;
    virtual ChestInfoWidgetModel GetChestInfoWidgetModel(const std::string& chestId) const = 0;
    virtual void ClaimFreeGachaChest() = 0;
    /// After a video: the chest that it released is opened at once.
    virtual void SkipFreeGachaChestCooldown() = 0;
};

/// What "CHEST_INFO" shows.
struct IChestInfoMenuModel {
    virtual ~IChestInfoMenuModel() = default;
    virtual const ChestInfoWidgetModel& ChestInfoModel() const = 0;
    virtual const std::string& ChestID() const = 0;
};

/// "CHEST_INFO": only shows what can be in a chest.
struct IChestInfoMenu {
    virtual ~IChestInfoMenu() = default;
    /// Before it opens.
    virtual void SetChestId(const std::string& chestId) = 0;
};

} // namespace Velmora::GachaChests
