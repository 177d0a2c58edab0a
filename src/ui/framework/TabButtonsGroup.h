#pragma once

#include <vector>

#include "engine/tweens/Sequence.h"
#include "ui/framework/BaseWidget.h"

namespace Velmora::UI {

class TabButton;

/// A row of the tabs below it, of which one is selected.
class TabButtonsGroup : public BaseWidget {
public:
    /// The player has chosen the tab with this index. The tabs may still be changing their looks.
    Event<int> onTabSelected;

    /// Tells nobody. Indexes without a tab are ignored.
    void SelectInstantly(int index);
    const std::vector<TabButton*>& TabButtons() const { return _tabButtons; }
    /// The previous one until a change is complete; none before the first selection.
    TabButton* CurrentTabButton() const { return _currentTabButton.Get(); }

protected:
    void InitializeInternal() override;
    void SubscribeToEventsInternal(Subscriptions& on) override;

private:
    void OnTabClicked(TabButton& tab);

    std::vector<TabButton*> _tabButtons;
    Ref<TabButton> _currentTabButton;
    SequenceSlot _sequence;
};

} // namespace Velmora::UI
