#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "ui/framework/ModelWidget.h"

namespace Velmora {
class Assets;
class Image;
class Label;
class Material;
} // namespace Velmora
namespace Velmora::Currencies {
struct ICurrenciesSystem;
}

namespace Velmora::UI {

struct INumberFormatService;

/// So much of a currency.
struct ResourceCost {
    /// "money", "gems", "blueprints".
    std::string id;
    double amount = 0;
};

/// A price tag. It may show in colours whether the player can pay.
class ResourceWidget : public ModelWidget<ResourceCost> {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void RefreshInternal() override;

private:
    Currencies::ICurrenciesSystem* _currenciesSystem = nullptr;
    INumberFormatService* _numberFormatService = nullptr;
    Assets* _assets = nullptr;
    Ref<Image> _resourceImage;
    Ref<Label> _resourceAmountLabel;
    bool _isNarrow = false;
    bool _changeMaterial = false;
    std::shared_ptr<Material> _enoughIconMaterial;
    std::shared_ptr<Material> _notEnoughIconMaterial;
    bool _changeColor = false;
    Color _enoughLabelColor;
    Color _notEnoughLabelColor{1, 0.42f, 0.35f, 1};
};

} // namespace Velmora::UI
