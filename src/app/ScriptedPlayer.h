#pragma once

#include <functional>
#include <istream>
#include <string>
#include <string_view>

#include "engine/base/Math.h"

namespace Velmora {

class Engine;
class SceneObject;

/// Plays the game with one finger, like a person: it touches what it sees and lets frames pass. Scripts and
/// the tests of the whole game are its users. What can't be done throws, with the reason.
class ScriptedPlayer {
public:
    explicit ScriptedPlayer(Engine& engine) : _engine(engine) {}

    void Wait(double seconds);
    /// Lets frames pass until the condition holds; throws after the given game time.
    void WaitUntil(const std::function<bool()>& condition, double seconds, std::string_view what);
    void Tap(Vec2 position);
    /// Waits a moment for an object that is not there yet.
    void Tap(std::string_view object) { Tap(PositionOf(object)); }
    void Drag(Vec2 from, Vec2 to);
    /// A drag in parts, to look at what happens on the way.
    void Press(Vec2 position);
    void Move(Vec2 to);
    void Lift();
    void Back();
    /// Into the field that was touched last.
    void Type(std::string_view text);
    /// The application lies in the background for so long.
    void Pause(double seconds);
    void TakePicture(const std::string& file);
    /// Takes a picture every 1/30 s of what happens from now on, NAME_000.png and so on, whatever is done
    /// meanwhile.
    void Film(const std::string& name, double seconds);
    /// The middle of an active object, in pixels of the screen.
    Vec2 PositionOf(std::string_view object);

    /// Sets fields of an object's component, as a content file would. Only developers can.
    void Set(std::string_view object, const std::string& json);

    /// One line of a script.
    void Do(const std::string& line);
    /// Until the script ends or quits. Throws with the number of the line that failed.
    void Play(std::istream& script);

private:
    void RunFrame();
    void FinishFilm();
    SceneObject& Need(std::string_view object);
    Vec2 ReadPlace(std::istream& words);

    Engine& _engine;
    Vec2 _finger;
    std::string _film;
    int _pictures = 0;
    double _nextPicture = 0;
    /// In game time; 0 while nothing is filmed.
    double _filmEnd = 0;
};

} // namespace Velmora
