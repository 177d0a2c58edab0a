/*
 * Asks for a rating through the store's sheet, and turns to a fallback when that fails.
 * PrepareReview gets a ticket from the store, and RequestReview launches the sheet only with one.
 * The fallback gets its turn when there is no ticket or the launch fails at once, and only while
 * its stored mark is 0; ReviewShown sets that mark.
 */
#include "telemetry/review/ReviewSystem.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/settings/GameSettings.h"

namespace Velmora::Review {

void ReviewAndroidController::PrepareReview(const Callback<void(bool)>& onReviewReady)
{
    // Only one listener is kept: a second call before the store has answered replaces the first.
    _onReviewReady = onReviewReady;
    _reviewManager.RequestReviewFlow({this, [this](const std::string& result) {
                                          const bool isReady = result == IStoreReviews::success;
                                          // A later failure is reported as not ready, but doesn't
                                          // take away a ticket from an earlier success.
                                          _hasTicket = _hasTicket || isReady;
                                          _onReviewReady(isReady);
                                          Log::Info("#Review# Request review completed: {}", result);
                                      }});
}

bool ReviewAndroidController::RequestReview()
{
    if (!_hasTicket) {
        return false;
    }
    // Shared with the callback, so that a result coming after the return still has a place to
    // write to. Such a late failure no longer brings up the fallback.
    const auto hasFailed = std::make_shared<bool>(false); // within this call, or nobody asks any more
    _reviewManager.LaunchReviewFlow(IStoreReviews::OnResult([hasFailed](const std::string& result) {
        *hasFailed = result != IStoreReviews::success;
        Log::Info("#Review# OnReviewFlowCompleted: {}", result);
    }));
    return !*hasFailed;
}

void ReviewSystem::RequestReview()
{
    if (!_reviewController.RequestReview() && _reviewFallback.ShouldShowReview()) {
        _reviewFallback.RequestReview();
    }
}

void ReviewFallback::Inject(Container& container)
{
    container.Fill(_storedSettings, _gameSettings, _device);
}

bool ReviewFallback::ShouldShowReview() const
{
    return _storedSettings->GetInt(REVIEW_PLAYER_PREF) == 0;
}

void ReviewFallback::RequestReview()
{
    Log::Info("#Review# Showing in-game menu to ask review because native review failed");
}

void ReviewFallback::ReviewShown()
{
    _storedSettings->SetInt(REVIEW_PLAYER_PREF, 1);
}

void ReviewFallback::OpenStoreURL()
{
    _device->OpenLink(_gameSettings->URL_GOOGLE_PLAY);
}

namespace {

class ReviewModuleInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<ReviewFallback, IReviewFallback>();
        // Built by hand because the constructor takes references. IStoreReviews isn't bound here
        // and must come from another installer.
        container.Single<ReviewSystem, IReviewSystem>([](Container& services) {
            return std::make_unique<ReviewSystem>(services.Get<IReviewFallback>(),
                                                  services.Get<IStoreReviews>());
        });
    }
};

} // namespace

void AddReviewTypes(Types& types)
{
    types.Add<ReviewModuleInstaller>();
}

} // namespace Velmora::Review
