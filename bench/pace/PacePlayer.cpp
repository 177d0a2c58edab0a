/*
 * Plays the game through simulated touches at a set pace and measures how each building goes. Play
 * repeats Live until the building's lift works; Live does one deed through Act, waits for as long
 * as its touches take, and may end the session. Watch counts what has been won and hands it to
 * NoteWins, which throws when nothing changes for too long. Play clears _notes, but the times of
 * the last touch, win and fall carry over, so one player has to take the buildings in order.
 */
#include "pace/PacePlayer.h"

#include <algorithm>

#include "economy/cards/CardsPorts.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "economy/pickups/PickupsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsPorts.h"
#include "economy/wheelbarrows/WheelbarrowsUseCases.h"
#include "economy/workers/WorkersPorts.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "play/RoadWalker.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/UIAvailabilityUseCases.h"
#include "world/game/GameSystem.h"
#include "world/levels/LevelsPorts.h"
#include "world/levels/LevelsUseCases.h"
#include "world/obstacles/ObstaclesPorts.h"

namespace Velmora {
namespace {

constexpr double hour = 3600;
/// Nobody waits so long: the game stands still.
constexpr double standstill = 1200;

} // namespace

// _game has to stay declared before _player in the class: members are built in that order, and
// _player takes the engine out of _game.
PacePlayer::PacePlayer(const PaceHabits& habits, unsigned seed)
    : _habits(habits), _game("Boot", {}, seed), _player(*_game.engine)
{}

bool PacePlayer::HasBuilding(int building) const
{
    return Get<Levels::ILevelsSystem>().ExistLevel(building);
}

BuildingNotes PacePlayer::Play(int building)
{
    const double start = Now();
    const CardPieces before = CountCardPieces();
    _notes = {};
    for (_isLiftRepaired = false; !_isLiftRepaired;) {
        Live();
        // Until the level changes, the obstacles are those of the building below, whose working
        // lift would end the loop at once.
        if (Get<Levels::ILevelsSystem>().Model().CurrentLevel == building) {
            Watch();
        }
    }
    const CardPieces after = CountCardPieces();
    _notes.building = building;
    _notes.length = Now() - start;
    _notes.total = Now();
    _notes.visits = _visits;
    _notes.liftAlone = Now() - _lastFall;
    _notes.cardPieces = after.all - before.all;
    _notes.worthlessPieces = after.worthless - before.worthless;
    return _notes;
}

// ---- deeds

void PacePlayer::Live()
{
    const double start = Now();
    const int touches = Act();
    if (touches > 0) {
        // Three touches at a pace of 1.5 fill 4.5 seconds from the start of the deed; if the deed
        // itself took 1, 3.5 are left to wait. The 0.05 keeps the game moving after a deed that
        // took longer than its touches.
        _player.Wait(std::max(0.05, start + touches * _habits.pace - Now()));
        _idleSince = Now();
    }
    const bool isFree = Get<UI::OstUISystem>().MenusInStack().size() <= 1;
    if (_habits.session > 0 && isFree && Now() - _visitStart > _habits.session * 60) {
        LeaveForHours();
    }
}

// The order is a ranking: the first thing that applies ends the turn. Idle comes last, so time
// counts as idle only when nothing else could be done.
int PacePlayer::Act()
{
    const double untilNextTouch = _habits.pace - 0.3;
    RoadWalker walker(*_game.engine, _game.Building(),
                      {.watchesVideos = false, .holdsHireButton = untilNextTouch});
    if (const SceneObject* greeting = walker.FindGreeting()) {
        _player.Tap(greeting->Name());
        return 1;
    }
    if (Get<Levels::LevelsUseCases>().IsTransitioningToNextLevel()) {
        _player.Wait(0.1);
        // Nobody can act during the change of level, so it must not count as idle time.
        _idleSince = Now();
        return 0;
    }
    if (Get<UI::OstUISystem>().MenusInStack().size() > 1) {
        _player.Back();
        return 1;
    }
    for (const auto deed :
         {&PacePlayer::OpenFreeChest, &PacePlayer::TurnWheel, &PacePlayer::StrikeWithWheelbarrow}) {
        if (const int touches = (this->*deed)()) {
            return touches;
        }
    }
    const int touches = walker.DoSomething();
    return touches > 0 ? touches : Idle();
}

int PacePlayer::OpenFreeChest()
{
    if (!Get<UI::UIAvailabilityUseCases>().IsShopMenuAvailable() ||
        !Get<GachaChests::IFreeGachaChestsSystem>().HasAvailableFreeGachaChests()) {
        return 0;
    }
    Get<GachaChests::IGachaChestsOpening>().LaunchFreeGachaChest();
    // The chest is opened by a direct call, so the touches a player would need are charged as a
    // fixed number.
    return 3;
}

int PacePlayer::TurnWheel()
{
    auto& wheel = Get<SpinningWheel::ISpinningWheelSystem>();
    bool isTurned = false;
    if (wheel.HasDailyFreeSpin() && Get<SpinningWheel::ISpinningWheelUseCases>().IsSpinningWheelAvailable()) {
        wheel.LaunchSpinningWheel(
            {nullptr, [&](const SpinningWheel::SpinningWheelRewardModel&) { isTurned = true; }}, {});
    }
    // Touches are charged only if a reward has reached the callback by now; 0 lets Act try the
    // next deed.
    return isTurned ? 4 : 0;
}

/// Where most is left to do.
int PacePlayer::StrikeWithWheelbarrow()
{
    const auto& wheelbarrows = Get<Wheelbarrows::IWheelbarrowsSystem>().Wheelbarrows();
    if (wheelbarrows.empty() || wheelbarrows[0]->Disabled()) {
        return 0;
    }
    const Obstacles::ObstacleModel* hardest = nullptr;
    for (const auto* worker : Get<Workers::IWorkersSystem>().Workers()) {
        const auto* work = Get<Obstacles::IObstaclesSystem>().Find(worker->Model().AssignedElement);
        // With healths of 40, 90 and 90 the second is taken: a tie keeps the one found first.
        if (work && work->Model().IsActive() &&
            (!hardest || work->Model().CurrentHealth > hardest->CurrentHealth)) {
            hardest = &work->Model();
        }
    }
    if (!hardest) {
        return 0;
    }
    // Copies, so that neither id hangs on a model that the strike itself may change.
    const std::string wheelbarrow = wheelbarrows[0]->Model().Id, target = hardest->Id;
    Get<Wheelbarrows::WheelbarrowsUseCases>().ApplyDamage(wheelbarrow, target);
    return 1;
}

/// Who waits for some seconds remembers the leaps that he has won.
int PacePlayer::Idle()
{
    auto& leaps = Get<TimeTravels::ITimeTravelsSystem>();
    for (const char* leap : {"TIME_TRAVEL_5M", "TIME_TRAVEL_1H", "TIME_TRAVEL_4H"}) {
        // A leap counts as three touches, after which Live sets _idleSince anew, so the next one
        // is at least another three seconds away.
        if (Now() - _idleSince > 3 && leaps.CanUse(leap)) {
            leaps.Use(leap, nullptr);
            return 3;
        }
    }
    const double start = Now();
    _player.Wait(0.1);
    // The time that really passed is added, as a wait may not last exactly 0.1 seconds.
    _notes.idle += Now() - start;
    _notes.longestIdle = std::max(_notes.longestIdle, Now() - _idleSince);
    return 0;
}

void PacePlayer::LeaveForHours()
{
    const int building = Get<Levels::ILevelsSystem>().Model().CurrentLevel;
    // A visit that began in another building says nothing about this one, so it is left out of
    // both counts.
    if (building == _visitedBuilding) {
        ++_notes.wholeVisits;
        _notes.emptyPurses += Get<Currencies::ICurrenciesSystem>().GetAmount("money") <
                              Get<Workers::IWorkersSystem>().GetNextWorkerCost();
    }
    // _visits starts at 1, so three breaks of 4 hours are followed by one of 10: 22 hours away in
    // four visits.
    const bool isNight = _visits % 4 == 0;
    _player.Pause(isNight ? 10 * hour : 4 * hour);
    const auto isBack = [this] { return _game.engine->GetScenes().FindAny<Game::GameSystem>() != nullptr; };
    _player.WaitUntil(isBack, 60, "the game's return");
    _player.Wait(2);
    ++_visits;
    // Both start again after the return, so the hours away count neither as idle time nor towards
    // the next session.
    _visitStart = _idleSince = Now();
    _visitedBuilding = building;
}

// ---- notes

void PacePlayer::Watch()
{
    int fallen = 0;
    for (const auto* obstacle : Get<Obstacles::IObstaclesSystem>().Obstacles()) {
        const Obstacles::ObstacleModel& model = obstacle->Model();
        const bool isLift = model.StaticModel->Type == eObstacleType::END_LEVEL;
        fallen += !isLift && !model.IsActive();
        _isLiftRepaired |= isLift && !model.IsActive();
    }
    int cardLevels = 0;
    for (const auto* card : Get<Cards::ICardsSystem>().Cards()) {
        cardLevels += card->Model().Level;
    }
    const int pickups = static_cast<int>(Get<Pickups::IPickupsSystem>().Pickups().size());
    // Must come before NoteWins, which overwrites the old count in _won. The lift is not in the
    // count, so this stays the time of the last other obstacle.
    _lastFall = fallen != _won[0] ? Now() : _lastFall;
    NoteWins({fallen, cardLevels, CountCardPieces().all, pickups});
}

void PacePlayer::NoteWins(const Wins& won)
{
    // Measured before _lastWin moves, or the stretch that a win has just ended would be lost.
    _notes.longestWithoutWin = std::max(_notes.longestWithoutWin, Now() - _lastWin);
    if (won != _won) {
        _won = won;
        _lastWin = Now();
    } else if (Now() - _lastWin > standstill) {
        throw std::runtime_error("nothing was won for 20 minutes");
    }
}

PacePlayer::CardPieces PacePlayer::CountCardPieces() const
{
    CardPieces pieces;
    for (const auto* card : Get<Cards::ICardsSystem>().Cards()) {
        const Cards::CardModel& model = card->Model();
        // Pieces already spent on levels count as owned. If three levels cost 1, 2 and 4, a card
        // at level 2 with 5 loose pieces owns 8 and needs 7, so 1 is worthless.
        int owned = model.Fragments, needed = 0;
        for (int level = 1; level <= model.StaticModel->MaxLevel; ++level) {
            needed += model.GetFragmentsToLevelUp(level);
            owned += level <= model.Level ? model.GetFragmentsToLevelUp(level) : 0;
        }
        pieces.all += owned;
        pieces.worthless += std::max(0, owned - needed);
    }
    return pieces;
}

} // namespace Velmora
