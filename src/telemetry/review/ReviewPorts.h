#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace Velmora::Review {

/// Asks the player to rate the game, without his leaving it.
struct IReviewSystem {
    virtual ~IReviewSystem() = default;
    /// Early, so that the store is ready when the happy moment comes. Told whether it is.
    virtual void PrepareReview(const Callback<void(bool)>& onReviewReady) = 0;
    virtual void RequestReview() = 0;
};

struct IReviewController {
    virtual ~IReviewController() = default;
    virtual void PrepareReview(const Callback<void(bool)>& onReviewReady) = 0;
    /// False when the store's sheet can't be shown.
    virtual bool RequestReview() = 0;
};

/// What there is where the store shows nothing.
struct IReviewFallback {
    virtual ~IReviewFallback() = default;
    virtual bool ShouldShowReview() const = 0;
    virtual void RequestReview() = 0;
};

/// The store's own sheet for reviews. Each answer is the name of a result: `success`, or what went wrong.
struct IStoreReviews {
    static constexpr const char* success = "NoError";
    using OnResult = Callback<void(const std::string& result)>;

    virtual ~IStoreReviews() = default;
    /// What it takes to open the sheet comes with the first success, and stays good.
    virtual void RequestReviewFlow(const OnResult& onEnd) = 0;
    virtual void LaunchReviewFlow(const OnResult& onEnd) = 0;
};

} // namespace Velmora::Review
