/*
 * Moves progress between the save model and the systems that own it. One list, `ForEach`, pairs
 * each system with its part and serves both ways, so saving and loading can't disagree about who
 * keeps what. After a load, a fresh model is generated and compared with the save; records that
 * did not come back are kept in `_unknown` and appended to each later save. Loading must therefore
 * come before the first save, or those records would be missing from it.
 */
#include "world/persistence/SavedParts.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/generators/GeneratorsPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/purchases/PurchasesPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "server/clock/ServerClockPorts.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "world/levels/LevelsPorts.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora::Save {
namespace {

template <class System>
auto Generate(const System& system)
{
    return system.GeneratePersistentData();
}
// Videos name their methods differently. For the interface type this plain overload wins over the
// template, so `ForEach` needs no special case.
auto Generate(const Videos::IVideoSystem& system)
{
    return system.GeneratePersistenceData();
}
template <class System, class Part>
void HandOver(System& system, const Part& part)
{
    system.LoadPersistentData(part);
}
void HandOver(Videos::IVideoSystem& system, const Videos::VideoPersistentModel& part)
{
    system.LoadPersistenceData(part);
}

// Covers lists whose records are bare ids, which have no `id` member for the template below to
// read.
const std::string& IdOf(const std::string& id)
{
    return id;
}
const std::string& IdOf(const Currencies::CurrencySaveModel& currency)
{
    return currency.currencyType;
}
template <class Record>
const std::string& IdOf(const Record& record)
{
    return record.id;
}

/// Visits the same lists of two saves: those of things that the game's tables and levels define.
template <class Model, class Visit>
void ForEachDefined(Model& model, const SavePersistentModel& other, Visit&& visit)
{
    visit(model.levels.currencies.models, other.levels.currencies.models);
    visit(model.cards.models, other.cards.models);
    visit(model.timeTravels.timeTravels, other.timeTravels.timeTravels);
    visit(model.offers.models, other.offers.models);
    // Either side may lack this part, and then there is no pair of lists to visit.
    if (model.freeGachaChests && other.freeGachaChests) {
        visit(model.freeGachaChests->availableFreeGachaChests,
              other.freeGachaChests->availableFreeGachaChests);
    }
    // Obstacles and generators belong to one building. Between saves of levels 3 and 4 they are
    // skipped, so leftovers of level 3 don't enter level 4.
    if (model.levels.level == other.levels.level) {
        visit(model.levels.obstacles.models, other.levels.obstacles.models);
        visit(model.levels.generators.models, other.levels.generators.models);
    }
}

} // namespace

void SavedParts::Inject(Container& container)
{
    container.Fill(_bonuses, _cards, _chests, _currencies, _freeChests, _generators, _levels, _mysteryBoxes,
                   _obstacles, _offers, _pickups, _progressGoals, _purchases, _serverTime, _spinningWheel,
                   _timeTravels, _tutorials, _videos, _wheelbarrows, _workers, _device);
}

template <class Visit>
void SavedParts::ForEach(SavePersistentModel& model, Visit&& visit)
{
    // Loading runs in this order, currencies first and purchases last. A part missing here would
    // be neither saved nor loaded.
    visit("currencies", *_currencies, model.levels.currencies);
    visit("obstacles", *_obstacles, model.levels.obstacles);
    visit("generators", *_generators, model.levels.generators);
    visit("pickups", *_pickups, model.levels.pickups);
    visit("mysteryBoxes", *_mysteryBoxes, model.levels.mysteryBoxes);
    visit("wheelbarrows", *_wheelbarrows, model.levels.wheelbarrows);
    visit("workers", *_workers, model.levels.workers);
    visit("openedChests", *_chests, model.levels.openedChests);
    visit("cards", *_cards, model.cards);
    visit("bonuses", *_bonuses, model.bonuses);
    visit("timeTravels", *_timeTravels, model.timeTravels);
    visit("offers", *_offers, model.offers);
    visit("videos", *_videos, model.videos);
    visit("spinningWheel", *_spinningWheel, model.spinningWheel);
    visit("freeGachaChests", *_freeChests, model.freeGachaChests);
    visit("tutorials", *_tutorials, model.tutorials);
    visit("progressGoalData", *_progressGoals, model.progressGoalData);
    visit("purchases", *_purchases, model.purchases);
}

std::shared_ptr<GamePersistentModelBase> SavedParts::GeneratePersistentModel()
{
    auto model = std::make_shared<SavePersistentModel>();
    // One reading of the clock for both stamps, so they agree.
    model->timestamp = model->levels.lastSavedTimestamp = _serverTime->Time();
    model->gameVersion = _device->Facts().version;
    model->levels.level = _levels->Model().CurrentLevel;
    ForEach(*model, [](const char*, auto& system, auto& part) { part = Generate(system); });
    // Comes after the systems have written their parts, as their assignments replace whole lists
    // and would wipe what was appended.
    AddUnknown(*model);
    return model;
}

std::shared_ptr<GamePersistentModelBase> SavedParts::CreateNewPersistentModel()
{
    return std::make_shared<SavePersistentModel>();
}

void SavedParts::Load(SavePersistentModel& savedData)
{
    _levels->SetLastVisitedTimestamp(savedData.levels.lastSavedTimestamp);
    ForEach(savedData, [](const char* name, auto& system, auto& part) {
        try {
            HandOver(system, part);
        } catch (const std::exception& exception) {
            // The systems before this one have already taken their parts, and nothing is rolled
            // back. The name tells which part stopped the load.
            throw std::runtime_error(fmt::format("{}: {}", name, exception.what()));
        }
    });
    // Needs every system loaded: one still empty would make its whole list look unknown.
    KeepUnknown(savedData);
}

void SavedParts::KeepUnknown(const SavePersistentModel& savedData)
{
    // Generating a model appends `_unknown`. Leftovers of an earlier load would come back as if a
    // system had taken them, and then be erased below.
    _unknown = {};
    const auto generated = GeneratePersistentModel();
    const auto& taken = dynamic_cast<const SavePersistentModel&>(*generated);
    _unknown = savedData;
    ForEachDefined(_unknown, taken, [](auto& saved, const auto& known) {
        // With a, b saved and b, c generated, b is erased and a stays. The next save then holds b,
        // c, a.
        std::erase_if(saved, [&](const auto& record) {
            return std::ranges::any_of(known, [&](const auto& other) { return IdOf(other) == IdOf(record); });
        });
        for (const auto& record : saved) {
            Log::Warning("Nobody knows '{}': it stays in the save.", IdOf(record));
        }
    });
    // The box is a single value, not a list: if the system returned one, the saved box is dropped.
    if (taken.levels.mysteryBoxes.currentMysteryBox) {
        _unknown.levels.mysteryBoxes.currentMysteryBox.reset();
    }
}

void SavedParts::AddUnknown(SavePersistentModel& model) const
{
    ForEachDefined(model, _unknown, [](auto& known, const auto& unknown) {
        known.insert(known.end(), unknown.begin(), unknown.end());
    });
    auto& box = model.levels.mysteryBoxes.currentMysteryBox;
    // A box the system holds now takes precedence, and a kept one returns in its own level alone.
    if (!box && model.levels.level == _unknown.levels.level) {
        box = _unknown.levels.mysteryBoxes.currentMysteryBox;
    }
}

} // namespace Velmora::Save
