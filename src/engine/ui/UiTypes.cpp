#include "engine/ui/UiTypes.h"

#include "engine/Types.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GridLayout.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/LinearLayout.h"
#include "engine/ui/Mask.h"
#include "engine/ui/SizeFitter.h"

namespace Velmora {

void AddUiTypes(Types& types)
{
    types.Add<Canvas, CanvasGroup, Image, Label, Mask>();
    types.Add<GridLayout, HorizontalLayout, LayoutElement, SizeFitter, VerticalLayout>();
}

} // namespace Velmora
