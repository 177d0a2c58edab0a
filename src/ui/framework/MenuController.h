#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"

namespace Velmora {
class Device;
}
namespace Velmora::GameData {
class GameDynamicModel;
}

namespace Velmora::UI {

class MenuView;
class UISystem;

/// One menu of the stack: its id, and what happens around its opening and closing. A menu without data and
/// buttons of its own needs no class: this one and `MenuView` in its scene file are enough. Others derive
/// from `OstMenuController`. A hook that throws is logged with the menu's name and costs nobody else their
/// turn.
class MenuController : public Component {
public:
    /// False when the scene gives it no view.
    bool Initialize();
    void Dispose();

    const std::string& Id() const { return _identifier; }
    MenuView& View() const { return *_view; }
    virtual bool AllowCloseByBackButton() const { return _allowCloseByBackButton; }
    /// Whether the counters at the top of the screen lie above this menu.
    virtual bool ShowHeader() const { return _showHeader; }
    /// Whether the building is silent while this menu is open.
    virtual bool MuteScene() const { return _muteScene; }

    // What the stack asks for; to open a menu, ask `UISystem`.
    Sequence ShowMenu();
    Sequence HideMenu();
    void ShowMenuInstantly();
    void HideMenuInstantly();
    /// Ignored while another menu lies above.
    void GainFocus();
    void LoseFocus();
    void Tick(float deltaTime);

    void Describe(Fields& fields) override;
    /// "Close", for the buttons of menus without a class.
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;

protected:
    // For concrete menus.
    virtual void InitializeInternal() {}
    virtual void DisposeInternal() {}
    virtual void PreShow() {}
    virtual void PostShow() {}
    virtual void PreHide() {}
    virtual void PostHide() {}
    virtual void OnCloseButtonClicked();

private:
    /// Gives the view its listener and a new model.
    virtual void ConnectView() {}
    virtual void DisconnectView() {}

    UISystem* _menus = nullptr;
    /// With the server's wishes for the looks of menus.
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
    Device* _device = nullptr;
    std::string _identifier;
    /// The one on the same object, unless the scene names another.
    Ref<MenuView> _view;
    bool _allowCloseByBackButton = true;
    bool _showHeader = true;
    bool _muteScene = false;
    /// The last new model could be made.
    bool _isConnected = false;
};

} // namespace Velmora::UI
