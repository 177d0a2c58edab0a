/*
 * Lets menus ask for their controls anew in each frame while the scene objects behind them last.
 * Take finds the object that an earlier pass made for a control, or copies it from a template.
 * _groups is the stack of parents being filled, each with the index of its next child, and
 * EndGroup destroys the children that the pass did not ask for. A pass runs from BeginPass to
 * EndPass. A press waits as a flag in the control until the method that draws it reads and clears
 * it.
 */
#include "debug/editor/GameEditorUI.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "debug/editor/GameEditor.h"
#include "debug/editor/GameEditorSettings.h"
#include "engine/base/InvariantText.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Operations.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"

namespace Velmora::Tools {
namespace {

// Drops every character that is not among the letters: "12a3" filtered by digits gives "123".
std::string Only(std::string_view letters, std::string text)
{
    std::erase_if(text, [letters](char letter) { return letters.find(letter) == letters.npos; });
    return text;
}

} // namespace

void EditorControl::Describe(Fields& fields)
{
    fields("caption", caption)("value", value)("field", field)("toggle", toggle)("slider", slider);
    fields("content", content);
}

void EditorControl::Offer(Operations& operations)
{
    operations("Press", this, &EditorControl::Press);
}

// ---- one pass

void GameEditorUI::BeginPass(SceneObject& object, SceneObject* scrolled)
{
    _groups.clear(); // a pass that broke off left them open
    _groups.push_back({&object, 0});
    _scrolled = scrolled;
}

// Ends the fixed part and sends the controls that follow to the scrolled one. It closes just the
// innermost group, so it has to come before any other is opened, in a pass that was given a
// scrolled object. The exchange tells EndPass that this part has had its turn.
void GameEditorUI::StartScroll()
{
    EndGroup();
    _groups.push_back({std::exchange(_scrolled, nullptr), 0});
}

void GameEditorUI::EndPass()
{
    if (_scrolled) { // nothing does
        // Without StartScroll the scrolled part is opened here with nothing in it, so that closing
        // it removes what an earlier menu left there.
        _groups.push_back({_scrolled, 0});
    }
    while (!_groups.empty()) {
        EndGroup();
    }
}

void GameEditorUI::Open(EditorControl& control)
{
    _groups.push_back({&*control.content, 0});
}

void GameEditorUI::EndGroup()
{
    const Group group = _groups.back();
    _groups.pop_back();
    // With next at 2 and five children, those at 2, 3 and 4 go.
    for (std::size_t i = group.next; i < group.object->ChildCount(); ++i) {
        // Take skips children that are switched off, so one that is on its way out is not used
        // again.
        group.object->Child(i).SetActive(false);
        group.object->Child(i).Destroy();
    }
}

// Finds the next control of the current group by template and name, or makes it. If the group
// holds A, B and C and a pass asks for A and C, C moves up to index 1, and B, now behind it, goes
// in EndGroup. Equal names are no trouble: the search starts at next, so the second request gets
// another child.
EditorControl& GameEditorUI::Take(const char* path, std::string_view name)
{
    // A reference into the map, so the template is loaded at the first request and found there
    // afterwards.
    const SceneObject*& original = _originals[path];
    if (!original && !(original = _assets.LoadTemplate(path))) {
        throw std::runtime_error(fmt::format("there is no template {}", path));
    }
    Group& group = _groups.back();
    for (std::size_t i = group.next; i < group.object->ChildCount(); ++i) {
        SceneObject& child = group.object->Child(i);
        auto* control = child.Get<EditorControl>();
        if (control && control->original == original && child.Name() == name && child.IsSwitchedOn()) {
            if (i != group.next) {
                child.SetSiblingIndex(group.next);
            }
            ++group.next;
            return *control;
        }
    }
    SceneObject& made = group.object->AddCopy(*original);
    made.SetName(std::string(name));
    made.SetSiblingIndex(group.next++);
    // The size is set once, when the copy is made. Labels that are switched off are included, as
    // they may be shown later.
    for (Velmora::Label* label : made.GetAllBelow<Velmora::Label>(Include::Inactive)) {
        TextStyle style = label->Style();
        style.size = static_cast<float>(_sizes.fontSize);
        label->SetStyle(style);
    }
    auto& control = *made.Get<EditorControl>();
    // Marks the copy with its template, without which the search above would never find it again.
    control.original = original;
    return control;
}

// ---- the controls

bool GameEditorUI::Button(std::string_view caption)
{
    EditorControl& control = Take("editor/button", caption);
    control.caption->SetText(caption);
    // Reading clears the flag, so one press is reported to one pass.
    return std::exchange(control.isPressed, false);
}

// Takes a name besides the caption, because the caption may change between passes while the
// control has to stay the same one.
bool GameEditorUI::Entry(std::string_view caption, std::string_view name)
{
    EditorControl& control = Take("editor/entry", name);
    control.caption->SetText(caption);
    return std::exchange(control.isPressed, false);
}

void GameEditorUI::Label(std::string_view text)
{
    Take("editor/label", "Label").caption->SetText(text);
}

void GameEditorUI::Box(std::string_view caption)
{
    Take("editor/box", "Box").caption->SetText(caption);
}

// Returns the text if the user has changed it since the last pass, else null. The field's shown
// holds the text last put in or read, so any difference comes from typing. The pointer leads into
// the control and is meant to be read at once.
const std::string* GameEditorUI::Typed(std::string_view label, const std::string& val)
{
    EditorControl& control = Take("editor/field", label);
    control.caption->SetText(label);
    if (control.field->Text() != control.shown) {
        control.shown = control.field->Text();
        return &control.shown;
    }
    // Only afterwards: who empties a number to write another one must not get the old one back.
    if (!control.field->IsFocused() && control.shown != val) {
        control.shown = val;
        control.field->SetText(val);
    }
    return nullptr;
}

std::string GameEditorUI::TextField(std::string_view label, const std::string& val)
{
    const std::string* typed = Typed(label, val);
    return typed ? *typed : val;
}

int GameEditorUI::IntField(std::string_view label, int val)
{
    const std::string* typed = Typed(label, fmt::to_string(val));
    const auto number = typed ? ParseWhole(Only("-0123456789", *typed)) : std::nullopt;
    // Text that gives no number, or one outside int such as 99999999999, leaves val as it was.
    // Typed then puts val back into the field when it has lost the focus.
    return number && std::in_range<int>(*number) ? static_cast<int>(*number) : val;
}

float GameEditorUI::FloatField(std::string_view label, float val)
{
    std::string shown = fmt::format("{:.7f}", val);
    // Cuts trailing zeros but keeps one digit after the point: "1.5000000" becomes "1.5", and
    // "2.0000000" becomes "2.0".
    shown.erase(std::max(shown.find_last_not_of('0'), shown.find('.') + 1) + 1);
    const std::string* typed = Typed(label, shown);
    const auto number = typed ? ParseNumber(Only("0123456789.", *typed)) : std::nullopt;
    return number ? static_cast<float>(*number) : val;
}

bool GameEditorUI::Toggle(std::string_view label, bool val)
{
    EditorControl& control = Take("editor/toggle", label);
    control.caption->SetText(label);
    val = std::exchange(control.isPressed, false) ? !val : val;
    // Set in every pass, so the toggle also follows a value that the menu changed by itself.
    control.toggle->SetOn(val);
    return val;
}

float GameEditorUI::Slider(std::string_view label, float val, float minVal, float maxVal)
{
    EditorControl& control = Take("editor/slider", label);
    control.caption->SetText(label);
    control.slider->SetRange(minVal, maxVal);
    // What it shows is the last pass's value unless a finger has moved it since.
    if (val != control.given) {
        control.slider->SetValue(val);
    }
    control.given = control.slider->Value();
    control.value->SetText(fmt::format("{:.3f}", control.given));
    return control.given;
}

bool GameEditorUI::StartCollapse(std::string_view label, bool open)
{
    // The section's group is opened even when it is folded, and the fold entry lies inside it, so
    // the caller has to end it in both cases.
    Open(Take("editor/section", fmt::format("{}Section", label)));
    // The arrow in the caption changes with the state, the name does not, so Take finds the same
    // entry. The arrow turns in the pass after the press.
    if (Entry(fmt::format("{} {}", open ? "▼" : "▷", label), fmt::format("{}Fold", label))) {
        open = !open;
    }
    return open;
}

int GameEditorUI::ListPicker(std::string_view label, int curPick, const std::vector<std::string>& enumNames,
                             bool& isOpen)
{
    // A pick outside the list becomes the first one. An empty list has no first one, and at()
    // below throws.
    if (curPick < 0 || curPick >= static_cast<int>(enumNames.size())) {
        curPick = 0;
    }
    StartGroup();
    EditorControl& control = Take("editor/picker", label);
    control.caption->SetText(label);
    control.value->SetText(enumNames.at(static_cast<std::size_t>(curPick)));
    // A press flips isOpen, and without one it keeps its value.
    isOpen = std::exchange(control.isPressed, false) != isOpen;
    // The mark stays with the old pick throughout this pass, although curPick may change in the
    // loop.
    const int shown = curPick;
    for (int i = 0; isOpen && i < static_cast<int>(enumNames.size()); ++i) {
        const std::string& name = enumNames[static_cast<std::size_t>(i)];
        if (Entry((i == shown ? " > " : " - ") + name, name)) {
            curPick = i;
            // Ends the loop too. The entries not reached are removed by EndGroup, the others in
            // the next pass.
            isOpen = false;
        }
    }
    EndGroup();
    return curPick;
}

std::string GameEditorUI::ListPicker(std::string_view label, const std::string& curPickString,
                                     const std::vector<std::string>& enumNames, bool& isOpen)
{
    const auto picked = std::find(enumNames.begin(), enumNames.end(), curPickString);
    // A text that is not in the list counts as the first name, which is then returned.
    const auto index = picked == enumNames.end() ? 0 : static_cast<int>(picked - enumNames.begin());
    return enumNames.at(static_cast<std::size_t>(ListPicker(label, index, enumNames, isOpen)));
}

bool GameEditorUI::BackButton()
{
    const bool isPressed = Button("Back");
    if (isPressed) {
        // Disables the calling menu at once if there is one below, so the caller should not use
        // its scene services after this.
        _editor.PopMenu();
    }
    return isPressed;
}

} // namespace Velmora::Tools
