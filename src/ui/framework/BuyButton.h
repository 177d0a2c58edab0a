#pragma once

#include <vector>

#include "ui/framework/BaseButton.h"
#include "ui/framework/RepeatClock.h"
#include "ui/framework/ResourceWidget.h"

namespace Velmora {
class Label;
}

namespace Velmora::UI {

/// A button with a price. It clicks only when the player can pay; else it says so.
class BuyButton : public BaseButton {
public:
    /// Clicked without enough to pay.
    Event<> onClickNoResources;

    /// Also looks anew whether the player can pay: call it whenever that may have changed.
    void SetData(std::vector<ResourceCost> costs);
    virtual bool HasEnoughResources() const;
    bool IsFree() const;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void ShowClickFxFeedback() override;
    void PlaySound() override;
    void OnClickInvoke() override;

private:
    void RefreshBackground(bool hasEnough);
    void RefreshResources();

    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    std::vector<ResourceCost> _costs;
    std::vector<Ref<ResourceWidget>> _resourceWidgets;
    /// Off: it can't be pressed at all while the player can't pay.
    bool _hasNoEnoughResourcesEvent = true;
    bool _changeBackground = false;
    std::shared_ptr<Sprite> _enoughBackgroundSprite;
    std::shared_ptr<Sprite> _notEnoughBackgroundSprite;
    Color _enoughBackgroundColor;
    Color _notEnoughBackgroundColor;
    std::shared_ptr<Material> _enoughBackgroundMaterial;
    std::shared_ptr<Material> _notEnoughBackgroundMaterial;
    /// What is bought, in words.
    Ref<Label> _infoLabel;
    bool _changeInfo = false;
    Color _enoughInfoLabelColor;
    Color _notEnoughInfoLabelColor;
};

/// Goes on buying while the finger stays on it, faster and faster.
class BuyButtonRepeatable : public BuyButton {
public:
    int ClicksCount() const { return _clicks.ClicksCount(); }

    void Describe(Fields& fields) override;
    void OnUpdate(float deltaTime) override;

protected:
    void StartClick() override;
    /// Clicks come from the frames, never from letting go.
    void ReleaseClick(bool isValidClick) override { AnimateRelease(isValidClick); }
    void ShowClickFxFeedback() override;
    void PlaySound() override;
    void ShowClickDownAnimation(const Sequence& sequence) override;

private:
    /// True at most once in that time, however fast the clicks come.
    bool IsDue(float& last, float minDelay) const;

    RepeatClock _clicks;
    float _clickFxMinDelay = 0.07f;
    float _clickSoundMinDelay = 0.07f;
    float _timeLastClickFx = 0;
    float _timeLastClickSound = 0;
};

} // namespace Velmora::UI
