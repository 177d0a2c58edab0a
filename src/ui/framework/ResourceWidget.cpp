#include "ui/framework/ResourceWidget.h"

#include "data/looks/VisualSettings.h"
#include "economy/currencies/CurrenciesPorts.h"
#include "engine/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/NumberFormatPorts.h"

namespace Velmora::UI {

void ResourceWidget::Describe(Fields& fields)
{
    fields.Required("_resourceImage", _resourceImage)
        .Required("_resourceAmountLabel", _resourceAmountLabel)("_enoughLabelColor", _enoughLabelColor)(
            "_notEnoughLabelColor", _notEnoughLabelColor);
}

void ResourceWidget::Inject(Container& container)
{
    container.Fill(_currenciesSystem, _numberFormatService, _assets);
}

void ResourceWidget::RefreshInternal()
{
    const auto settings = CurrencyUISettings::GetSettings(*_assets);
    const CurrencyVisualUISettings* looks = settings ? settings->GetUISettings(_model.id) : nullptr;
    _resourceImage->SetSprite(looks ? looks->icon : nullptr);
    _resourceAmountLabel->SetText(_numberFormatService->ToResourceValue(_model.amount, _model.id));
    _resourceAmountLabel->SetColor(
        _currenciesSystem->HasEnough(_model.id, _model.amount) ? _enoughLabelColor : _notEnoughLabelColor);
}

} // namespace Velmora::UI
