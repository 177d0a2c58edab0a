#pragma once

#include <string>

#include "engine/scene/SceneEvent.h"
#include "ui/framework/VideoWidgetBase.h"

namespace Velmora::Videos {

struct IVideoUIService;

/// The one button that starts videos. Menus place it and say what a watched one brings.
class OstVideoWidget : public UI::VideoWidgetBase,
                       public UI::IVideoWidgetEventsListener,
                       public UI::IVideoWidgetModel {
public:
    SceneEvent onVideoWatched;
    SceneEvent onVideoCanceled;

    bool HasNoAds() const override;
    bool IsVideoAvailable() const override;
    void OnWatchVideoButtonClicked() override;

    void Inject(Container& container) override;
    void Describe(Fields& fields) override;

protected:
    void InitializeInternal() override;
    void TickInternal(float deltaTime) override;

private:
    IVideoUIService* _videosService = nullptr;
    /// Tells reports where the video was watched.
    std::string _context = "VIDEO_CONTEXT";
};

} // namespace Velmora::Videos
