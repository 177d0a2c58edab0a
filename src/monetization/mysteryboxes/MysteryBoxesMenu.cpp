/*
 * Shows the content of a mystery box that opens only after a video, and reports how the player
 * decided. The service turns the current box into a model of finished texts and an icon, which the
 * view copies into its widgets. The view passes the video button's events on to the controller,
 * which holds one callback for a watched video and one for giving up. Using either callback
 * empties both, so closing the menu afterwards has no second effect. The callbacks must be set
 * before each opening.
 */
#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "data/looks/VisualSettings.h"
#include "data/tables/FeatureRecords.h"
#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "kernel/enums/Enums.h"
#include "monetization/mysteryboxes/MysteryBoxesInstaller.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/videos/OstVideoWidget.h"
#include "monetization/videos/VideosPorts.h"
#include "ui/framework/NumberFormatPorts.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"

namespace Velmora::MysteryBoxes {
namespace {

/// What the menu says. The box may be gone while it is still open.
struct MysteryBoxesMenuModel {
    std::string Title;
    std::string SubTitle;
    std::shared_ptr<Sprite> Icon;
    std::string Amount;
    // Must be set before ShowSubtitle is called. The advert state is read through it each time, so
    // a Refresh picks up a purchase made while the menu is open.
    const Videos::IVideoSystem* VideoSystem = nullptr;

    /// Nobody who has bought the removal of adverts must watch a video.
    bool ShowSubtitle() const { return !VideoSystem->HasNoAds(); }
};

class MysteryBoxesMenuService {
public:
    void Inject(Container& container)
    {
        container.Fill(_assets, _cultures, _localization, _mysteryBoxesSystem, _numberFormatService,
                       _videoSystem);
    }
    std::unique_ptr<MysteryBoxesMenuModel> CreateModel() const;

private:
    Assets* _assets = nullptr;
    Cultures* _cultures = nullptr;
    Localization* _localization = nullptr;
    IMysteryBoxesSystem* _mysteryBoxesSystem = nullptr;
    UI::INumberFormatService* _numberFormatService = nullptr;
    Videos::IVideoSystem* _videoSystem = nullptr;
};

struct IMysteryBoxesMenuViewEventsListener {
    virtual ~IMysteryBoxesMenuViewEventsListener() = default;
    virtual void OnVideoWatched() = 0;
    virtual void OnVideoCanceled() = 0;
};

/// What is in the box, and the button that opens it.
class MysteryBoxesMenuView
    : public UI::OstMenuView<MysteryBoxesMenuModel, IMysteryBoxesMenuViewEventsListener> {
public:
    void Describe(Fields& fields) override
    {
        OstMenuView::Describe(fields);
        fields.Required("title", _title).Required("subTitle", _subTitle).Required("amount", _amount);
        fields.Required("icon", _icon).Required("videoButton", _videoButton)("noAds", _noAds);
    }
    void Refresh() override
    {
        _videoButton->Refresh();
        // Only the visibility is renewed here; the texts stay as SetModelInternal put them.
        _subTitle->Object().SetActive(_model->ShowSubtitle());
    }
    SceneObject& RewardObject() const { return _icon->Object(); }
    /// Once the box is given up, another video would bring nothing.
    void HideVideoButton() { _videoButton->Object().SetActive(false); }

protected:
    void SetModelInternal(MysteryBoxesMenuModel* model) override
    {
        _title->SetText(model->Title);
        _subTitle->SetText(model->SubTitle);
        _amount->SetText(model->Amount);
        _icon->SetSprite(model->Icon);
        // A video canceled during an earlier opening may have left the button hidden.
        _videoButton->Object().SetActive(true);
    }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        using Listener = IMysteryBoxesMenuViewEventsListener;
        on(_videoButton, &Videos::OstVideoWidget::onVideoWatched, {_listener, &Listener::OnVideoWatched});
        on(_videoButton, &Videos::OstVideoWidget::onVideoCanceled, {_listener, &Listener::OnVideoCanceled});
    }

private:
    Ref<Label> _title;
    Ref<Label> _subTitle;
    Ref<Label> _amount;
    Ref<Image> _icon;
    Ref<Videos::OstVideoWidget> _videoButton;
    /// Looks after itself.
    Ref<UI::BaseWidget> _noAds;
};

/// Whatever closes the menu without a watched video gives the box up.
class MysteryBoxesMenuController : public UI::OstMenuController<MysteryBoxesMenuView, MysteryBoxesMenuModel,
                                                                IMysteryBoxesMenuViewEventsListener>,
                                   public IMysteryBoxesMenu {
public:
    void Inject(Container& container) override
    {
        OstMenuController::Inject(container);
        container.Fill(_service);
    }
    // Each opening needs a new pair, because both are emptied as soon as one of them is used.
    void SetVideoActions(Callback<void()> onComplete, Callback<void()> onCancel) override
    {
        _onComplete = std::move(onComplete);
        _onCancel = std::move(onCancel);
    }
    SceneObject& RewardObject() const override { return CastedView().RewardObject(); }

    void OnVideoWatched() override
    {
        // The cancel action goes first: completing may close the menu, and PreHide would then give
        // up a box that has just been handed out.
        _onCancel = {};
        // The callback is moved out of the member before it runs, so a second event during the
        // call finds the member empty and cannot hand the box out again.
        std::exchange(_onComplete, {})();
    }
    void OnVideoCanceled() override
    {
        // The menu stays open after this. When it closes later, PreHide calls GiveUp again, which
        // by then has no action left to run.
        GiveUp();
        CastedView().HideVideoButton();
    }

protected:
    std::unique_ptr<MysteryBoxesMenuModel> CreateModel() override { return _service->CreateModel(); }
    // Every way of closing passes through here, also the one after a watched video, where
    // OnVideoWatched has already emptied both callbacks.
    void PreHide() override { GiveUp(); }

private:
    void GiveUp()
    {
        // A video that is reported as watched after this point brings nothing.
        _onComplete = {};
        std::exchange(_onCancel, {})();
    }

    MysteryBoxesMenuService* _service = nullptr;
    Callback<void()> _onComplete;
    Callback<void()> _onCancel;
};

std::unique_ptr<MysteryBoxesMenuModel> MysteryBoxesMenuService::CreateModel() const
{
    // The menu may only be opened while a box exists. The model takes copies of what it shows, so
    // the box is needed just during this call.
    if (!_mysteryBoxesSystem->MysteryBox()) {
        throw std::logic_error("there is no mystery box");
    }
    const MysteryBoxModel& box = _mysteryBoxesSystem->MysteryBox()->Model();
    // The text form of the reward serves as part of the title's key, as the key of the currency's
    // looks and in the error message below.
    const std::string reward = EnumText(box.StaticModel->reward);
    auto model = std::make_unique<MysteryBoxesMenuModel>();
    model->Title = _localization->Text("UI_MYSTERY_BOX_TITLE_" + reward);
    model->SubTitle = _localization->Text("UI_MYSTERY_BOX_SUBTITLE");
    model->VideoSystem = _videoSystem;
    switch (box.StaticModel->reward) {
        case eMysteryBoxReward::MONEY:
        case eMysteryBoxReward::BLUEPRINTS:
            // A currency without settings leaves the icon and the amount empty, but the menu still
            // opens.
            if (const auto* looks = CurrencyUISettings::GetSettings(*_assets)->GetUISettings(reward)) {
                model->Icon = looks->mysteryBoxIcon;
                // The amount follows the currency's own icon: an icon named coin and the value
                // text 1.5K become a sprite tag for coin, a space and +1.5K.
                model->Amount = fmt::format(
                    "<sprite name={}> +{}", looks->icon->name,
                    _numberFormatService->ToResourceValue(box.Amount, ToStaticId(ToResource(reward))));
            }
            break;
        // For a worker the amount is a level, not a quantity. It picks the portrait and is written
        // after the word for level.
        case eMysteryBoxReward::WORKER:
            model->Icon =
                WorkersSettings::GetSettings(*_assets)->GetPortrait(*_assets, static_cast<int>(box.Amount));
            model->Amount = fmt::format("{} {}", _localization->Text("UI_LEVEL"), box.Amount);
            break;
        // Any other reward still gets a menu with a title and a plain number, but no icon.
        default:
            Log::Error("Unable to find icon for reward with id {}", reward);
            model->Amount = _cultures->Current().Format(box.Amount, "N2");
    }
    return model;
}

} // namespace

void MysteryBoxesMenuInstaller::InstallBindings(Container& container)
{
    container.Single<MysteryBoxesMenuService>();
}

// The controller and the view are local to this file, so they have to be registered from here.
void AddMysteryBoxesTypes(Types& types)
{
    types.Add<MysteryBoxesMenuController, MysteryBoxesMenuView>();
}

} // namespace Velmora::MysteryBoxes
