/*
 * Shows the settings and passes the player's input on. Refresh() copies the model's values into
 * switches, labels and visibility, while the toggles are bound directly to the listener's methods.
 * Two clicks are handled in the view first: the social media button opens the popup, and the copy
 * button calls the listener and then shows a short message.
 */
#include "ui/shell/settings/SettingsMenuView.h"

#include "engine/base/Container.h"
#include "engine/scene/Localization.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Label.h"
#include "ui/framework/ToggleButton.h"
#include "ui/framework/UIVisibilityAnimationBase.h"
#include "ui/shell/settings/LanguageSettingsWidget.h"
#include "ui/shell/settings/SocialMediaPopup.h"

namespace Velmora::UI {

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
        .Required("_socialMediaButton", _socialMediaButton)
        .Required("_socialMediaPopup", _socialMediaPopup)
        .Required("_versionLabel", _versionLabel)
        .Required("_userIdLabel", _userIdLabel)
        .Required("_copyUserId", _copyUserId)
        .Required("_msgLabel", _msgLabel)
        .Required("_msgTabAnimation", _msgTabAnimation);
}

void SettingsMenuView::Inject(Container& container)
{
    container.Fill(_localization);
}

void SettingsMenuView::InitializeInternal()
{
    _msgTabAnimation->Initialize();
    // The message tab stays out of sight until a copy click gives it something to say.
    _msgTabAnimation->HideInstantly();
}

void SettingsMenuView::DisposeInternal()
{
    _msgTabAnimation->Dispose();
}

void SettingsMenuView::SubscribeToEventsInternal(Subscriptions& on)
{
    using Listener = ISettingsMenuViewEventsListener;
    // The five toggles bypass the view: a changed value goes straight to the listener, and no
    // Refresh() is called from here.
    on(_musicToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnMusicToggled});
    on(_soundsToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnSoundsToggled});
    on(_vibrationToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnVibrationToggled});
    on(_notificationsToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnNotificationsToggled});
    on(_gameCenterToggle, &ToggleButton::OnValueChanged, {_listener, &Listener::OnGameCenterToggled});
    on(_socialMediaButton, &BaseButton::onClick, {this, &SettingsMenuView::OnSocialMediaClicked});
    on(_copyUserId, &BaseButton::onClick, {this, &SettingsMenuView::OnCopyClicked});
}

void SettingsMenuView::Refresh()
{
    // Without a model the widgets keep whatever they showed before.
    if (!_model) {
        return;
    }
    _musicToggle->UpdateSwitch(_model->IsMusicEnable());
    _soundsToggle->UpdateSwitch(_model->AreSoundsEnable());
    _vibrationToggle->UpdateSwitch(_model->IsVibrationEnable());
    _notificationsToggle->UpdateSwitch(_model->IsNotificationsEnable());
    // Three cases: nullopt hides the row and sets the switch to off, false shows the row with the
    // switch off, true shows it with the switch on.
    const std::optional<bool> isSignedIn = _model->IsGameCenterAuthentificated();
    _gameCenterRow->SetActive(isSignedIn.has_value());
    _gameCenterToggle->UpdateSwitch(isSignedIn.value_or(false));
    // Depends on the popup's list of pages, not on the model: with no pages there is nothing to
    // open.
    _socialMediaButton->Object().SetActive(_socialMediaPopup->HasPages());
    _versionLabel->SetText("v" + _model->GameVersion());
    _userIdLabel->SetText(_model->UserId());
    // An empty id hides the button, so that the player is not offered an empty string to copy.
    _copyUserId->Object().SetActive(!_model->UserId().empty());
}

void SettingsMenuView::PreHide()
{
    // The popup has its own active state and animation, so it is told to close along with the
    // menu.
    _socialMediaPopup->Hide();
}

void SettingsMenuView::OnSocialMediaClicked()
{
    _socialMediaPopup->Show();
}

void SettingsMenuView::OnCopyClicked()
{
    _listener->OnCopyUserIDToClipboardButtonClicked();
    ShowMessageTab(_localization->Text("UI_COPY_DESC"));
}

void SettingsMenuView::ShowMessageTab(const std::string& message)
{
    _msgLabel->SetText(message);
    // Plays show, a wait of 1, then hide. A second click may come while this still runs;
    // Previous::Complete asks for the earlier run to be finished first, so that its hide does not
    // cut the new message short.
    _copySequence.Renew(GetTweens(), Previous::Complete)
        .Append(_msgTabAnimation->Show())
        .AppendInterval(1)
        .Append(_msgTabAnimation->Hide());
}

} // namespace Velmora::UI
