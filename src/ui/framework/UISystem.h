#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"

namespace Velmora {
class Input;
}

namespace Velmora::UI {

class MenuController;
struct IFilterInputService;

/// Opens and closes menus. Open ones form a stack: only the one on top has focus, is ticked and can be
/// closed.
///
/// `ShowMenu` and `HideMenu` change the stack and lock all touches at once; what the player sees follows when
/// the returned sequence plays: by itself from the next frame on, or as a step of the caller's own sequence.
/// Refused requests return a sequence that only logs why.
class UISystem : public Component {
public:
    virtual void Initialize();
    virtual void Dispose();
    virtual void Tick(float deltaTime);

    /// An unknown id does nothing.
    Sequence ShowMenu(std::string_view menuIdentifier);
    Sequence ShowMenu(MenuController& menu);
    Sequence HideMenu(std::string_view menuIdentifier);
    Sequence HideMenu(MenuController& menu);
    void HideTopMostMenu();
    /// Closes everything above the menu, one after the other.
    Sequence HideTo(std::string_view menuIdentifier);
    Sequence HideTo(MenuController& menu);
    /// Empties the stack down to the first menu that is just opening or closing, without locks or events.
    Sequence HideAll(bool instantly);

    MenuController* TopMostMenu() const { return _menusStack.empty() ? nullptr : _menusStack.back(); }
    /// The top one last.
    const std::vector<MenuController*>& MenusInStack() const { return _menusStack; }
    bool IsTransitioning() const { return _transitions > 0; }

    MenuController* FindController(std::string_view menuIdentifier) const;
    template <class T>
    T* FindController(std::string_view menuIdentifier) const
    {
        return dynamic_cast<T*>(FindController(menuIdentifier));
    }
    /// The first of its class.
    template <class T>
    T* FindController() const
    {
        for (MenuController* menu : _menus) {
            if (T* found = dynamic_cast<T*>(menu)) {
                return found;
            }
        }
        return nullptr;
    }

    /// Everything on or off, without a change of the stack.
    void EnableUI();
    void DisableUI();
    /// Spans the whole screen.
    SceneObject& UIContainer() const { return *_uiContainer; }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    // For the game's own system.
    virtual void OnMenuShowStarted(MenuController&) {}
    virtual void OnMenuShowFinished(MenuController&) {}
    virtual void OnMenuHideStarted(MenuController&) {}
    virtual void OnMenuHideFinished(MenuController&) {}

private:
    void Register(MenuController& menu);
    bool IsInStack(const MenuController& menu) const;
    void StartTransition();
    void EndTransition();
    /// A step of a transition. None is taken any more once the menus have ended.
    template <class Step>
    Callback<void()> While(const Step& step);
    void StartShow(MenuController& menu, int order);
    void EndShow(MenuController& menu);
    void StartHide(MenuController& menu, MenuController* previous);
    void EndHide(MenuController& menu);

    int _menusInitialSortOrder = 101;
    Ref<SceneObject> _uiContainer;
    /// All menus stand below it.
    Ref<SceneObject> _menusContainer;
    Input* _input = nullptr;
    IFilterInputService* _filterInputService = nullptr;

    std::vector<MenuController*> _menus; // in the order of the scene
    std::vector<MenuController*> _menusStack;
    /// Menus that are on their way in or out.
    int _transitions = 0;
};

} // namespace Velmora::UI
