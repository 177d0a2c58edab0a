#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/scene/Component.h"

namespace Velmora {
class Assets;
class Types;
} // namespace Velmora
namespace Velmora::Save {
struct ISaveService;
}

namespace Velmora::Tools {

class Cheat;

/// Something a cheat does at a press, or when a script calls it.
class CheatAction {
public:
    CheatAction(Cheat& cheat, std::string_view name, const Delegate<void()>& deed)
        : _cheat(cheat), _name(name), _deed(deed)
    {}
    std::string_view Name() const { return _name; }
    /// Saves once, at its end. Whatever was refused or failed meanwhile stands in the cheat's answer.
    void Run();

private:
    Cheat& _cheat;
    std::string_view _name;
    Delegate<void()> _deed;
};

/// Names the actions of a cheat: `actions("Spawn", this, &Hacks::Spawn)`.
class CheatActions {
public:
    CheatActions(Cheat& cheat, std::vector<CheatAction>& actions) : _cheat(cheat), _actions(actions) {}

    template <class T, class Base>
    CheatActions& operator()(std::string_view name, T* object, void (Base::*deed)())
    {
        _actions.emplace_back(_cheat, name, Delegate<void()>(object, deed));
        return *this;
    }

private:
    Cheat& _cheat;
    std::vector<CheatAction>& _actions;
};

/// Changes the running game for developers. `Describe` names the fields that they set before they press one
/// of its actions; the editor's menu "Cheats" shows both. In scripts: `set WorkersHacks {"_level": 7}`, then
/// `call WorkersHacks SpawnWorker`.
class Cheat : public Component {
public:
    /// One of the values that a field may take. The value is written like a text that was typed.
    struct Choice {
        std::string caption;
        std::string value;
    };
    using Choices = std::vector<Choice>;

    /// Empty for a field that takes anything.
    virtual Choices ChoicesFor(std::string_view /*field*/) const { return {}; }
    std::vector<CheatAction>& Actions();
    /// What the last action said, line by line, or why a field can't take its value.
    const std::string& Answer() const { return _answer; }
    /// Reads `{"_level": 7}`.
    void SetField(const std::string& json, Assets& assets, Types& types);

    void Inject(Container& container) override;
    void Offer(Operations& operations) final;

protected:
    virtual void OfferActions(CheatActions&) {}
    /// To the panel and to the log, as a plain line: a game that has logged an error ends as failed, and a
    /// list of what is there is none.
    void Say(const std::string& line);
    /// To the panel alone.
    void Tell(std::string_view line);

    /// A choice for each text.
    static Choices ChoicesOf(const std::vector<std::string>& texts);
    /// A choice for each record of a table, by its id.
    template <class Table>
    static Choices KeysOf(const Table& table)
    {
        Choices choices;
        for (const auto& [id, record] : table) {
            choices.push_back({id, id});
        }
        return choices;
    }

private:
    friend class CheatAction;

    std::vector<CheatAction> _actions; // made when they are first asked for
    std::string _answer;
    Save::ISaveService* _saveService = nullptr; // none before there is progress
};

} // namespace Velmora::Tools
