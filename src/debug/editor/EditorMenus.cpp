/*
 * Defines menus of the debug editor and the components that bring them into it.
 * EditorMenusInstaller binds the menu objects, and a MenusRegister fetches them from the container
 * and hands them to the scene's GameEditor in its first update. From then on the editor calls
 * Enable when a menu opens, DrawEditor while it is seen and Disable when it closes. Scene services
 * are filled in by Enable, so DrawEditor uses them without a null check. Answers from the server
 * and the stores come through callbacks, apart from the drawing.
 */
#include "debug/editor/EditorMenus.h"

#include <fmt/format.h>

#include <filesystem>

#include "data/save/SaveController.h"
#include "data/save/SavePorts.h"
#include "data/save/SaveSettings.h"
#include "data/tables/OstGameStaticModel.h"
#include "debug/cheats/CheatsMenu.h"
#include "debug/editor/ServerCalls.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/StoredSettings.h"
#include "engine/scene/Assets.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Types.h"
#include "kernel/messaging/IMessageBus.h"
#include "kernel/scenes/Kernel.h"
#include "kernel/scenes/KernelSettings.h"
#include "monetization/purchases/PurchasesPorts.h"
#include "monetization/store/StorePorts.h"
#include "server/account/LocalUser.h"
#include "server/calls/CallEcho.h"
#include "server/calls/CallFactory.h"
#include "server/profile/ProfilePorts.h"
#include "server/profile/PublicId.h"
#include "server/profile/UserController.h"
#include "server/profile/UserModel.h"

namespace Velmora::Tools {
namespace {

using Store::PURCHASE_RESULT;

/// Shows every control, and a menu over another one.
class TestUIGameEditorMenu : public IGameEditorMenu {
public:
    void Inject(Container& container) { container.Fill(_kernel); }
    std::string name() const override { return "TestUI"; }
    bool showInMenuBar() const override { return true; }
    void Enable(Container& scene) override
    {
        _editor = &scene.Get<GameEditor>();
        // An empty choice becomes "Value1". One made earlier stays, because the object outlives
        // the scene and the opening of the menu.
        _test6 = _test6.empty() ? _values.front() : _test6;
        _test5Open = _test6Open = _collapsibleOpen = false;
    }
    void Disable() override { _editor = nullptr; }
    void DrawEditor(GameEditorUI& ui) override;
    void DrawGizmos() override {}

private:
    Kernel* _kernel = nullptr;
    GameEditor* _editor = nullptr;
    const std::vector<std::string> _values{"Value1", "Value2", "Value3"};
    bool _test1 = false;
    int _test2 = 0;
    float _test3 = 0;
    std::string _test4;
    int _test5 = 0;
    bool _test5Open = false;
    std::string _test6;
    bool _test6Open = false;
    bool _collapsibleOpen = false;
};

void TestUIGameEditorMenu::DrawEditor(GameEditorUI& ui)
{
    ui.Box("Current SceneController");
    ui.Label(_kernel->CurrentScene() ? _kernel->CurrentScene()->sceneControllerName : "");
    ui.Box("Test Settings");
    ui.StartScroll();
    // The press is only noted here and acted on after the last control, so the rest of the menu is
    // still drawn in this pass.
    const bool wantsNext = ui.Button("TestUI2");
    ui.StartGroup();
    _test1 = ui.Toggle("Toggle", _test1);
    ui.SeparatorThin();
    _test2 = ui.IntField("IntField", _test2);
    ui.SeparatorMedium();
    _test3 = ui.FloatField("FloatField", _test3);
    ui.SeparatorWide();
    _test4 = ui.TextField("TextField", _test4);
    ui.EndGroup();
    _collapsibleOpen = ui.StartCollapse("Collapsible", _collapsibleOpen);
    if (_collapsibleOpen) {
        _test5 = ui.ListPicker("ListPickerInt", _test5, _values, _test5Open);
        _test6 = ui.ListPicker("ListPickerStr", _test6, _values, _test6Open);
    }
    // Stands outside the if, because StartCollapse opens its group whether the section is folded
    // or not.
    ui.EndCollapse();
    // Comes last because PushMenu switches at once: it calls this menu's Disable, which sets
    // _editor to null while DrawEditor is still running.
    if (wantsNext) {
        _editor->PushMenu("TestUI2");
    }
}

/// Lies over "TestUI", and leads back to it.
class TestUIGameEditorMenu2 : public IGameEditorMenu {
public:
    std::string name() const override { return "TestUI2"; }
    bool showInMenuBar() const override { return false; }
    void Enable(Container&) override {}
    void Disable() override {}
    void DrawEditor(GameEditorUI& ui) override
    {
        ui.Box("Test Settings 2");
        ui.StartScroll();
        _test1 = ui.TextField("IntField", _test1);
        // Takes the top name off the editor's stack. PushMenu put "TestUI" there when it opened
        // this menu, so a press returns to it.
        ui.BackButton();
    }
    void DrawGizmos() override {}

private:
    std::string _test1;
};

/// Asks the server whether it is there.
class CoreServerGameEditorMenu : public IGameEditorMenu, public Tracked {
public:
    std::string name() const override { return "CoreServer"; }
    bool showInMenuBar() const override { return true; }
    void Enable(Container& scene) override
    {
        // The text starts afresh whenever the menu is opened, whatever the last echo brought.
        _echoText = "Not sent";
        scene.Fill(_callFactory);
    }
    void Disable() override { _callFactory = nullptr; }
    void DrawEditor(GameEditorUI& ui) override
    {
        ui.StartScroll();
        ui.StartRow();
        if (ui.Button("Echo")) {
            SendEcho();
        }
        ui.Label(_echoText);
        ui.EndGroup();
    }
    void DrawGizmos() override {}

private:
    void SendEcho()
    {
        // Set before the call goes out, so that an answer given during Call would replace this
        // text and not be replaced by it.
        _echoText = "Sent, not replied";
        const auto echo = _callFactory->Create<Server::CallEcho>();
        echo->voice = "Echo test string";
        // Both callbacks write nothing but _echoText, a member of this menu. They need no scene
        // service, so an answer may also come after Disable has cleared _callFactory.
        echo->Call({this, [this](Server::CallBase&) { _echoText = "echo success"; }},
                   {this, [this](Server::CallBase&) { _echoText = "echo fail"; }});
    }

    Server::CallFactory* _callFactory = nullptr;
    std::string _echoText;
};

/// Buys whatever is for sale, from the device's store or for the game's money.
class InAppGameEditorMenu : public IGameEditorMenu, public Tracked {
public:
    // The bus is injected and stays set when the menu closes. Tell's callback needs it then, since
    // a purchase can end after Disable.
    void Inject(Container& container) { container.Fill(_messageBus); }
    std::string name() const override { return "InApp"; }
    bool showInMenuBar() const override { return true; }
    void Enable(Container& scene) override
    {
        scene.Fill(_data, _nativeInAppSystem, _inAppSystem, _inGameSystem);
        _skusOpen = _inAppsOpen = _inGamesOpen = false;
    }
    void Disable() override
    {
        _data = nullptr;
        _nativeInAppSystem = nullptr;
        _inAppSystem = nullptr;
        _inGameSystem = nullptr;
    }
    void DrawEditor(GameEditorUI& ui) override;
    void DrawGizmos() override {}

private:
    static void ShowResult(GameEditorUI& ui, const char* what, PURCHASE_RESULT result);
    /// Says in the log how it ended. What was paid is granted by whoever grants late payments: nobody else
    /// waits for it.
    Store::OnPurchase Tell(const char* what)
    {
        // The lambda keeps the bare pointer, not a copy of the text. Callers must pass text that
        // outlives the purchase, as the string literals in DrawEditor do.
        return {this, [this, what](PURCHASE_RESULT result) {
                    Log::Info("{} result: {}", what, EnumText(result));
                    // Every other result, a cancelled purchase for example, leaves only the line
                    // in the log.
                    if (result == PURCHASE_RESULT::SUCCESS) {
                        _messageBus->Notify(Store::LatePaymentEvent());
                    }
                }};
    }

    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    GameData::OstGameStaticModel* _data = nullptr;
    Store::INativeInAppSystem* _nativeInAppSystem = nullptr;
    Store::IInAppSystem* _inAppSystem = nullptr;
    Purchases::IInGameSystem* _inGameSystem = nullptr;
    bool _skusOpen = false;
    bool _inAppsOpen = false;
    bool _inGamesOpen = false;
};

void InAppGameEditorMenu::ShowResult(GameEditorUI& ui, const char* what, PURCHASE_RESULT result)
{
    // Indexed by the value of the result, so the order must follow PURCHASE_RESULT: value 2 reads
    // "success". A value added to the enum needs a word here or an exception below, or the index
    // runs past the end.
    static constexpr const char* words[]{"error", "in process", "success", "canceled"};
    // This result has no word in the table and shows no line at all.
    if (result != PURCHASE_RESULT::PURCHASING_UNAVAILABLE) {
        ui.Label(fmt::format("{} {}", what, words[static_cast<std::size_t>(result)]));
    }
}

// Draws three sections built alike: the last result of a system, then a button for each thing it
// sells. A press starts the purchase within the pass, and its end is reported through Tell. A
// folded section asks its system nothing.
void InAppGameEditorMenu::DrawEditor(GameEditorUI& ui)
{
    ui.StartScroll();
    _skusOpen = ui.StartCollapse("Skus", _skusOpen);
    if (_skusOpen) {
        ShowResult(ui, "Native InApp", _nativeInAppSystem->LastPurchaseResult());
        for (const std::string& sku : _nativeInAppSystem->Skus()) {
            if (ui.Button(sku)) {
                _nativeInAppSystem->Purchase(sku, Tell("native inapp"));
            }
        }
    }
    ui.EndCollapse();
    _inAppsOpen = ui.StartCollapse("InApps", _inAppsOpen);
    if (_inAppsOpen) {
        ShowResult(ui, "InApp", _inAppSystem->LastPurchaseResult());
        for (const auto& [id, inApp] : _data->inApps) {
            if (ui.Button(fmt::format("{}({})", inApp->code, inApp->id))) {
                // The map holds pointers, while Purchase gets the item itself. The call starts the
                // purchase and does not wait here for its result.
                _inAppSystem->Purchase(*inApp, "STANDARD", Tell("inapp"));
            }
        }
    }
    ui.EndCollapse();
    _inGamesOpen = ui.StartCollapse("InGames", _inGamesOpen);
    if (_inGamesOpen) {
        ShowResult(ui, "InGame", _inGameSystem->LastPurchaseResult());
        for (const auto& [id, inGame] : _data->inGames) {
            if (ui.Button(fmt::format("{}({})", inGame->code, inGame->id))) {
                _inGameSystem->Purchase(*inGame, "Editor", Tell("ingame"));
            }
        }
    }
    ui.EndCollapse();
}

/// Who plays, and the way to another player or a new one. The present one's progress goes to the server
/// first: the next one would take over the copy of this device, and write it over his own.
class PlayerInfoGameEditorMenu : public IGameEditorMenu, public Save::ISaveDataEventListener, public Tracked {
public:
    void Inject(Container& container)
    {
        container.Fill(_storedSettings, _messageBus, _assets);
        container.FillNamed("DataFolder", _dataFolder);
    }
    std::string name() const override { return "Player"; }
    bool showInMenuBar() const override { return true; }
    void Enable(Container& scene) override
    {
        scene.Fill(_data, _userController, _userModel, _saveService);
        // The field starts from the stored id at each opening, so an id typed earlier but not used
        // is dropped. _leaving is left alone: a change of player that is under way goes on.
        _newLocalUserId = _storedSettings->GetText(Server::LOCAL_USER_ID);
        _status.clear();
    }
    void Disable() override
    {
        // _saveService is not cleared with the others. The server's answer may come when the menu
        // is closed, and OnSaveDataSaveFailed then still has to call EnableSave.
        _data = nullptr;
        _userController = nullptr;
        _userModel = nullptr;
    }
    void DrawEditor(GameEditorUI& ui) override;
    void DrawGizmos() override {}

private:
    // Starts the change to userId, where an empty id stands for a new player. It only sends the
    // progress and waits; OnSaveDataSaveFinished completes the change, and OnSaveDataSaveFailed
    // calls it off.
    void BecomeSomebodyElse(const std::string& userId);
    void OnSaveDataLoadFinished(Save::GamePersistentModelBase&) override {}
    void OnSaveDataLoadFailed() override {}
    void OnSaveDataSaveFinished() override;
    void OnSaveDataSaveFailed() override;

    StoredSettings* _storedSettings = nullptr;
    IMessageBusGlobalSubscriber* _messageBus = nullptr;
    Assets* _assets = nullptr;
    std::filesystem::path* _dataFolder = nullptr;
    GameData::OstGameStaticModel* _data = nullptr;
    Server::UserController* _userController = nullptr;
    Server::UserModel* _userModel = nullptr;
    Save::ISaveService* _saveService = nullptr;
    bool _collapsibleOpen = false;
    std::string _newLocalUserId;
    // The id to store once the server has answered. It is kept apart from _newLocalUserId, which
    // can be edited further while the answer is awaited.
    std::string _nextUserId;
    std::string _status;
    /// Only the server's answer counts: the local file is written before it.
    enum class Leaving { No, SavesHere, AwaitsServer } _leaving = Leaving::No;
};

void PlayerInfoGameEditorMenu::DrawEditor(GameEditorUI& ui)
{
    ui.StartScroll();
    ui.StartRow();
    const bool registers = ui.Button("Register");
    const bool logsIn = ui.Button("Relogin");
    ui.EndGroup();
    if (!_status.empty()) {
        ui.Label(_status);
    }
    _newLocalUserId = ui.TextField("LocalUserId", _newLocalUserId);
    ui.Label("ID: " + _userModel->id_user);
    _collapsibleOpen = ui.StartCollapse("Resources", _collapsibleOpen);
    if (_collapsibleOpen) {
        for (const auto& [id, resource] : _data->resources) {
            ui.Label(fmt::format("{} {}", id, _userController->GetResourceAmount(id)));
        }
    }
    ui.EndCollapse();
    // Acted on after the text field is drawn, so Relogin uses what was typed up to this very pass.
    // If both buttons were pressed, Register wins, with the empty id.
    if (registers || logsIn) {
        BecomeSomebodyElse(registers ? "" : _newLocalUserId);
    }
}

void PlayerInfoGameEditorMenu::BecomeSomebodyElse(const std::string& userId)
{
    // A second press during the wait must not replace _nextUserId or send the progress again.
    if (_leaving != Leaving::No) {
        return;
    }
    // An empty id passes the check, since Register sends one. Relogin with an emptied field
    // therefore does the same as Register.
    if (!userId.empty() && !Server::IsUserId(userId)) {
        _status = "No player can have this id."; // with it, no start would get past the login any more
        return;
    }
    _nextUserId = userId;
    _status = "Sends this player's progress";
    // Must be set before the call below, which may report back to this object while it still runs.
    _leaving = Leaving::SavesHere;
    _saveService->ForceSaveInRemote(this);
    // Still SavesHere means that no failure was reported during the call. OnSaveDataSaveFailed
    // would have set No, and then there is no answer to wait for and saving stays enabled.
    if (_leaving == Leaving::SavesHere) {
        _leaving = Leaving::AwaitsServer;
        _saveService->DisableSave(); // another save would take the answer away
    }
}

void PlayerInfoGameEditorMenu::OnSaveDataSaveFinished()
{
    // Passes over a save that finishes during the ForceSaveInRemote call, when the state is still
    // SavesHere, and one that finishes when nobody is leaving.
    if (_leaving != Leaving::AwaitsServer) {
        return;
    }
    _leaving = Leaving::No;
    // The file and the stored copy go first, then the new id is written, and the event comes last.
    // Whoever reacts to it finds the next player's id and none of the former one's progress.
    // Saving stays disabled on this path, so that the old progress is not written back in between.
    RemoveFile(_dataFolder->string() + Save::SaveSettings::GetSettings(*_assets)->localSaveFilePath);
    _storedSettings->Delete(Save::SaveController::PLAYER_PREF_SAVE_KEY);
    _storedSettings->SetText(Server::LOCAL_USER_ID, _nextUserId);
    _messageBus->Notify(Server::SyncErrorEvent());
}

void PlayerInfoGameEditorMenu::OnSaveDataSaveFailed()
{
    // Saving was disabled only on the way into AwaitsServer, so a failure in an earlier state has
    // nothing to turn on again.
    if (_leaving == Leaving::AwaitsServer) {
        _saveService->EnableSave();
    }
    // Lets the two buttons work again. After a failure during ForceSaveInRemote it also tells
    // BecomeSomebodyElse, which reads the state next, not to wait.
    _leaving = Leaving::No;
    _status = "The server did not get this player's progress, so he stays.";
}

// ---- how they get into the editor

/// Binds the editor's menus where they outlive each game scene: they stay as they were left.
class EditorMenusInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<TestUIGameEditorMenu>();
        container.Single<TestUIGameEditorMenu2>();
        container.Single<CoreServerGameEditorMenu>();
        container.Single<InAppGameEditorMenu>();
        container.Single<PlayerInfoGameEditorMenu>();
        container.Single<CheatsMenu>();
        container.Single<CallsMenu>();
        container.Single<ServerCallDebugModel>();
        container.SingleAtOnce<ServerCallRecorder>();
    }
};

/// Adds menus to the scene's editor, which stands before it.
template <class... Menus>
class MenusRegister : public Component {
public:
    void Inject(Container& container) override
    {
        container.Fill(_editor);
        // Expands to one pointer for each template argument, in their order. That is also the
        // order of registering, and so of the buttons in the bar: CheatsMenu stands before
        // CallsMenu.
        _menus = {&container.Get<Menus>()...};
    }
    // Not done in Inject, because RegisterMenu ignores menus until the editor's own first update
    // has made its GameEditorUI. That update has to run before this one.
    void OnFirstUpdate() override
    {
        for (IGameEditorMenu* menu : _menus) {
            _editor->RegisterMenu(*menu);
        }
    }

private:
    GameEditor* _editor = nullptr;
    std::vector<IGameEditorMenu*> _menus;
};

/// The menus that look into the running game.
class GameEditorRegister
    : public MenusRegister<TestUIGameEditorMenu, TestUIGameEditorMenu2, CoreServerGameEditorMenu,
                           InAppGameEditorMenu, PlayerInfoGameEditorMenu> {};

/// The cheats and the log of calls.
class ToolsRegister : public MenusRegister<CheatsMenu, CallsMenu> {};

} // namespace

// MenusRegister is a template and gets in through its two named subclasses.
void AddMenuTypes(Types& types)
{
    types.Add<EditorMenusInstaller, GameEditorRegister, ToolsRegister>();
}

} // namespace Velmora::Tools
