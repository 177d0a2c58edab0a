#pragma once

#include <vector>

#include "ui/older/ButtonBase.h"

namespace Velmora {
class CanvasGroup;
}

namespace Velmora::Older {

/// One of several tabs. The selected one is wider and shows another picture.
class TabButton : public ButtonBase {
public:
    Event<TabButton&> onSelected;
    Event<TabButton&> onDeselected;

    void Select();
    void Deselect();
    bool IsSelected() const { return _isSelected; }
    /// Takes no clicks meanwhile.
    bool IsTransitioning() const { return _isTransitioning; }
    Sequence ShowSelected();
    Sequence ShowDeselected();

    void Describe(Fields& fields) override;

protected:
    void InitializeInternal() override { _isSelected = false; }
    void DisposeInternal() override;
    /// Also selects when the finger slides off, though that is no click.
    void OnReleased(bool isValidClick) override;

private:
    Sequence Exchange(CanvasGroup& shown, CanvasGroup& hidden, float startWidth, float finalWidth);

    Ref<CanvasGroup> _nonSelectedArea;
    Ref<CanvasGroup> _selectedArea;
    Ref<CanvasGroup> _resizableArea;
    float _nonSelectedWidth = 0;
    float _selectedWidth = 0;
    SequenceSlot _sequence;
    bool _isSelected = false;
    bool _isTransitioning = false;
};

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
