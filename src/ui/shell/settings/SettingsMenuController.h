#pragma once

#include "ui/framework/OstMenuController.h"
#include "ui/shell/settings/SettingsMenuPorts.h"
#include "ui/shell/settings/SettingsMenuView.h"

namespace Velmora {
class Device;
class StoredSettings;
} // namespace Velmora
namespace Velmora::Haptics {
class HapticsSystem;
}
namespace Velmora::Music {
struct IMusicService;
struct ISoundService;
} // namespace Velmora::Music
namespace Velmora::Server {
class UserModel;
struct IAuthenticationSystem;
} // namespace Velmora::Server

namespace Velmora::UI {

class PlatformSignIn;

/// Music, sounds, vibration, notifications and language. Everything counts at once and is remembered.
class SettingsMenuController
    : public OstMenuController<SettingsMenuView, ISettingsMenuModel, ISettingsMenuViewEventsListener> {
public:
    SettingsMenuController();
    ~SettingsMenuController() override;
    void Inject(Container& container) override;

    void OnMusicToggled(bool isOn) override;
    void OnSoundsToggled(bool isOn) override;
    void OnVibrationToggled(bool isOn) override;
    void OnNotificationsToggled(bool isOn) override;
    void OnGameCenterToggled(bool isOn) override;
    void OnCopyUserIDToClipboardButtonClicked() override;

protected:
    std::unique_ptr<ISettingsMenuModel> CreateModel() override;

private:
    class Model;

    Music::IMusicService* _musicService = nullptr;
    Music::ISoundService* _soundService = nullptr;
    Haptics::HapticsSystem* _hapticsSystem = nullptr;
    StoredSettings* _storedSettings = nullptr;
    Device* _device = nullptr;
    Server::UserModel* _userModel = nullptr;
    /// Both only where the device has a game service of its own.
    Server::IAuthenticationSystem* _authenticationSystem = nullptr;
    std::unique_ptr<PlatformSignIn> _signIn;
};

} // namespace Velmora::UI
