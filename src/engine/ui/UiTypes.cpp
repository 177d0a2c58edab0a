/*
 * Registers the types of the user interface with the scene's type registry, and defines the small
 * Mask component that is needed nowhere else by name.
 */
#include "engine/ui/UiTypes.h"

#include "engine/scene/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/GridLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LinearLayout.h"
#include "engine/ui/RadialLayout.h"
#include "engine/ui/RecycledList.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/SizeFitter.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextField.h"
#include "engine/ui/TextureImage.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UiComponent.h"

namespace Velmora {
namespace {

/// Hides what lies below it in the hierarchy but outside of its rectangle.
class Mask : public UiComponent {
private:
    // Unlike a ScrollView it doesn't become an area for pointers, and it stops masking when it is
    // switched off.
    void Join(CanvasNode& node) override { node.isMask = true; }
};

} // namespace

void AddUiTypes(Types& types)
{
    // First what is drawn or masks, then the controls, then the layouts. A new component has to be
    // added to one of these lists to be registered here.
    types.Add<Canvas, CanvasGroup, Image, Label, Mask, Material, TextureImage>();
    types.Add<Button, Dropdown, DropdownOption, RecycledList, ScrollView, Slider, TextField, Toggle>();
    types.Add<GridLayout, HorizontalLayout, LayoutElement, RadialLayout, SizeFitter, VerticalLayout>();
}

} // namespace Velmora
