#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Container.h"
#include "engine/scene/Installer.h"
#include "engine/scene/SceneObject.h"
#include "telemetry/consent/ConsentPorts.h"

namespace Velmora {
class Button;
class Label;
class Types;
} // namespace Velmora
namespace Velmora::Server {
class UserModel;
}

namespace Velmora::Consent {

/// The names of the ways on which players are led to buy. The server gives each player one of them.
class FunnelSettings : public Asset {
public:
    void Describe(Fields& fields) override { fields("funnelNames", funnelNames); }

    std::vector<std::string> funnelNames;
};

/// Names it by the settings.
class FunnelSystem : public IFunnelSystem {
public:
    FunnelSystem(const FunnelSettings& settings, const Server::UserModel& userModel)
        : _settings(settings), _userModel(userModel)
    {}
    bool HasFunnel() const override;
    std::string FunnelId() const override;

private:
    const FunnelSettings& _settings;
    const Server::UserModel& _userModel;
};

class FunnelSystemInstaller : public Installer {
public:
    void Describe(Fields& fields) override { fields("_settings", _settings); }
    void InstallBindings(Container& container) override;

private:
    std::shared_ptr<FunnelSettings> _settings;
};

class IdfaSystem;

/// Prepares the player for the question of his device whether he may be followed. It begins hidden.
class IdfaConfirmationMenu : public Component {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override { container.Fill(_idfaSystem); }
    void Offer(Operations& operations) override;
    void OnCreated() override;

    void SetText(const std::string& text);
    void SetCallback(Callback<void()> callback) { _callback = std::move(callback); }
    void Show();
    void Hide();
    void OnButtonClicked() { _callback(); }

private:
    Ref<Button> _button;
    Ref<Label> _text;
    Ref<SceneObject> _background;
    Ref<SceneObject> _content;
    Callback<void()> _callback;
    IdfaSystem* _idfaSystem = nullptr;
};

/// Would ask the player for his advertising id. The systems that this build is for have no such question.
class IdfaSystem {
public:
    bool ShouldShowMenu() const { return false; }
    void ShowMenu(bool showPrevious, const Callback<void()>& callback);
    /// The player has read the menu.
    void OnMenuOk();

    /// The newest one; none in scenes without it.
    Ref<IdfaConfirmationMenu> Menu;
    /// What follows the menu.
    Callback<void()> AfterMenu;

    bool AdvertisingTrackingEnabled = true;
    bool AdvertisingTrackingPending = false;
};

class IdfaInstaller : public Installer {
public:
    void InstallBindings(Container& container) override;
};

/// The installers and the tasks that ask for consent.
void AddConsentTypes(Types& types);

} // namespace Velmora::Consent
