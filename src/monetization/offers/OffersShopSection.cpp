#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "monetization/offers/OfferWidgets.h"
#include "monetization/offers/OffersInstaller.h"
#include "monetization/shop/ShopWidgets.h"
#include "monetization/videos/VideosPorts.h"
#include "ui/framework/ElementVisibilityComponent.h"

namespace Velmora::Offers {
namespace {

/// The store may not list it, or not yet.
bool IsNoAdsForSale(IOffersUIService& offers, const Videos::IVideoUIService& videos)
{
    return videos.IsNoAdsVisible() && offers.GetOfferWidgetModel("NO_ADS_OFFER")->HasPrice();
}

/// The first part of the shop: all active offers, and the removal of adverts. It asks whenever it is
/// refreshed, since the shop is made before the offers.
class OffersShopSection : public Shop::ShopSectionWidget {
public:
    void Describe(Fields& fields) override
    {
        ShopSectionWidget::Describe(fields);
        fields.Required("_noAdsWidget", _noAdsWidget).Required("_offersPool", _offersPool);
    }
    void Inject(Container& container) override { container.Fill(_offersUIService, _videosService); }

protected:
    void InitializeInternal() override
    {
        ShopSectionWidget::InitializeInternal();
        _noAdsWidget->SetListener(_offersUIService);
        _offersPool->SetListener(_offersUIService);
    }
    void RefreshInternal() override
    {
        ShopSectionWidget::RefreshInternal();
        _offersPool->Sync(_offersUIService->GetActiveOfferWidgetModels());
        if (!_noAdsWidget->Model() && _videosService->IsNoAdsVisible()) {
            _noAdsWidget->SetData(_offersUIService->GetOfferWidgetModel("NO_ADS_OFFER"));
        }
        _noAdsWidget->Refresh();
        _noAdsWidget->Object().SetActive(IsNoAdsForSale(*_offersUIService, *_videosService));
    }

private:
    IOffersUIService* _offersUIService = nullptr;
    Videos::IVideoUIService* _videosService = nullptr;
    Ref<OfferWidget> _noAdsWidget;
    Ref<OffersWidgetPool> _offersPool;
};

/// Whether the shop has an offer to show.
class OffersSectionVisibilityCondition : public Component, public UI::IElementVisibilityCondition {
public:
    void Inject(Container& container) override { container.Fill(_offersUIService, _videosService); }
    bool MeetsCondition() const override
    {
        return IsNoAdsForSale(*_offersUIService, *_videosService) ||
               !_offersUIService->GetActiveOfferWidgetModels().empty();
    }

private:
    IOffersUIService* _offersUIService = nullptr;
    Videos::IVideoUIService* _videosService = nullptr;
};

} // namespace

void AddOffersShopTypes(Types& types)
{
    types.Add<OffersSectionVisibilityCondition, OffersShopSection>();
}

} // namespace Velmora::Offers
