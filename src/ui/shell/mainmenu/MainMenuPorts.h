#pragma once

#include <memory>
#include <string_view>

#include "engine/base/Enum.h"

namespace Velmora::UI {

enum class eSpawnWorkerState { AVAILABLE = 0, NO_RESOURCES = 1, MAX_REACHED = 2 };
EnumNames NamesOf(eSpawnWorkerState);

/// The next worker that can be bought.
struct ISpawnWorkerWidgetModel {
    virtual ~ISpawnWorkerWidgetModel() = default;
    virtual eSpawnWorkerState State() const = 0;
    virtual int WorkerSpawnLevel() const = 0;
    virtual double SpawnCost() const = 0;
    /// On the way to workers of a higher level, from 0 to 1.
    virtual float LevelProgress() const = 0;
    /// Money alone hires nobody. The text that says what to do about it; none while the next box has its
    /// place.
    virtual std::string_view NoRoomText() const = 0;
};

struct ISpawnWorkerWidgetEventsListener {
    virtual ~ISpawnWorkerWidgetEventsListener() = default;
    virtual void OnSpawnWorkerButtonClicked() = 0;
};

/// How many workers there are, and how many there can be.
struct IWorkersAmountWidgetModel {
    virtual ~IWorkersAmountWidgetModel() = default;
    virtual int WorkersAmountInScene() const = 0;
    virtual int MaxWorkersAmountInScene() const = 0;
};

struct IMainMenuModel : ISpawnWorkerWidgetModel, IWorkersAmountWidgetModel {
    virtual int Level() const = 0;
    /// A button without a menu would do nothing: it isn't shown.
    virtual bool HasMenu(std::string_view id) const = 0;
    virtual bool ShowNoAdsOfferButton() const = 0;
    virtual bool IsShopButtonUnlocked() const = 0;
    virtual bool IsCardsButtonUnlocked() const = 0;
    virtual bool IsBonusX2ButtonUnlocked() const = 0;
    virtual bool IsSpinningWheelUnlocked() const = 0;
};

struct IMainMenuViewEventsListener : ISpawnWorkerWidgetEventsListener {
    virtual void OnSpinningWheelButtonClicked() = 0;
    virtual void OnCardsButtonClicked() = 0;
    virtual void OnShopButtonClicked() = 0;
    virtual void OnEventButtonClicked() = 0;
    virtual void OnSettingsButtonClicked() = 0;
    virtual void OnBonusX2ButtonClicked() = 0;
    virtual void OnNoAdsOfferButtonClicked() = 0;
};

/// What the main menu needs of the game.
struct IMainMenuService {
    virtual ~IMainMenuService() = default;
    virtual std::unique_ptr<IMainMenuModel> GetMainMenuModel() = 0;
    /// Buys the next worker if that can be done. False when not.
    virtual bool OnSpawnWorkerButtonClicked() = 0;
};

} // namespace Velmora::UI
