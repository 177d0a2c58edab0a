#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace Velmora::Videos {

struct VideoPersistentModel;

/// Shows videos that the player is rewarded for.
struct IVideoSystem {
    virtual ~IVideoSystem() = default;
    virtual bool HasNoAds() const = 0;
    virtual bool IsVideoAvailable() const = 0;
    /// Exactly one of the callbacks is called.
    virtual void ShowVideo(const std::string& context, Callback<void()> onVideoWatched,
                           Callback<void()> onVideoCanceled) = 0;
    virtual VideoPersistentModel GeneratePersistenceData() const = 0;
    virtual void LoadPersistenceData(const VideoPersistentModel& data) = 0;
};

} // namespace Velmora::Videos
