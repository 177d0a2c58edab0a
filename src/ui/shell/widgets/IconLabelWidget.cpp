/*
 * Passes a model's sprite and text on to the two child references that its description requires,
 * keeping no copy itself.
 */
#include "ui/shell/widgets/IconLabelWidget.h"

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Velmora::UI {

void IconLabelWidget::Describe(Fields& fields)
{
    fields.Required("_icon", _icon).Required("_label", _label);
}

void IconLabelWidget::SetDataInternal(const IconLabelWidgetModel& model)
{
    _icon->SetSprite(model.icon);
    _label->SetText(model.label);
}

} // namespace Velmora::UI
