#include "ui/shell/CurrencyWidget.h"

#include <algorithm>

#include "economy/currencies/CurrenciesPorts.h"
#include "engine/Container.h"
#include "engine/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/NumberFormatPorts.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/ShellPorts.h"
#include "ui/shell/UIAvailabilityUseCases.h"

namespace Velmora::UI {

void CurrencyWidget::Describe(Fields& fields)
{
    fields.Required("_currencyType", _currencyType)
        .Required("_icon", _icon)
        .Required("_amountLabel", _amountLabel)("_buttonGetMore", _buttonGetMore);
}

void CurrencyWidget::Inject(Container& container)
{
    container.Fill(_currenciesSystem, _resourcesCacheService, _numberFormatService, _uiAvailabilityUseCases,
                   _uiSystem);
}

void CurrencyWidget::InitializeInternal()
{
    _owned.Add(_buttonGetMore);
}

void CurrencyWidget::SubscribeToEventsInternal(Subscriptions& on)
{
    on(_buttonGetMore, &BaseButton::onClick, {this, &CurrencyWidget::OnGetMoreClicked});
}

SceneObject* CurrencyWidget::ParticleTarget() const
{
    return &_icon->Object();
}

void CurrencyWidget::Refresh()
{
    RefreshAmountLabel();
    if (_buttonGetMore) {
        _buttonGetMore->Object().SetActive(_uiAvailabilityUseCases->IsShopHeaderButtonsAvailable());
    }
}

void CurrencyWidget::RefreshAmountLabel()
{
    const double flying = _resourcesCacheService->GetCachedAmount(_currencyType);
    // What still flies may have been spent already.
    const double amount = std::max(0.0, _currenciesSystem->GetAmount(_currencyType) - flying);
    // Most frames change nothing, and texts cost more than the rest of the header.
    if (amount != _shownAmount) {
        _shownAmount = amount;
        _amountLabel->SetText(_numberFormatService->ToResourceValue(amount, _currencyType));
    }
}

void CurrencyWidget::OnGetMoreClicked()
{
    _uiSystem->ShowMenu("SHOP");
}

} // namespace Velmora::UI
