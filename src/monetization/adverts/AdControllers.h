#pragma once

#include <memory>
#include <string>

#include "monetization/adverts/AdvertsPorts.h"

namespace Velmora {
class Container;
}

namespace Velmora::Adverts {

class MediationSettings;

/// Has one advert of a kind loaded, shows it when asked, and loads the next.
struct IAdProviderController {
    using OnAd = IVideoAdSystem::OnShown;

    virtual ~IAdProviderController() = default;
    virtual EAdType AdTypeControlled() const = 0;
    virtual bool IsAdAvailable() const = 0;
    virtual bool IsShowingAd() const = 0;
    virtual void Initialize() = 0;
    virtual void Dispose() = 0;
    /// Once a frame, in game time: a failed load is tried again later.
    virtual void Tick(float deltaTime) = 0;
    virtual void LoadAd(OnAd onAdLoaded) = 0;
    virtual void ShowAd(const std::string& context, OnAd onAdShown) = 0;
};

struct IBannerProviderController : IAdProviderController {
    virtual void ShowBanner(const std::string& context, EBannerPosition position, OnAd onBannerShown) = 0;
    virtual void HideBanner() = 0;
};

/// The controllers for the mediation service.
class MediationAdProviderControllerFactory {
public:
    void Inject(Container& container);
    std::unique_ptr<IAdProviderController> CreateProviderController(EAdType type) const;

private:
    Container* _container = nullptr;
    MediationSettings* _settings = nullptr;
};

} // namespace Velmora::Adverts
