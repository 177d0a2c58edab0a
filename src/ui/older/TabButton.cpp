/*
 * Switches a tab between its selected and its plain look and reports each change through an event.
 * A release leads to Select, which sets the state, starts the animation through Exchange and then
 * tells the listeners.
 */
#include "ui/older/TabButton.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/LayoutElement.h"
#include "ui/older/UIAnimations.h"

namespace Velmora::Older {
namespace {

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
    onSelected.Clear();
    onDeselected.Clear();
}

void TabButton::Select()
{
    // Set before the event, so that listeners who ask IsSelected get the new state.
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
    // A tab that is selected, disabled or still moving swallows the release: the base class
    // doesn't hear of it either.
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
    const auto resize = _resizableArea->Object().Get<LayoutElement>() ? UIAnimations::ResizeHorizontalLayout
                                                                      : UIAnimations::ResizeHorizontal;
    // The previous sequence is completed, not killed: if its last callback were lost,
    // _isTransitioning could stay set and block clicks.
    return _sequence.Renew(GetTweens(), Previous::Complete)
        .AppendCallback({this, [this] { _isTransitioning = true; }})
        .Append(UIAnimations::FadeIn(shown, switchDuration))
        .Join(UIAnimations::FadeOut(hidden, switchDuration))
        .Join(resize(*_resizableArea, startWidth, finalWidth, switchDuration))
        .AppendCallback({this, [this] { _isTransitioning = false; }});
}

} // namespace Velmora::Older
