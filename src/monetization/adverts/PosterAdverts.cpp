/*
 * Acts as a mediation service that shows posters from the game's assets. Load starts a wait for
 * one kind of advert, and OnUpdate runs it down and tells the listener whether it succeeded. Show
 * puts a copy of the poster over the game; OnUpdate then reports the display, the reward and the
 * revenue, and Close takes the poster down. The rules from the JSON file decide the times and the
 * failures, and they are read anew at each Load and Show. Banners share the loading but are one
 * fixed object that is moved and switched on or off.
 */
#include "monetization/adverts/PosterAdverts.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Json.h"
#include "engine/files/JsonObject.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Operations.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "monetization/adverts/AdvertsInstaller.h"
#include "telemetry/recorder/ServiceRecorder.h"

namespace Velmora::Adverts {
namespace {

constexpr const char* rulesFile = "adverts.json";
constexpr const char* serviceName = "mediation";
constexpr const char* networkName = "Posters";
/// Kept from start to start, or the first one would be seen again and again.
constexpr const char* postersSeen = "adverts_posters_seen";

/// The code of networks that have nothing to show.
constexpr int noFill = 204;

} // namespace

void PosterAdverts::Describe(Fields& fields)
{
    fields.Required("_screen", _screen).Required("_frame", _frame).Required("_reward", _reward);
    fields.Required("_countdown", _countdown).Required("_time", _time).Required("_earned", _earned);
    fields.Required("_banner", _banner);
}

void PosterAdverts::Offer(Operations& operations)
{
    operations("Close", this, &PosterAdverts::Close);
}

void PosterAdverts::Inject(Container& container)
{
    container.Fill(_assets, _localization, _recorder, _storedSettings);
    container.FillNamed("DataFolder", _dataFolder);
}

// A file in the data folder wins over the one in the content. A problem is only logged: whatever
// could not be read keeps the default from Rules, so adverts go on working with a broken file.
PosterAdverts::Rules PosterAdverts::ReadRules() const
{
    Rules rules;
    const auto warn = [](const std::string& problem) { Log::Warning("{}: {}", rulesFile, problem); };
    try {
        const auto own = _dataFolder->empty() ? std::nullopt : ReadFile(*_dataFolder / rulesFile);
        ReadJson(own ? *own : _assets->ReadText(rulesFile), rules, warn);
    } catch (const std::exception& exception) {
        warn(exception.what());
    }
    return rules;
}

std::string PosterAdverts::NextPoster() const
{
    // The stored number counts the attempts to show and is brought into range only here. With 3
    // posters and 5 attempts, 5 % 3 gives 2, the last poster. The test for an empty list also
    // keeps the remainder from dividing by zero.
    const auto seen = static_cast<std::size_t>(_storedSettings->GetInt(postersSeen));
    return _rules.posters.empty() ? "" : _rules.posters[seen % _rules.posters.size()];
}

// ---- the account

void PosterAdverts::SetSdkKey(const std::string&)
{
    // Only the call is recorded; the key is left out.
    _recorder->Record(serviceName, "SetSdkKey");
}

void PosterAdverts::SetUserId(const std::string& publicId)
{
    JsonObject arguments;
    arguments.Set("userId", publicId);
    _recorder->Record(serviceName, "SetUserId", arguments);
}

void PosterAdverts::SetHasUserConsent(bool hasConsent)
{
    JsonObject arguments;
    arguments.Set("hasConsent", hasConsent);
    _recorder->Record(serviceName, "SetHasUserConsent", arguments);
}

void PosterAdverts::Initialize(const std::vector<std::string>&, Callback<void()> onInitialized)
{
    // Answered by the next OnUpdate and not from here, so the caller has finished its own start
    // before it hears back.
    _onInitialized = std::move(onInitialized);
}

void PosterAdverts::Subscribe(EAdType type, IMediationListener& listener)
{
    // Only the address is kept, so the listener must live until UnSubscribe. There is one for each
    // kind, and a second one replaces the first.
    UnitOf(type).listener = &listener;
}

void PosterAdverts::UnSubscribe(EAdType type)
{
    // Forgets the listener together with a load that is under way or done.
    UnitOf(type) = {};
    // Close and UpdateShown call the listener of the shown kind, so the poster can't stay up once
    // that listener is gone. It goes without OnHidden.
    if (_shown && _shown->type == type) {
        TakeDown();
    }
    if (type == EAdType::Banner) {
        _banner->SetActive(false);
    }
}

// ---- loading

void PosterAdverts::Load(EAdType type, const std::string& adUnitId)
{
    _rules = ReadRules();
    Unit& unit = UnitOf(type);
    unit.id = adUnitId;
    unit.isLoaded = false;
    // A second Load for the same kind throws away what was loaded and starts the wait from the
    // beginning.
    unit.secondsToLoad = _rules.loadSeconds;
}

void PosterAdverts::UpdateLoading(Unit& unit, float deltaTime)
{
    // An empty time means that nothing is loading. Without a listener the wait stands still, and
    // it goes on after Subscribe.
    if (!unit.listener || !unit.secondsToLoad) {
        return;
    }
    *unit.secondsToLoad -= deltaTime;
    // With a wait of 1 second and frames of 0.4, the time left goes 0.6, 0.2, -0.2, and the load
    // ends in the third frame.
    if (*unit.secondsToLoad > 0) {
        return;
    }
    // The wait is cleared and the result stored before the listener is called, so the listener may
    // ask for the next Load from within its answer without having it overwritten.
    unit.secondsToLoad.reset();
    unit.isLoaded = _rules.loads;
    if (unit.isLoaded) {
        if (const std::string poster = NextPoster(); !poster.empty()) {
            // So that its pictures are there when it is put up.
            _assets->LoadTemplate("adverts/" + poster);
        }
        // Lives only for the length of the call: a listener that needs the advert later has to
        // copy it.
        MediatedAd ad;
        ad.AdUnitIdentifier = unit.id;
        ad.NetworkName = networkName;
        unit.listener->OnLoaded(&ad);
    } else {
        MediatedError error;
        error.Code = error.MediatedNetworkErrorCode = noFill;
        error.Message = "There are no posters today";
        unit.listener->OnLoadFailed(error);
    }
}

void PosterAdverts::OnUpdate(float deltaTime)
{
    // Taken out before it is called, so the answer is given once, and an Initialize made from
    // within it is kept for the next frame. In the other frames an empty Callback is called.
    std::exchange(_onInitialized, {})();
    for (Unit& unit : _units) {
        UpdateLoading(unit, deltaTime);
    }
    if (_shown) {
        UpdateShown(deltaTime);
    }
}

// ---- showing

void PosterAdverts::Show(EAdType type, const std::string& adUnitId)
{
    _rules = ReadRules();
    Unit& unit = UnitOf(type);
    const std::string poster = NextPoster();
    // Counted even if the showing fails below, so a poster that is missing from the assets does
    // not block the turn of the next one.
    _storedSettings->SetInt(postersSeen, _storedSettings->GetInt(postersSeen) + 1);
    // The order matters. While another advert is up, the loaded one is left for later; otherwise
    // it is used up, even when the rules forbid showing or the poster is missing, and a new Load
    // is needed. PutUp comes last because it makes the copy.
    const bool isUp = !_shown && std::exchange(unit.isLoaded, false) && _rules.shows && PutUp(poster);
    if (!isUp) {
        if (unit.listener) {
            MediatedError error;
            error.Message = "The poster can't be shown";
            unit.listener->OnDisplayFailed(error);
        }
        return;
    }
    const bool isRewarded = type == EAdType::Rewarded;
    _shown = Shown();
    _shown->type = type;
    _shown->ad.AdUnitIdentifier = adUnitId;
    _shown->ad.AdFormat = isRewarded ? "REWARDED" : "INTER";
    _shown->ad.NetworkName = networkName;
    _shown->ad.CreativeIdentifier = poster;
    _shown->ad.Revenue = _rules.earns;
    _shown->ad.RevenuePrecision = "exact";
    _reward->SetActive(isRewarded);
    // The range comes before the value that RefreshCountdown sets, and both come before the screen
    // is switched on, so the countdown of the advert before is not seen.
    _time->SetRange(0, _rules.playSeconds);
    RefreshCountdown();
    _screen->SetActive(true);
}

bool PosterAdverts::PutUp(const std::string& poster)
{
    const SceneObject* original = _assets->LoadTemplate("adverts/" + poster);
    if (!original) {
        Log::Warning("{}: there is no poster \"{}\"", rulesFile, poster);
        return false;
    }
    // Remembered so that TakeDown destroys this copy and leaves the template alone.
    _poster = &_frame->AddCopy(*original);
    return true;
}

// Tells no listener; Close does that itself. It also empties _shown, so whoever still needs the
// advert must copy it before.
void PosterAdverts::TakeDown()
{
    _screen->SetActive(false);
    if (_poster) {
        _poster->Destroy();
    }
    _shown.reset();
}

void PosterAdverts::UpdateShown(float deltaTime)
{
    IMediationListener& listener = *UnitOf(_shown->type).listener;
    if (!std::exchange(_shown->isDisplayed, true)) {
        listener.OnDisplayed(&_shown->ad);
    }
    _shown->seconds += deltaTime;
    // The flag is only touched once the time is up, so reward and revenue are told a single time.
    // An interstitial brings revenue but no reward.
    if (_shown->seconds >= _rules.playSeconds && !std::exchange(_shown->hasEarned, true)) {
        const MediatedAd ad = _shown->ad; // whoever hears of it may end the adverts
        if (_shown->type == EAdType::Rewarded) {
            listener.OnRewardReceived(&ad);
        }
        listener.OnRevenuePaid(&ad);
    }
    // A listener may have unsubscribed in its answer, which empties _shown, and RefreshCountdown
    // reads it.
    if (_shown) {
        RefreshCountdown();
    }
}

void PosterAdverts::RefreshCountdown()
{
    const float secondsLeft = std::max(_rules.playSeconds - _shown->seconds, 0.0f);
    _time->SetValue(_shown->seconds);
    _earned->SetActive(_shown->hasEarned);
    // Rounded up, so the text does not reach 0 before the reward is there: with 8 seconds to play
    // and 2.3 gone, 5.7 are left and 6 is shown.
    _countdown->SetText(_shown->hasEarned
                            ? _localization->Text("UI_ADVERT_REWARD_EARNED")
                            : _localization->Format("UI_ADVERT_REWARD_IN", "",
                                                    {fmt::format("{:.0f}", std::ceil(secondsLeft))}));
}

// Works at any time. Before the play time is over the poster just goes, and neither reward nor
// revenue has been told.
void PosterAdverts::Close()
{
    if (_shown) {
        // Copied because TakeDown empties _shown. The poster is down before the listener hears of
        // it, so the listener may show the next one at once.
        const Shown shown = *_shown;
        TakeDown();
        UnitOf(shown.type).listener->OnHidden(&shown.ad);
    }
}

// ---- banners

void PosterAdverts::CreateBanner(const std::string& adUnitId, EBannerPosition position)
{
    Load(EAdType::Banner, adUnitId);
    UpdateBannerPosition(adUnitId, position);
}

void PosterAdverts::UpdateBannerPosition(const std::string&, EBannerPosition position)
{
    // Anchors and pivot lie on the same edge, 1 for the top and 0 for the bottom. The banner is
    // thus as wide as its parent and stays inside it.
    const float side = position == EBannerPosition::TOP ? 1.0f : 0.0f;
    RectTransform& rect = *_banner->Rect();
    rect.SetAnchors({0, side}, {1, side});
    rect.SetPivot({0.5f, side});
    rect.SetAnchoredPosition({});
}

void PosterAdverts::SetBannerBackgroundColor(const std::string&, Color color)
{
    _banner->Get<Image>()->SetColor(color);
}

void PosterAdverts::ShowBanner(const std::string&)
{
    _banner->SetActive(true);
}

void PosterAdverts::HideBanner(const std::string&)
{
    _banner->SetActive(false);
}

// ---- the check

void CheckAdverts(const Assets& assets, const std::function<void(const std::string& problem)>& report)
{
    const auto complain = [&](const std::string& problem) {
        report(fmt::format("{}: {}", rulesFile, problem));
    };
    PosterAdverts::Rules rules;
    try {
        // Checks the file of the content only, not one in the data folder that ReadRules would
        // prefer.
        ReadJson(assets.ReadText(rulesFile), rules, complain);
    } catch (const std::exception& exception) {
        complain(exception.what());
        // Going on would only judge the defaults, and their empty list would add a second,
        // misleading complaint.
        return;
    }
    // A load may take 0 seconds, which ends it in the next frame, but the play time has to be
    // above 0.
    if (rules.loadSeconds < 0 || rules.playSeconds <= 0 || rules.earns < 0) {
        complain("a poster takes some time and costs nothing");
    }
    if (rules.posters.empty()) {
        complain("there are no posters");
    }
    for (const std::string& poster : rules.posters) {
        if (!assets.Exists("adverts/" + poster)) {
            complain(fmt::format("there is no poster \"{}\"{}", poster,
                                 assets.SuggestionFor("adverts/" + poster)));
        }
    }
}

} // namespace Velmora::Adverts
