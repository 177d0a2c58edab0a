#pragma once

#include <optional>

#include "ui/framework/VisibilityAnimations.h"
#include "ui/framework/WidgetPool.h"

namespace Velmora {
class CanvasGroup;
}

namespace Velmora::UI {

/// A dot that stands for a page.
struct IPageIndicator {
    virtual ~IPageIndicator() = default;
    virtual int Index() const = 0;
    virtual Sequence Select(bool instantly) = 0;
    virtual Sequence Unselect(bool instantly) = 0;
};

struct IPageIndicatorEventsListener {
    virtual ~IPageIndicatorEventsListener() = default;
    /// There is no previous one when no page was selected.
    virtual void OnPageChanged(int newPageIndex, std::optional<int> prevPageIndex) = 0;
};

/// Lets the small picture of a dot grow into the large one, and back. Half of the way is made by each.
class PageIndicatorScaleAnimation : public TweenUIAnimation {
public:
    void Describe(Fields& fields) override;

private:
    void InitializeInternal() override;
    Sequence ShowInternal() override;
    Sequence HideInternal() override;
    /// From one picture to the other: `from` grows so far, `to` takes over with this scale and comes to rest.
    Sequence Morph(const Ref<SceneObject>& from, const Ref<SceneObject>& to, float target, float ratio);
    void FindRatio();

    Ref<SceneObject> _selected;
    Ref<SceneObject> _unselected;
    float _animDuration = 0.1f;
    float _scaleTarget = 1.1f;
    EasingKind ease = EasingKind::InQuad;
    /// How many times wider the selected picture is.
    float _deltaScale = 0;
};

/// A page's dot. Its animation shows the selected look and hides it.
class PageIndicatorWidget : public ModelWidget<int>, public IPageIndicator {
public:
    int Index() const override { return Model(); }
    Sequence Select(bool instantly) override;
    Sequence Unselect(bool instantly) override;
    void Describe(Fields& fields) override { fields.Required("_selectionAnimation", _selectionAnimation); }

protected:
    void InitializeInternal() override { _selectionAnimation->Initialize(); }
    void DisposeInternal() override;

private:
    Ref<UIVisibilityAnimationBase> _selectionAnimation;
    SequenceSlot _sequence;
};

/// All dots of a row.
class PageIndicatorWidgetPool : public WidgetPool<PageIndicatorWidget> {
public:
    /// None when there is no such page.
    PageIndicatorWidget* GetPageIndicator(int pageIndex) const;

protected:
    // At once: a dot that comes back from the pool may have been a selected one.
    void SpawnWidgetInternal(PageIndicatorWidget& dot) override { dot.Unselect(true).Complete(); }
};

/// The row of dots under a view of several pages. The pages, and the swipe that turns them, are its owner's.
class PaginatorWidget : public BaseWidget {
public:
    /// Whether the dots take touches. It can be driven by code in any case.
    bool Interactable() const;
    void SetInteractable(bool interactable);
    void SetListener(IPageIndicatorEventsListener* listener) { _listener = listener; }

    /// What was selected stays so: call `ResetSelectedPage` before selecting in a new row.
    void ShowPageIndicators(int pagesCount);
    /// Ignores pages that don't exist.
    void Select(int pageIndex);
    void SelectNextPage() { SelectBeside(1); }
    void SelectPrevPage() { SelectBeside(-1); }
    /// Its dot goes on looking selected.
    void ResetSelectedPage() { _selectedPage = nullptr; }
    /// None when there is none.
    IPageIndicator* SelectedPage() const { return _selectedPage.Get(); }

    void Describe(Fields& fields) override;

protected:
    void DisposeInternal() override { ResetSelectedPage(); }

private:
    int Count() const { return static_cast<int>(_pageIndicatorWidgetsPool->Widgets().size()); }
    void SelectBeside(int step);

    Ref<PageIndicatorWidgetPool> _pageIndicatorWidgetsPool;
    Ref<CanvasGroup> _canvasGroup;
    /// After the last page comes the first.
    bool _enableCyclicSelection = false;
    IPageIndicatorEventsListener* _listener = nullptr;
    Ref<PageIndicatorWidget> _selectedPage;
};

} // namespace Velmora::UI
