#pragma once

#include "ui/framework/BaseButton.h"

namespace Velmora::UI {

/// A switch: each click turns it on or off.
class ToggleButton : public BaseButton {
public:
    /// Called with the new state when the player has changed it.
    Event<bool> OnValueChanged;

    bool IsOn() const { return _isOn; }
    /// Shows the state without telling anyone.
    void UpdateSwitch(bool isOn);
    void Toggle();
    void Refresh() { UpdateSwitch(_isOn); }

    void Describe(Fields& fields) override;

protected:
    void InitializeInternal() override;
    void DisposeInternal() override;

private:
    void OnPointerClicked();

    Ref<SceneObject> _onContent;
    Ref<SceneObject> _offContent;
    Ref<Image> _onBackgroundImage;
    Ref<Image> _offBackgroundImage;
    bool _isOn = false;
};

} // namespace Velmora::UI
