#pragma once

namespace Velmora::Game {

/// The course of the game, for whoever holds it up.
struct IGameSystem {
    virtual ~IGameSystem() = default;
    /// One step of the simulation, however long.
    virtual void Tick(float deltaTime) = 0;
    /// Stops the steps of the frames, not those that make up for time away.
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    /// Seconds in the background that were played afterwards, of all times that the application was away.
    virtual double SecondsMadeUpFor() const = 0;
};

} // namespace Velmora::Game
