/*
 * Runs a row of tabs in which selecting one deselects the others. A tab's Select raises
 * onSelected, which leads to OnTabSelected in the group; that stores the index, starts a sequence
 * that deselects and locks the other tabs for a moment, and raises onTabSelected. Initialize must
 * come before any selection, as it collects the tabs and listens to them.
 */
#include "ui/older/TabButtonsGroup.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutElement.h"
#include "ui/older/UIAnimations.h"

namespace Velmora::Older {
namespace {

// Used for the tabs' animations and for the group's wait, so that the tabs accept clicks again
// about when the movement ends.
constexpr float switchDuration = 0.2f;

} // namespace

void TabButton::Describe(Fields& fields)
{
    ButtonBase::Describe(fields);
    fields.Required("_nonSelectedArea", _nonSelectedArea)
        .Required("_selectedArea", _selectedArea)
        .Required("_resizableArea", _resizableArea);
    fields("_nonSelectedWidth", _nonSelectedWidth)("_selectedWidth", _selectedWidth);
}

void TabButton::DisposeInternal()
{
    // Drops the group's handler too, so that a later Initialize doesn't leave it attached twice.
    onSelected.Clear();
    onDeselected.Clear();
}

void TabButton::Select()
{
    // There is no check for a tab that is already selected: calling this again replays the
    // animation and raises the event again. Only OnReleased filters that out.
    _isSelected = true;
    ShowSelected();
    onSelected(*this);
}

void TabButton::Deselect()
{
    _isSelected = false;
    ShowDeselected();
    onDeselected(*this);
}

void TabButton::OnReleased(bool isValidClick)
{
    if (!_isTransitioning && Interactable() && !_isSelected) {
        Select();
        ButtonBase::OnReleased(isValidClick);
    }
}

Sequence TabButton::ShowSelected()
{
    return Exchange(*_selectedArea, *_nonSelectedArea, _nonSelectedWidth, _selectedWidth);
}

Sequence TabButton::ShowDeselected()
{
    return Exchange(*_nonSelectedArea, *_selectedArea, _selectedWidth, _nonSelectedWidth);
}

Sequence TabButton::Exchange(CanvasGroup& shown, CanvasGroup& hidden, float startWidth, float finalWidth)
{
    // With a LayoutElement the width goes through its preferred size, without one through the size
    // of the rectangle itself.
    const auto resize = _resizableArea->Object().Get<LayoutElement>() ? UIAnimations::ResizeHorizontalLayout
                                                                      : UIAnimations::ResizeHorizontal;
    return _sequence.Renew(GetTweens(), Previous::Complete)
        .AppendCallback({this, [this] { _isTransitioning = true; }})
        .Append(UIAnimations::FadeIn(shown, switchDuration))
        .Join(UIAnimations::FadeOut(hidden, switchDuration))
        .Join(resize(*_resizableArea, startWidth, finalWidth, switchDuration))
        .AppendCallback({this, [this] { _isTransitioning = false; }});
}

// ---- the row

void TabButtonsGroup::Initialize()
{
    _buttons = Object().GetAllBelow<TabButton>(Include::Inactive);
    for (TabButton* button : _buttons) {
        button->Initialize();
        button->onSelected.Add({this, &TabButtonsGroup::OnTabSelected});
    }
    // Comes after the handlers are attached, so that the first tab passes through OnTabSelected
    // like any other. Whoever wants to hear of it must subscribe to onTabSelected before
    // Initialize.
    Select(0);
}

void TabButtonsGroup::Dispose()
{
    // Goes first, since the pending callbacks walk through the buttons that are disposed of below.
    _sequence->Kill();
    for (TabButton* button : _buttons) {
        button->Dispose();
    }
    _buttons.clear();
}

void TabButtonsGroup::Select(int index)
{
    if (index >= 0 && index < static_cast<int>(_buttons.size())) {
        _buttons[static_cast<std::size_t>(index)]->Select();
    }
}

void TabButtonsGroup::OnTabSelected(TabButton& selected)
{
    const auto found = std::find(_buttons.begin(), _buttons.end(), &selected);
    // The index is the tab's place in _buttons. A tab that isn't in the list gives -1, which
    // matches none, so DeselectOthers then treats every tab as another one.
    _selectedTabButtonIndex = found == _buttons.end() ? -1 : static_cast<int>(found - _buttons.begin());
    // Whoever was selected last counts, also when the ones before had not finished.
    _sequence.Renew(GetTweens(), Previous::Kill)
        .AppendCallback({this, [this] { DeselectOthers(); }})
        .AppendInterval(switchDuration)
        .AppendCallback({this, [this] { SetInteractable(true); }});
    onTabSelected(_selectedTabButtonIndex);
}

void TabButtonsGroup::DeselectOthers()
{
    for (std::size_t i = 0; i < _buttons.size(); ++i) {
        if (static_cast<int>(i) != _selectedTabButtonIndex) {
            // Locked even if it wasn't selected, so that no other tab can be clicked until the
            // sequence unlocks the whole row.
            _buttons[i]->SetInteractable(false);
            if (_buttons[i]->IsSelected()) {
                _buttons[i]->Deselect();
            }
        }
    }
}

void TabButtonsGroup::SetInteractable(bool isInteractable)
{
    for (TabButton* button : _buttons) {
        button->SetInteractable(isInteractable);
    }
}

} // namespace Velmora::Older
