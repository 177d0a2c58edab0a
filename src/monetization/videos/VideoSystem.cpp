/*
 * Runs a rewarded video from the click to the reward and keeps the game still meanwhile.
 * VideoSystem tells the emitter that a video starts, lets the advert system show it, calls the
 * matching callback and then tells the emitter that it is over. VideoEventsEmitter pauses the game
 * at the start, and at the end resumes it and plays the time that went by. The two emitter calls
 * must stay paired, or the game stays paused with its restart checks off.
 */
#include <algorithm>
#include <exception>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "kernel/restart/RestartManager.h"
#include "monetization/adverts/AdvertsPorts.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/videos/VideosInstaller.h"
#include "monetization/videos/VideosPersistence.h"
#include "monetization/videos/VideosPorts.h"
#include "server/clock/ServerClockPorts.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "world/game/GamePorts.h"

namespace Velmora::Videos {
namespace {

/// Has a video shown, or does without one for those who have bought the adverts away.
class VideoSystem : public IVideoSystem, public Tracked {
public:
    void Inject(Container& container) { container.Fill(_videoAdSystem, _emitter); }

    bool HasNoAds() const override { return _hasNoAds; }
    int TotalVideosWatched() const override { return _videoAdSystem->TotalVideosWatched(); }
    bool IsVideoAvailable() const override { return _videoAdSystem->IsVideoAvailable(); }
    void ShowVideo(const std::string& context, Callback<void()> onVideoWatched,
                   Callback<void()> onVideoCanceled) override;
    void EnableNoAds() override
    {
        _hasNoAds = true;
        _emitter->OnEnableNoAds();
    }
    VideoPersistentModel GeneratePersistenceData() const override { return {_hasNoAds}; }
    // A saved true goes through EnableNoAds, so the emitter is told after loading just as after a
    // purchase. A saved false leaves the flag as it is.
    void LoadPersistenceData(const VideoPersistentModel& record) override
    {
        if (record.hasNoAds) {
            EnableNoAds();
        }
    }

private:
    /// The reward comes before the time that the video took is played.
    void Finish(const Callback<void()>& action, bool watched)
    {
        // An exception from the reward must not skip AfterVideoWatched below, which resumes the
        // game and turns the restart checks on again.
        try {
            action();
        } catch (const std::exception& exception) { // the game must go on
            Log::Exception("What follows a video", exception);
        }
        _emitter->AfterVideoWatched(watched);
    }

    Adverts::IVideoAdSystem* _videoAdSystem = nullptr;
    IVideoEventsEmitter* _emitter = nullptr;
    bool _hasNoAds = false;
};

// With the adverts bought away the reward comes at once, inside this call, and the advert system
// isn't asked at all. Otherwise it comes later, when the advert system reports how the video
// ended.
void VideoSystem::ShowVideo(const std::string& context, Callback<void()> onVideoWatched,
                            Callback<void()> onVideoCanceled)
{
    // This return comes before BeforeVideoStarted, so the start time noted for the running video
    // isn't overwritten. Neither callback is called in this case.
    if (!_hasNoAds && _videoAdSystem->IsShowingVideo()) {
        Log::Warning("#Video# Another video is running: none is shown for {}", context);
        return;
    }
    _emitter->BeforeVideoStarted();
    if (_hasNoAds) {
        Finish(onVideoWatched, true);
        return;
    }
    // The lambda keeps copies of both callbacks, because the video may end long after this call
    // has returned.
    _videoAdSystem->ShowVideo(
        context, Callback<void(bool)>(this, [this, onVideoWatched, onVideoCanceled](bool watched) {
            Finish(watched ? onVideoWatched : onVideoCanceled, watched);
        }));
}

/// Holds the game up while a video covers it, and plays the time afterwards.
class VideoEventsEmitter : public IVideoEventsEmitter {
public:
    void Inject(Container& container)
    {
        container.Fill(_gameSystem, _restartManager, _timeProvider, _bonusX2UseCases, _progressGoalsSystem);
    }

    // Notes the clock and the game's total of seconds made up for, so that AfterVideoWatched can
    // work with the differences.
    void BeforeVideoStarted() override
    {
        _restartManager->SetInactivityCheckDisabled(true);
        _restartManager->SetMinimizedCheckDisabled(true);
        _gameSystem->Pause();
        _videoLoadTimestamp = _timeProvider->Time();
        _secondsMadeUpFor = _gameSystem->SecondsMadeUpFor();
    }
    // If the clock ran from 1000 to 1040 and the game made up for 15 seconds in the background
    // meanwhile, 40 - 15 leaves 25 to play. Should the clock have gone back to 990, the result is
    // negative and 0 is played.
    void AfterVideoWatched(bool watched) override
    {
        _restartManager->SetInactivityCheckDisabled(false);
        _restartManager->SetMinimizedCheckDisabled(false);
        // What the application spent in the background meanwhile has been played already. The player may
        // have turned back the clock.
        const double onVideo = static_cast<double>(_timeProvider->Time()) - _videoLoadTimestamp -
                               (_gameSystem->SecondsMadeUpFor() - _secondsMadeUpFor);
        const float seconds = static_cast<float>(std::max(onVideo, 0.0));
        // Resume comes before Tick, so that the missed seconds are played by a game that is no
        // longer paused.
        _gameSystem->Resume();
        _gameSystem->Tick(seconds);
        Log::Info("#Video# After video, was it watched? {}. Time passed on video is {}s",
                  watched ? "True" : "False", seconds);
    }
    void OnEnableNoAds() override
    {
        _bonusX2UseCases->AddPermanentBonus();
        _progressGoalsSystem->SendNoAdsConverted();
    }

private:
    Game::IGameSystem* _gameSystem = nullptr;
    RestartManager* _restartManager = nullptr;
    Server::ITimeProvider* _timeProvider = nullptr;
    BonusX2::IBonusX2UseCases* _bonusX2UseCases = nullptr;
    ProgressGoals::IOstProgressGoalsSystem* _progressGoalsSystem = nullptr;

    // Together with _secondsMadeUpFor it describes one video at a time: each start overwrites
    // both.
    std::int32_t _videoLoadTimestamp = 0;
    double _secondsMadeUpFor = 0;
};

} // namespace

void VideoModuleInstaller::InstallBindings(Container& container)
{
    container.Single<VideoSystem, IVideoSystem>();
    container.Single<VideoEventsEmitter, IVideoEventsEmitter>();
    VideosUIInstaller::InstallBindings(container);
}

} // namespace Velmora::Videos
