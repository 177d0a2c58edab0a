#pragma once

#include <array>
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "monetization/adverts/AdvertsPorts.h"

namespace Velmora {
class Assets;
class Label;
class Localization;
class Slider;
class StoredSettings;
} // namespace Velmora
namespace Velmora::Telemetry {
class ServiceRecorder;
}

namespace Velmora::Adverts {

/// Stands for the mediation service, which this build does not have: its adverts are posters of things that
/// do not exist. `adverts.json` says how they behave, in the content or, for trying things out, in the data
/// folder.
class PosterAdverts : public Component, public IMediationService {
public:
    static constexpr bool isFlat = true;

    void Describe(Fields& fields) override;
    /// "Close", for the button and the back key.
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;
    void OnUpdate(float deltaTime) override;

    void SetSdkKey(const std::string& key) override;
    void SetUserId(const std::string& publicId) override;
    void SetHasUserConsent(bool hasConsent) override;
    void Initialize(const std::vector<std::string>& adUnitIds, Callback<void()> onInitialized) override;
    void Subscribe(EAdType type, IMediationListener& listener) override;
    void UnSubscribe(EAdType type) override;
    void Load(EAdType type, const std::string& adUnitId) override;
    void Show(EAdType type, const std::string& adUnitId) override;

    void CreateBanner(const std::string& adUnitId, EBannerPosition position) override;
    void SetBannerExtraParameter(const std::string&, const std::string&, const std::string&) override {}
    void UpdateBannerPosition(const std::string& adUnitId, EBannerPosition position) override;
    void SetBannerBackgroundColor(const std::string& adUnitId, Color color) override;
    void ShowBanner(const std::string& adUnitId) override;
    void HideBanner(const std::string& adUnitId) override;

    /// What the file says.
    struct Rules {
        void Describe(Fields& fields)
        {
            fields("loads", loads)("shows", shows)("loadSeconds", loadSeconds)("playSeconds", playSeconds);
            fields("earns", earns)("posters", posters);
        }
        bool loads = true;
        bool shows = true;
        float loadSeconds = 1;
        float playSeconds = 8;
        /// In dollars, for a poster that was looked at to the end.
        double earns = 0;
        /// Templates below `adverts/`, which take turns.
        std::vector<std::string> posters;
    };

private:
    /// What the service has of one kind.
    struct Unit {
        IMediationListener* listener = nullptr;
        std::string id;
        std::optional<float> secondsToLoad; // while it loads
        bool isLoaded = false;
    };
    /// The advert that covers the game.
    struct Shown {
        EAdType type = EAdType::Rewarded;
        MediatedAd ad;
        float seconds = 0;
        bool isDisplayed = false;
        bool hasEarned = false;
    };

    Unit& UnitOf(EAdType type) { return _units[static_cast<std::size_t>(type)]; }
    Rules ReadRules() const;
    /// Whose turn it is; none when there are no posters.
    std::string NextPoster() const;
    void UpdateLoading(Unit& unit, float deltaTime);
    void UpdateShown(float deltaTime);
    void RefreshCountdown();
    bool PutUp(const std::string& poster);
    void TakeDown();
    void Close();

    Ref<SceneObject> _screen;
    /// Posters are copied to here.
    Ref<SceneObject> _frame;
    Ref<SceneObject> _reward;
    Ref<Label> _countdown;
    Ref<Slider> _time;
    Ref<SceneObject> _earned;
    Ref<SceneObject> _banner;

    Assets* _assets = nullptr;
    Localization* _localization = nullptr;
    Telemetry::ServiceRecorder* _recorder = nullptr;
    std::filesystem::path* _dataFolder = nullptr;
    StoredSettings* _storedSettings = nullptr;

    std::array<Unit, 3> _units;
    Rules _rules;
    std::optional<Shown> _shown;
    Ref<SceneObject> _poster;
    Callback<void()> _onInitialized;
};

} // namespace Velmora::Adverts
