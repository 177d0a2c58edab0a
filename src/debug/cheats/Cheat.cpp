/*
 * Runs the actions of cheats and collects what they say into one answer text. An action clears the
 * answer, listens to the log while its deed runs, and saves at the end if there is a save service.
 * Fields are set from JSON through the same answer, and a separate check goes through the cheats
 * in the tool templates.
 */
#include "debug/cheats/Cheat.h"

#include <fmt/format.h>

#include <exception>
#include <optional>
#include <set>
#include <thread>

#include "data/save/SavePorts.h"
#include "debug/cheats/CheatTypes.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/ComponentFields.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"

namespace Velmora::Tools {

void CheatAction::Run()
{
    _cheat._answer.clear();
    // What the game refuses it says in the log.
    const Log::Listening listening(
        [this, here = std::this_thread::get_id()](LogLevel level, const std::string& line) {
            // Plain lines are left out because Say adds its own to the answer. Lines of other
            // threads are left out too, since they are not this action's and the answer has no
            // lock.
            if (level != LogLevel::Log && std::this_thread::get_id() == here) {
                _cheat.Tell(line);
            }
        });
    // The scope stays open until Run returns, so it spans both the deed and the explicit save.
    std::optional<Save::SaveScope> scope;
    if (_cheat._saveService) {
        scope.emplace(*_cheat._saveService);
    }
    try {
        _deed();
        // Inside the try, so a deed that throws skips the save, and a save that throws is reported
        // like a failed deed.
        if (_cheat._saveService) {
            _cheat._saveService->Save(nullptr);
        }
    } catch (const std::exception& exception) {
        // The listener is still active, so this warning also lands in the answer and keeps "done"
        // from being added.
        Log::Warning("{}: {}", _name, exception.what());
    }
    if (_cheat._answer.empty()) {
        _cheat.Tell(fmt::format("{}: done", _name));
    }
}

std::vector<CheatAction>& Cheat::Actions()
{
    // OfferActions is virtual, so it can't be reached from the base constructor and is called at
    // first use. Once filled, the list no longer grows, which keeps the addresses that Offer hands
    // out valid.
    if (_actions.empty()) {
        CheatActions actions(*this, _actions);
        OfferActions(actions);
    }
    return _actions;
}

void Cheat::SetField(const std::string& json, Assets& assets, Types& types)
{
    // An empty answer afterwards means that the value was taken.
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

namespace {

/// Finds the assets that nobody has named.
class EmptyAssets : public Fields {
public:
    std::vector<std::string> names;

protected:
    void Field(const char* name, void* value, const FieldType& type) override
    {
        if (type.kind == FieldType::Kind::Asset && !type.asset->get(value)) {
            names.emplace_back(name);
        }
    }
};

} // namespace

void CheckCheats(Assets& assets, const std::function<void(const std::string&)>& report)
{
    // Shared by both templates, so a cheat in "tools/boot" and one of the same name in
    // "tools/game" count as duplicates.
    std::set<std::string> names;
    for (const char* path : {"tools/boot", "tools/game"}) {
        const SceneObject* tools = assets.LoadTemplate(path);
        for (Cheat* cheat : tools ? tools->GetAllBelow<Cheat>(Include::Inactive) : std::vector<Cheat*>()) {
            const std::string& name = cheat->Object().Name();
            if (!names.insert(name).second) {
                report(fmt::format("{}: there is another cheat {}", path, name));
            }
            EmptyAssets empty;
            cheat->Describe(empty);
            for (const std::string& field : empty.names) {
                report(fmt::format("{}: {}: {} names nothing", path, name, field));
            }
        }
    }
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
    // The break goes before every line but the first: "a" and then "b" give "a\nb", with none at
    // the end.
    _answer += _answer.empty() ? "" : "\n";
    _answer += line;
}

} // namespace Velmora::Tools
