/*
 * Enters the framework's concrete classes into the type registry, grouped by the part of the menus
 * they serve. It creates nothing itself; the caller passes the registry in.
 */
#include "ui/framework/FrameworkTypes.h"

#include "engine/scene/Types.h"
#include "ui/framework/AlertIndicators.h"
#include "ui/framework/BuyButton.h"
#include "ui/framework/ElementVisibilityComponent.h"
#include "ui/framework/Joystick.h"
#include "ui/framework/MenuController.h"
#include "ui/framework/MenuView.h"
#include "ui/framework/Paginator.h"
#include "ui/framework/ParallaxEffect.h"
#include "ui/framework/ProgressBarWidget.h"
#include "ui/framework/StateAnimationData.h"
#include "ui/framework/TabButtonsGroup.h"
#include "ui/framework/TextLocalize.h"
#include "ui/framework/ToggleButton.h"
#include "ui/framework/VideoWidgetBase.h"
#include "ui/framework/VisibilityAnimations.h"

namespace Velmora::UI {

void AddFrameworkTypes(Types& types)
{
    types.Add<MenuController, MenuView>();
    // A derived class needs an entry of its own: BuyButtonRepeatable stands beside BuyButton,
    // although it inherits from it.
    types.Add<BaseButton, BuyButton, BuyButtonRepeatable, ResourceWidget, TextLocalize, ToggleButton>();
    // The conditions that ElementVisibilityComponent asks are known by an interface that is no
    // Component, so it has no entry here.
    types.Add<AlertIndicatorsControllerWidget, ElementVisibilityComponent, ProgressBarLabelWidget,
              ProgressBarWidget, StateAnimationData, TabButtonsGroup, VideoWidgetBaseState>();
    types.Add<CinematicUIAnimation, FadeUIAnimation, LoadingBackgroundUIAnimation, ShowUpUIAnimation,
              SlideFromTopAndBottomUIAnimation, SlideFromTopUIAnimation, ParallaxEffect>();
    types.Add<PageIndicatorScaleAnimation, PageIndicatorWidget, PageIndicatorWidgetPool, PaginatorWidget>();
    // The handle is listed apart from the joystick, which refers to it through a field.
    types.Add<JoystickHandle, JoystickPositionBehaviour, JoystickVisibilityAnimationOnPressed,
              JoystickVisibilityAnimationOnReleased>();
}

} // namespace Velmora::UI
