/*
 * Plays a script by turning its lines into touches, keys and pictures for an engine that it steps
 * itself. Play reads the lines and Do chooses the deed for each. Frames pass only through
 * RunFrame, so a film goes on while other deeds wait, tap or drag. Press, Move and Lift share the
 * finger's last position, so each goes on from where the one before left it. Objects named in a
 * script are waited for before they are touched.
 */
#include "app/ScriptedPlayer.h"

#include <fmt/format.h>

#include <iomanip>
#include <sstream>
#include <stdexcept>

#include "engine/Application.h"
#include "engine/Device.h"
#include "engine/Engine.h"
#include "engine/Input.h"
#include "engine/scene/ComponentFields.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/world/BoxCollider.h"
#include "engine/world/Camera.h"

namespace Velmora {
namespace {

// Press, Move and Lift must name the same finger, or the input would see separate touches.
constexpr int finger = 1;
/// As long as a quick person's finger lies on the screen.
constexpr int tapFrames = 4;
// With the one frame of Press and the two of Lift, a whole drag takes 23 frames.
constexpr int dragFrames = 20;
// Seconds of game time that Need gives an object to appear.
constexpr double patience = 5;
/// Half as many pictures as frames: enough to see a motion, and few enough to look at.
constexpr double filmStep = 1 / 30.0;

} // namespace

// Takes one picture a frame at most, after the frame has run, so that it shows the frame's
// outcome.
void ScriptedPlayer::RunFrame()
{
    _engine.RunFrame();
    const double now = _engine.GetClock().PreciseGameTime();
    if (_filmEnd > 0 && now >= _nextPicture) {
        TakePicture(fmt::format("{}_{:03}.png", _film, _pictures++));
        // Counted from the time that was due, not from now, so that late frames don't stretch the
        // film.
        _nextPicture += filmStep;
        if (now >= _filmEnd) {
            _filmEnd = 0;
            fmt::print("{0}_000.png to {0}_{1:03}.png\n", _film, _pictures - 1);
        }
    }
}

void ScriptedPlayer::Film(const std::string& name, double seconds)
{
    // A film that still runs gets its remaining frames first, as its name and count are
    // overwritten below.
    FinishFilm();
    _film = name;
    _pictures = 0;
    // A hair early: a frame's time is a sum of steps that rarely hits it.
    _nextPicture = _engine.GetClock().PreciseGameTime() + filmStep / 4;
    // One second at 60 frames a second gives 31 pictures, 000 to 030: the first comes at once and
    // the last at the end.
    _filmEnd = _nextPicture + seconds;
}

void ScriptedPlayer::FinishFilm()
{
    // Quitting ends the loop too, since the film's end might never come then.
    while (_filmEnd > 0 && !_engine.GetApplication().IsQuitting()) {
        RunFrame();
    }
}

void ScriptedPlayer::Wait(double seconds)
{
    const double end = _engine.GetClock().PreciseGameTime() + seconds;
    // At least one frame passes, even for a wait of 0 seconds.
    do {
        RunFrame();
    } while (_engine.GetClock().PreciseGameTime() < end && !_engine.GetApplication().IsQuitting());
}

void ScriptedPlayer::WaitUntil(const std::function<bool()>& condition, double seconds, std::string_view what)
{
    const double end = _engine.GetClock().PreciseGameTime() + seconds;
    // The condition is asked before the first frame, so what already holds costs no time.
    while (!condition()) {
        if (_engine.GetClock().PreciseGameTime() >= end) {
            throw std::runtime_error(fmt::format("{} did not happen within {} seconds", what, seconds));
        }
        RunFrame();
    }
}

void ScriptedPlayer::Tap(Vec2 position)
{
    Press(position);
    // Counts from 1 because Press has already run the first of the four frames.
    for (int i = 1; i < tapFrames; ++i) {
        RunFrame();
    }
    Lift();
}

void ScriptedPlayer::Drag(Vec2 from, Vec2 to)
{
    Press(from);
    Move(to);
    Lift();
}

void ScriptedPlayer::Press(Vec2 position)
{
    _finger = position;
    _engine.GetInput().PutFinger(finger, position);
    RunFrame();
}

void ScriptedPlayer::Move(Vec2 to)
{
    // A copy, as the loop overwrites the finger's position; a start that moved along would make
    // the steps uneven.
    const Vec2 from = _finger;
    for (int i = 1; i <= dragFrames; ++i) {
        // From 0 to 100 the finger goes 5, 10 and so on; the last step has the factor 1 and lands
        // on the goal. Without the cast, the integer division would give 0 until then.
        _finger = Lerp(from, to, static_cast<float>(i) / dragFrames);
        _engine.GetInput().MoveFinger(finger, _finger);
        RunFrame();
    }
}

void ScriptedPlayer::Lift()
{
    _engine.GetInput().LiftFinger(finger, _finger);
    RunFrame();
    RunFrame();
}

void ScriptedPlayer::Back()
{
    _engine.GetInput().PressKey(Key::Escape);
    RunFrame();
    RunFrame();
}

void ScriptedPlayer::Type(std::string_view text)
{
    if (!_engine.GetInput().IsTyping()) {
        throw std::runtime_error("nothing takes a text: touch a field first");
    }
    _engine.GetInput().Type(text);
    RunFrame();
    RunFrame();
}

void ScriptedPlayer::Pause(double seconds)
{
    // The way back mirrors the way out, and the time is skipped in between, before a frame runs
    // again.
    _engine.SetFocus(false);
    _engine.Pause();
    _engine.GetClock().Skip(seconds);
    _engine.Resume();
    _engine.SetFocus(true);
    RunFrame();
}

void ScriptedPlayer::TakePicture(const std::string& file)
{
    _engine.Draw();
    _engine.Draw(); // pictures that are turned get smooth only the second time
    if (!_engine.GetScreen().SavePicture(file)) {
        throw std::runtime_error("the picture could not be saved");
    }
}

void ScriptedPlayer::Set(std::string_view object, const std::string& json)
{
    if (!_engine.GetDevice().Facts().isDebugBuild) {
        throw std::runtime_error("only developers can set something");
    }
    const SceneObject& target = Need(object);
    // The fields belong to the first component, so there must be one.
    if (target.Components().empty()) {
        throw std::runtime_error(fmt::format("{} has nothing to set", object));
    }
    SetFields(*target.Components().front(), json, _engine.GetAssets(), _engine.GetTypes());
}

SceneObject& ScriptedPlayer::Need(std::string_view name)
{
    // The condition itself stores what it finds. WaitUntil returns only once that is not null and
    // throws otherwise, so the reference below is valid.
    SceneObject* object = nullptr;
    WaitUntil([&] { return (object = _engine.GetScenes().Find(name)) != nullptr; }, patience,
              fmt::format("the appearance of {}", name));
    return *object;
}

Vec2 ScriptedPlayer::PositionOf(std::string_view name)
{
    const SceneObject& object = Need(name);
    if (const RectTransform* rect = object.Rect()) {
        // The middle of the rectangle is taken in the object's own space and then transformed, so
        // that scale and rotation count.
        const Vec2 center = rect->LocalRect().Center();
        const Vec3 position = object.ToWorld().Point({center.x, center.y, 0});
        return {position.x, position.y};
    }
    // An object of the world is touched at the middle of its collider, or at its own position if
    // it has none.
    const auto* collider = object.GetBelow<BoxCollider>();
    const Vec3 position = _engine.GetScenes().FindAny<Camera>()->WorldToScreen(
        collider ? collider->WorldBounds().Center() : object.Position());
    return {position.x, position.y};
}

// Reads a cell, a pair of pixels or the name of an object, and takes just those words from the
// line.
Vec2 ScriptedPlayer::ReadPlace(std::istream& words)
{
    std::string first;
    words >> std::quoted(first); // a name may have blanks
    if (first == "cell") {
        int column = 0, row = 0;
        words >> column >> row;
        // Scripts give the column first, names the row: "cell 3 5" looks for Cell_5_3.
        return PositionOf(fmt::format("Cell_{}_{}", row, column));
    }
    // Only digits and dots make a number, so "-5" is looked up as a name.
    if (!first.empty() && first.find_first_not_of("0123456789.") == first.npos) {
        Vec2 position{std::stof(first), 0};
        words >> position.y;
        return position;
    }
    return PositionOf(first);
}

void ScriptedPlayer::Do(const std::string& line)
{
    std::istringstream words(line);
    std::string deed, word;
    double seconds = 0;
    words >> deed;
    if (deed.empty() || deed[0] == '#') {
        return;
    }
    // A deed whose words can't be read falls through to the last branch, so "wait soon" is refused
    // there.
    if (deed == "wait" && words >> seconds) {
        Wait(seconds);
    } else if (deed == "pause" && words >> seconds) {
        Pause(seconds);
    } else if (deed == "tap") {
        Tap(ReadPlace(words));
    } else if (deed == "drag") {
        // Read in a statement of its own, because the order in which arguments are evaluated is
        // not fixed and the ends could be swapped.
        const Vec2 from = ReadPlace(words);
        Drag(from, ReadPlace(words));
    } else if (deed == "press") {
        Press(ReadPlace(words));
    } else if (deed == "move") {
        Move(ReadPlace(words));
    } else if (deed == "lift") {
        Lift();
    } else if (deed == "type") {
        // The rest of the line is the text, blanks within it included.
        std::getline(words >> std::ws, word);
        Type(word);
    } else if (deed == "back") {
        Back();
    } else if (deed == "picture" && words >> word) {
        TakePicture(word);
        fmt::print("{}\n", word);
    } else if (deed == "film" && words >> word >> seconds) {
        Film(word, seconds);
    } else if (deed == "call") {
        SceneCall call;
        words >> word >> call.call;
        call.object = &Need(word);
        call.Invoke();
    } else if (deed == "set" && words >> word) {
        std::string json;
        std::getline(words, json);
        Set(word, json);
    } else if (deed == "quit") {
        // Must come before Quit, as a film is not finished once the application is quitting.
        FinishFilm();
        _engine.GetApplication().Quit();
    } else {
        throw std::invalid_argument(fmt::format("\"{}\" is nothing a player can do", line));
    }
    if (!words && !words.eof()) {
        throw std::invalid_argument(fmt::format("\"{}\" lacks something", line));
    }
}

void ScriptedPlayer::Play(std::istream& script)
{
    std::string line;
    // Empty lines and remarks count too, so the number matches the script's own lines.
    for (int number = 1; std::getline(script, line) && !_engine.GetApplication().IsQuitting(); ++number) {
        try {
            Do(line);
        } catch (const std::exception& exception) {
            throw std::runtime_error(fmt::format("line {}: {}", number, exception.what()));
        }
    }
    // A film may be longer than the script; the frames it still needs pass here.
    FinishFilm();
}

} // namespace Velmora
