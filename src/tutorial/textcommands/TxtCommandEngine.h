#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Component.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/textcommands/TextProcessor.h"
#include "tutorial/textcommands/TxtCommandBase.h"

namespace Velmora {
class Assets;
class Input;
class TextAsset;
} // namespace Velmora

namespace Velmora::TextCommands {

/// Runs scripts, command by command. Meanwhile the player can't move the view and touches only what the
/// script allows; so a script that can't go on is given up, and the game goes on as if it had ended. Its
/// object is never switched off: the script would end without a word.
class TxtCommandEngine : public Component, public ITxtCommandEngine {
public:
    void Launch(const std::string& entireText, Callback<void()> onFinished, const std::string& id) override;
    void LaunchFromFile(const std::string& fileName, Callback<void()> onFinished) override;
    bool IsTidyingUp() const override;
    bool HasLostPlayer() const override { return _hasLostPlayer; }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnUpdate(float deltaTime) override;
    void OnDisabled() override;

private:
    Routine Execute();
    bool AwaitsDeedFrom(std::size_t first) const;
    void LockFor(const TxtCommandBase& command);
    void FinalizeLastCommands();
    void End();
    void GiveUp(const ScriptComplaint& complaint);
    /// Before its last command, so what it has left on is switched off.
    void EndEarly();
    /// The file and its line.
    std::string PlaceOf(int lineNumber) const;

    /// How long what a script points at may be away: a box is hidden while the crane brings it.
    static constexpr float patience = 5;
    /// How long the player may stand before locked doors meanwhile, without a hand.
    static constexpr float moment = 2;
    /// A player who has touched the screen so often in so many seconds is looking for a way out.
    static constexpr float longWait = 15;
    static constexpr int manyTouches = 10;

    ITxtCommandsSelectService* _selectService = nullptr;
    ITxtCommandsCameraService* _cameraService = nullptr;
    ITxtEngineEventListener* _engineEventListener = nullptr;
    Assets* _assets = nullptr;
    Input* _input = nullptr;
    std::shared_ptr<TextAsset> _macros;
    std::unique_ptr<TextProcessor> _fileLoader;

    TextProcessor::Commands _commands;
    Callback<void()> _onFinished;
    std::string _id;
    RoutineHandle _routine;
    int _runs = 0;
    bool _isRunning = false;
    bool _wantsDeeds = false;
    bool _hasLostPlayer = false;

    std::size_t _current = 0;
    const TxtCommandBase* _pointing = nullptr;
    float _missingTime = 0, _commandTime = 0;
    int _touches = 0;
};

} // namespace Velmora::TextCommands
