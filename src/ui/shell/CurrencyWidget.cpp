/*
 * Shows the balance of one currency less the part that is still flying to the counter. Each tick
 * goes through RefreshAmountLabel, which reads the balance from the currencies system and the
 * flying part from the resources cache, writes the label when the difference has changed and
 * starts Jump when the flying part has shrunk. Refresh does the same and also updates the shop
 * button.
 */
#include "ui/shell/CurrencyWidget.h"

#include <algorithm>
#include <utility>

#include "data/looks/VisualSettings.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "kernel/enums/Enums.h"
#include "monetization/shop/ShopPorts.h"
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
    container.Fill(_assets, _cultures, _currenciesSystem, _numberFormatService);
    container.Fill(_resourcesCacheService, _uiAvailabilityUseCases, _uiSystem);
    container.FillOptional(_shopMenuService); // without a shop nothing leads there
}

void CurrencyWidget::InitializeInternal()
{
    // An unknown id is logged and leaves the icon as it is. So does a currency without an entry in
    // the settings, though without a log line.
    const std::vector<std::string> known = _currenciesSystem->CurrencyTypes();
    if (std::find(known.begin(), known.end(), _currencyType) == known.end()) {
        Log::Error("Could not create header widget model with id: {}", _currencyType);
        return;
    }
    const auto settings = CurrencyUISettings::GetSettings(*_assets);
    if (const auto* looks = settings ? settings->GetUISettings(_currencyType) : nullptr) {
        _icon->SetSprite(looks->icon);
    }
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
    // Only Refresh looks at this, not the tick, so a change in the shop's availability shows after
    // the next Refresh.
    if (_buttonGetMore) {
        _buttonGetMore->Object().SetActive(_uiAvailabilityUseCases->IsShopHeaderButtonsAvailable());
    }
}

void CurrencyWidget::RefreshAmountLabel()
{
    // The exchange stores the new flying amount while comparing it with the old one. With a
    // balance of 150 and 50 flying the label shows 100; when 10 arrive, 40 < 50 starts a jump and
    // the label goes to 110. A growing flying amount starts none.
    const double flying = _resourcesCacheService->GetCachedAmount(_currencyType);
    if (flying < std::exchange(_flyingAmount, flying)) {
        Jump();
    }
    // What still flies may have been spent already.
    const double amount = std::max(0.0, _currenciesSystem->GetAmount(_currencyType) - flying);
    // Most frames change nothing, and texts cost more than the rest of the header.
    if (amount != _shownAmount) {
        // The stored amount starts at -1, which the maximum with 0 can't yield, so the first pass
        // writes the text even for an empty balance.
        _shownAmount = amount;
        // What is bought with real money is shown to the last piece.
        _amountLabel->SetText(_currenciesSystem->IsPremium(_currencyType)
                                  ? _cultures->Current().Format(amount, "N0")
                                  : _numberFormatService->ToResourceValue(amount, _currencyType));
    }
}

void CurrencyWidget::Jump()
{
    // The previous jump is completed, not cut off: coins can arrive faster than the 0.16 seconds
    // it takes, and a new tween would then start from a part that is still enlarged.
    const Sequence jump = _jump.Renew(GetTweens(), Previous::Complete);
    for (SceneObject* part : {&_icon->Object(), &_amountLabel->Object()}) {
        const float size = part == &_icon->Object() ? 1.25f : 1.1f;
        jump.Join(
            TweenTo(*part, &SceneObject::LocalScale, &SceneObject::SetLocalScale, {size, size, size}, 0.16f)
                .Ease({EasingKind::Flash, 2}));
    }
}

void CurrencyWidget::OnGetMoreClicked()
{
    using enum Shop::eShopSection;
    // These two currencies have a section of their own to open; the others lead to the shop menu
    // as a whole.
    const eResource currency = ToResource(_currencyType);
    if (currency == eResource::GEMS || currency == eResource::BLUEPRINTS) {
        _shopMenuService->OpenShop(currency == eResource::GEMS ? GEMS : BLUEPRINTS);
    } else {
        _uiSystem->ShowMenu("SHOP");
    }
}

} // namespace Velmora::UI
