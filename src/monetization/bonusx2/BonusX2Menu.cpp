/*
 * Shows how long the profit boost still runs and lets the player lengthen it by watching a video.
 * The model reads the time left from the use cases and the permanent state from the video system
 * at each call, so it holds no copy that could go stale. The view asks it again on its ticks for
 * the label and the slider. A watched video travels from the button through the listener to the
 * controller, which adds the time first and then redraws and celebrates.
 */
#include <algorithm>

#include "engine/base/Container.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "kernel/texts/TimeFormatter.h"
#include "monetization/bonusx2/BonusX2Installer.h"
#include "monetization/bonusx2/BonusX2Ports.h"
#include "monetization/videos/OstVideoWidget.h"
#include "monetization/videos/VideosPorts.h"
#include "ui/audio/OstSounds.h"
#include "ui/framework/FrameworkPorts.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"

namespace Velmora::BonusX2 {
namespace {

/// The boost as it runs.
class BonusX2MenuModel {
public:
    void Inject(Container& container) { container.Fill(_bonusX2UseCases, _videoSystem, _times); }

    // Empty for 0 seconds, which the use cases give both when nothing runs and when the boost is
    // there for good.
    std::string TimeLeft() const
    {
        const int seconds = _bonusX2UseCases->GetTimeLeft();
        return seconds == 0
                   ? ""
                   : _times->ToShortReadableTime(seconds, 2, TIME_UNIT::SECOND, TIME_UNIT::DAY, true);
    }
    float TimeLeftProgress() const
    {
        // The cap is a float, so this is no integer division: 10800 seconds left of 43200 give
        // 0.25.
        return static_cast<float>(_bonusX2UseCases->GetTimeLeft()) / IBonusX2UseCases::MAX_TIME_VALUE;
    }
    bool IsPermanent() const { return _videoSystem->HasNoAds(); }

private:
    IBonusX2UseCases* _bonusX2UseCases = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
    TimeFormatter* _times = nullptr;
};

struct IBonusX2MenuViewEventsListener {
    virtual ~IBonusX2MenuViewEventsListener() = default;
    virtual void OnVideoWatched() = 0;
};

/// How long the boost still runs, and the video that makes it longer.
class BonusX2MenuView : public UI::OstMenuView<BonusX2MenuModel, IBonusX2MenuViewEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("_timeLeftLabel", _timeLeftLabel).Required("_timeSlider", _timeSlider);
        fields.Required("_infiniteTab", _infiniteTab).Required("_indiniteLabel", _indiniteLabel);
        fields.Required("_videoButton", _videoButton).Required("_watchedEffect", _watchedEffect);
        fields.Required("_noAdsWidget", _noAdsWidget);
    }
    void Refresh() override
    {
        const bool isPermanent = _model->IsPermanent();
        // The marks of a lasting boost and the video button exclude each other, since more time
        // means nothing once the boost is permanent.
        _infiniteTab->SetActive(isPermanent);
        _indiniteLabel->SetActive(isPermanent);
        _videoButton->Object().SetActive(!isPermanent);
        _videoButton->Refresh();
        _timeLeftLabel->SetText(_model->TimeLeft());
    }
    void Celebrate() { _watchedEffect->Play(); }

protected:
    void TickInternal(float deltaTime) override
    {
        _timeLeftLabel->SetText(_model->TimeLeft());
        // It fills before the player's eyes when the menu opens and when time is added.
        const float progress = _model->IsPermanent() ? 1 : _model->TimeLeftProgress();
        // Climbs by at most 1.5 bars a second and stops at the target: from 0.1 towards 0.25, a
        // tick of 0.05 seconds gives 0.175 and the next one 0.25. A target below the slider is
        // taken at once, so the countdown does not lag.
        _timeSlider->SetValue(std::min(progress, _timeSlider->Value() + deltaTime * fillingSpeed));
    }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        on(_videoButton, &Videos::OstVideoWidget::onVideoWatched,
           {_listener, &IBonusX2MenuViewEventsListener::OnVideoWatched});
    }

private:
    static constexpr float fillingSpeed = 1.5f; // bars a second

    Ref<Label> _timeLeftLabel;
    Ref<Slider> _timeSlider;
    Ref<SceneObject> _infiniteTab;
    Ref<SceneObject> _indiniteLabel;
    Ref<Videos::OstVideoWidget> _videoButton;
    Ref<UI::BaseWidget> _noAdsWidget;
    Ref<ParticleSystem> _watchedEffect;
};

class BonusX2MenuController
    : public UI::OstMenuController<BonusX2MenuView, BonusX2MenuModel, IBonusX2MenuViewEventsListener> {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_useCases, _soundService);
        // Kept for CreateModel, which makes the model through it after injection is over.
        _container = &container;
    }
    void OnVideoWatched() override
    {
        // The time goes in before the refresh, which reads it back through the model. The slider
        // is not set here: it climbs to the new share over the next ticks.
        _useCases->AddTimedBonus();
        CastedView().Refresh();
        CastedView().Celebrate();
        _soundService->Play(Music::OstSounds::GetReward);
    }

protected:
    std::unique_ptr<BonusX2MenuModel> CreateModel() override { return _container->Make<BonusX2MenuModel>(); }

private:
    Container* _container = nullptr;
    IBonusX2UseCases* _useCases = nullptr;
    UI::ISoundService* _soundService = nullptr;
};

} // namespace

void AddBonusX2Types(Types& types)
{
    types.Add<BonusX2MenuController, BonusX2MenuView>();
}

} // namespace Velmora::BonusX2
