/*
 * Decides which buttons of the main menu carry a badge. Each condition asks whether the player may
 * use a feature and whether something waits there, and a widget built on AlertIndicatorWidget
 * shows the answer. The conditions keep no results, only pointers to the systems they ask, so
 * every question is answered from the present state of the game. AddMainMenuAlertTypes makes the
 * widgets known.
 */
#include <algorithm>

#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsUseCases.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "ui/framework/AlertIndicators.h"
#include "ui/shell/OstUIInstaller.h"
#include "ui/shell/UIAvailabilityUseCases.h"

namespace Velmora::UI {
namespace {

/// Cards can be levelled up.
class AlertCardsLevelUpIndicatorCondition : public IAlertIndicatorCondition {
public:
    void Inject(Container& container) { container.Fill(_cardsUseCases, _uiAvailabilityUseCases); }
    bool ShouldIndicatorBeVisible() const override
    {
        // Availability comes first: until the cards menu is open to the player, the cards are not
        // even counted here.
        return _uiAvailabilityUseCases->IsCardsMenuAvailable() && GetAlertAmount() > 0;
    }
    int GetAlertAmount() const override { return _cardsUseCases->GetCardsAmountThatCanLevelUp(); }

private:
    Cards::CardsUseCases* _cardsUseCases = nullptr;
    UIAvailabilityUseCases* _uiAvailabilityUseCases = nullptr;
};

/// A free chest waits in the shop.
class AlertShopIndicatorCondition : public IAlertIndicatorCondition {
public:
    void Inject(Container& container) { container.Fill(_freeGachaChestsSystem, _uiAvailabilityUseCases); }
    bool ShouldIndicatorBeVisible() const override
    {
        // The shop counts as available while its tutorial still runs, so the badge can already
        // show during it.
        return _uiAvailabilityUseCases->IsShopMenuAvailable() &&
               _freeGachaChestsSystem->HasAvailableFreeGachaChests();
    }

private:
    GachaChests::IFreeGachaChestsSystem* _freeGachaChestsSystem = nullptr;
    UIAvailabilityUseCases* _uiAvailabilityUseCases = nullptr;
};

/// Today's free turn of the wheel is still there.
class AlertSpinningWheelWidgetCondition : public IAlertIndicatorCondition {
public:
    void Inject(Container& container) { container.Fill(_spinningWheelSystem, _spinningWheelUseCases); }
    bool ShouldIndicatorBeVisible() const override
    {
        // A free spin alone is not enough: while the wheel itself is not available, the badge
        // stays away.
        return _spinningWheelUseCases->IsSpinningWheelAvailable() && _spinningWheelSystem->HasDailyFreeSpin();
    }

private:
    SpinningWheel::ISpinningWheelSystem* _spinningWheelSystem = nullptr;
    SpinningWheel::ISpinningWheelUseCases* _spinningWheelUseCases = nullptr;
};

/// Profits could be doubled for a video, and are not yet.
class AlertVideoX2IndicatorCondition : public IAlertIndicatorCondition {
public:
    void Inject(Container& container) { container.Fill(_bonusesSystem, _bonusX2UseCases, _videoSystem); }
    bool ShouldIndicatorBeVisible() const override
    {
        // A bonus may still be listed with no time left, so finding the entry does not yet mean
        // that it runs.
        const auto& bonuses = _bonusesSystem->GlobalTimedBonuses();
        const auto running =
            std::find_if(bonuses.begin(), bonuses.end(),
                         [](const Bonuses::TimedBonusData& bonus) { return bonus.sourceId == "BONUS_X2"; });
        // With 30 left on the bonus there is no badge; with 0 left, or no entry at all, there is
        // one, if doubling is available and ads were not removed. The comparison with end() has to
        // stay before the access to timeRemaining.
        return _bonusX2UseCases->IsX2Available() && !_videoSystem->HasNoAds() &&
               (running == bonuses.end() || running->timeRemaining <= 0);
    }

private:
    Bonuses::IBonusesSystem* _bonusesSystem = nullptr;
    BonusX2::IBonusX2UseCases* _bonusX2UseCases = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
};

/// Also says how many cards.
class AlertCardsLevelUpIndicatorWidget : public AlertIndicatorWidget<AlertCardsLevelUpIndicatorCondition> {
public:
    void Describe(Fields& fields) override { fields.Required("_amountLabel", _amountLabel); }
    void Refresh() override
    {
        AlertIndicatorWidget::Refresh();
        // Counted without asking for availability, and written even for 0: whether the number is
        // seen is up to the condition.
        _amountLabel->SetText(std::to_string(Condition().GetAlertAmount()));
    }

private:
    Ref<Label> _amountLabel;
};

// These need no code beyond the template; each exists so that its condition has a widget type to
// register.
class AlertShopIndicatorWidget : public AlertIndicatorWidget<AlertShopIndicatorCondition> {};
class AlertSpinningWheelWidget : public AlertIndicatorWidget<AlertSpinningWheelWidgetCondition> {};
class AlertVideoX2IndicatorWidget : public AlertIndicatorWidget<AlertVideoX2IndicatorCondition> {};

} // namespace

// A new badge needs its widget in this list. Its condition does not, as the widget names it in its
// base class.
void AddMainMenuAlertTypes(Types& types)
{
    types.Add<AlertCardsLevelUpIndicatorWidget, AlertShopIndicatorWidget, AlertSpinningWheelWidget,
              AlertVideoX2IndicatorWidget>();
}

} // namespace Velmora::UI
