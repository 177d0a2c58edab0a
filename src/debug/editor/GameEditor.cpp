/*
 * Runs the developers' panel over the game: a long press shows or hides it, a bar lists the menus,
 * and the open menu is drawn below. Each update follows the press first and then, if the panel is
 * shown, draws the bar and the menu as passes of GameEditorUI. Menus are known by name;
 * _currentMenuName is the open one and _menuStack holds those to go back to. Changes of menu go
 * through SwitchTo, which disables the old one and enables the next with the scene's container.
 * Menus can register only after the editor's first update, which makes _ui.
 */
#include "debug/editor/GameEditor.h"

#include <fmt/format.h>

#include <stdexcept>
#include <utility>

#include "debug/editor/EditorMenus.h"
#include "debug/editor/GameEditorSettings.h"
#include "engine/Device.h"
#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Operations.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Types.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/ScrollView.h"

namespace Velmora::Tools {
namespace {

/// Binds the scene's editor and its sizes.
class DIGameEditorInstaller : public Installer {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("settings", settings).Required("editor", _editor);
    }
    // GameEditor::Inject fills its _settings and _instance from these two bindings.
    void InstallBindings(Container& container) override
    {
        container.Instance(*settings);
        container.Instance(*_editor);
    }

private:
    std::shared_ptr<GameEditorSettings> settings;
    Ref<GameEditor> _editor;
};

} // namespace

void GameEditor::Describe(Fields& fields)
{
    fields.Required("_overlay", _overlay).Required("_bar", _bar).Required("_panel", _panel);
    fields.Required("_head", _head).Required("_window", _window).Required("_content", _content);
}

void GameEditor::Offer(Operations& operations)
{
    operations("Toggle", this, &GameEditor::Toggle)("GoBack", this, &GameEditor::GoBack);
}

void GameEditor::Inject(Container& container)
{
    container.Fill(_settings, _instance, _input, _device, _assets);
    // Chooses the sizes in use. currentPlatformSettings is null before this, and the methods below
    // dereference it unchecked.
    _settings->EnableMobileUI();
}

void GameEditor::OnCreated()
{
    // The container names the one editor that counts. Another copy removes itself here, and the
    // same comparison keeps its update methods idle.
    if (_instance != this) {
        Object().Destroy();
    }
}

void GameEditor::OnFirstUpdate()
{
    if (_instance == this) {
        _ui.emplace(*_assets, *this, *_settings->currentPlatformSettings);
        PlaceParts();
    }
}

void GameEditor::PlaceParts()
{
    const PlatformGameEditorSettings& sizes = *_settings->currentPlatformSettings;
    const auto padding = static_cast<float>(sizes.menuBarPadding);
    _bar->Rect()->SetSizeDelta({-2 * padding, static_cast<float>(sizes.menuBarHeight)});
    _bar->Rect()->SetAnchoredPosition({0, -padding});
    // From below the bar down to the lower edge.
    const auto top = static_cast<float>(sizes.MenuY());
    // With the default sizes top is 45 and the padding 5. The height shrinks by 50, and the middle
    // moves by (5 - 45) / 2 = -20, which leaves 45 free above and 5 below.
    _panel->Rect()->SetSizeDelta({static_cast<float>(sizes.menuWidth), -top - padding});
    _panel->Rect()->SetAnchoredPosition({padding, (padding - top) / 2});
}

void GameEditor::OnDestroyed()
{
    if (_ui) {
        ClearMenu(); // it holds services that go with the scene
    }
}

// ---- the menus

void GameEditor::RegisterMenu(IGameEditorMenu& menu)
{
    if (!_ui) {
        return;
    }
    // A name that is taken leaves the map as it was, and the throw comes before the bar's list is
    // touched.
    if (!_menusDictionary.emplace(menu.name(), &menu).second) {
        throw std::invalid_argument(fmt::format("the editor has a menu \"{}\" already", menu.name()));
    }
    // A menu kept out of the bar is still in the dictionary, so PushMenu can open it.
    if (menu.showInMenuBar()) {
        _menuBarMenusList.push_back(&menu);
    }
}

IGameEditorMenu* GameEditor::GetCurrentMenu() const
{
    const auto found = _menusDictionary.find(_currentMenuName);
    return found == _menusDictionary.end() ? nullptr : found->second;
}

void GameEditor::SwitchTo(const std::string& menuName)
{
    if (IGameEditorMenu* open = GetCurrentMenu()) {
        open->Disable();
    }
    _currentMenuName = menuName;
    // A menu that failed gets a fresh try when it is opened again.
    _problem.clear();
    if (IGameEditorMenu* next = GetCurrentMenu()) {
        _content->Rect()->SetAnchoredPosition({}); // its top
        _window->StopMovement();
        // A failed Enable does not undo the switch. The menu stays the open one, DrawMenu shows
        // the problem in its place, and Disable is still called on it later.
        try {
            next->Enable(Object().GetScene()->GetContainer());
        } catch (const std::exception& exception) {
            _problem = exception.what();
        }
    }
}

void GameEditor::PushMenu(const std::string& menuName)
{
    if (!_menusDictionary.contains(menuName)) {
        throw std::out_of_range(fmt::format("the editor has no menu \"{}\"", menuName));
    }
    // With nothing open there is no name to go back to, and an empty one on the stack would make
    // PopMenu close the panel's menu.
    if (isMenuSelected()) {
        _menuStack.push_back(_currentMenuName);
    }
    SwitchTo(menuName);
}

void GameEditor::StartNewMenuStack(const std::string& menuName)
{
    // PushMenu still puts the open menu on the emptied stack. With A open and B asked for, the
    // stack becomes just A, and GoBack leads from B to A.
    const std::vector<std::string> old = std::exchange(_menuStack, {});
    try {
        PushMenu(menuName);
    } catch (const std::out_of_range&) {
        _menuStack = old;
        throw;
    }
}

void GameEditor::PopMenu()
{
    if (!_menuStack.empty()) {
        // A copy, since pop_back destroys the string in the stack.
        const std::string below = _menuStack.back();
        _menuStack.pop_back();
        SwitchTo(below);
    }
}

void GameEditor::ClearMenu()
{
    _menuStack.clear();
    SwitchTo("");
}

bool GameEditor::InGameEditor(float x, float y) const
{
    const PlatformGameEditorSettings& sizes = *_settings->currentPlatformSettings;
    // The bar counts over the whole width, the panel only while a menu is open. With the default
    // sizes a point at x 200, y 300 is inside only then: 300 is not below 45, but 200 is below
    // 255.
    return isShown && (y < static_cast<float>(sizes.MenuY()) ||
                       (isMenuSelected() && x < static_cast<float>(sizes.menuWidth + sizes.menuBarPadding)));
}

// ---- a frame

void GameEditor::OnUpdate(float deltaTime)
{
    if (_instance != this) {
        return;
    }
    // Runs while the panel is hidden too, since the press is what brings it up.
    FollowPress(deltaTime);
    _overlay->SetActive(isShown);
    if (isShown) {
        Draw();
    }
}

void GameEditor::FollowPress(float deltaTime)
{
    if (!_device->Facts().isDebugBuild) {
        return;
    }
    if (!_input->IsButtonHeld(0)) {
        _pressHandled = false;
        _pressTime = 0;
        return;
    }
    // A time of zero marks the first frame of a press, whose position the later distance is
    // measured from.
    if (_pressTime == 0) {
        _startPressPosition = _input->MousePosition();
    }
    _pressTime += deltaTime;
    if (_pressHandled || _pressTime < TOGGLE_PRESS_TIME) {
        return;
    }
    // Set before the distance is checked, so a press that moved too far is used up as well and
    // can't toggle until the button is released.
    _pressHandled = true;
    const Vec2 way = _input->MousePosition() - _startPressPosition;
    // Compares squares, so the limit is 2 units: a way of (1, 1) gives 2 and toggles, one of (2,
    // 0) gives 4 and does not.
    if (way.x * way.x + way.y * way.y < MAX_PRESS_DISTANCE_SQR) {
        Toggle();
    }
}

void GameEditor::Draw()
{
    // Goes first, because a press in the bar may open or close the menu that the next lines ask
    // about.
    DrawBar();
    _panel->SetActive(isMenuSelected());
    if (isMenuSelected()) {
        DrawMenu();
    }
}

void GameEditor::DrawBar()
{
    const PlatformGameEditorSettings& sizes = *_settings->currentPlatformSettings;
    const IGameEditorMenu* pressed = nullptr;
    _ui->BeginPass(*_bar);
    for (const IGameEditorMenu* menu : _menuBarMenusList) {
        pressed = _ui->Button(menu->name()) ? menu : pressed;
    }
    _ui->EndPass();
    // After EndPass the first children of the bar are its buttons in the order of the list, so
    // child i belongs to menu i.
    for (std::size_t i = 0; i < _menuBarMenusList.size(); ++i) {
        auto& element = *_bar->Child(i).Get<LayoutElement>();
        element.SetPreferredSize(
            {static_cast<float>(sizes.menuBarButtonWidth), static_cast<float>(sizes.menuBarHeight)});
        element.SetGrow(0);
    }
    // The button of the open menu closes it. Presses are handled after the pass, so no menu
    // changes while the bar is being drawn.
    if (pressed && pressed == GetCurrentMenu()) {
        ClearMenu();
    } else if (pressed) {
        StartNewMenuStack(pressed->name());
    }
}

void GameEditor::DrawMenu()
{
    // Not null: Draw has checked that a menu is selected, and PushMenu lets in only registered
    // names.
    IGameEditorMenu& menu = *GetCurrentMenu();
    if (_problem.empty()) {
        try {
            menu.DrawGizmos();
            _ui->BeginPass(*_head, _content.Get());
            // The menu may switch to another one in here. This pass still ends as its own, and the
            // next menu is drawn from the next frame on.
            menu.DrawEditor(*_ui);
            _ui->EndPass();
            // Empty it would take half of the panel.
            _head->SetActive(_head->ChildCount() > 0 && _head->Child(0).IsSwitchedOn());
            return;
        } catch (const std::exception& exception) {
            Log::Warning("The editor's menu {}: {}", menu.name(), exception.what());
            _problem = exception.what();
        }
    }
    // Also reached in the frame of the failure itself. The new pass replaces the one that broke
    // off, and the head may have been switched off by an earlier menu without fixed controls.
    _head->SetActive(true);
    _ui->BeginPass(*_head, _content.Get());
    _ui->Box(menu.name());
    _ui->Label(_problem);
    _ui->EndPass();
}

void AddEditorTypes(Types& types)
{
    types.Add<DIGameEditorInstaller, EditorControl, GameEditor, GameEditorSettings>();
    AddMenuTypes(types);
}

} // namespace Velmora::Tools
