#pragma once

#include <memory>
#include <string>

#include "ui/framework/WidgetPool.h"

namespace Velmora {
class Image;
class Label;
class Sprite;
} // namespace Velmora

namespace Velmora::UI {

struct IconLabelWidgetModel {
    std::shared_ptr<Sprite> icon;
    std::string label;
};

/// A picture with a text, such as one thing that the player lacks.
class IconLabelWidget : public ModelWidget<IconLabelWidgetModel> {
public:
    void Describe(Fields& fields) override;

protected:
    void SetDataInternal(const IconLabelWidgetModel& model) override;

private:
    Ref<Image> _icon;
    Ref<Label> _label;
};

/// As many of them side by side as there are models.
class IconLabelWidgetPool : public WidgetPool<IconLabelWidget, IconLabelWidgetModel> {};

} // namespace Velmora::UI
