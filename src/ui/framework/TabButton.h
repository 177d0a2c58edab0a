#pragma once

#include "ui/framework/BaseButton.h"

namespace Velmora::UI {

/// One of several tabs. The selected one can't be pressed. How the two differ is up to concrete tabs.
class TabButton : public BaseButton {
public:
    Event<TabButton&> onSelected;

    /// The look follows when the sequence plays.
    Sequence Select();
    Sequence Unselect();
    bool IsSelected() const { return _isSelected; }
    /// Its place in the group.
    int Index() const { return _index; }
    void SetIndex(int index) { _index = index; }

protected:
    void OnClickInvoke() override;
    virtual Sequence SelectInternal() = 0;
    virtual Sequence UnselectInternal() = 0;

private:
    bool _isSelected = false;
    int _index = 0;
};

} // namespace Velmora::UI
