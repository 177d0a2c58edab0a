/*
 * Keeps a row of page dots in step with the selected page and morphs a dot between its small and
 * its large picture. A selection looks up the dot by page index, lets the old and the new dot
 * animate, each in its own sequence, and then tells the listener. The row remembers the selected
 * dot, and steps to a neighbour start from it, so they do nothing until a page has been selected
 * directly.
 */
#include "ui/framework/Paginator.h"

#include <algorithm>

#include "engine/scene/RectTransform.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"

namespace Velmora::UI {
namespace {

constexpr Vec3 atRest{1, 1, 1};

Tween ScaleTo(SceneObject& dot, float scale, float duration, EasingKind ease)
{
    return TweenTo(dot, &SceneObject::LocalScale, &SceneObject::SetLocalScale, {scale, scale, scale},
                   duration)
        .Ease(ease);
}

} // namespace

// ---- the dot

void PageIndicatorScaleAnimation::Describe(Fields& fields)
{
    TweenUIAnimation::Describe(fields);
    fields.Required("_selected", _selected).Required("_unselected", _unselected);
    fields("_animDuration", _animDuration)("_scaleTarget", _scaleTarget)("ease", ease);
}

void PageIndicatorScaleAnimation::InitializeInternal()
{
    FindRatio();
}

// Measured once and then kept, for zero means not yet known. A selected picture 30 wide over an
// unselected one 20 wide gives 1.5.
void PageIndicatorScaleAnimation::FindRatio()
{
    if (_deltaScale <= 0) {
        _deltaScale = _selected->Rect()->Size().x / _unselected->Rect()->Size().x;
    }
}

// Both pictures have the same visible width at the moment of the swap. With a ratio of 1.5 and a
// scale target of 1.1, showing grows the small picture from 20 to 33 wide (scale 1.65), and the
// large one takes over at 1.65 / 1.5 = 1.1, also 33 wide, before it settles at 30.
Sequence PageIndicatorScaleAnimation::Morph(const Ref<SceneObject>& from, const Ref<SceneObject>& to,
                                            float target, float ratio)
{
    const auto begin = [from, to, ratio] {
        // The other way was cut short: go on with the size that is seen.
        if (to->IsActive() && (to->LocalScale() - atRest).SquaredLength() > 1e-10f) {
            from->SetLocalScale(to->LocalScale() * ratio);
        }
        to->SetActive(false);
        from->SetActive(true);
    };
    // Reads the scale that `from` has really reached, so the swap fits even when `begin` gave it
    // an unusual start.
    const auto takeOver = [from, to, ratio] {
        to->SetLocalScale(from->LocalScale() / ratio);
        to->SetActive(true);
        from->SetActive(false);
    };
    // The hidden picture still has its size from the swap. Resting scales also tell the next
    // `begin` that nothing was cut short.
    const auto end = [from, to] {
        from->SetLocalScale(atRest);
        to->SetLocalScale(atRest);
    };
    const float half = _animDuration * 0.5f;
    return GetTweens()
        .Create()
        .AppendCallback({this, begin})
        .Append(ScaleTo(*from, target, half, ease))
        .AppendCallback({this, takeOver})
        .Append(ScaleTo(*to, 1, half, ease))
        .AppendCallback({this, end});
}

Sequence PageIndicatorScaleAnimation::ShowInternal()
{
    FindRatio();
    return Morph(_unselected, _selected, _scaleTarget * _deltaScale, _deltaScale);
}

// The inverse of showing: with the same numbers the large picture shrinks to 1 / 1.65, about 18
// wide, and the small one takes over at 1 / 1.1 and grows to 20.
Sequence PageIndicatorScaleAnimation::HideInternal()
{
    FindRatio();
    return Morph(_selected, _unselected, 1 / (_scaleTarget * _deltaScale), 1 / _deltaScale);
}

// Shares one slot with `Unselect`, so each kills what the other still has running. Even the
// instant change is a callback in the sequence, which is why the pool completes it at once.
Sequence PageIndicatorWidget::Select(bool instantly)
{
    const Sequence sequence = _sequence.Renew(GetTweens(), Previous::Kill);
    if (!_selectionAnimation) {
        return sequence;
    }
    return instantly ? sequence.AppendCallback(
                           {_selectionAnimation.Get(), [this] { _selectionAnimation->ShowInstantly(); }})
                     : sequence.Append(_selectionAnimation->Show());
}

Sequence PageIndicatorWidget::Unselect(bool instantly)
{
    const Sequence sequence = _sequence.Renew(GetTweens(), Previous::Kill);
    if (!_selectionAnimation) {
        return sequence;
    }
    return instantly ? sequence.AppendCallback(
                           {_selectionAnimation.Get(), [this] { _selectionAnimation->HideInstantly(); }})
                     : sequence.Append(_selectionAnimation->Hide());
}

void PageIndicatorWidget::DisposeInternal()
{
    if (_selectionAnimation) {
        _selectionAnimation->Dispose();
    }
}

// ---- the row

PageIndicatorWidget* PageIndicatorWidgetPool::GetPageIndicator(int pageIndex) const
{
    const auto found = std::find_if(Widgets().begin(), Widgets().end(),
                                    [pageIndex](const auto* dot) { return dot->Index() == pageIndex; });
    return found == Widgets().end() ? nullptr : *found;
}

void PaginatorWidget::Describe(Fields& fields)
{
    fields.Required("_pageIndicatorWidgetsPool", _pageIndicatorWidgetsPool);
    fields.Required("_canvasGroup", _canvasGroup)("_enableCyclicSelection", _enableCyclicSelection);
}

bool PaginatorWidget::Interactable() const
{
    return _canvasGroup->BlocksRays();
}

void PaginatorWidget::SetInteractable(bool interactable)
{
    _canvasGroup->SetBlocksRays(interactable);
}

void PaginatorWidget::ShowPageIndicators(int pagesCount)
{
    _pageIndicatorWidgetsPool->DespawnWidgets();
    _pageIndicatorWidgetsPool->SpawnWidgets(pagesCount);
}

void PaginatorWidget::Select(int pageIndex)
{
    // A step beyond either end finds no dot here, which is how a row that isn't cyclic stops.
    PageIndicatorWidget* page = _pageIndicatorWidgetsPool->GetPageIndicator(pageIndex);
    std::optional<int> previous;
    if (_selectedPage) {
        previous = _selectedPage->Index();
    }
    if (!page || previous == pageIndex) {
        return;
    }
    if (_selectedPage) {
        _selectedPage->Unselect(false);
    }
    page->Select(false);
    // Set before the listener is called, so that it already finds the new dot in `SelectedPage`.
    _selectedPage = page;
    if (_listener) {
        _listener->OnPageChanged(pageIndex, previous);
    }
}

void PaginatorWidget::SelectBeside(int step)
{
    if (!_selectedPage) {
        return;
    }
    const int page = _selectedPage->Index() + step, count = Count();
    if (_enableCyclicSelection && count > 0) {
        // The remainder of a negative number is negative in C++, hence the added count: in a row
        // of 5, -1 becomes 4 and 5 becomes 0.
        Select((page % count + count) % count);
    } else {
        Select(page);
    }
}

} // namespace Velmora::UI
