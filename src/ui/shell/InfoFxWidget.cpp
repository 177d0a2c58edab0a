/*
 * Pops a label up over a world point, lets it rise and keeps it inside the free part of the
 * screen. Show runs the animation, which changes only the scale and the height; OnLateUpdate turns
 * the height into a screen position through Place. The model must be set before Show, because
 * Place starts from its position.
 */
#include "ui/shell/InfoFxWidget.h"

#include <algorithm>

#include "engine/base/Container.h"
#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"
#include "engine/tweens/Tweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "ui/shell/ShellPorts.h"

namespace Velmora::UI {
namespace {

constexpr float leftMargin = 24;

} // namespace

void InfoFxWidget::Describe(Fields& fields)
{
    fields.Required("_content", _content)
        .Required("_room", _room)
        .Required("_icon", _icon)
        .Required("_background", _background)
        .Required("_label", _label)
        .Required("_row", _row)("_rightMargin", _rightMargin)("_topMargin", _topMargin);
}

void InfoFxWidget::Inject(Container& container)
{
    container.Fill(_worldToUIService);
}

void InfoFxWidget::SetDataInternal(const InfoFxModel& model)
{
    _label->SetText(model.label);
    _icon->Object().SetActive(model.icon != nullptr);
    _icon->SetSprite(model.icon);
    _background->SetActive(model.showBackground);
}

Sequence InfoFxWidget::Show()
{
    const auto start = [this] {
        _content->SetLocalScale({});
        // A pooled widget still carries the height of its last showing.
        _height = 0;
        Place();
    };
    const auto getHeight = [this] { return _height; };
    const auto setHeight = [this](float height) { _height = height; };
    // Hidden at once, so that nothing shows at the old place before the sequence runs its first
    // callback.
    _content->SetLocalScale({});
    return _sequence.Renew(GetTweens(), Previous::Kill)
        .AppendCallback({this, start})
        .Append(TweenTo(*_content, &SceneObject::LocalScale, &SceneObject::SetLocalScale, {1, 1, 1}, 0.2f))
        .Join(TweenTo(*this, getHeight, setHeight, 1, 1).Ease(EasingKind::OutBack))
        .AppendInterval(0.25f);
}

void InfoFxWidget::Place()
{
    // The world may move under it.
    const Vec2 pixel =
        _worldToUIService->ConvertToScreenSpaceUiPosition(_model.position + Vec3{0, 0, _height});
    _content->SetPosition({pixel.x, pixel.y, 0});
    Vec2 place = _content->Rect()->AnchoredPosition();
    const Vec2 room = _room->Rect()->Size();
    const float side = (room.x - _row->PreferredSize().x) / 2;
    // In a room 1000 wide a row of 200 gives a side of 400, so x stays between -376 and 400 less
    // the right margin. If the row is too wide for both limits, the right one wins.
    place.x = std::min(std::max(place.x, leftMargin - side), side - _rightMargin);
    place.y = std::min(place.y, room.y / 2 - _topMargin);
    _content->Rect()->SetAnchoredPosition(place);
}

void InfoFxWidget::OnLateUpdate(float)
{
    Place();
}

} // namespace Velmora::UI
