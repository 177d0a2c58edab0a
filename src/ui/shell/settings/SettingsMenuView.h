/*
 * Declares the view that turns model values into widget states and widget events into listener
 * calls. The Ref members are bound by name in Describe(), and _localization comes from Inject(),
 * so both must have run before the handlers are used.
 */
#pragma once

#include <string>

#include "ui/framework/OstMenuView.h"
#include "ui/shell/settings/SettingsMenuPorts.h"

namespace Velmora {
class Label;
class Localization;
} // namespace Velmora

namespace Velmora::UI {

class LanguageSettingsWidget;
class SocialMediaPopup;
class ToggleButton;

class SettingsMenuView : public OstMenuView<ISettingsMenuModel, ISettingsMenuViewEventsListener> {
public:
    void Refresh() override;

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void InitializeInternal() override;
    void DisposeInternal() override;
    void SubscribeToEventsInternal(Subscriptions& on) override;
    void PreHide() override;

private:
    void OnCopyClicked();
    void OnSocialMediaClicked();
    void ShowMessageTab(const std::string& message);

    // Not owned; needed only for the text shown after a copy.
    Localization* _localization = nullptr;
    Ref<ToggleButton> _musicToggle;
    Ref<ToggleButton> _soundsToggle;
    Ref<ToggleButton> _vibrationToggle;
    Ref<ToggleButton> _notificationsToggle;
    Ref<ToggleButton> _gameCenterToggle;
    /// With all that belongs to it.
    Ref<SceneObject> _gameCenterRow;
    Ref<LanguageSettingsWidget> _languageSettingsWidget;
    Ref<BaseButton> _socialMediaButton;
    Ref<SocialMediaPopup> _socialMediaPopup;
    Ref<Label> _versionLabel;
    Ref<Label> _userIdLabel;
    Ref<BaseButton> _copyUserId;
    /// Says for a moment what has just been done.
    Ref<Label> _msgLabel;
    Ref<UIVisibilityAnimationBase> _msgTabAnimation;
    // A member rather than a local, so that a new copy click can reach the run started by the
    // previous one.
    SequenceSlot _copySequence;
};

} // namespace Velmora::UI
