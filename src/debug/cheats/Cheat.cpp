#include "debug/cheats/Cheat.h"

#include <fmt/format.h>

#include <exception>
#include <optional>
#include <thread>

#include "data/save/SavePorts.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/ComponentFields.h"
#include "engine/scene/Operations.h"

namespace Velmora::Tools {

void CheatAction::Run()
{
    _cheat._answer.clear();
    // What the game refuses it says in the log.
    const Log::Listening listening(
        [this, here = std::this_thread::get_id()](LogLevel level, const std::string& line) {
            if (level != LogLevel::Log && std::this_thread::get_id() == here) {
                _cheat.Tell(line);
            }
        });
    std::optional<Save::SaveScope> scope;
    if (_cheat._saveService) {
        scope.emplace(*_cheat._saveService);
    }
    try {
        _deed();
        if (_cheat._saveService) {
            _cheat._saveService->Save(nullptr);
        }
    } catch (const std::exception& exception) {
        Log::Warning("{}: {}", _name, exception.what());
    }
    if (_cheat._answer.empty()) {
        _cheat.Tell(fmt::format("{}: done", _name));
    }
}

std::vector<CheatAction>& Cheat::Actions()
{
    if (_actions.empty()) {
        CheatActions actions(*this, _actions);
        OfferActions(actions);
    }
    return _actions;
}

void Cheat::SetField(const std::string& json, Assets& assets, Types& types)
{
    _answer.clear();
    try {
        SetFields(*this, json, assets, types);
    } catch (const std::exception& exception) {
        Tell(exception.what());
    }
}

void Cheat::Inject(Container& container)
{
    container.FillOptional(_saveService);
}

void Cheat::Offer(Operations& operations)
{
    for (CheatAction& action : Actions()) {
        operations(action.Name(), &action, &CheatAction::Run);
    }
}

void Cheat::Say(const std::string& line)
{
    Log::Info("{}", line);
    Tell(line);
}

Cheat::Choices Cheat::ChoicesOf(const std::vector<std::string>& texts)
{
    Choices choices;
    for (const std::string& text : texts) {
        choices.push_back({text, text});
    }
    return choices;
}

void Cheat::Tell(std::string_view line)
{
    _answer += _answer.empty() ? "" : "\n";
    _answer += line;
}

} // namespace Velmora::Tools
