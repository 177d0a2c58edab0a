#pragma once

#include <memory>
#include <string>

namespace Velmora {
class SceneObject;
class Sprite;
} // namespace Velmora

namespace Velmora::GameData {
struct GameTimeTravelStaticModel;
}

namespace Velmora::TimeTravels {

struct TimeTravelsSystemPersistentModel;

// ---- what the leaps offer

/// Keeps the leaps through time that the player owns, and makes them.
struct ITimeTravelsSystem {
    virtual ~ITimeTravelsSystem() = default;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    virtual void Add(const std::string& timeTravelId, int amount) = 0;
    virtual bool CanUse(const std::string& timeTravelId) const = 0;
    /// False when the player has none. The money flies from the origin, if there is one.
    virtual bool Use(const std::string& timeTravelId, SceneObject* origin) = 0;
    /// What it would pay now.
    virtual double GetAmountEarned(const std::string& timeTravelId) const = 0;
    /// In seconds.
    virtual int GetTimeAmount(const std::string& timeTravelId) const = 0;
    /// How many the player has.
    virtual int GetAmount(const std::string& timeTravelId) const = 0;
    virtual TimeTravelsSystemPersistentModel GeneratePersistentData() const = 0;
    virtual void LoadPersistentData(const TimeTravelsSystemPersistentModel& data) = 0;
};

/// What the shop shows of a leap that the player may own.
struct ITimeTravelInGameWidgetModel {
    virtual ~ITimeTravelInGameWidgetModel() = default;
    virtual bool HasInventory() const = 0;
    virtual const std::string& Id() const = 0;
    virtual std::string Amount() const = 0;
};

/// Leaps through time for other menus.
struct ITimeTravelsUIService {
    virtual ~ITimeTravelsUIService() = default;
    /// None for an unknown leap.
    virtual std::shared_ptr<Sprite> GetTimeTravelIcon(const std::string& timeTravelId) const = 0;
    virtual std::unique_ptr<ITimeTravelInGameWidgetModel> GetTimeTravelInGameWidgetModel(
        const std::string& timeTravelId) = 0;
    virtual double GetTimeTravelMoneyEarned(const std::string& timeTravelId) const = 0;
    /// The same with its icon; empty when nothing comes in by itself yet.
    virtual std::string GetTimeTravelMoneyText(const std::string& timeTravelId) const = 0;
    virtual int GetTimeTravelSkipTime(const std::string& timeTravelId) const = 0;
    /// Opens "TIME_TRAVEL_USE", which asks first.
    virtual void UseTimeTravel(const std::string& id) = 0;
};

/// "TIME_TRAVEL_USE": asks before one is used up.
struct ITimeTravelUseMenu {
    virtual ~ITimeTravelUseMenu() = default;
    /// Before it opens.
    virtual void SetData(const std::string& timeTravelId) = 0;
};

// ---- what the leaps need

/// Lets the game make up for the time that is leapt over.
struct ITimeTravelUseService {
    virtual ~ITimeTravelUseService() = default;
    virtual double GetAmountEarned(const std::string& timeTravelId) const = 0;
    virtual void Use(const GameData::GameTimeTravelStaticModel& timeTravel, SceneObject* origin) = 0;
};

} // namespace Velmora::TimeTravels
