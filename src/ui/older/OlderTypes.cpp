/*
 * Registers the older menus' buttons, popups, screen fitters, installer and start task with the
 * scene's type list, all in one call.
 */
#include "ui/older/OlderTypes.h"

#include "engine/scene/Types.h"
#include "ui/older/ButtonRepeatable.h"
#include "ui/older/ButtonToggle.h"
#include "ui/older/DIUIInstaller.h"
#include "ui/older/LoadingScreen.h"
#include "ui/older/LoginErrorPopup.h"
#include "ui/older/NewVersionPopup.h"
#include "ui/older/SafeAreaFitter.h"
#include "ui/older/TaskInitializeUi.h"
#include "ui/older/UISystem.h"
#include "ui/older/iPadCanvasScaler.h"

namespace Velmora::Older {

void AddOlderTypes(Types& types)
{
    types.Add<ButtonBase, ButtonRepeatable, ButtonToggle>();
    // Popup is listed beside NewVersionPopup, which derives from it, so that the plain class can
    // be named as well.
    types.Add<DefaultLoadingScreen, LoginErrorPopup, NewVersionPopup, Popup>();
    types.Add<DIUIInstaller, TaskInitializeUi, UISystem>();
    types.Add<SafeAreaFitter, iPadCanvasScaler>();
}

} // namespace Velmora::Older
