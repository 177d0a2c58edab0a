#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"
#include "ui/older/UISystemPorts.h"

namespace Velmora {
class Input;
class Screen;
} // namespace Velmora
namespace Velmora::InputFilter {
class FilteredInputModule;
}

namespace Velmora::Older {

class Menu;

/// Opens and closes older menus. Open ones form a stack, over a main menu that is never part of it; only the
/// top one has focus and gets the back key. Its owner ticks it.
///
/// `ShowMenu` and `HideMenu` change the stack and lock all touches at once; the menus themselves follow while
/// the returned sequence plays. Refused requests return a sequence that only logs why.
class UISystem : public Component, public IUISystem {
public:
    /// Also a new beginning: what was open is closed at once, and nothing is locked any more.
    void Initialize();
    void Dispose();
    void Tick(float deltaTime);

    Sequence ShowMenu(Menu& menu);
    Sequence HideMenu(Menu& menu);
    void HideTopMostMenu();
    void OnMenuCloseButtonClicked(Menu& menu);
    void ShowMainMenu(const Callback<void()>& onFinished = {});
    void HideMainMenu(const Callback<void()>& onFinished = {});

    Menu* TopMostMenu() const { return _menusStack.empty() ? nullptr : _menusStack.back().menu.Get(); }
    bool HasOpenMenu() const override { return TopMostMenu(); }

    /// Whether a notch or something like it takes a part of the screen's height.
    static bool HasNotch(const Screen& screen) { return HasLargeSafeAreaAtTop(screen); }
    /// More than a twentieth of the height, top and bottom together.
    static bool HasLargeSafeAreaAtTop(const Screen& screen);
    /// As slim as the phones that came with the first notches.
    static bool IsScreenIphoneXResolution(const Screen& screen);
    /// Pixels that the safe area leaves out.
    static float CalculateSafeResolutionVerticalDelta(const Screen& screen);
    static float CalculateSafeResolutionHorizontalDelta(const Screen& screen);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    // For games with a system of their own.
    /// Without a notch there is room above the top bar.
    virtual void AdjustForNotch();
    virtual void InitializeInternal() {}
    virtual void DisposeInternal() {}
    virtual void TickInternal(float) {}
    virtual void OnMenuShowStarted(Menu&) {}
    virtual void OnMenuShowFinished(Menu&) {}
    virtual void OnMenuHideStarted(Menu&) {}
    virtual void OnMenuHideFinished(Menu&) {}

private:
    struct OpenMenu {
        Ref<Menu> menu;
        Sequence opening;
    };

    bool IsInStack(const Menu& menu) const;
    void CloseAll();
    void StartTransition();
    void EndTransition();
    void StartShow(Menu& menu);
    void EndShow(Menu& menu);
    void StartHide(Menu& menu);
    void EndHide(Menu& menu);

    int _menusInitialSortOrder = 100;
    // A scene without them has nothing to move or to fall back on.
    Ref<SceneObject> _uiContainer;
    Ref<SceneObject> _menusContainer;
    Ref<SceneObject> _topBarRect;
    Ref<Menu> _mainMenu;
    Input* _input = nullptr;
    Screen* _screen = nullptr;
    /// There is one for the whole game.
    InputFilter::FilteredInputModule* _inputModule = nullptr;

    std::vector<OpenMenu> _menusStack; // the top one last
    bool _isTransitioning = false;
};

} // namespace Velmora::Older
