#pragma once

#include "engine/ui/Button.h"

namespace Velmora {

/// A button that is on or off. Its mark is seen while it is on.
class Toggle : public Button {
public:
    bool IsOn() const { return _isOn; }
    /// Tells everyone when it changes something.
    void SetOn(bool isOn);

    Event<bool> onChanged;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void Click() override;

private:
    void ShowMark();

    bool _isOn = false;
    /// "Mark" below it unless the scene names another.
    Ref<SceneObject> _mark;
};

} // namespace Velmora
