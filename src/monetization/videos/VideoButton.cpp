/*
 * Connects the buttons for videos and for the removal of adverts with the systems behind them.
 * OstVideoWidget asks IVideoUIService whether a video can be had, starts it on a click and passes
 * the outcome on through its two scene events. VideoUIService forwards this to IVideoSystem and
 * works out from the offers whether NoAdsWidget is to be seen.
 */
#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "monetization/offers/OffersPorts.h"
#include "monetization/videos/OstVideoWidget.h"
#include "monetization/videos/VideosInstaller.h"
#include "monetization/videos/VideosPorts.h"
#include "ui/framework/BaseButton.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::Videos {
namespace {

class VideoUIService : public IVideoUIService {
public:
    void Inject(Container& container) { container.Fill(_videoSystem, _offersSystem); }

    bool HasNoAds() const override { return _videoSystem->HasNoAds(); }
    bool IsVideoAvailable() const override { return _videoSystem->IsVideoAvailable(); }
    bool IsNoAdsVisible() const override
    {
        // For a player without adverts the offer isn't even looked up. An offer that can't be
        // found counts as not for sale.
        const Offers::IOfferController* offer = HasNoAds() ? nullptr : _offersSystem->Find("NO_ADS_OFFER");
        return offer && offer->Model().IsActive;
    }
    void WatchVideo(const std::string& context, Callback<void()> onVideoWatched,
                    Callback<void()> onVideoCanceled) override
    {
        _videoSystem->ShowVideo(context, std::move(onVideoWatched), std::move(onVideoCanceled));
    }

private:
    IVideoSystem* _videoSystem = nullptr;
    Offers::IOffersSystem* _offersSystem = nullptr;
};

/// Leads to the removal of adverts, and is there as long as that is for sale. Menus place it and name it in a
/// field; it looks after itself.
class NoAdsWidget : public UI::BaseWidget {
public:
    void Inject(Container& container) override { container.Fill(_uiSystem, _videosService); }
    void Describe(Fields& fields) override { fields.Required("_button", _button); }

protected:
    void InitializeInternal() override { Refresh(); }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_button, &UI::BaseButton::onClick, {this, &NoAdsWidget::ShowOffer});
    }
    void TickInternal(float) override { Refresh(); }

private:
    // The same test decides at the start and on each tick that reaches the widget, so a purchase
    // needs no event to hide it.
    void Refresh() { Object().SetActive(_videosService->IsNoAdsVisible()); }
    // This is the name of a menu, and it is spelt differently from the offer's id in
    // IsNoAdsVisible.
    void ShowOffer() { _uiSystem->ShowMenu("NOADS_OFFER"); }

    UI::OstUISystem* _uiSystem = nullptr;
    IVideoUIService* _videosService = nullptr;
    Ref<UI::BaseButton> _button;
};

} // namespace

void OstVideoWidget::Inject(Container& container)
{
    container.Fill(_videosService);
}

void OstVideoWidget::Describe(Fields& fields)
{
    fields("context", _context)("onVideoWatched", onVideoWatched)("onVideoCanceled", onVideoCanceled);
}

bool OstVideoWidget::HasNoAds() const
{
    return _videosService->HasNoAds();
}

bool OstVideoWidget::IsVideoAvailable() const
{
    return _videosService->IsVideoAvailable();
}

// The widget grants nothing. Whoever places it listens to onVideoWatched for the reward, and the
// context goes along to tell the places apart.
void OstVideoWidget::OnWatchVideoButtonClicked()
{
    _videosService->WatchVideo(_context, {this, [this] { onVideoWatched(); }},
                               {this, [this] { onVideoCanceled(); }});
}

// The widget is its own model and its own listener: the base class asks it for HasNoAds and
// IsVideoAvailable, and hands the click back to OnWatchVideoButtonClicked.
void OstVideoWidget::InitializeInternal()
{
    VideoWidgetBase::InitializeInternal();
    SetData(this);
    SetListener(this);
}

void OstVideoWidget::TickInternal(float deltaTime)
{
    // A video may arrive, or go, while the menu is open.
    if (!CurrentState() || CurrentState()->State() != GetCurrentState()) {
        // Refreshes only when the state differs from the one shown, or none is shown yet. It comes
        // before the base tick, which then works with the new state.
        Refresh();
    }
    VideoWidgetBase::TickInternal(deltaTime);
}

void VideosUIInstaller::InstallBindings(Container& container)
{
    container.Single<VideoUIService, IVideoUIService>();
}

void AddVideosTypes(Types& types)
{
    types.Add<NoAdsWidget, OstVideoWidget>();
}

} // namespace Velmora::Videos
