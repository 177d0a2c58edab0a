/*
 * Applies an animation pose to one scene object, its picture and its canvas group. Each property
 * goes through its own Displaced value, which remembers the rest underneath, so poses are applied
 * to that rest and do not pile up from frame to frame. Place handles the transform, Paint the
 * looks, and the activity follows last.
 */
#include "engine/animation/AnimatedObject.h"

#include "engine/animation/AnimationClip.h"
#include "engine/scene/RectTransform.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/world/SpriteRenderer.h"

namespace Velmora {

// With no object the references are left unset and Show returns at once, so a pose for a missing
// object is harmless.
AnimatedObject::AnimatedObject(SceneObject* object) : _object(object)
{
    if (object) {
        _renderer = object->Get<SpriteRenderer>();
        _graphic = object->Get<Graphic>();
        _group = object->Get<CanvasGroup>();
    }
}

void AnimatedObject::Show(const AnimationPose& pose)
{
    SceneObject* object = _object.Get();
    if (!object) {
        return;
    }
    Place(*object, pose);
    Paint(pose);
    // On and Off replace the resting activity instead of building on it; Unchanged gives the old
    // one back.
    _activity.Show(
        pose.active == Switch::Unchanged, [&] { return object->IsSwitchedOn(); },
        [&](bool isActive) { object->SetActive(isActive); }, [&](bool) { return pose.active == Switch::On; });
}

void AnimatedObject::Place(SceneObject& object, const AnimationPose& pose)
{
    // Pictures stand in the plane of x and z in the world, where positive angles go with the clock; in menus,
    // of x and y.
    RectTransform* rect = object.Rect();
    // With a rest at x = 5, a move of 2 shows 7. If other code then sets 10, that differs from the
    // 7 last shown, becomes the new rest, and the next frame shows 12.
    _position.Show(
        pose.move == Vec2{},
        [&] {
            return rect ? Vec3{rect->AnchoredPosition().x, rect->AnchoredPosition().y}
                        : object.LocalPosition();
        },
        [&](Vec3 position) {
            rect ? rect->SetAnchoredPosition({position.x, position.y}) : object.SetLocalPosition(position);
        },
        [&](Vec3 rest) {
            return rest + (rect ? Vec3{pose.move.x, pose.move.y, 0} : Vec3{pose.move.x, 0, pose.move.y});
        });
    _angles.Show(
        pose.turn == 0, [&] { return object.LocalAngles(); },
        [&](Vec3 angles) { object.SetLocalAngles(angles); },
        [&](Vec3 rest) {
            // Poses count angles against the clock, so a turn of 30 is +30 about z in a menu but
            // -30 about y in the world.
            return rest + (rect ? Vec3{0, 0, pose.turn} : Vec3{0, -pose.turn, 0});
        });
    _scale.Show(
        pose.scale == Vec2{1, 1}, [&] { return object.LocalScale(); },
        [&](Vec3 scale) { object.SetLocalScale(scale); },
        [&](Vec3 rest) {
            return rect ? Vec3{rest.x * pose.scale.x, rest.y * pose.scale.y, rest.z}
                        : Vec3{rest.x * pose.scale.x, rest.y, rest.z * pose.scale.y};
        });
}

void AnimatedObject::Paint(const AnimationPose& pose)
{
    Color tint = pose.color;
    if (CanvasGroup* group = _group.Get()) {
        _alpha.Show(
            tint.a == 1, [&] { return group->Alpha(); }, [&](float alpha) { group->SetAlpha(alpha); },
            [&](float rest) { return rest * tint.a; });
        // The group has taken the alpha. Left in the tint it would count twice: 0.5 would show as
        // 0.25.
        tint.a = 1;
    }
    const auto paint = [&](auto& picture) {
        _color.Show(
            tint == Color{}, [&] { return picture.GetColor(); },
            [&](Color color) { picture.SetColor(color); }, [&](Color rest) { return rest * tint; });
    };
    const auto change = [&](auto& picture) {
        _sprite.Show(
            !pose.sprite, [&] { return picture.GetSprite(); },
            [&](const std::shared_ptr<Sprite>& sprite) { picture.SetSprite(sprite); },
            [&](const std::shared_ptr<Sprite>&) { return pose.sprite; });
    };
    // A sprite renderer comes before a graphic, and only one of them is painted, since both would
    // share the same remembered color.
    if (_renderer) {
        paint(*_renderer);
        change(*_renderer);
    } else if (_graphic) {
        paint(*_graphic);
        if (Image* image = dynamic_cast<Image*>(_graphic.Get())) {
            change(*image);
        }
    }
}

} // namespace Velmora
