#include "ui/framework/FrameworkTypes.h"

#include "engine/Types.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/ParallaxEffect.h"
#include "ui/framework/TextLocalize.h"
#include "ui/framework/ToggleButton.h"
#include "ui/framework/UISystem.h"
#include "ui/framework/VisibilityAnimations.h"

namespace Velmora::UI {

void AddFrameworkTypes(Types& types)
{
    types.Add<MenuController, MenuView>();
    types.Add<BaseButton, BuyButton, BuyButtonRepeatable, ResourceWidget, TextLocalize, ToggleButton>();
    types.Add<CinematicUIAnimation, FadeUIAnimation, LoadingBackgroundUIAnimation, ShowUpUIAnimation,
              SlideUIAnimation, ParallaxEffect>();
}

} // namespace Velmora::UI
