#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "debug/editor/GameEditorUI.h"
#include "engine/base/Math.h"

namespace Velmora {
class Device;
class Input;
class ScrollView;
} // namespace Velmora

namespace Velmora::Tools {

class GameEditorSettings;

/// A menu of the editor. One object serves every scene of the game, so that it stays as it was left.
struct IGameEditorMenu {
    virtual ~IGameEditorMenu() = default;
    /// Also the caption of its button in the bar.
    virtual std::string name() const = 0;
    virtual bool showInMenuBar() const = 0;
    /// It has become the open one. What it takes from the scene's container goes with the scene.
    virtual void Enable(Container& scene) = 0;
    virtual void Disable() = 0;
    /// In each frame in which it is seen.
    virtual void DrawEditor(GameEditorUI& ui) = 0;
    /// In the same frames, for what it marks in the world.
    virtual void DrawGizmos() = 0;
};

/// A panel over the running game in which developers look into it and change it. It opens, in debug builds,
/// when a finger rests on the game for a second, and closes the same way.
class GameEditor : public Component {
public:
    bool isShown = false;

    /// Ignored before its first update.
    void RegisterMenu(IGameEditorMenu& menu);
    IGameEditorMenu* GetCurrentMenu() const;
    bool isLeftPaneOpen() const { return !_currentMenuName.empty(); }
    bool isMenuSelected() const { return !_currentMenuName.empty(); }

    // These throw for a name that no menu has, and change nothing.
    /// Lays it over the open one.
    void PushMenu(const std::string& menuName);
    void StartNewMenuStack(const std::string& menuName);
    /// Back to the menu below, if there is one.
    void PopMenu();
    void GoBack() { PopMenu(); }
    void ClearMenu();
    /// Units of the canvas, from the upper left corner.
    bool InGameEditor(float x, float y) const;

    void Describe(Fields& fields) override;
    void Offer(Operations& operations) override;
    void Inject(Container& container) override;
    void OnCreated() override;
    void OnFirstUpdate() override;
    void OnUpdate(float deltaTime) override;
    void OnDestroyed() override;

private:
    static constexpr float TOGGLE_PRESS_TIME = 1;
    static constexpr float MAX_PRESS_DISTANCE_SQR = 4;

    void Toggle() { isShown = !isShown; }
    void FollowPress(float deltaTime);
    void SwitchTo(const std::string& menuName);
    void PlaceParts();
    void Draw();
    void DrawBar();
    void DrawMenu();

    /// Everything that is seen of it.
    Ref<SceneObject> _overlay;
    Ref<SceneObject> _bar;
    Ref<SceneObject> _panel;
    /// In the panel, what stands still and what scrolls.
    Ref<SceneObject> _head;
    Ref<ScrollView> _window;
    Ref<SceneObject> _content;

    GameEditor* _instance = nullptr;
    GameEditorSettings* _settings = nullptr;
    Input* _input = nullptr;
    Device* _device = nullptr;
    Assets* _assets = nullptr;
    std::optional<GameEditorUI> _ui; // from the first update on
    std::map<std::string, IGameEditorMenu*> _menusDictionary;
    std::vector<IGameEditorMenu*> _menuBarMenusList;
    std::string _currentMenuName;
    std::vector<std::string> _menuStack;
    /// Why the open menu can't be used; empty while it can.
    std::string _problem;
    float _pressTime = 0;
    Vec2 _startPressPosition;
    bool _pressHandled = false;
};

} // namespace Velmora::Tools
