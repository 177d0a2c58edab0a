#pragma once

#include <optional>
#include <string>

namespace Velmora::UI {

/// What the settings show, read anew whenever they are asked.
struct ISettingsMenuModel {
    virtual ~ISettingsMenuModel() = default;
    virtual bool IsMusicEnable() const = 0;
    virtual bool AreSoundsEnable() const = 0;
    virtual bool IsVibrationEnable() const = 0;
    virtual bool IsNotificationsEnable() const = 0;
    /// Signed in with the device's own game service; none when it has no such service.
    virtual std::optional<bool> IsGameCenterAuthentificated() const = 0;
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
    virtual void OnCopyUserIDToClipboardButtonClicked() = 0;
};

} // namespace Velmora::UI
