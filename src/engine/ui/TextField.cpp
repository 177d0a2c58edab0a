/*
 * Edits a line of text with letters from Input while it has the focus. A click selects the object
 * in PointerEvents and starts typing; each update checks that selection, feeds the typed letters
 * to Take and redraws the label. Focus changes go through SetFocused, which keeps Input, the
 * selection and the mark in step.
 */
#include "engine/ui/TextField.h"

#include <cmath>

#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvents.h"

namespace Velmora {

void TextField::Describe(Fields& fields)
{
    Widget::Describe(fields);
    fields("text", _text);
}

void TextField::Inject(Container& container)
{
    Widget::Inject(container);
    container.Fill(_pointerEvents, _input);
    _mark = Object().FindBelow("Chosen");
    const SceneObject* label = Object().FindBelow("Text");
    _label = label ? label->Get<Label>() : nullptr;
    Show();
}

void TextField::SetText(std::string_view text)
{
    if (_text != text) {
        _text = text;
        Show();
    }
}

void TextField::OnPointerClick(PointerEvent&)
{
    if (MayBeUsed()) {
        // Read before the focus is set: the first click chooses the whole text, a second one finds
        // the focus there and lifts the choice.
        _isChosen = !_isFocused && !_text.empty();
        // OnUpdate drops the focus as soon as this object is no longer the selected one.
        _pointerEvents->Select(&Object());
        SetFocused(true);
    }
}

void TextField::OnUpdate(float deltaTime)
{
    if (!_isFocused) {
        return;
    }
    SetFocused(_pointerEvents->Selected() == &Object() && MayBeUsed());
    // Enter or escape ends the focus in the middle of the loop, and the letters after it are not
    // taken.
    for (std::size_t i = 0; _isFocused && i < _input->TypedText().size(); ++i) {
        Take(_input->TypedText()[i]);
    }
    _blinkTime += deltaTime;
    Show();
}

void TextField::OnDisabled()
{
    SetFocused(false);
    Widget::OnDisabled();
}

void TextField::SetFocused(bool isFocused)
{
    // Returning here when nothing changes keeps BeginTyping and EndTyping in pairs.
    if (_isFocused == isFocused) {
        return;
    }
    _isFocused = isFocused;
    _blinkTime = 0;
    if (isFocused) {
        _input->BeginTyping(this);
    } else {
        _input->EndTyping(this);
        _isChosen = false;
        // If the player has already selected something else, that selection must stay.
        if (_pointerEvents->Selected() == &Object()) {
            _pointerEvents->Select(nullptr);
        }
    }
    Show();
}

void TextField::Take(char letter)
{
    if (letter == Input::enter || letter == Input::escape) {
        SetFocused(false);
        return;
    }
    // With "abc" chosen, typing x leaves "x", while backspace leaves nothing and must not go on to
    // delete more.
    if (_isChosen) {
        _text.clear();
        _isChosen = false;
        if (letter == Input::backspace) {
            return;
        }
    }
    if (letter != Input::backspace) {
        _text += letter;
        return;
    }
    // A letter may take several bytes; all but the first look like this.
    while (!_text.empty() && (static_cast<unsigned char>(_text.back()) & 0xC0) == 0x80) {
        _text.pop_back();
    }
    // Now the letter's first byte goes. An é is C3 A9: the loop took A9, this takes C3.
    if (!_text.empty()) {
        _text.pop_back();
    }
}

void TextField::Show()
{
    if (_mark) {
        _mark->SetActive(_isChosen);
    }
    if (_label) {
        // The caret shows during the first half of each second and is added to the label only,
        // never to the text itself.
        const bool hasCaret = _isFocused && !_isChosen && std::fmod(_blinkTime, 1.0f) < 0.5f;
        _label->SetText(hasCaret ? _text + '|' : _text);
    }
}

} // namespace Velmora
