/*
 * Connects the settings menu to the services that hold the settings. The nested model reads its
 * values straight from the injected services, and the toggle handlers write to those same
 * services, so the controller keeps no copy of a setting. Inject() has to run before a model is
 * read or a handler is called, since both dereference the pointers it fills.
 */
#include "ui/shell/settings/SettingsMenuController.h"

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/files/StoredSettings.h"
#include "server/account/AuthenticationPorts.h"
#include "server/profile/UserModel.h"
#include "ui/audio/AudioPorts.h"
#include "ui/haptics/HapticsSystem.h"
#include "ui/shell/settings/PlatformSignIn.h"

namespace Velmora::UI {
namespace {

/// Whoever plans notifications for the player looks for this name.
constexpr const char* notificationsDisabled = "NOTIFICATIONS_DISABLED";

} // namespace

// Holds only a reference to the controller, so it must not outlive it.
class SettingsMenuController::Model : public ISettingsMenuModel {
public:
    explicit Model(const SettingsMenuController& menu) : _menu(menu) {}

    bool IsMusicEnable() const override { return !_menu._musicService->IsMuted(); }
    bool AreSoundsEnable() const override { return !_menu._soundService->IsMuted(); }
    bool IsVibrationEnable() const override { return _menu._hapticsSystem->IsVibrationEnabled(); }
    // The presence of the key decides, not its number: with nothing stored, notifications count as
    // on.
    bool IsNotificationsEnable() const override { return !_menu._storedSettings->Has(notificationsDisabled); }
    std::optional<bool> IsGameCenterAuthentificated() const override
    {
        const Server::IAuthenticationSystem* platform = _menu._authenticationSystem;
        // Null gives nullopt, on which the view hides the row; a signed-out player gives false,
        // and the row stays.
        return platform ? std::optional(platform->IsAuthenticated()) : std::nullopt;
    }
    std::string UserId() const override { return _menu._userModel->id_user; }
    std::string GameVersion() const override { return _menu._device->Facts().version; }

private:
    const SettingsMenuController& _menu;
};

SettingsMenuController::SettingsMenuController() = default;
SettingsMenuController::~SettingsMenuController() = default;

void SettingsMenuController::Inject(Container& container)
{
    OstMenuController::Inject(container);
    container.Fill(_musicService, _soundService, _hapticsSystem, _storedSettings, _device, _userModel);
    // Has to precede the next line, which makes the sign-in helper only if an authentication
    // system was found.
    container.FillOptional(_authenticationSystem);
    _signIn = _authenticationSystem ? container.Make<PlatformSignIn>() : nullptr;
}

std::unique_ptr<ISettingsMenuModel> SettingsMenuController::CreateModel()
{
    return std::make_unique<Model>(*this);
}

void SettingsMenuController::OnMusicToggled(bool isOn)
{
    _musicService->SetMuted(!isOn);
}

void SettingsMenuController::OnSoundsToggled(bool isOn)
{
    _soundService->SetMuted(!isOn);
}

void SettingsMenuController::OnVibrationToggled(bool isOn)
{
    _hapticsSystem->ToogleVibration(isOn);
}

void SettingsMenuController::OnNotificationsToggled(bool isOn)
{
    if (isOn) {
        // Deletes the key instead of storing 0, because a stored 0 would still read as disabled.
        _storedSettings->Delete(notificationsDisabled);
    } else {
        _storedSettings->SetInt(notificationsDisabled, 1);
    }
}

void SettingsMenuController::OnGameCenterToggled(bool isOn)
{
    // Relies on _signIn, which is null without an authentication system; the view hides the row in
    // that case.
    _signIn->SetGameCenterAuthentification(isOn, {}, {});
}

void SettingsMenuController::OnCopyUserIDToClipboardButtonClicked()
{
    _device->SetClipboard(CastedView().Model()->UserId());
}

} // namespace Velmora::UI
