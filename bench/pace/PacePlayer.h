#pragma once

#include <array>

#include "PlayedGame.h"
#include "app/ScriptedPlayer.h"
#include "engine/base/Clock.h"
#include "engine/base/Container.h"

namespace Velmora {

/// How somebody plays.
struct PaceHabits {
    /// Seconds from one touch to the next.
    double pace = 1.5;
    /// Minutes until he leaves for some hours, four times a day; 0 plays on.
    double session = 0;
};

/// How one building went until its lift worked, in seconds of play. A game hands it to another process as it
/// is, so it holds plain numbers.
struct BuildingNotes {
    int building = 0;
    /// Since the last lift worked, and since the game began.
    double length = 0, total = 0;
    /// So far.
    int visits = 0;
    /// Without anything to do or to buy.
    double idle = 0, longestIdle = 0;
    /// From one thing that falls, lies there to be taken or makes a card better to the next.
    double longestWithoutWin = 0;
    /// From the last other obstacle on.
    double liftAlone = 0;
    int cardPieces = 0;
    /// Those that no level of their card will ever take.
    int worthlessPieces = 0;
    /// Visits that began and ended in this building, and those that left no money for one more worker.
    int wholeVisits = 0, emptyPurses = 0;
};

/// Plays a whole game by touches, with whatever players get for nothing.
class PacePlayer {
public:
    PacePlayer(const PaceHabits& habits, unsigned seed);

    bool HasBuilding(int building) const;
    /// Comes from the building below. Throws when nothing goes on there.
    BuildingNotes Play(int building);

private:
    struct CardPieces {
        int all = 0, worthless = 0;
    };
    /// Fallen obstacles, card levels, card pieces, and what lies there to be taken.
    using Wins = std::array<int, 4>;

    template <class T>
    T& Get() const
    {
        return _game.Building().Get<T>();
    }
    double Now() const { return _game.engine->GetClock().PreciseGameTime(); }

    /// One deed, and the time until the next.
    void Live();
    /// Each of these returns the touches that it took, 0 when there was nothing of its kind to do.
    int Act();
    int OpenFreeChest();
    int TurnWheel();
    int StrikeWithWheelbarrow();
    int Idle();
    void LeaveForHours();

    void Watch();
    void NoteWins(const Wins& won);
    CardPieces CountCardPieces() const;

    const PaceHabits _habits;
    const PlayedGame _game;
    ScriptedPlayer _player;
    BuildingNotes _notes;
    /// His last touch.
    double _idleSince = 0;
    Wins _won{};
    double _lastWin = 0, _lastFall = 0;
    bool _isLiftRepaired = false;
    int _visits = 1;
    double _visitStart = 0;
    /// Where the visit began.
    int _visitedBuilding = 1;
};

} // namespace Velmora
