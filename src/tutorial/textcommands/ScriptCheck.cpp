/*
 * Checks tutorial scripts without playing them. The constructor gathers the names of objects and
 * events that the templates and the building can offer; Run then adds the cells of one level,
 * parses the script together with the macros and lets the commands check themselves through the
 * Need, AtMost and SetLeftOn methods. Those methods share the current command and line, which
 * CheckCommand sets beforehand. Problems end in ComplainAt, which adds the place and passes a
 * given text on only once.
 */
#include "tutorial/textcommands/ScriptCheck.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/InvariantText.h"
#include "engine/base/NearestWord.h"
#include "engine/files/Json.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "kernel/enums/Enums.h"
#include "tutorial/textcommands/TxtEventService.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/MenuController.h"
#include "world/grid/LevelFile.h"

namespace Velmora::TextCommands {
namespace {

// A command word that counts only in capitals belongs in this list, or CheckCommand will not
// notice it in small letters.
constexpr std::string_view keywords[] = {"CHECK_HISTORY", "ENTER",   "EXIT", "FOLLOW", "HIDE",
                                         "NO_POINTER",    "NO_WAIT", "PLAY", "SHOW",   "UNLOCK"};

// The result only points into the two sets, so use it before either of them changes.
std::vector<std::string_view> ListOf(const std::set<std::string>& some, const std::set<std::string>& others)
{
    std::vector<std::string_view> all(some.begin(), some.end());
    all.insert(all.end(), others.begin(), others.end());
    return all;
}

/// How many words a macro takes: the highest placeholder in its body.
std::size_t CountParameters(const std::vector<std::string>& body)
{
    std::size_t count = 0;
    for (const std::string& line : body) {
        for (std::size_t at = line.find('$'); at != line.npos; at = line.find('$', at + 1)) {
            // One digit is read, so $12 counts as $1. A body with $1 and $3 takes 3 words, even
            // though $2 is never used, and a $ at the end of a line adds nothing.
            const char digit = at + 1 < line.size() ? line[at + 1] : '0';
            count = std::max(count, static_cast<std::size_t>(std::clamp(digit, '0', '9') - '0'));
        }
    }
    return count;
}

} // namespace

ScriptCheck::ScriptCheck(Assets& content, const Fonts& letters, const TxtCommandList& commands, Report report)
    : _content(content),
      _letters(letters),
      _commands(commands),
      _report(std::move(report)),
      _macros(content.Load<TextAsset>("scripts/macros"))
{
    CollectObjects();
}

void ScriptCheck::CollectObjects()
{
    std::vector<std::string_view> names;
    // The names collected here are views into the templates; they become strings of their own when
    // they go into _objects after the loop.
    for (const SceneObject* object : _content.LoadTemplates("")) {
        AddNames(*object, names);
        // Inactive ones count too, since a script may well speak of something that is hidden in
        // its template.
        for (const Targetable* target : object->GetAllBelow<Targetable>(Include::Inactive)) {
            _objects.insert(target->KeyId());
        }
        for (const UI::BaseButton* button : object->GetAllBelow<UI::BaseButton>(Include::Inactive)) {
            _events.insert("UI/BUTTON/" + button->Object().Name());
        }
        for (const UI::MenuController* menu : object->GetAllBelow<UI::MenuController>(Include::Inactive)) {
            _events.insert("UI/SHOW/" + menu->Id());
            _events.insert("UI/HIDE/" + menu->Id());
        }
    }
    _objects.insert(names.begin(), names.end());
    // These get their names in the building.
    for (const EnumName& kind : NamesOf(ePickup())) {
        _objects.insert(fmt::format("pickup_{}", kind.name));
        _events.insert(fmt::format("PICKUP_COLLECTED/{}", kind.name));
    }
    for (const char* reward : {"GENERATOR", "CHECKPOINT"}) {
        _objects.insert(fmt::format("ActivateButton_{}", reward));
        _events.insert(fmt::format("UI/BUTTON/ActivateButton_{}", reward));
    }
    for (int i = 0; i < 100; ++i) {
        // Two digits with a leading zero, worker_00 to worker_99; worker_7 would be unknown.
        _objects.insert(fmt::format("worker_{:02}", i));
        _objects.insert(fmt::format("wheelbarrow_{:02}", i));
    }
    _events.insert({"WORKER_LEVEL_UP", "WORKER_START_WORKING", "WHEELBARROW_RELEASED"});
}

void ScriptCheck::CollectCells(int level)
{
    // Cleared before reading, so that cells of the level checked before do not remain if this one
    // can't be read.
    _cells.clear();
    _cellEvents.clear();
    Grid::GridJsonData building;
    // Levels below 1 use the file of level 1.
    const std::string file = fmt::format("Levels/level_{:02}.json", std::max(1, level));
    try {
        ReadJson(_content.ReadText(file), building);
    } catch (const std::exception&) {
        return; // the check of levels says why
    }
    for (int row = 0; row < building.height; ++row) {
        for (int column = 0; column < building.width; ++column) {
            // Row comes first, then column, both from 0: height 2 and width 3 give Cell_0_0 to
            // Cell_1_2.
            _cells.insert(fmt::format("Cell_{}_{}", row, column));
            _cellEvents.insert(fmt::format("CELL_{}_{}_OCCUPIED", row, column));
        }
    }
}

// Starts each script afresh but keeps _reported, so the same complaint is not repeated in a later
// run of this object.
void ScriptCheck::Run(const std::string& id, int level)
{
    _id = id;
    _line = 0;
    _leftOn.clear();
    _used.clear();
    box = 0;
    CollectCells(level);
    const auto script = _content.Load<TextAsset>("scripts/" + id);
    if (!script) {
        Complain("there is no such script");
        return;
    }
    // Macros and script become one list with one numbering, which is why ComplainAt needs PlaceOf
    // to find the place again.
    const std::vector<std::string> lines = TextProcessor::Join(_macros.get(), script->text);
    TextProcessor reader(_commands, nullptr);
    const TextProcessor::Commands commands = reader.ProcessLines(lines, *this);
    CheckWords(lines, reader);
    // The order of the script matters: SetLeftOn strikes out what an earlier command has set, and
    // Uses knows only the names met so far.
    for (const auto& command : commands) {
        CheckCommand(*command);
    }
    for (const std::string& what : _leftOn) {
        Complain(what + " is still on when the script ends");
    }
}

void ScriptCheck::CheckWords(const std::vector<std::string>& lines, const TextProcessor& reader)
{
    for (std::size_t i = 0; i < lines.size(); ++i) {
        // Lines are counted from 1, the index from 0.
        _line = static_cast<int>(i) + 1;
        const std::vector<std::string> words = SplitText(lines[i], ' ');
        if (lines[i].empty() || words[0].starts_with("//")) {
            continue;
        }
        if (std::ranges::count(words, "") > 0) {
            Complain("a blank too many: all words behind it count as later ones");
        }
        const std::vector<std::string>* macro = reader.FindMacro(words[0]);
        // The first word is the name of the macro and does not count as one of its words.
        if (macro && CountParameters(*macro) != words.size() - 1) {
            Complain(fmt::format("{} takes so many words: {}", words[0], CountParameters(*macro)));
        }
    }
}

void ScriptCheck::CheckCommand(const TxtCommandBase& command)
{
    _line = command.LineNumber;
    // AtMost reads the line through this pointer, so it has to be set before Check is called.
    _command = &command;
    for (const std::string& word : command.GetParsedLine(command.Line)) {
        const std::string upper = ToUpper(word);
        // "Unlock" differs from "UNLOCK", which is in the list, so it gets a complaint; "UNLOCK"
        // itself equals its capitals and passes.
        if (word != upper && std::ranges::find(keywords, upper) != std::end(keywords)) {
            Complain(fmt::format("\"{}\" counts only in capitals", word));
        }
    }
    command.Check(*this);
}

// Compares beginnings only: after worker_03 has been needed, asking for "worker_" gives true.
bool ScriptCheck::Uses(std::string_view name) const
{
    return std::ranges::any_of(_used, [name](const std::string& used) { return used.starts_with(name); });
}

void ScriptCheck::NeedOneOf(const std::string& kind, const std::string& word,
                            const std::vector<std::string_view>& known)
{
    if (std::ranges::find(known, word) == known.end()) {
        Complain(fmt::format("there is no {} \"{}\"{}", kind, word, Suggestion(word, known)));
    }
}

void ScriptCheck::NeedTarget(const std::string& name)
{
    // Noted before the test, so a name counts as used even if it is unknown.
    _used.insert(name);
    if (!_objects.contains(name) && !_cells.contains(name)) {
        Complain(ComplainOfName(name, ListOf(_objects, _cells)));
    }
}

void ScriptCheck::NeedEvent(const std::string& name)
{
    _used.insert(name);
    if (!_events.contains(name) && !_cellEvents.contains(name)) {
        // The joined list is built only after both sets have failed, so NeedOneOf is called here
        // for its complaint and its suggestion.
        NeedOneOf("event", name, ListOf(_events, _cellEvents));
    }
}

void ScriptCheck::AtMost(std::size_t words)
{
    // The command word is included: a command that reads two words behind its name allows 3.
    const std::size_t count = _command->GetParsedLine(_command->Line).size();
    if (count > words) {
        Complain(fmt::format("{} words, of which it understands {}", count, words));
    }
}

void ScriptCheck::SetLeftOn(const std::string& what, bool isOn)
{
    if (isOn) {
        _leftOn.insert(what);
    } else {
        _leftOn.erase(what);
    }
}

void ScriptCheck::OnBadLine(int line, const std::string&, const std::string& explanation)
{
    ComplainAt(line, explanation);
}

void ScriptCheck::ComplainAt(int line, const std::string& problem)
{
    const std::string complaint =
        fmt::format("{}: {}", TextProcessor::PlaceOf(line, _macros.get(), _id), problem);
    // The place is part of the text, so the same problem on two different lines is reported twice,
    // but one found again at the same place is not.
    if (_reported.insert(complaint).second) {
        _report(complaint);
    }
}

} // namespace Velmora::TextCommands
