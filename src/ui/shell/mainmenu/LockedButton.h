#pragma once

#include "ui/framework/BaseButton.h"

namespace Velmora::UI {

/// A button that shows a lock until the player has got so far.
class LockedButton : public BaseButton {
public:
    void Describe(Fields& fields) override;

protected:
    void OnInteractableSet() override;

private:
    Ref<SceneObject> _lockIcon;
    Ref<SceneObject> _icon;
};

} // namespace Velmora::UI
