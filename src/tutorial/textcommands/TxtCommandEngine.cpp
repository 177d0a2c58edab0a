/*
 * Turns a script's text into commands and runs them one after another in a coroutine, while a
 * per-frame update watches for the cases in which the running command can't come to its end.
 * Launch parses and starts, Execute steps through the commands, and both the normal end and giving
 * up go through End, which frees camera and clicks before it calls back. The two sides share the
 * current index, the last pointing command and the timers: Execute resets these for each command,
 * OnUpdate advances them. Injection has to come before the first launch, because it builds the
 * parser.
 */
#include "tutorial/textcommands/TxtCommandEngine.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"

namespace Velmora::TextCommands {
namespace {

/// Logs, and gives up what can't be read.
class LoggedErrors : public IScriptErrors {
public:
    explicit LoggedErrors(std::function<std::string(int)> placeOf) : _placeOf(std::move(placeOf)) {}

    void OnBadLine(int line, const std::string& message, const std::string& explanation) override
    {
        Log::Error("{}", message);
        Log::Error("{}: {}", _placeOf(line), explanation);
    }
    void OnUnreadable(int line, const std::string& explanation) override
    {
        throw ScriptError(fmt::format("{}: {}", _placeOf(line), explanation));
    }

private:
    std::function<std::string(int)> _placeOf;
};

} // namespace

void TxtCommandEngine::Describe(Fields& fields)
{
    fields("_macros", _macros);
}

void TxtCommandEngine::Inject(Container& container)
{
    container.Fill(_selectService, _cameraService, _assets, _input);
    container.FillOptional(_engineEventListener);
    _fileLoader = std::make_unique<TextProcessor>(container.Get<TxtCommandList>(), &container);
}

void TxtCommandEngine::Launch(const std::string& entireText, Callback<void()> onFinished,
                              const std::string& id)
{
    if (_isRunning) {
        Log::Error("The script {} can't begin while {} runs", id, _id);
        // A refused script calls back at once, so its caller doesn't wait for an end that never
        // comes; the running one is left alone.
        onFinished();
        return;
    }
    // Set before parsing, since PlaceOf names the script by it when a line is bad.
    _id = id;
    LoggedErrors errors([this](int line) { return PlaceOf(line); });
    _commands = _fileLoader->ProcessLines(TextProcessor::Join(_macros.get(), entireText), errors);
    _onFinished = std::move(onFinished);
    // Marked only after parsing has returned, so an exception from there leaves the engine free
    // for the next launch.
    _isRunning = true;
    _hasLostPlayer = false;
    _wantsDeeds = AwaitsDeedFrom(0);
    // Execute may reach its end inside StartRoutine, and the callback may launch again. Say this
    // run is 1 and the nested one 2: the nested launch has stored its own handle, and since 1 is
    // not 2, this one doesn't overwrite it.
    const int run = ++_runs;
    const RoutineHandle routine = StartRoutine(Execute());
    if (run == _runs) { // a short script has ended by now, and perhaps the next one runs
        _routine = routine;
    }
}

void TxtCommandEngine::LaunchFromFile(const std::string& fileName, Callback<void()> onFinished)
{
    const auto file = _assets->Load<TextAsset>(fileName);
    if (!file) {
        Log::Error("ERROR LOADING DIALOG FROM FILE {}", fileName);
    }
    // A missing file goes on as empty text, so the callback is still handed to Launch.
    Launch(file ? file->text : "", std::move(onFinished), fileName);
}

// True once a script that had a deed in it has none left from the current command on. If only the
// command at index 2 awaits one, this is false up to index 2 and true from 3.
bool TxtCommandEngine::IsTidyingUp() const
{
    return _isRunning && _wantsDeeds && !AwaitsDeedFrom(_current);
}

bool TxtCommandEngine::AwaitsDeedFrom(std::size_t first) const
{
    return std::any_of(_commands.begin() + static_cast<std::ptrdiff_t>(first), _commands.end(),
                       [](const auto& command) { return command->AwaitsDeed(); });
}

Routine TxtCommandEngine::Execute()
{
    _cameraService->Unlock(); // back to where the work is, and with it whatever scripts point at
    _cameraService->Lock();
    // The last script's commands were dropped at its end, so a pointer to one of them must not
    // stay.
    _pointing = nullptr;
    for (_current = 0; _current < _commands.size(); ++_current) {
        TxtCommandBase& command = *_commands[_current];
        _commandTime = _missingTime = 0;
        _touches = 0;
        LockFor(command);
        std::string failure;
        try {
            co_await command.Process();
        } catch (const std::exception& exception) {
            failure = fmt::format("it has failed: {}", exception.what());
        }
        if (!failure.empty()) {
            // Called after the handler has closed, because giving up ends the script and may
            // already launch the next.
            GiveUp({LogLevel::Error, failure});
            // The loop can't go on: the commands are emptied by now, and the index may belong to
            // another script.
            co_return;
        }
        // Kept until another command changes the pointer, so OnUpdate can watch the target while
        // later commands wait.
        if (command.ChangesPointer()) {
            _pointing = &command;
        }
        if (_engineEventListener) {
            _engineEventListener->OnCommandCompleted(command, static_cast<int>(_current) + 1, _id);
        }
    }
    End();
}

void TxtCommandEngine::LockFor(const TxtCommandBase& command)
{
    constexpr const char* talk = "DialogBackgroundButton";
    // None doesn't open the filter; it stays as an earlier command has set it.
    if (command.BlockType() == TxtCommandBase::eLockType::None) {
        return;
    }
    _selectService->Lock(command.BlockType() == TxtCommandBase::eLockType::Lock ? "perritobonito123" : talk);
    // Anew each time: the player may have been free meanwhile.
    std::vector<std::string> names{talk};
    for (const auto& any : _commands) {
        names.push_back(any->Touchable());
    }
    _selectService->Announce(std::move(names));
}

void TxtCommandEngine::FinalizeLastCommands()
{
    // Taken out first, so OnUpdate finds an empty list while the commands finish.
    const TextProcessor::Commands commands = std::exchange(_commands, {});
    for (const auto& command : commands) {
        command->OnFinish();
    }
}

void TxtCommandEngine::End()
{
    FinalizeLastCommands();
    // Cleared before the callback, or Launch would refuse a script begun in there. Both unlocks
    // come earlier too, or they would undo the locks of that script.
    _isRunning = false;
    _cameraService->Unlock();
    _selectService->Unlock();
    if (_engineEventListener) {
        _engineEventListener->OnTxtFileCompleted(_id);
    }
    try {
        // The member is emptied before the call, so a nested Launch can store its own callback in
        // it.
        std::exchange(_onFinished, {})(); // the next script may begin in there
    } catch (const std::exception& exception) {
        Log::Exception("What follows a script", exception);
    }
}

void TxtCommandEngine::OnUpdate(float deltaTime)
{
    if (!_isRunning || _current >= _commands.size()) {
        return;
    }
    const TxtCommandBase& command = *_commands[_current];
    if (command.AwaitsDeed() && _pointing && _pointing->IsDoneByOthers()) {
        // Stopped before ending, because the waiting coroutine still refers to a command that End
        // drops. This end writes no complaint and doesn't count as a lost player.
        _routine.Stop();
        EndEarly();
        return;
    }
    const bool isMissing = command.IsMissingSomething() || (_pointing && _pointing->IsMissingSomething());
    const float wasMissingFor = std::exchange(_missingTime, isMissing ? _missingTime + deltaTime : 0);
    // Holds only in the frame that crosses the limit: from 1.9 to 2.1 seconds it unlocks, from 2.1
    // to 2.3 it doesn't. The filter stays open until a later command locks it.
    if (_missingTime >= moment && wasMissingFor < moment) {
        _selectService->Unlock(); // whoever comes back to a lesson may have done its deed already
    }
    _commandTime += deltaTime;
    _touches += _input->IsButtonDown(0);
    if (_missingTime >= patience) {
        _routine.Stop();
        // The time is zero unless something is missing in this very frame, so if the command lacks
        // nothing, _pointing is set.
        GiveUp((command.IsMissingSomething() ? command : *_pointing).ComplainOfMissing());
    } else if (command.WaitsForPlayer() && _commandTime >= longWait && _touches >= manyTouches) {
        _routine.Stop();
        GiveUp({LogLevel::Warning, "the player finds no way to go on"});
    }
}

void TxtCommandEngine::GiveUp(const ScriptComplaint& complaint)
{
    // Only a warning means a lost player; an error is the script's own failure.
    _hasLostPlayer = complaint.level == LogLevel::Warning;
    Log::Write(complaint.level,
               fmt::format("{}: {}", PlaceOf(_commands[_current]->LineNumber), complaint.reason));
    Log::Write(complaint.level, fmt::format("The script {} is given up", _id));
    EndEarly();
}

void TxtCommandEngine::EndEarly()
{
    // The current command is included, as it may have done half its work; later ones have not
    // begun. One that throws doesn't keep the rest from being taken back.
    for (std::size_t i = 0; i <= _current; ++i) {
        try {
            _commands[i]->TakeBack();
        } catch (const std::exception& exception) {
            Log::Exception("What a script leaves on", exception);
        }
    }
    End();
}

// Neither the callback nor the listener is called here.
void TxtCommandEngine::OnDisabled()
{
    if (_isRunning) { // the filter outlives the building
        _isRunning = false;
        _selectService->Unlock();
    }
}

std::string TxtCommandEngine::PlaceOf(int lineNumber) const
{
    return TextProcessor::PlaceOf(lineNumber, _macros.get(), _id);
}

} // namespace Velmora::TextCommands
