/*
 * Plays the part of an advert network from two queues of planned answers. Load and Show take the
 * next answer and store it in the unit of their advert type; Tick counts its seconds down and then
 * reports to the listener of that type. Inject has to come before the first Load, which reads the
 * clock, and Subscribe before Load and Show.
 */
#pragma once

#include <deque>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Container.h"
#include "monetization/adverts/AdvertsPorts.h"

namespace Velmora {

/// The service that finds adverts, as a list of answers, each after so many seconds of game time.
class ScriptedAdverts : public Adverts::IMediationService, public ITickable {
public:
    using EAdType = Adverts::EAdType;
    struct Answer {
        float seconds = 0;
        bool isGood = true;
    };
    /// The next load takes the first; without any left it succeeds at once.
    std::deque<Answer> loads;
    /// The same for what is shown: a good one is watched to the end, then closed.
    std::deque<Answer> shows;
    /// When something was to be loaded, in game time.
    std::vector<float> loadTimes;
    std::string userId;

    void Inject(Container& container) { container.Fill(_clock); }
    void Tick(float deltaTime) override
    {
        // Taken out before it is called, so one Initialize leads to one call, on the next tick.
        std::exchange(_onInitialized, {})();
        for (auto& [type, unit] : _units) {
            if (IsOver(unit.load, deltaTime)) {
                // The answer is cleared before the listener hears of it, so a listener that loads
                // again from within the call doesn't lose its new answer.
                const bool isGood = std::exchange(unit.load, {})->isGood;
                isGood ? unit.listener->OnLoaded(&_ad) : unit.listener->OnLoadFailed({});
            }
            // Checked after the load: a show started from OnLoaded already counts this tick, and
            // with 0 seconds it ends in it.
            if (IsOver(unit.show, deltaTime)) {
                if (std::exchange(unit.show, {})->isGood) {
                    unit.listener->OnRewardReceived(&_ad);
                }
                // Comes for a bad answer too, which is thus an advert closed without a reward.
                unit.listener->OnHidden(&_ad);
            }
        }
    }

    void SetSdkKey(const std::string&) override {}
    void SetUserId(const std::string& publicId) override { userId = publicId; }
    void SetHasUserConsent(bool) override {}
    void Initialize(const std::vector<std::string>&, Callback<void()> onInitialized) override
    {
        _onInitialized = std::move(onInitialized);
    }
    void Subscribe(EAdType type, Adverts::IMediationListener& listener) override
    {
        _units[type].listener = &listener;
    }
    // Answers still under way go with the unit and are never reported.
    void UnSubscribe(EAdType type) override { _units.erase(type); }
    void Load(EAdType type, const std::string&) override
    {
        loadTimes.push_back(_clock->GameTime());
        _units[type].load = Next(loads);
    }
    void Show(EAdType type, const std::string&) override
    {
        _units[type].show = Next(shows);
        // Reported from within Show, before any time has passed; the reward and the closing wait
        // for Tick.
        _units[type].listener->OnDisplayed(&_ad);
    }
    void CreateBanner(const std::string& unit, Adverts::EBannerPosition) override
    {
        // A banner therefore uses up an answer of the same queue and appears in loadTimes.
        Load(EAdType::Banner, unit);
    }
    void SetBannerExtraParameter(const std::string&, const std::string&, const std::string&) override {}
    void UpdateBannerPosition(const std::string&, Adverts::EBannerPosition) override {}
    void SetBannerBackgroundColor(const std::string&, Color) override {}
    void ShowBanner(const std::string&) override {}
    void HideBanner(const std::string&) override {}

private:
    struct Unit {
        Adverts::IMediationListener* listener = nullptr;
        std::optional<Answer> load;
        std::optional<Answer> show;
    };
    static Answer Next(std::deque<Answer>& answers)
    {
        const Answer next = answers.empty() ? Answer() : answers.front();
        if (!answers.empty()) {
            answers.pop_front();
        }
        return next;
    }
    static bool IsOver(std::optional<Answer>& answer, float deltaTime)
    {
        // Counts down in place. With 1 second and ticks of 0.4 it is over on the third; with 0
        // seconds, on the first.
        return answer && (answer->seconds -= deltaTime) <= 0;
    }

    Clock* _clock = nullptr;
    std::map<EAdType, Unit> _units;
    Adverts::MediatedAd _ad;
    Callback<void()> _onInitialized;
};

} // namespace Velmora
