#pragma once

#include "ui/framework/UISystem.h"

namespace Velmora::Levels {
class LevelsUseCases;
}

namespace Velmora::UI {

class BaseWidget;
class HeaderWidget;
class OstUIEventsEmitter;
class UIVisibilityAnimationBase;
struct ISoundService;
struct IValueCacheSystem;

/// The game's menus, with the counters above them and the bubbles over the building. When the last menu
/// closes the main one comes back, except on the way to another level.
class OstUISystem : public UISystem {
public:
    void Initialize() override;
    void Dispose() override;
    void Tick(float deltaTime) override;

    Sequence ShowHeader();
    Sequence HideHeader();
    /// Nothing while any menu is open.
    Sequence ShowMainMenu();
    Sequence HideMainMenu();
    /// For everyone who changed something that the main menu shows.
    void RefreshMainMenu();

    MenuController* MainMenu() const { return FindController("MAIN_MENU"); }
    HeaderWidget& Header() const { return *_headerWidget; }
    /// Covers the screen while one level makes room for the next.
    UIVisibilityAnimationBase& LoadingLevelBackground() const { return *_loadingLevelBackground; }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

protected:
    void OnMenuShowStarted(MenuController& menu) override;
    void OnMenuShowFinished(MenuController& menu) override;
    void OnMenuHideStarted(MenuController& menu) override;
    void OnMenuHideFinished(MenuController& menu) override;

private:
    Levels::LevelsUseCases* _levelTransition = nullptr;
    ISoundService* _soundService = nullptr;
    IValueCacheSystem* _valueCacheSystem = nullptr;
    OstUIEventsEmitter* _eventsEmitter = nullptr;
    Ref<HeaderWidget> _headerWidget;
    /// The bubbles.
    Ref<BaseWidget> _gameElementsWidget;
    Ref<UIVisibilityAnimationBase> _loadingLevelBackground;
};

} // namespace Velmora::UI
