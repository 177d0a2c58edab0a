#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "ui/older/ButtonBase.h"
#include "ui/older/Menu.h"

namespace Velmora::BaseGame {

/// A menu that is there or not, without any animation. Its buttons answer from the beginning.
class PlainMenu : public Older::Menu {
protected:
    void InitializeInternal() override
    {
        for (Older::ButtonBase* button : Object().GetAllBelow<Older::ButtonBase>(Include::Inactive)) {
            button->Initialize();
        }
    }
    void DisposeInternal() override
    {
        for (Older::ButtonBase* button : Object().GetAllBelow<Older::ButtonBase>(Include::Inactive)) {
            button->Dispose();
        }
    }
    Sequence ShowInternal() override { return GetTweens().Create(); }
    Sequence HideInternal() override { return GetTweens().Create(); }
};

} // namespace Velmora::BaseGame
