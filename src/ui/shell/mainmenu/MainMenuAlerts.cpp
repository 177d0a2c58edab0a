#include "ui/shell/mainmenu/MainMenuAlerts.h"

#include <algorithm>

#include "economy/bonuses/BonusesPorts.h"
#include "economy/cards/CardsPorts.h"
#include "engine/ui/Label.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/chests/ChestsPorts.h"
#include "monetization/videos/VideosPorts.h"
#include "monetization/wheel/SpinningWheelPorts.h"
#include "ui/shell/UIAvailabilityUseCases.h"

namespace Velmora::UI {

void AlertCardsLevelUpIndicatorCondition::Inject(Container& container)
{
    container.Fill(_cardsUseCases, _uiAvailabilityUseCases);
}

bool AlertCardsLevelUpIndicatorCondition::ShouldIndicatorBeVisible() const
{
    return _uiAvailabilityUseCases->IsCardsMenuAvailable() && GetAlertAmount() > 0;
}

int AlertCardsLevelUpIndicatorCondition::GetAlertAmount() const
{
    return _cardsUseCases->GetCardsAmountThatCanLevelUp();
}

void AlertShopIndicatorCondition::Inject(Container& container)
{
    container.Fill(_freeGachaChestsSystem, _uiAvailabilityUseCases);
}

bool AlertShopIndicatorCondition::ShouldIndicatorBeVisible() const
{
    return _uiAvailabilityUseCases->IsShopMenuAvailable() &&
           _freeGachaChestsSystem->HasAvailableFreeGachaChests();
}

void AlertSpinningWheelWidgetCondition::Inject(Container& container)
{
    container.Fill(_spinningWheelSystem, _spinningWheelUseCases);
}

bool AlertSpinningWheelWidgetCondition::ShouldIndicatorBeVisible() const
{
    return _spinningWheelUseCases->IsSpinningWheelAvailable() && _spinningWheelSystem->HasDailyFreeSpin();
}

void AlertVideoX2IndicatorCondition::Inject(Container& container)
{
    container.Fill(_bonusesSystem, _bonusX2UseCases, _videoSystem);
}

bool AlertVideoX2IndicatorCondition::ShouldIndicatorBeVisible() const
{
    const auto& bonuses = _bonusesSystem->GlobalTimedBonuses();
    const auto running =
        std::find_if(bonuses.begin(), bonuses.end(),
                     [](const Bonuses::TimedBonusData& bonus) { return bonus.sourceId == "BONUS_X2"; });
    return _bonusX2UseCases->IsX2Available() && !_videoSystem->HasNoAds() &&
           (running == bonuses.end() || running->timeRemaining <= 0);
}

void AlertCardsLevelUpIndicatorWidget::Describe(Fields& fields)
{
    fields.Required("_amountLabel", _amountLabel);
}

void AlertCardsLevelUpIndicatorWidget::Refresh()
{
    AlertIndicatorWidget::Refresh();
    _amountLabel->SetText(std::to_string(Condition().GetAlertAmount()));
}

} // namespace Velmora::UI
