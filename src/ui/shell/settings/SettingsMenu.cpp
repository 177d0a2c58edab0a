/*
 * Holds the whole settings menu: the view with its switches, the language stepper, the list of
 * social pages, and the controller that applies changes. A click on a switch goes from the view to
 * the controller, which writes it straight to the system concerned. The model stores nothing and
 * reads those same systems back, so Refresh shows what is really in force. Language and social
 * pages are handled by their own widgets and don't pass through the controller. The function at
 * the end registers the types.
 */
#include <algorithm>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Localization.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "server/account/AuthenticationPorts.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserModel.h"
#include "telemetry/support/SupportPorts.h"
#include "ui/audio/AudioPorts.h"
#include "ui/framework/OstMenuController.h"
#include "ui/framework/OstMenuView.h"
#include "ui/framework/TextLocalize.h"
#include "ui/framework/ToggleButton.h"
#include "ui/framework/UIVisibilityAnimationBase.h"
#include "ui/framework/WidgetPool.h"
#include "ui/haptics/HapticsSystem.h"
#include "ui/shell/OstUIInstaller.h"
#include "ui/shell/OstUISystem.h"
#include "ui/shell/settings/PlatformSignIn.h"

namespace Velmora::UI {
namespace {

/// What the settings show, read anew whenever they are asked.
struct ISettingsMenuModel {
    virtual ~ISettingsMenuModel() = default;
    virtual bool IsMusicEnable() const = 0;
    virtual bool AreSoundsEnable() const = 0;
    virtual bool IsVibrationEnable() const = 0;
    virtual bool IsNotificationsEnable() const = 0;
    /// Signed in with the device's own game service; none when it has no such service.
    virtual std::optional<bool> IsGameCenterAuthentificated() const = 0;
    virtual bool HasSupport() const = 0;
    /// By which the player is known to the support; empty before the first login.
    virtual std::string UserId() const = 0;
    virtual std::string GameVersion() const = 0;
};

/// What the player does there.
struct ISettingsMenuViewEventsListener {
    virtual ~ISettingsMenuViewEventsListener() = default;
    virtual void OnMusicToggled(bool isOn) = 0;
    virtual void OnSoundsToggled(bool isOn) = 0;
    virtual void OnVibrationToggled(bool isOn) = 0;
    virtual void OnNotificationsToggled(bool isOn) = 0;
    virtual void OnGameCenterToggled(bool isOn) = 0;
    virtual void OnSupportButtonClicked() = 0;
    virtual void OnCopyUserIDToClipboardButtonClicked() = 0;
};

// ---- language

/// Steps through the languages of the game. Every text on the screen follows at once.
class LanguageSettingsWidget : public BaseWidget {
public:
    void ChangeLanguage(bool next);

    void Describe(Fields& fields) override
    {
        fields.Required("_previousButton", _previousButton)
            .Required("_nextButton", _nextButton)
            .Required("_currentLanguageLabel", _currentLanguageLabel);
    }
    void Inject(Container& container) override { container.Fill(_uiSystem, _localization); }

protected:
    // The label shows the current language from the start, not only after the first click.
    void InitializeInternal() override { UpdateCurrentLanguageLabel(); }
    void SubscribeToEventsInternal(Subscriptions& on) override
    {
        on(_previousButton, &BaseButton::onClick, {this, &LanguageSettingsWidget::OnPreviousClicked});
        on(_nextButton, &BaseButton::onClick, {this, &LanguageSettingsWidget::OnNextClicked});
    }

private:
    void OnPreviousClicked() { ChangeLanguage(false); }
    void OnNextClicked() { ChangeLanguage(true); }
    void UpdateCurrentLanguageLabel()
    {
        // The key is built from the language's own code, so each language needs an entry of the
        // form UI_<code>_LANGUAGE.
        _currentLanguageLabel->SetText(_localization->Text("UI_" + _localization->Language() + "_LANGUAGE"));
    }

    OstUISystem* _uiSystem = nullptr;
    Localization* _localization = nullptr;
    Ref<BaseButton> _previousButton;
    Ref<BaseButton> _nextButton;
    Ref<Label> _currentLanguageLabel;
};

void LanguageSettingsWidget::ChangeLanguage(bool next)
{
    const auto languages = Localization::Languages();
    const auto found = std::find(languages.begin(), languages.end(), _localization->Language());
    const int count = static_cast<int>(languages.size());
    // A language that isn't in the list gives -1, from which next leads to index 0 and previous to
    // the last index.
    const int current = found == languages.end() ? -1 : static_cast<int>(found - languages.begin());
    // With 3 languages, next runs 0, 1, 2 and then 3 % 3 = 0; previous from 0 takes the count
    // instead and gives 3 - 1 = 2. Both need a list that isn't empty.
    const int beside = next ? (current + 1) % count : (current > 0 ? current : count) - 1;
    // A failed switch leaves the label, the scene and the menus untouched.
    if (!_localization->SwitchTo(languages[static_cast<std::size_t>(beside)])) {
        return;
    }
    UpdateCurrentLanguageLabel();
    // Has to follow the switch, since the texts are looked up in the language now set.
    TextLocalize::LocalizeAll(Object().GetScene()->All());
    // Texts that menus put together themselves. The others are put together when their menu opens.
    for (const MenuController* menu : _uiSystem->MenusInStack()) {
        menu->View().Refresh();
    }
}

// ---- pages in social networks

/// A page of the game in a social network.
struct SocialMediaModel {
    std::shared_ptr<Sprite> socialIcon;
    std::string socialName;
    std::string socialUrl;

    void Describe(Fields& fields)
    {
        fields.Required("socialIcon", socialIcon)
            .Required("socialName", socialName)
            .Required("socialUrl", socialUrl);
    }
};

/// All such pages, in the order in which they are shown.
class SocialMediaSettings : public Asset {
public:
    void Describe(Fields& fields) override { fields("socialMediaModels", socialMediaModels); }

    // The widgets of the popup keep pointers to these elements, so the list must not grow, shrink
    // or be reordered while they exist.
    std::vector<SocialMediaModel> socialMediaModels;
};

/// One page: a click opens it.
class SocialMediaWidget : public ModelWidget<const SocialMediaModel*> {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_icon", _icon).Required("_name", _name).Required("_linkButton", _linkButton);
    }
    void Inject(Container& container) override { container.Fill(_device); }

protected:
    void SubscribeToEventsInternal(Subscriptions& on) override
    {
        on(_linkButton, &BaseButton::onClick, {this, &SocialMediaWidget::OnLinkButtonClicked});
    }
    void RefreshInternal() override
    {
        // The model is only pointed to, so icon and name are read from the settings asset at each
        // refresh.
        _icon->SetSprite(_model->socialIcon);
        _name->SetText(_model->socialName);
    }

private:
    void OnLinkButtonClicked() { _device->OpenLink(_model->socialUrl); }

    Device* _device = nullptr;
    Ref<Image> _icon;
    Ref<Label> _name;
    Ref<BaseButton> _linkButton;
};

// Adds nothing to the template but a name, under which it can be registered as a type and referred
// to by the popup.
class SocialMediaPool : public WidgetPool<SocialMediaWidget, const SocialMediaModel*> {};

/// Lists the game's pages in social networks.
class SocialMediaPopup : public BaseWidget {
public:
    // The object is switched on in front of the animation, because Hide and the initialisation
    // leave it switched off.
    Sequence Show()
    {
        return _animation->Show().PrependCallback({this, [this] { Object().SetActive(true); }});
    }
    // The reverse of Show: the object is switched off only after the animation has ended, or the
    // player would not see it close.
    Sequence Hide()
    {
        return _animation->Hide().AppendCallback({this, [this] { Object().SetActive(false); }});
    }
    // Asks the settings asset and not the pool, so the answer doesn't depend on whether the popup
    // has been initialised.
    bool HasPages() const { return !_socialMediaSettings->socialMediaModels.empty(); }

    void Describe(Fields& fields) override
    {
        fields.Required("_closeButton", _closeButton)
            .Required("_animation", _animation)
            .Required("_socialMediaPool", _socialMediaPool)
            .Required("_socialMediaSettings", _socialMediaSettings);
    }

protected:
    void InitializeInternal() override
    {
        _animation->Initialize();
        // The loop must go by reference: the widgets are given the address of each model, and that
        // of a copy would be dead after its turn.
        for (const SocialMediaModel& model : _socialMediaSettings->socialMediaModels) {
            _socialMediaPool->SpawnWidget(&model);
        }
        // One refresh after the loop fills in all the widgets just spawned.
        _socialMediaPool->RefreshWidgets();
        // The popup starts out hidden, without playing an animation.
        Object().SetActive(false);
    }
    void DisposeInternal() override { _animation->Dispose(); }
    void SubscribeToEventsInternal(Subscriptions& on) override
    {
        on(_closeButton, &BaseButton::onClick, {this, &SocialMediaPopup::OnCloseClicked});
    }

private:
    void OnCloseClicked() { Hide(); }

    Ref<BaseButton> _closeButton;
    Ref<UIVisibilityAnimationBase> _animation;
    Ref<SocialMediaPool> _socialMediaPool;
    std::shared_ptr<SocialMediaSettings> _socialMediaSettings;
};

// ---- the menu

/// A switch for each setting, and what the support asks for.
class SettingsMenuView : public OstMenuView<ISettingsMenuModel, ISettingsMenuViewEventsListener> {
public:
    void Refresh() override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override { container.Fill(_localization); }

protected:
    void InitializeInternal() override
    {
        _msgTabAnimation->Initialize();
        // The message must be out of sight when the menu first appears, so it is hidden without a
        // visible transition.
        _msgTabAnimation->HideInstantly();
    }
    void DisposeInternal() override { _msgTabAnimation->Dispose(); }
    void SubscribeToEventsInternal(Subscriptions& on) override;
    void PreHide() override
    {
        // The popup is closed along with the menu, so that it isn't still open when the menu is
        // shown again. One that is already off is left alone and plays no animation.
        if (_socialMediaPopup->Object().IsSwitchedOn()) {
            _socialMediaPopup->Hide();
        }
    }

private:
    void OnCopyClicked()
    {
        // The listener does the copying; the view only confirms it afterwards.
        _listener->OnCopyUserIDToClipboardButtonClicked();
        ShowMessageTab(_localization->Text("UI_COPY_DESC"));
    }
    void OnSocialMediaClicked() { _socialMediaPopup->Show(); }
    void ShowMessageTab(const std::string& message);

    Localization* _localization = nullptr;
    Ref<ToggleButton> _musicToggle;
    Ref<ToggleButton> _soundsToggle;
    Ref<ToggleButton> _vibrationToggle;
    Ref<ToggleButton> _notificationsToggle;
    Ref<ToggleButton> _gameCenterToggle;
    /// With all that belongs to it.
    Ref<SceneObject> _gameCenterRow;
    Ref<LanguageSettingsWidget> _languageSettingsWidget;
    Ref<BaseButton> _supportButton;
    Ref<BaseButton> _socialMediaButton;
    /// Holds these two.
    Ref<SceneObject> _helpRow;
    Ref<SocialMediaPopup> _socialMediaPopup;
    Ref<Label> _versionLabel;
    Ref<Label> _userIdLabel;
    Ref<BaseButton> _copyUserId;
    /// Says for a moment what has just been done.
    Ref<Label> _msgLabel;
    Ref<UIVisibilityAnimationBase> _msgTabAnimation;
    // Keeps hold of the running message, so that a new one can replace it.
    SequenceSlot _copySequence;
};

void SettingsMenuView::Describe(Fields& fields)
{
    OstMenuView::Describe(fields);
    fields.Required("_musicToggle", _musicToggle)
        .Required("_soundsToggle", _soundsToggle)
        .Required("_vibrationToggle", _vibrationToggle)
        .Required("_notificationsToggle", _notificationsToggle)
        .Required("_gameCenterToggle", _gameCenterToggle)
        .Required("_gameCenterRow", _gameCenterRow)
        .Required("_languageSettingsWidget", _languageSettingsWidget)
        .Required("_supportButton", _supportButton)
        .Required("_socialMediaButton", _socialMediaButton)
        .Required("_helpRow", _helpRow)
        .Required("_socialMediaPopup", _socialMediaPopup)
        .Required("_versionLabel", _versionLabel)
        .Required("_userIdLabel", _userIdLabel)
        .Required("_copyUserId", _copyUserId)
        .Required("_msgLabel", _msgLabel)
        .Required("_msgTabAnimation", _msgTabAnimation);
}

void SettingsMenuView::SubscribeToEventsInternal(Subscriptions& on)
{
    using Listener = ISettingsMenuViewEventsListener;
    // The switches report their new value straight to the listener, which must therefore be set
    // before this runs.
    on(_musicToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnMusicToggled});
    on(_soundsToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnSoundsToggled});
    on(_vibrationToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnVibrationToggled});
    on(_notificationsToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnNotificationsToggled});
    on(_gameCenterToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnGameCenterToggled});
    on(_supportButton, &BaseButton::onClick, {_listener, &Listener::OnSupportButtonClicked});
    // These last two go to the view itself: opening the popup and showing the message are matters
    // of display.
    on(_socialMediaButton, &BaseButton::onClick, {this, &SettingsMenuView::OnSocialMediaClicked});
    on(_copyUserId, &BaseButton::onClick, {this, &SettingsMenuView::OnCopyClicked});
}

void SettingsMenuView::Refresh()
{
    // Without a model there is nothing to read, so the call does nothing.
    if (!_model) {
        return;
    }
    _musicToggle->UpdateSwitch(_model->IsMusicEnable());
    _soundsToggle->UpdateSwitch(_model->AreSoundsEnable());
    _vibrationToggle->UpdateSwitch(_model->IsVibrationEnable());
    _notificationsToggle->UpdateSwitch(_model->IsNotificationsEnable());
    // Three cases: no value hides the whole row, while true and false set the switch. The hidden
    // switch is still put to off, so it never keeps an old position.
    const std::optional<bool> isSignedIn = _model->IsGameCenterAuthentificated();
    _gameCenterRow->SetActive(isSignedIn.has_value());
    _gameCenterToggle->UpdateSwitch(isSignedIn.value_or(false));
    _supportButton->Object().SetActive(_model->HasSupport());
    _socialMediaButton->Object().SetActive(_socialMediaPopup->HasPages());
    // The row stays as long as either button has a use, and goes only when both are hidden, so
    // that no empty row is left.
    _helpRow->SetActive(_model->HasSupport() || _socialMediaPopup->HasPages());
    _versionLabel->SetText("v" + _model->GameVersion());
    _userIdLabel->SetText(_model->UserId());
    // With no id there is nothing to copy, so the button goes away.
    _copyUserId->Object().SetActive(!_model->UserId().empty());
}

void SettingsMenuView::ShowMessageTab(const std::string& message)
{
    // The text is set before the animation starts, so the tab never appears with the previous
    // message.
    _msgLabel->SetText(message);
    // A second click while the message is still up finishes the earlier run before the new one
    // starts, so two runs don't move the same tab at once. The message then stays for 1 second
    // between its appearing and disappearing.
    _copySequence.Renew(GetTweens(), Previous::Complete)
        .Append(_msgTabAnimation->Show())
        .AppendInterval(1)
        .Append(_msgTabAnimation->Hide());
}

/// Whoever plans notifications for the player looks for this name.
constexpr const char* notificationsDisabled = "NOTIFICATIONS_DISABLED";

/// Music, sounds, vibration, notifications and language. Everything counts at once and is remembered.
class SettingsMenuController
    : public OstMenuController<SettingsMenuView, ISettingsMenuModel, ISettingsMenuViewEventsListener> {
public:
    void Inject(Container& container) override
    {
        // The base class fills its own needs first; the calls below add only what this menu uses.
        OstMenuController::Inject(container);
        container.Fill(_musicService, _soundService, _hapticsSystem, _storedSettings, _device, _userModel);
        container.Fill(_authenticationSystem, _gameServices, _helpSystem, _customerSupport);
        // Made by the container, so that its own pointers are filled, and owned by this
        // controller.
        _signIn = container.Make<PlatformSignIn>();
    }

    // The switch says on while the service says muted, so the value is turned round here and again
    // in the model.
    void OnMusicToggled(bool isOn) override { _musicService->SetMuted(!isOn); }
    void OnSoundsToggled(bool isOn) override { _soundService->SetMuted(!isOn); }
    void OnVibrationToggled(bool isOn) override { _hapticsSystem->ToogleVibration(isOn); }
    // The setting is stored as its opposite: the entry exists only while notifications are off, so
    // a player who has never touched the switch has them on. The model tests only whether the
    // entry is there, so turning them on must delete it; storing 0 would still count as off.
    void OnNotificationsToggled(bool isOn) override
    {
        if (isOn) {
            _storedSettings->Delete(notificationsDisabled);
        } else {
            _storedSettings->SetInt(notificationsDisabled, 1);
        }
    }
    void OnGameCenterToggled(bool isOn) override { _signIn->SetGameCenterAuthentification(isOn, {}, {}); }
    void OnSupportButtonClicked() override { _helpSystem->ShowFAQS(); }
    void OnCopyUserIDToClipboardButtonClicked() override
    {
        // Taken from the model that also fills the label, so the player copies the id that he
        // sees.
        _device->SetClipboard(CastedView().Model()->UserId());
    }

protected:
    std::unique_ptr<ISettingsMenuModel> CreateModel() override;

private:
    class SettingsMenuModel;

    Music::IMusicService* _musicService = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Haptics::HapticsSystem* _hapticsSystem = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Device* _device = nullptr;
    Server::UserModel* _userModel = nullptr;
    Server::IAuthenticationSystem* _authenticationSystem = nullptr;
    /// These two know whether the device has such services at all.
    Server::IGameServicesPlatform* _gameServices = nullptr;
    Help::ICustomerSupport* _customerSupport = nullptr;
    Help::IHelpSystem* _helpSystem = nullptr;
    std::unique_ptr<PlatformSignIn> _signIn;
};

class SettingsMenuController::SettingsMenuModel : public ISettingsMenuModel {
public:
    // The model keeps a reference to the controller and reads through its pointers, so it must not
    // outlive the controller.
    explicit SettingsMenuModel(const SettingsMenuController& menu) : _menu(menu) {}

    bool IsMusicEnable() const override { return !_menu._musicService->IsMuted(); }
    bool AreSoundsEnable() const override { return !_menu._soundService->IsMuted(); }
    bool IsVibrationEnable() const override { return _menu._hapticsSystem->IsVibrationEnabled(); }
    bool IsNotificationsEnable() const override { return !_menu._storedSettings->Has(notificationsDisabled); }
    std::optional<bool> IsGameCenterAuthentificated() const override
    {
        // Whether the service exists is asked first; on a device without it the sign-in state
        // isn't asked for at all.
        return _menu._gameServices->IsAvailable()
                   ? std::optional(_menu._authenticationSystem->IsAuthenticated())
                   : std::nullopt;
    }
    bool HasSupport() const override { return _menu._customerSupport->IsAvailable(); }
    // Shows the public form of the id, not the stored one. It is worked out anew at each call, so
    // a login that comes later appears at the next refresh.
    std::string UserId() const override { return Server::PublicId(_menu._userModel->id_user); }
    std::string GameVersion() const override { return _menu._device->Facts().version; }

private:
    const SettingsMenuController& _menu;
};

std::unique_ptr<ISettingsMenuModel> SettingsMenuController::CreateModel()
{
    // The model is complete as soon as it is made, as it has no values to load; the caller owns
    // it.
    return std::make_unique<SettingsMenuModel>(*this);
}

} // namespace

// The classes above sit in an unnamed namespace and can't be named from other files, so they are
// registered from here.
void AddSettingsMenuTypes(Types& types)
{
    types.Add<LanguageSettingsWidget, SettingsMenuController, SettingsMenuView, SocialMediaPool,
              SocialMediaPopup, SocialMediaSettings, SocialMediaWidget>();
}

} // namespace Velmora::UI
