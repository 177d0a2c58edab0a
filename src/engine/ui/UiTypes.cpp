#include "engine/ui/UiTypes.h"

#include "engine/scene/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GridLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LinearLayout.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RadialLayout.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/SizeFitter.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"

namespace Velmora {

void AddUiTypes(Types& types)
{
    types.Add<Canvas, CanvasGroup, Image, Label, Mask>();
    types.Add<Button, ScrollView, Slider, Toggle>();
    types.Add<GridLayout, HorizontalLayout, LayoutElement, RadialLayout, SizeFitter, VerticalLayout>();
}

} // namespace Velmora
