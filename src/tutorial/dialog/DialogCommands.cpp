/*
 * Turns the dialog lines of a text script into calls on the dialog service. Each command reads its
 * words in Parse, acts in Process and tests the same words against the content in Check. CHARACTER
 * and SAY are linked through DialogModelService: the first stores how somebody stands and makes
 * them the last one named, the second lets that one speak, so a SAY needs a CHARACTER before it. A
 * command that waits hands Ask() to the service as the callback and then suspends on Answer().
 * Checks are linked as well: BOX leaves its number in check.box, and SAY measures its text against
 * that box.
 */
#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/base/InvariantText.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Json.h"
#include "engine/files/OrderedMap.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "tutorial/dialog/DialogBoxes.h"
#include "tutorial/dialog/DialogCharacters.h"
#include "tutorial/dialog/DialogInstaller.h"
#include "tutorial/dialog/DialogModelService.h"
#include "tutorial/dialog/DialogPopup.h"
#include "tutorial/textcommands/TxtCommandBase.h"

namespace Velmora::Dialog {
namespace {

using TextCommands::ITxtScriptCheck;
using TextCommands::TxtCommandBase;
using Words = std::vector<std::string>;

// Goes along with each text key as the sheet to look in. The folder that TextsOfDialogs reads has
// the same name, so both have to change together.
constexpr const char* sheet = "DIALOG";
/// Nobody: the narrator speaks.
constexpr const char* narrator = "NONE";
constexpr const char* noWait = "NO_WAIT";
// CHARACTER and DIALOG report under this one name, so that their checks speak of the same state.
constexpr const char* dialogIsOn = "the dialog";

// Changes only the letters a to z, for example 'a' (97) to 'A' (65). Bytes outside that range,
// such as those of accented letters in UTF-8, stay as they are.
std::string Upper(std::string word)
{
    std::transform(word.begin(), word.end(), word.begin(), [](char letter) {
        return letter >= 'a' && letter <= 'z' ? static_cast<char>(letter - 32) : letter;
    });
    return word;
}

// The pointers lead into the loaded template and are not owned by the caller. Inactive objects
// count too, and a file that cannot be loaded gives an empty list.
template <class T>
std::vector<T*> AllOf(Assets& content, const char* file)
{
    const SceneObject* object = content.LoadTemplate(file);
    return object ? object->GetAllBelow<T>(Include::Inactive) : std::vector<T*>();
}

// The boxes of the first popup in the file, in the order that gives them their numbers in BOX
// lines. Empty without a popup.
std::vector<Ref<DialogMessageWidget>> Boxes(Assets& content)
{
    const auto popups = AllOf<DialogPopup>(content, "dialog/all");
    return popups.empty() ? std::vector<Ref<DialogMessageWidget>>() : popups[0]->Boxes();
}

/// Of a key, in each language.
OrderedMap<OrderedMap<std::string>> TextsOfDialogs(const Assets& content)
{
    OrderedMap<OrderedMap<std::string>> all;
    // Every file is read into the same map, so a key may stand in any of them.
    for (const std::string& path : content.FilePathsBelow("texts/DIALOG")) {
        ReadJson(content.ReadText(path), all);
    }
    return all;
}

void NeedText(ITxtScriptCheck& check, const std::string& key,
              const OrderedMap<OrderedMap<std::string>>& texts)
{
    std::vector<std::string_view> keys;
    for (const auto& [known, text] : texts) {
        keys.push_back(known);
    }
    check.NeedOneOf("text in the sheet DIALOG", key, keys);
}

/// Base of the lines that use the dialog.
class DialogCommand : public TxtCommandBase {
public:
    // A derived class that needs more services has to call this one too, or _dialogService stays
    // null.
    void Inject(Container& container) override { container.Fill(_dialogService); }
    // Puts away a dialog that is still on the screen, with nothing to run afterwards.
    void TakeBack() override
    {
        if (_dialogService->IsVisible()) {
            _dialogService->Hide({});
        }
    }

protected:
    IDialogService* _dialogService = nullptr;
};

/// Somebody comes, moves, makes a face or leaves.
class TxtCommandCharacter : public DialogCommand {
public:
    void Inject(Container& container) override;
    void Parse(const std::string& line) override;
    Routine Process() override;
    void Check(ITxtScriptCheck& check) const override;

private:
    enum class eCommandType { Unknown, Enter, Exit };

    void ReadWord(const std::string& word);

    DialogModelService* _dialogModelService = nullptr;
    std::string _characterName;
    eCharacterAlignment _alignment = eCharacterAlignment::TOP;
    bool _flipped = false;
    // Not taken from the remembered model, unlike the place, the flip and the expression: somebody
    // has the focus unless the line says LOST_FOCUS.
    bool _focus = true;
    std::string _expression = DialogCharacterModel().Expression;
    eCommandType _commandType = eCommandType::Unknown;
};

/// The one named last says a line, and waits until the player has read it.
class TxtCommandSay : public DialogCommand {
public:
    void Inject(Container& container) override;
    eLockType BlockType() const override { return eLockType::Background; }
    void Parse(const std::string& line) override;
    Routine Process() override;
    void Check(ITxtScriptCheck& check) const override;

private:
    void ShowExpression() const;

    DialogModelService* _dialogModelService = nullptr;
    std::string _stringToSay;
    std::string _expression;
    bool _noWait = false;
};

/// DIALOG SHOW and DIALOG HIDE.
class TxtCommandVisibility : public DialogCommand {
public:
    void Parse(const std::string& line) override { _command = Upper(NeedWord(GetParsedLine(line), 1)); }
    Routine Process() override;
    bool WaitsForPlayer() const override { return false; }
    void Check(ITxtScriptCheck& check) const override;

private:
    std::string _command;
};

class TxtCommandDialogBox : public DialogCommand {
public:
    void Parse(const std::string& line) override
    {
        // Word 0 is the command itself, so the number is word 1. A word that is no whole number
        // counts as box 0.
        _boxType = static_cast<int>(ParseWhole(NeedWord(GetParsedLine(line), 1)).value_or(0));
    }
    Routine Process() override
    {
        _dialogService->SetBoxData({_boxType});
        co_return;
    }
    void Check(ITxtScriptCheck& check) const override;

private:
    int _boxType = 0;
};

class TxtCommandDialogBoxOffset : public DialogCommand {
public:
    void Parse(const std::string& line) override
    {
        _offset = ParseToVector2(NeedWord(GetParsedLine(line), 1));
    }
    Routine Process() override
    {
        _dialogService->SetBoxOffset(_offset);
        co_return;
    }
    void Check(ITxtScriptCheck& check) const override { check.AtMost(2); }

private:
    Vec2 _offset;
};

/// Shows an extra picture by its name, or hides it.
class TxtCommandImage : public DialogCommand {
public:
    void Parse(const std::string& line) override;
    Routine Process() override;
    bool WaitsForPlayer() const override { return false; }
    void Check(ITxtScriptCheck& check) const override;

private:
    bool _hide = false;
    std::string _imageName;
};

} // namespace

// ---- what is remembered of everybody

const DialogCharacterModel* DialogModelService::GetCharacter(const std::string& name) const
{
    const auto found = _characterStatus.find(name);
    return found == _characterStatus.end() ? nullptr : &found->second;
}

eCharacterAlignment DialogModelService::GetCharacterAlignment(const std::string& name) const
{
    const DialogCharacterModel* model = GetCharacter(name);
    return model ? model->Position : eCharacterAlignment::TOP;
}

bool DialogModelService::GetFlipped(const std::string& name) const
{
    const DialogCharacterModel* model = GetCharacter(name);
    return model && model->Flipped;
}

// Somebody not yet named gets the default of a fresh model, TALK_01.
std::string DialogModelService::GetExpression(const std::string& name) const
{
    const DialogCharacterModel* model = GetCharacter(name);
    return model ? model->Expression : DialogCharacterModel().Expression;
}

// Replaces the whole earlier entry of that name. The entry is kept under the name as written; only
// the last speaker is turned to capitals, which is the form SAY compares with NONE.
void DialogModelService::SetCharacter(const std::string& name, const DialogCharacterModel& model)
{
    _characterStatus[name] = model;
    _lastCharacter = Upper(name);
}

// ---- CHARACTER

void TxtCommandCharacter::Inject(Container& container)
{
    DialogCommand::Inject(container);
    container.Fill(_dialogModelService);
}

void TxtCommandCharacter::Parse(const std::string& line)
{
    const Words words = GetParsedLine(line);
    _characterName = NeedWord(words, 1);
    // Starts from what the last line said of this character, so a line names only what changes.
    // After "CHARACTER ANNA FLIPPED SMILE" a plain "CHARACTER ANNA" keeps both the flip and SMILE.
    // When no service was injected, the defaults of the members stay.
    if (_dialogModelService) {
        _alignment = _dialogModelService->GetCharacterAlignment(_characterName);
        _flipped = _dialogModelService->GetFlipped(_characterName);
        _expression = _dialogModelService->GetExpression(_characterName);
    }
    std::for_each(words.begin() + 2, words.end(), [this](const std::string& word) { ReadWord(word); });
}

// The order of the words does not matter, since each is known by its value. Whatever is no place,
// flip, focus or ENTER and EXIT is taken as the expression, so a misspelled word ends up there,
// and the last such word wins. "TOP FLIPPED SMILE" sets the place to TOP, the flip to true and the
// expression to SMILE.
void TxtCommandCharacter::ReadWord(const std::string& word)
{
    const std::string upper = Upper(word);
    const EnumNames positions = NamesOf(eCharacterAlignment());
    const auto position = std::find_if(positions.begin(), positions.end(),
                                       [&upper](const EnumName& name) { return name.name == upper; });
    if (position != positions.end()) {
        _alignment = static_cast<eCharacterAlignment>(position->value);
    } else if (upper == "FLIPPED" || upper == "NOT_FLIPPED") {
        _flipped = upper == "FLIPPED";
    } else if (upper == "FOCUS" || upper == "LOST_FOCUS") {
        _focus = upper == "FOCUS";
    } else if (word == "ENTER" || word == "EXIT") {
        _commandType = word == "ENTER" ? eCommandType::Enter : eCommandType::Exit;
    } else {
        // Kept as written, not in capitals, because it is compared with the keys of the
        // expressions.
        _expression = word;
    }
}

Routine TxtCommandCharacter::Process()
{
    // Done before anything is shown, and also for EXIT and the narrator: the next SAY asks the
    // service who speaks, not the stage.
    _dialogModelService->SetCharacter(_characterName,
                                      {_characterName, _alignment, _flipped, _expression, _focus});
    const bool isNarrator = _characterName == narrator;
    // On EXIT the place serves as the exit point. The narrator never takes this way, so a NONE
    // line goes to ShowCharacter even with EXIT.
    if (!isNarrator && _commandType == eCommandType::Exit) {
        _dialogService->HideCharacter(_characterName, _alignment);
    } else {
        const DialogCharacterData data{.characterId = _characterName,
                                       .expression = isNarrator ? narrator : _expression,
                                       .colorCode = isNarrator ? NARRATOR_COLOR_CODE : DEFAULT_COLOR_CODE,
                                       .focus = _focus,
                                       .flipped = _flipped,
                                       .entryPoint = _alignment,
                                       .alignment = _alignment,
                                       .offset = {}};
        _dialogService->ShowCharacter(data);
    }
    // The narrator lets the script go on at once, everybody else holds it for 0.3 seconds.
    if (!isNarrator) {
        co_await Seconds{0.3f};
    }
}

void TxtCommandCharacter::Check(ITxtScriptCheck& check) const
{
    check.SetLeftOn(dialogIsOn, true);
    const auto characters = AllOf<DialogCharacter>(check.Content(), "dialog/stage");
    std::vector<std::string_view> names{narrator}, expressions;
    for (const DialogCharacter* character : characters) {
        names.push_back(character->Id());
        for (const CharacterExpressionData& expression : character->Expressions()) {
            // Collects the expressions of the named character alone. The list stays empty for the
            // narrator and for an unknown speaker, so the latter gets one complaint about the name
            // and none about the face.
            if (character->Id() == _characterName) {
                expressions.push_back(expression.key);
            }
        }
    }
    check.NeedOneOf("speaker", _characterName, names);
    // The name is also the key of the title above the line. The narrator speaks without a title
    // and needs no such text.
    if (_characterName != narrator) {
        NeedText(check, _characterName, TextsOfDialogs(check.Content()));
    }
    if (!expressions.empty()) {
        check.NeedOneOf("expression of " + _characterName, _expression, expressions);
    }
}

// ---- SAY

void TxtCommandSay::Inject(Container& container)
{
    DialogCommand::Inject(container);
    container.Fill(_dialogModelService);
}

// The expression is optional and stands before NO_WAIT. "SAY KEY SMILE NO_WAIT" has four words and
// sets both; in "SAY KEY NO_WAIT" word 2 is NO_WAIT itself, so the expression stays empty and the
// face does not change.
void TxtCommandSay::Parse(const std::string& line)
{
    const Words words = GetParsedLine(line);
    _stringToSay = NeedWord(words, 1);
    _noWait = HasWord(words, noWait);
    _expression = words.size() > 2 && words[2] != noWait ? words[2] : "";
}

void TxtCommandSay::ShowExpression() const
{
    // None for somebody who has left, and still says the line.
    const DialogCharacterData* shown =
        _dialogService->GetActiveCharacterData(_dialogModelService->LastCharacter());
    if (shown && !_expression.empty()) {
        // Works on a copy, in which everything but the expression stays as it is shown now. The
        // remembered model is not touched, so the next CHARACTER line starts from the face it had
        // before.
        DialogCharacterData changed = *shown;
        changed.expression = _expression;
        _dialogService->ShowCharacter(changed);
    }
}

Routine TxtCommandSay::Process()
{
    const std::string& speaker = _dialogModelService->LastCharacter();
    // The narrator gets no title and a colour code of their own. DialogPopup also looks at this
    // code to keep the mouths still.
    if (speaker == narrator) {
        const DialogMessageData message(_stringToSay, sheet, eTextSpeed::Normal, NARRATOR_COLOR_CODE);
        _dialogService->ShowMessage(message, nullptr, Ask());
    } else {
        ShowExpression();
        const DialogMessageData message(_stringToSay, sheet);
        const DialogTitleData title(speaker, sheet);
        _dialogService->ShowMessage(message, &title, Ask());
    }
    // The line is on its way already. With NO_WAIT the script goes on without suspending on
    // Answer(), and the arrow goes, as no tap is expected.
    if (_noWait) {
        _dialogService->HideArrow();
        co_return;
    }
    _dialogService->ShowArrow();
    co_await Answer();
}

void TxtCommandSay::Check(ITxtScriptCheck& check) const
{
    check.AtMost(4);
    const auto texts = TextsOfDialogs(check.Content());
    NeedText(check, _stringToSay, texts);
    const auto boxes = Boxes(check.Content());
    // Without such a box there is nothing to measure against. The text key has been checked by
    // then.
    if (check.box >= static_cast<int>(boxes.size())) {
        return;
    }
    const DialogMessageWidget& box = *boxes[static_cast<std::size_t>(check.box)];
    if (!_noWait && !box.IsInteractable()) {
        check.Complain("nobody can tap on this line: the box lets touches through, so it needs NO_WAIT");
    }
    if (const auto said = texts.find(_stringToSay); said != texts.end()) {
        // Measured in every language, since a line that fits in one may be too long in another.
        // Each one that does not fit gets its own complaint.
        for (const auto& [language, text] : said->second) {
            if (!box.HasRoomFor(text, check.Letters())) {
                check.Complain(
                    fmt::format("{} does not fit into box {} in {}", _stringToSay, check.box, language));
            }
        }
    }
}

// ---- DIALOG, BOX and IMAGE

Routine TxtCommandVisibility::Process()
{
    if (_command == "SHOW") {
        _dialogService->Show(Ask());
    } else if (_command == "HIDE") {
        _dialogService->Hide(Ask());
    } else {
        // Any other word leaves before Answer(), because no call was given Ask() and nothing would
        // wake the routine.
        co_return;
    }
    co_await Answer();
}

// The state after the line is on for SHOW and off for any other word.
void TxtCommandVisibility::Check(ITxtScriptCheck& check) const
{
    check.AtMost(2);
    check.NeedOneOf("action", _command, {"SHOW", "HIDE"});
    check.SetLeftOn(dialogIsOn, _command == "SHOW");
}

void TxtCommandDialogBox::Check(ITxtScriptCheck& check) const
{
    check.AtMost(2);
    const int count = static_cast<int>(Boxes(check.Content()).size());
    // With three boxes, 0 to 2 are good and 3 is not.
    if (_boxType < 0 || _boxType >= count) {
        check.Complain(fmt::format("there is no box {}, only 0 to {}", _boxType, count - 1));
    } else {
        // Kept only when the number is good, so SAY goes on measuring against the last valid box.
        check.box = _boxType;
    }
}

void TxtCommandImage::Parse(const std::string& line)
{
    const Words words = GetParsedLine(line);
    _hide = false;
    // HIDE counts in any place and in small letters too. Any other word is the picture, and the
    // last one wins.
    std::for_each(words.begin() + 1, words.end(), [this](const std::string& word) {
        if (Upper(word) == "HIDE") {
            _hide = true;
        } else {
            _imageName = word;
        }
    });
}

Routine TxtCommandImage::Process()
{
    if (_hide) {
        _dialogService->HideExtraImage();
    } else if (!_imageName.empty()) {
        _dialogService->ShowExtraImage(_imageName);
    }
    // One frame passes in each case, even when there was neither HIDE nor a name. The animation of
    // the picture is not waited for.
    co_await NextFrame{};
}

void TxtCommandImage::Check(ITxtScriptCheck& check) const
{
    check.AtMost(2);
    // HIDE needs no picture. Otherwise the name has to load as a Sprite, and the complaint adds a
    // suggestion.
    if (!_hide && !check.Content().Load<Sprite>(_imageName)) {
        check.Complain(fmt::format("there is no picture \"{}\"{}", _imageName,
                                   check.Content().SuggestionFor(_imageName)));
    }
}

void AddDialogCommands(TextCommands::TxtCommandList& list)
{
    list.Add<TxtCommandCharacter>("CHARACTER");
    list.Add<TxtCommandSay>("SAY");
    list.Add<TxtCommandVisibility>("DIALOG");
    list.Add<TxtCommandDialogBox>("BOX");
    list.Add<TxtCommandDialogBoxOffset>("BOX_OFFSET");
    list.Add<TxtCommandImage>("IMAGE");
}

} // namespace Velmora::Dialog
