#pragma once

#include "ui/framework/RepeatClock.h"
#include "ui/older/ButtonBase.h"

namespace Velmora::Older {

/// A button that clicks on and on while it is held, faster and faster. Letting go is no click.
class ButtonRepeatable : public ButtonBase {
public:
    int ClicksCount() const { return _clicks.ClicksCount(); }

    void Describe(Fields& fields) override;
    void OnUpdate(float deltaTime) override;

protected:
    void StartClick() override;
    void OnReleased(bool) override {}
    void ShowClickAnimation() override;

private:
    UI::RepeatClock _clicks;
    float _clickFxMinDelay = 0.07f;
    float _timeLastClickFx = 0;
};

} // namespace Velmora::Older
