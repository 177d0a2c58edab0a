#pragma once

#include "engine/base/Tracked.h"
#include "telemetry/review/ReviewPorts.h"

namespace Velmora {
class Container;
class Device;
class GameSettings;
class StoredSettings;
class Types;
} // namespace Velmora

namespace Velmora::Review {

/// Devices whose system asks by itself need nothing of this.
class ReviewIOSController : public IReviewController {
public:
    void PrepareReview(const Callback<void(bool)>& onReviewReady) override { onReviewReady(true); }
    bool RequestReview() override { return false; }
};

class ReviewAndroidController : public IReviewController, public Tracked {
public:
    explicit ReviewAndroidController(IStoreReviews& reviewManager) : _reviewManager(reviewManager) {}
    void PrepareReview(const Callback<void(bool)>& onReviewReady) override;
    bool RequestReview() override;

private:
    IStoreReviews& _reviewManager;
    Callback<void(bool)> _onReviewReady;
    bool _hasTicket = false;
};

class ReviewSystem : public IReviewSystem {
public:
    ReviewSystem(IReviewFallback& reviewFallback, IStoreReviews& reviewManager)
        : _reviewFallback(reviewFallback), _reviewController(reviewManager)
    {}
    void PrepareReview(const Callback<void(bool)>& onReviewReady) override
    {
        _reviewController.PrepareReview(onReviewReady);
    }
    void RequestReview() override;

private:
    IReviewFallback& _reviewFallback;
    ReviewAndroidController _reviewController;
};

/// Only notes that it would ask. A game with a menu for it tells when it was shown.
class ReviewFallback : public IReviewFallback {
public:
    void Inject(Container& container);
    bool ShouldShowReview() const override;
    void RequestReview() override;
    void ReviewShown();
    void OpenStoreURL();

private:
    static constexpr const char* REVIEW_PLAYER_PREF = "HasReviewedTheGame";

    StoredSettings* _storedSettings = nullptr;
    GameSettings* _gameSettings = nullptr;
    Device* _device = nullptr;
};

/// `ReviewModuleInstaller`, for scenes that ask for reviews.
void AddReviewTypes(Types& types);

} // namespace Velmora::Review
