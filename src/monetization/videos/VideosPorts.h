#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace Velmora::Videos {

struct VideoPersistentModel;

/// Shows videos that the player is rewarded for.
struct IVideoSystem {
    virtual ~IVideoSystem() = default;
    virtual bool HasNoAds() const = 0;
    virtual int TotalVideosWatched() const = 0;
    virtual bool IsVideoAvailable() const = 0;
    /// Exactly one of the callbacks is called when the video ends. While another video runs nothing happens.
    virtual void ShowVideo(const std::string& context, Callback<void()> onVideoWatched,
                           Callback<void()> onVideoCanceled) = 0;
    /// From now on and for good the player has what videos give without watching any.
    virtual void EnableNoAds() = 0;
    virtual VideoPersistentModel GeneratePersistenceData() const = 0;
    virtual void LoadPersistenceData(const VideoPersistentModel& data) = 0;
};

/// What goes on around a video.
struct IVideoEventsEmitter {
    virtual ~IVideoEventsEmitter() = default;
    virtual void AfterVideoWatched(bool watched) = 0;
    virtual void BeforeVideoStarted() = 0;
    virtual void OnEnableNoAds() = 0;
};

/// Videos for the buttons of menus.
struct IVideoUIService {
    virtual ~IVideoUIService() = default;
    virtual bool HasNoAds() const = 0;
    virtual bool IsVideoAvailable() const = 0;
    /// Whether to offer the removal of adverts.
    virtual bool IsNoAdsVisible() const = 0;
    /// Exactly one of the callbacks is called.
    virtual void WatchVideo(const std::string& context, Callback<void()> onVideoWatched,
                            Callback<void()> onVideoCanceled) = 0;
};

} // namespace Velmora::Videos
