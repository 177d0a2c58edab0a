/*
 * Declares the tests that decide whether an alert mark shows on the main menu, and the widgets
 * that show those marks. A condition gets its game systems from Inject and answers
 * ShouldIndicatorBeVisible from them; a widget names its condition as the template argument of
 * AlertIndicatorWidget, which ties the two together at compile time. The system pointers are null
 * until Inject has run, so a condition must be injected before it is asked anything.
 */
#pragma once

#include "ui/framework/AlertIndicators.h"

namespace Velmora {
class Label;
}
namespace Velmora::BonusX2 {
struct IBonusX2UseCases;
}
namespace Velmora::Bonuses {
struct IBonusesSystem;
}
namespace Velmora::Cards {
struct ICardsUseCases;
}
namespace Velmora::GachaChests {
struct IFreeGachaChestsSystem;
}
namespace Velmora::SpinningWheel {
struct ISpinningWheelSystem;
struct ISpinningWheelUseCases;
} // namespace Velmora::SpinningWheel
namespace Velmora::Videos {
struct IVideoSystem;
}

namespace Velmora::UI {

class UIAvailabilityUseCases;

/// Cards can be levelled up.
class AlertCardsLevelUpIndicatorCondition : public IAlertIndicatorCondition {
public:
    void Inject(Container& container);
    bool ShouldIndicatorBeVisible() const override;
    // The other three conditions don't override this, so they keep the amount that the base class
    // gives.
    int GetAlertAmount() const override;

private:
    Cards::ICardsUseCases* _cardsUseCases = nullptr;
    UIAvailabilityUseCases* _uiAvailabilityUseCases = nullptr;
};

/// A free chest waits in the shop.
class AlertShopIndicatorCondition : public IAlertIndicatorCondition {
public:
    void Inject(Container& container);
    bool ShouldIndicatorBeVisible() const override;

private:
    GachaChests::IFreeGachaChestsSystem* _freeGachaChestsSystem = nullptr;
    UIAvailabilityUseCases* _uiAvailabilityUseCases = nullptr;
};

/// Today's free turn of the wheel is still there.
class AlertSpinningWheelWidgetCondition : public IAlertIndicatorCondition {
public:
    void Inject(Container& container);
    bool ShouldIndicatorBeVisible() const override;

private:
    SpinningWheel::ISpinningWheelSystem* _spinningWheelSystem = nullptr;
    SpinningWheel::ISpinningWheelUseCases* _spinningWheelUseCases = nullptr;
};

/// Profits could be doubled for a video, and are not yet.
class AlertVideoX2IndicatorCondition : public IAlertIndicatorCondition {
public:
    void Inject(Container& container);
    bool ShouldIndicatorBeVisible() const override;

private:
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    BonusX2::IBonusX2UseCases* _bonusX2UseCases = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
};

/// Also says how many cards.
class AlertCardsLevelUpIndicatorWidget : public AlertIndicatorWidget<AlertCardsLevelUpIndicatorCondition> {
public:
    void Describe(Fields& fields) override;
    void Refresh() override;

private:
    // Belongs to this widget alone, which is why it has its own Describe and Refresh while the
    // widgets below have none.
    Ref<Label> _amountLabel;
};

// These three differ only in the condition they name; everything they do comes from the template.
class AlertShopIndicatorWidget : public AlertIndicatorWidget<AlertShopIndicatorCondition> {};
class AlertSpinningWheelWidget : public AlertIndicatorWidget<AlertSpinningWheelWidgetCondition> {};
class AlertVideoX2IndicatorWidget : public AlertIndicatorWidget<AlertVideoX2IndicatorCondition> {};

} // namespace Velmora::UI
