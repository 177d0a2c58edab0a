#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"

namespace Velmora::Older {

class TabButton;

/// A row of the tabs below it, of which exactly one is selected.
class TabButtonsGroup : public Component {
public:
    /// Called with the tab's index.
    Event<int> onTabSelected;

    /// Selects the first one.
    void Initialize();
    void Dispose();
    /// Indexes without a tab are ignored.
    void Select(int index);
    int SelectedTabButtonIndex() const { return _selectedTabButtonIndex; }

private:
    void OnTabSelected(TabButton& selected);
    void DeselectOthers();
    void SetInteractable(bool isInteractable);

    std::vector<TabButton*> _buttons;
    SequenceSlot _sequence;
    int _selectedTabButtonIndex = -1;
};

} // namespace Velmora::Older
