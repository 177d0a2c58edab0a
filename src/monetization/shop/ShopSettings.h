#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora::Shop {

/// Something for sale, and the widget that shows it.
struct PurchaseData {
    void Describe(Fields& fields) { fields("id", id)("purchasePrefab", purchasePrefab); }

    std::string id;
    Ref<SceneObject> purchasePrefab;
};

struct ShopSectionData {
    void Describe(Fields& fields)
    {
        fields("id", id)("sectionPrefab", sectionPrefab)("buttonPrefab", buttonPrefab)("purchases",
                                                                                       purchases);
    }

    /// One of `eShopSection`.
    std::string id;
    Ref<SceneObject> sectionPrefab;
    /// Its tab; it may have none.
    Ref<SceneObject> buttonPrefab;
    std::vector<PurchaseData> purchases;
};

/// What the shop is made of, from top to bottom.
class ShopSettings : public ProjectWideSettings<ShopSettings> {
public:
    void Describe(Fields& fields) override { fields("Sections", Sections); }
    void SetupFirstTime() override { Sections = {}; }

    std::vector<ShopSectionData> Sections;
};

struct PurchasesVisual {
    void Describe(Fields& fields) { fields("purchaseId", purchaseId)("illustration", illustration); }

    std::string purchaseId;
    std::shared_ptr<Sprite> illustration;
};

/// A picture for whatever can be bought.
class UIShopSettings : public ProjectWideSettings<UIShopSettings> {
public:
    void Describe(Fields& fields) override { fields("_purchasesVisuals", _purchasesVisuals); }
    /// None for a purchase without a picture.
    std::shared_ptr<Sprite> GetPurchaseIllustration(const std::string& purchaseId) const
    {
        for (const PurchasesVisual& visual : _purchasesVisuals) {
            if (visual.purchaseId == purchaseId) {
                return visual.illustration;
            }
        }
        return nullptr;
    }

private:
    std::vector<PurchasesVisual> _purchasesVisuals;
};

} // namespace Velmora::Shop
