/*
 * Shows the icon and the amount of a price, and can mark both by whether the player has enough.
 * The look is worked out during a refresh and holds until the next one; nothing here follows the
 * player's balance.
 */
#include "ui/framework/ResourceWidget.h"

#include "data/looks/VisualSettings.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/base/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/NumberFormatPorts.h"

namespace Velmora::UI {

void ResourceWidget::Describe(Fields& fields)
{
    fields("_resourceImage", _resourceImage)("_resourceAmountLabel", _resourceAmountLabel);
    fields("_isNarrow", _isNarrow);
    fields("_changeMaterial", _changeMaterial)("_enoughIconMaterial", _enoughIconMaterial);
    fields("_notEnoughIconMaterial", _notEnoughIconMaterial);
    fields("_changeColor", _changeColor)("_enoughLabelColor", _enoughLabelColor);
    fields("_notEnoughLabelColor", _notEnoughLabelColor);
}

void ResourceWidget::Inject(Container& container)
{
    // Has to happen before the first refresh, which uses all three without checking them.
    container.Fill(_currenciesSystem, _numberFormatService, _assets);
}

void ResourceWidget::RefreshInternal()
{
    // Asked once, so icon and label can't disagree. Image and label are each optional.
    const bool hasEnough = _currenciesSystem->HasEnough(_model.id, _model.amount);
    if (_resourceImage) {
        const auto settings = CurrencyUISettings::GetSettings(*_assets);
        const CurrencyVisualUISettings* looks = settings ? settings->GetUISettings(_model.id) : nullptr;
        // A currency without settings clears the sprite, so a reused widget doesn't keep the icon
        // of its former currency.
        _resourceImage->SetSprite(looks ? looks->icon : nullptr);
        if (_changeMaterial) {
            _resourceImage->SetMaterial(hasEnough ? _enoughIconMaterial : _notEnoughIconMaterial);
        }
    }
    if (_resourceAmountLabel) {
        _resourceAmountLabel->SetText(_isNarrow
                                          ? _numberFormatService->ToNarrowValue(_model.amount)
                                          : _numberFormatService->ToResourceValue(_model.amount, _model.id));
    }
    if (_resourceAmountLabel && _changeColor) {
        _resourceAmountLabel->SetColor(hasEnough ? _enoughLabelColor : _notEnoughLabelColor);
    }
}

} // namespace Velmora::UI
