/*
 * Numbers the tabs below it in the order they are found and moves the selection between them. A
 * click fills the group's one sequence slot and tells listeners the new index right away, while
 * the current tab changes at the sequence's end.
 */
#include "ui/framework/TabButtonsGroup.h"

#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "ui/framework/TabButton.h"

namespace Velmora::UI {

void TabButtonsGroup::InitializeInternal()
{
    _tabButtons = Object().GetAllBelow<TabButton>(Include::Inactive);
    int index = 0;
    for (TabButton* tab : _tabButtons) {
        _owned.Add(*tab);
        tab->SetIndex(index++);
    }
}

void TabButtonsGroup::SubscribeToEventsInternal(Subscriptions& on)
{
    for (TabButton* tab : _tabButtons) {
        on(Ref<TabButton>(tab), &TabButton::onSelected, {this, &TabButtonsGroup::OnTabClicked});
    }
}

void TabButtonsGroup::SelectInstantly(int index)
{
    if (index < 0 || index >= static_cast<int>(_tabButtons.size())) {
        return;
    }
    // Else its end would bring the other tab back.
    _sequence->Complete();
    // Every tab is unselected, the wanted one too: Select returns an empty sequence for a tab that
    // is still marked as selected.
    for (TabButton* tab : _tabButtons) {
        tab->Unselect().Complete();
    }
    _currentTabButton = _tabButtons[static_cast<std::size_t>(index)];
    _currentTabButton->Select().Complete();
}

void TabButtonsGroup::OnTabClicked(TabButton& tab)
{
    // Clicks during a running change are dropped, not kept for later.
    if (&tab == _currentTabButton.Get() || _sequence->IsActive()) {
        return;
    }
    const Sequence sequence = _sequence.Renew(GetTweens(), Previous::Complete);
    if (_currentTabButton) {
        sequence.Append(_currentTabButton->Unselect());
    }
    sequence.Join(tab.Select()).AppendCallback({this, [this, &tab] { _currentTabButton = &tab; }});
    onTabSelected(tab.Index());
}

} // namespace Velmora::UI
