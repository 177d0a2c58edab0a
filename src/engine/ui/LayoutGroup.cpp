/*
 * Gathers the children that a layout places and calls the derived class's Arrange when their sizes
 * or wishes have changed. Collect fills the items and Apply works on what it left there, so
 * Collect has to run again when children come, go or change their activity.
 */
#include "engine/ui/LayoutGroup.h"

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/LayoutElement.h"

namespace Velmora {

void LayoutGroup::Describe(Fields& fields)
{
    fields("padding", _padding)("horizontal", _horizontal)("vertical", _vertical);
}

Vec2 LayoutGroup::PaddingSize() const
{
    return {_padding.left + _padding.right, _padding.bottom + _padding.top};
}

Vec2 LayoutGroup::InnerSize() const
{
    return Object().Rect()->Size() - PaddingSize();
}

void LayoutGroup::Place(const LayoutItem& item, Vec2 corner, Vec2 size) const
{
    RectTransform& rect = *item.object->Rect();
    rect.SetSize(size);
    // The local position is the pivot's. With a rectangle that begins at x -200, a left padding of
    // 10, a corner at 20, a width of 100 and a pivot of 0.5, it is -200 + 10 + 20 + 50 = -120.
    const Vec2 position = Object().Rect()->LocalRect().min + Vec2{_padding.left, _padding.bottom} + corner +
                          size * rect.Pivot();
    item.object->SetLocalPosition({position.x, position.y, item.object->LocalPosition().z});
}

void LayoutGroup::Collect()
{
    _items.clear();
    for (std::size_t i = 0; i < Object().ChildCount(); ++i) {
        SceneObject& child = Object().Child(i);
        if (child.IsActive() && child.Rect()) {
            const LayoutItem item(child);
            if (!item.element || !item.element->IsIgnored()) {
                _items.push_back(item);
            }
        }
    }
}

LayoutInputs LayoutGroup::Inputs() const
{
    LayoutInputs inputs;
    inputs.Add(Object().Rect()->Size());
    for (const LayoutItem& item : _items) {
        inputs.Add(item.object);
        inputs.Add(item.object->Rect()->Size());
        inputs.Add(item.PreferredSize());
        inputs.Add(item.element ? item.element->Grow() : 0);
    }
    return inputs;
}

bool LayoutGroup::Apply()
{
    const LayoutInputs inputs = Inputs();
    if (inputs == _inputs) {
        return false;
    }
    // These are the inputs from before Arrange. If that resizes a child, the next call sees a
    // difference and arranges once more, until the sizes settle.
    _inputs = inputs;
    Arrange();
    return true;
}

} // namespace Velmora
