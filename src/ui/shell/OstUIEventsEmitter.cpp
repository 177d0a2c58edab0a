/*
 * Passes menu changes and button clicks on to scripts, sound, haptics and tutorials. OstUISystem
 * calls the four menu methods from its own hooks. The start of a change decides about the scene's
 * sound, while its end sends the text event and then tries for a tutorial.
 */
#include "ui/shell/OstUIEventsEmitter.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/tutorials/TutorialsPorts.h"
#include "ui/audio/AudioMixerUseCases.h"
#include "ui/framework/BaseButton.h"
#include "ui/framework/MenuController.h"
#include "ui/haptics/HapticsSystem.h"
#include "ui/shell/OstUISystem.h"

namespace Velmora::UI {
namespace {

/// The main menu has to come to rest before a tutorial points at it.
constexpr float restOfMainMenu = 0.3f;

} // namespace

void OstUIEventsEmitter::Inject(Container& container)
{
    container.Fill(_uiSystem, _hapticsSystem, _audioMixerUseCases, _txtEventService, _tutorialsSystem);
}

void OstUIEventsEmitter::OnMenuShowStarted(MenuController& menu)
{
    if (menu.MuteScene()) {
        _audioMixerUseCases->MuteSceneAudio();
    }
}

void OstUIEventsEmitter::OnMenuShowFinished(MenuController& menu)
{
    _txtEventService->SendEvent("UI/SHOW/" + menu.Id());
    TryStartTutorial();
}

void OstUIEventsEmitter::OnMenuHideStarted(MenuController&)
{
    const auto& open = _uiSystem->MenusInStack();
    // The sound returns only when no menu in the stack wants silence, so one muting menu is enough
    // to keep it off. An empty stack restores it, and so does closing a menu that never muted
    // anything.
    if (std::none_of(open.begin(), open.end(),
                     [](const MenuController* menu) { return menu->MuteScene(); })) {
        _audioMixerUseCases->RestoreSceneAudio();
    }
}

void OstUIEventsEmitter::OnMenuHideFinished(MenuController& menu)
{
    _txtEventService->SendEvent("UI/HIDE/" + menu.Id());
    TryStartTutorial();
}

void OstUIEventsEmitter::OnBaseButtonClicked(BaseButton& baseButton)
{
    _hapticsSystem->LightFeedback();
    _txtEventService->SendEvent("UI/BUTTON/" + baseButton.Object().Name());
}

void OstUIEventsEmitter::TryStartTutorial()
{
    const MenuController* top = _uiSystem->TopMostMenu();
    // The null check comes first because MainMenu may be null as well, and two nulls would compare
    // equal and take the delayed path. With no menu, or another one on top, there is nothing to
    // wait for.
    if (!top || top != _uiSystem->MainMenu()) {
        _tutorialsSystem->TryStartAnyTutorial();
        return;
    }
    // Owned by the menus: after a restart of the game nothing of this is left.
    _uiSystem->GetTweens()
        .Create()
        .AppendInterval(restOfMainMenu)
        .AppendCallback({_uiSystem, [this] { _tutorialsSystem->TryStartAnyTutorial(); }});
}

} // namespace Velmora::UI
