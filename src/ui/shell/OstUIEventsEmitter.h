#pragma once

#include "ui/framework/FrameworkPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::Haptics {
class HapticsSystem;
}
namespace Velmora::Music {
class AudioMixerUseCases;
}
namespace Velmora::TextCommands {
struct ITxtEventService;
}
namespace Velmora::Tutorials {
struct ITutorialsSystem;
}

namespace Velmora::UI {

class MenuController;
class OstUISystem;

/// Tells the scripts of tutorials what the player does with the menus: "UI/SHOW/SHOP", "UI/HIDE/SHOP",
/// "UI/BUTTON/BackButton". After each change of the menus a tutorial may begin. Also silences the building
/// while a menu is open that asks for it, and lets the finger feel each click.
class OstUIEventsEmitter : public IBaseButtonEventsEmitter {
public:
    void Inject(Container& container);

    void OnMenuShowStarted(MenuController& menu);
    void OnMenuShowFinished(MenuController& menu);
    void OnMenuHideStarted(MenuController& menu);
    void OnMenuHideFinished(MenuController& menu);
    void OnBaseButtonClicked(BaseButton& baseButton) override;

private:
    void TryStartTutorial();

    OstUISystem* _uiSystem = nullptr;
    Haptics::HapticsSystem* _hapticsSystem = nullptr;
    Music::AudioMixerUseCases* _audioMixerUseCases = nullptr;
    TextCommands::ITxtEventService* _txtEventService = nullptr;
    Tutorials::ITutorialsSystem* _tutorialsSystem = nullptr;
};

} // namespace Velmora::UI
