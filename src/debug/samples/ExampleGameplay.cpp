/*
 * Puts together a small playable scene. A start task initializes and resumes the gameplay
 * component, which initializes the UI system and then hands it the time of each update. The UI
 * system opens the main menu with the bar of buttons over it, and the bar calls back into it for
 * the gacha and sales menus, or goes straight to the help, goal, attribution and advert services.
 * Prizes come over the message bus instead, so the code that draws them needs no link to the
 * menus. The generator of test notifications stands apart from this flow.
 */
#include <fmt/format.h>

#include "data/player/GameDynamicModel.h"
#include "debug/samples/ExampleGachaMenu.h"
#include "debug/samples/ExampleUISystem.h"
#include "debug/samples/SamplesParts.h"
#include "engine/Input.h"
#include "engine/base/Container.h"
#include "engine/base/Log.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/CanvasGroup.h"
#include "kernel/tasks/Task.h"
#include "monetization/adverts/VideoAdSystem.h"
#include "telemetry/attribution/AppsFlyerAnalyticsProvider.h"
#include "telemetry/goals/ProgressGoalsPorts.h"
#include "telemetry/notifications/LocalPushNotificationApi.h"
#include "telemetry/support/SupportPorts.h"
#include "ui/older/ButtonBase.h"
#include "ui/older/UIAnimations.h"

namespace Velmora::Samples {
namespace {

/// The bar of buttons: each of them tries a service or opens a menu.
class ExampleNavigationMenu : public Older::Menu {
public:
    void Describe(Fields& fields) override
    {
        Menu::Describe(fields);
        // The table drives binding, setup, disposal and clicks alike. A new button needs a member,
        // a handler and a row, with the array's size raised, but no change to these loops.
        for (const Entry& entry : entries) {
            fields.Required(entry.field, this->*entry.button);
        }
    }
    void Inject(Container& container) override
    {
        Menu::Inject(container);
        container.Fill(_attribution, _videoAdSystem);
        InjectDependencies(&container.Get<Older::UISystem>(), &container.Get<Help::IHelpSystem>(),
                           &container.Get<ProgressGoals::IProgressGoalsSystem>());
    }
    void InjectDependencies(Older::UISystem* uiSystem, Help::IHelpSystem* helpSystem,
                            ProgressGoals::IProgressGoalsSystem* progressGoalsSystem)
    {
        // The container knows the UI system by its base class, while the gacha and sales buttons
        // need calls of the derived one. They rely on an ExampleUISystem being bound, since for
        // any other type this cast gives null.
        _uiSystem = dynamic_cast<ExampleUISystem*>(uiSystem);
        _helpSystem = helpSystem;
        _progressGoalsSystem = progressGoalsSystem;
    }

private:
    using Button = Ref<Older::ButtonBase>;
    struct Entry {
        const char* field;
        // Pointers to members, not to objects, let one static table serve every instance of the
        // menu.
        Button ExampleNavigationMenu::*button;
        void (ExampleNavigationMenu::*onClick)();
    };
    static const std::array<Entry, 9> entries;

    void InitializeInternal() override
    {
        for (const Entry& entry : entries) {
            (this->*entry.button)->Initialize();
        }
    }
    void DisposeInternal() override
    {
        for (const Entry& entry : entries) {
            (this->*entry.button)->Dispose();
        }
    }
    void SubscribeToEventsInternal(UI::Subscriptions& on) override
    {
        for (const Entry& entry : entries) {
            // Ties each button to the handler of its own row, so a click on _gachaButton runs
            // OnGacha.
            on(this->*entry.button, &Older::ButtonBase::onClick, {this, entry.onClick});
        }
    }
    Sequence ShowInternal() override { return Older::UIAnimations::FadeIn(Group(), ANIMATIONS_DURATION); }
    Sequence HideInternal() override { return Older::UIAnimations::FadeOut(Group(), ANIMATIONS_DURATION); }
    void ShowInstantlyInternal() override { Group().SetAlpha(1); }
    void HideInstantlyInternal() override { Group().SetAlpha(0); }

    void OnGacha() { _uiSystem->ShowGachaMenu(); }
    void OnSales() { _uiSystem->ShowSalesMenu(); }
    void OnHelp() { _helpSystem->ShowFAQS(); }
    void OnSendGoal() { _progressGoalsSystem->SendGoal("CORE_GOAL"); }
    void OnSendVideo() { _progressGoalsSystem->SendAdViewed(0, ""); }
    void OnPrintAdditionalData() { _attribution->SetAdditionalData(); }
    void OnWatchRewarded()
    {
        _videoAdSystem->ShowVideo("", Told("#Video# Rewarded has shown, reward achieved? {} "));
    }
    void OnWatchInterstitial()
    {
        _videoAdSystem->ShowInterstitial("", Told("#Video# Interstitial has shown from menu? {}"));
    }
    void OnWatchBanner()
    {
        // One button both shows and hides the banner. The state is asked of the advert system and
        // not kept here, so it can't drift if the banner is changed from elsewhere.
        if (_videoAdSystem->IsShowingBanner()) {
            _videoAdSystem->HideBanner();
        } else {
            _videoAdSystem->ShowBanner("", Adverts::EBannerPosition::BOTTOM,
                                       Told("#Video# Banner has shown from menu? {}"));
        }
    }
    // Makes a callback that logs the line with the result in place of the braces, so true ends the
    // banner's line with "from menu? true". Only the pointer is captured, so the text must outlive
    // the callback, as string literals do.
    Adverts::IVideoAdSystem::OnShown Told(const char* line)
    {
        // The format is known only at run time, which is why vformat is used: fmt::format may
        // insist on a format fixed at compile time.
        return {this,
                [line](bool result) { Log::Info("{}", fmt::vformat(line, fmt::make_format_args(result))); }};
    }

    Button _gachaButton;
    Button _salesButton;
    Button _helpButton;
    Button _sendGoalButton;
    Button _sendVideoButton;
    Button _printAdditionalDataButton;
    Button _watchRewardedButton;
    Button _watchInterstitialButton;
    Button _watchBannerButton;
    Analytics::AppsFlyerAnalyticsProvider* _attribution = nullptr;
    Adverts::VideoAdSystem* _videoAdSystem = nullptr;
    ExampleUISystem* _uiSystem = nullptr;
    Help::IHelpSystem* _helpSystem = nullptr;
    ProgressGoals::IProgressGoalsSystem* _progressGoalsSystem = nullptr;
};

using Navigation = ExampleNavigationMenu;
// The names are the keys under which Describe binds the buttons, so renaming one changes what the
// scene's data must supply. The size must match the number of rows: with too few, the rest would
// be filled with null pointers that the loops would then follow.
const std::array<Navigation::Entry, 9> Navigation::entries{{
    {"_gachaButton", &Navigation::_gachaButton, &Navigation::OnGacha},
    {"_salesButton", &Navigation::_salesButton, &Navigation::OnSales},
    {"_helpButton", &Navigation::_helpButton, &Navigation::OnHelp},
    {"_sendGoalButton", &Navigation::_sendGoalButton, &Navigation::OnSendGoal},
    {"_sendVideoButton", &Navigation::_sendVideoButton, &Navigation::OnSendVideo},
    {"_printAdditionalDataButton", &Navigation::_printAdditionalDataButton,
     &Navigation::OnPrintAdditionalData},
    {"_watchRewardedButton", &Navigation::_watchRewardedButton, &Navigation::OnWatchRewarded},
    {"_watchInterstitialButton", &Navigation::_watchInterstitialButton, &Navigation::OnWatchInterstitial},
    {"_watchBannerButton", &Navigation::_watchBannerButton, &Navigation::OnWatchBanner},
}};

/// A main menu that slides in from above and leaves upwards.
class ExampleMainMenu : public Older::Menu {
private:
    static constexpr float above = 100;

    // Its place is that of the beginning: each time it leaves, it ends higher.
    void InitializeInternal() override { _place = Object().Rect()->AnchoredPosition(); }
    Sequence ShowInternal() override
    {
        // The slide is reckoned from the remembered place: with _place.y at -50 it starts at 50
        // and ends at -50.
        return Older::UIAnimations::AppearVertical(Group(), _place.y + above, _place.y, ANIMATIONS_DURATION);
    }
    Sequence HideInternal() override
    {
        return Older::UIAnimations::DisappearVertical(Group(), 0, above, ANIMATIONS_DURATION);
    }
    void ShowInstantlyInternal() override
    {
        Object().SetActive(true);
        // An earlier animated hide may have moved the menu, so restoring the alpha alone would not
        // bring it back to its place.
        Object().Rect()->SetAnchoredPosition(_place);
        Group().SetAlpha(1);
    }
    void HideInstantlyInternal() override { Group().SetAlpha(0); }

    Vec2 _place;
};

/// A game that plays by a UI system alone.
class ExampleGameplaySystem : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("_uiSystem", _uiSystem); }
    void Inject(Container& container) override { container.Fill(_gameDynamicModel); }
    void OnUpdate(float deltaTime) override { Tick(deltaTime); }

    void Initialize()
    {
        _uiSystem->Initialize();
        IsInitialized = true;
        Log::Info("MESSAGE: {}",
                  _gameDynamicModel->GetVariableString("welcome_msg", "No message delivered from server"));
    }
    void Pause() { IsPlaying = false; }
    void Resume() { IsPlaying = true; }
    void Tick(float deltaTime)
    {
        // IsPlaying starts as false, so updates that arrive before Resume are dropped and do not
        // reach the UI system. Pause stops them again without touching any other state.
        if (IsPlaying) {
            _uiSystem->Tick(deltaTime);
        }
    }

private:
    bool IsInitialized = false;
    bool IsPlaying = false;
    Ref<ExampleUISystem> _uiSystem;
    GameData::GameDynamicModel* _gameDynamicModel = nullptr;
};

class TaskStartExmapleGameplay : public Task {
public:
    void Describe(Fields& fields) override
    {
        Task::Describe(fields);
        fields.Required("_gameplaySystem", _gameplaySystem);
    }

private:
    void DoStart() override
    {
        // Initialize has to come before Resume, because Resume is what lets Tick through to the UI
        // system. The task completes in the same call and does not wait for the menus to finish
        // appearing.
        _gameplaySystem->Initialize();
        _gameplaySystem->Resume();
        Complete();
    }

    Ref<ExampleGameplaySystem> _gameplaySystem;
};

/// Calls the player back twice within seconds.
class TestNotificationGenerator : public Notifications::LocalPushNotificationGenerator {
public:
    void Inject(Container& container) override
    {
        LocalPushNotificationGenerator::Inject(container);
        container.Fill(_clock);
    }
    std::vector<Notifications::PendingNotification> GenerateNotifications() override
    {
        Log::Info("#LocalPush# Generating test notifications.");
        std::vector<Notifications::PendingNotification> pending;
        for (int i = 0; i < 2; ++i) {
            // The last argument is 5 for the first notification and 10 for the second, which keeps
            // them apart. The reference is taken afresh in each pass, since a later emplace_back
            // may move the elements and leave an older one dangling.
            Notifications::PendingNotification& notification =
                pending.emplace_back(fmt::format("TITLE_{}", i), fmt::format("SUBTITLE_{}", i),
                                     fmt::format("TEST_{}", i), *_clock, (i + 1) * 5);
            notification.tickerText = fmt::format("DESCRIPTION_{}", i);
            notification.imageUrl = fmt::format("IMAGEURL_{}", i);
        }
        return pending;
    }

private:
    Clock* _clock = nullptr;
};

} // namespace

// ---- the UI system

void ExampleUISystem::Describe(Fields& fields)
{
    UISystem::Describe(fields);
    fields.Required("_navigationMenu", _navigationMenu).Required("_gachaMenu", _gachaMenu);
    fields.Required("_salesMenu", _salesMenu);
}

void ExampleUISystem::Inject(Container& container)
{
    UISystem::Inject(container);
    container.Fill(_keys, _messageBus);
}

void ExampleUISystem::InitializeInternal()
{
    // Removing the handler first keeps a repeated initialization from subscribing it twice, which
    // would add every drawn prize twice. On the first run there is nothing to remove yet.
    _messageBus->UnSubscribe<Drawn>({this, &ExampleUISystem::OnPrizesDrawn});
    _messageBus->Subscribe<Drawn>({this, &ExampleUISystem::OnPrizesDrawn});
    _navigationMenu->Initialize();
    _gachaMenu->Initialize();
    _salesMenu->Initialize();
    // The main menu is hidden at the end of the initialization.
    _opening.Renew(GetTweens(), Previous::Kill).AppendCallback({this, [this] { Open(); }});
}

// Shows the main menu first and then lets the bar make its entrance over it. The bar is put into
// its hidden state beforehand, so that its fade starts from there.
void ExampleUISystem::Open()
{
    ShowMainMenu();
    _navigationMenu->HideInstantly();
    ShowNavigationMenu();
}

void ExampleUISystem::OnDestroyed()
{
    // Ends the subscription made in InitializeInternal. Object and method have to be the same pair
    // as there for the bus to recognize the handler.
    _messageBus->UnSubscribe<Drawn>({this, &ExampleUISystem::OnPrizesDrawn});
}

void ExampleUISystem::TickInternal(float)
{
    // Brings the bar back by keyboard. Ticks come through ExampleGameplaySystem, so the key does
    // nothing while the game is paused.
    if (_keys->IsKeyDown(Key::Digit1)) {
        ShowNavigationMenu();
    }
}

void ExampleUISystem::ShowNavigationMenu()
{
    ShowMenu(*_navigationMenu);
}

void ExampleUISystem::ShowGachaMenu()
{
    ShowMenu(*_gachaMenu);
}

void ExampleUISystem::ShowSalesMenu()
{
    ShowMenu(*_salesMenu);
}

void ExampleUISystem::OnPrizesDrawn(const Drawn& event)
{
    // Showing the menu first loses no prizes, because its PreShow only turns the camera on and
    // clears nothing. A second draw while the menu is open adds to the first.
    ShowGachaMenu();
    _gachaMenu->AssociatePrizes(event.prizes);
}

void AddExampleGameplayTypes(Types& types)
{
    // Apart from ExampleUISystem these classes are private to this file, so they can be registered
    // only from here.
    types.Add<ExampleGameplaySystem, ExampleMainMenu, ExampleNavigationMenu, ExampleUISystem,
              TaskStartExmapleGameplay, TestNotificationGenerator>();
}

} // namespace Velmora::Samples
