/*
 * Holds six small components that content files name, together with a helper that turns an object
 * about its own axes. The component classes are hidden in this file, so AddSceneComponents is
 * their one way out. Describe ties their fields to names in the content, Inject asks the container
 * for the services some of them need, and the remaining hooks do the work. Billboard and TurnBy
 * both build a rotation as a transform and store it as local angles through AnglesOf.
 */
#include "kernel/components/SceneComponents.h"

#include <cmath>

#include "engine/Device.h"
#include "engine/base/Container.h"
#include "engine/base/Random.h"
#include "engine/drawing/Material.h"
#include "engine/drawing/RenderTexture.h"
#include "engine/drawing/Screen.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvent.h"
#include "engine/world/Camera.h"

namespace Velmora {
namespace {

// The order of the arguments matters: up (0,1,0) and forward (0,0,1) give right (1,0,0), and
// swapping them gives (-1,0,0).
Vec3 Cross(Vec3 a, Vec3 b)
{
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}

// Keeps only the angles of the transform and drops the scale that TakeApart splits off.
Vec3 AnglesOf(const Affine& turned)
{
    Vec3 angles, scale;
    turned.TakeApart(angles, scale);
    return angles;
}

enum class BillboardMode { LookAtPosition, MatchCameraForward };

// The numbers must stay those of the enumerators above, in which LookAtPosition is 0 and
// MatchCameraForward is 1.
EnumNames NamesOf(BillboardMode)
{
    static constexpr EnumName names[] = {{"LookAtPosition", 0}, {"MatchCameraForward", 1}};
    return names;
}

/// Turns its object towards the camera.
class Billboard : public Component {
public:
    void Describe(Fields& fields) override
    {
        fields("targetCamera", targetCamera)("mode", mode)("onlyRotateAroundY", onlyRotateAroundY);
        fields("invert", invert)("upAxis", upAxis);
    }
    void Inject(Container& container) override { container.Fill(_scenes); }
    void OnLateUpdate(float) override
    {
        // Asked again at each late update while no camera is known, so one that joins the scene
        // later is still found.
        if (!targetCamera) {
            targetCamera = _scenes->FindAny<Camera>();
        }
        if (targetCamera) {
            Turn();
        }
    }

private:
    void Turn()
    {
        const bool looksAtPlace = mode == BillboardMode::LookAtPosition;
        // With the camera at (0,0,-10) and the object at the origin, LookAtPosition gives
        // (0,0,-10), towards the camera. MatchCameraForward ignores both places, so all objects in
        // this mode turn the same way.
        Vec3 direction =
            looksAtPlace ? targetCamera->Object().Position() - Object().Position() : targetCamera->Forward();
        if (invert) {
            direction = -direction;
        }
        // Takes away the part of the direction that runs along upAxis, which leaves a turn about
        // that axis alone. Dividing by the squared length lets the axis have any length: direction
        // (3,4,0) with axis (0,2,0) loses 8 / 4 = 2 axes, that is (0,4,0), and becomes (3,0,0). An
        // axis of almost no length is passed over, as it would divide by zero.
        if (onlyRotateAroundY && upAxis.SquaredLength() > 1e-10f) {
            direction -= upAxis * (direction.Dot(upAxis) / upAxis.SquaredLength());
        }
        // A direction shorter than about 0.001 says nothing about where to look, for example when
        // the camera stands in the object or straight above it along upAxis. The object then keeps
        // its last rotation.
        if (direction.SquaredLength() >= 0.000001f) {
            // The camera's own up is used only when its forward is matched freely, so that the
            // object also rolls with the camera.
            LookAlong(direction, onlyRotateAroundY || looksAtPlace ? upAxis : targetCamera->Up());
        }
    }
    // Builds a rotation in the world whose forward is the direction, then stores it relative to
    // the parent. The direction must not be zero; Turn sees to that.
    void LookAlong(Vec3 direction, Vec3 up)
    {
        const Vec3 forward = direction.Normalized(), right = Cross(up, forward).Normalized();
        if (right == Vec3{}) {
            Object().SetForward(direction); // straight up or down: any turn about it will do
            return;
        }
        // The up axis is worked out anew from forward and right, because the given one may lean
        // against forward and the three axes must stand at right angles.
        Affine turned{right, Cross(forward, right), forward, {}};
        if (const SceneObject* parent = Object().Parent()) {
            // Local angles count from the parent, so the parent's transform is taken out first;
            // otherwise its rotation would be applied twice.
            turned = parent->ToWorld().Inverse() * turned;
        }
        Object().SetLocalAngles(AnglesOf(turned));
    }

    /// The scene's first one, unless it names another.
    Ref<Camera> targetCamera;
    BillboardMode mode = BillboardMode::LookAtPosition;
    bool onlyRotateAroundY = false;
    bool invert = false;
    Vec3 upAxis{0, 1, 0};
    Scenes* _scenes = nullptr;
};

/// Shows one of several objects, by chance.
class RandomVisual : public Component {
public:
    void Describe(Fields& fields) override { fields("_visuals", _visuals); }
    void Inject(Container& container) override { container.Fill(_random); }
    void OnCreated() override
    {
        // One number is drawn when the object is created, and every entry is then switched on or
        // off, whatever state the content left it in.
        const int chosen = _random->Range(0, static_cast<int>(_visuals.size()));
        for (int i = 0; i < std::ssize(_visuals); ++i) {
            _visuals[static_cast<std::size_t>(i)]->SetActive(i == chosen);
        }
    }

private:
    std::vector<Ref<SceneObject>> _visuals;
    Random* _random = nullptr;
};

/// Lets the camera beside it draw into a texture for a moment only. The picture stays.
class SnapshotCamera : public Component {
public:
    void Describe(Fields& fields) override
    {
        fields("resolutionDownsampling", resolutionDownsampling)("exposureTime", exposureTime);
        fields.Required("targetTexture", targetTexture);
    }
    void Inject(Container& container) override { container.Fill(_screen); }
    void Offer(Operations& operations) override
    {
        operations("TakeSnapshot", this, &SnapshotCamera::TakeSnapshot);
    }
    void Check(const std::function<void(const std::string&)>& report) const override
    {
        if (!Object().Get<Camera>()) {
            report("needs a Camera beside it");
        }
        if (resolutionDownsampling < 1) {
            report("resolutionDownsampling must be 1 or more");
        }
    }
    void OnCreated() override
    {
        // The setup runs once, however often the hook is called. A second run would switch the
        // camera off even in the middle of an exposure.
        if (std::exchange(_isInitialized, true)) {
            return;
        }
        const Vec2Int screen = _screen->Size();
        // A texture is measured in units of the design, of which the screen may have more or fewer pixels.
        constexpr int many = 1 << 20;
        // The size is first set very large just to learn how many pixels it covers, which keeps
        // the rounding of that count small in the ratio. If 1048576 units cover 2097152 pixels, a
        // unit is 0.5 per pixel; a screen 1920 wide with a downsampling of 2 then gets 1920 * 0.5
        // / 2 = 480 units, which are 960 pixels.
        targetTexture->size = {many, many};
        const float unit = static_cast<float>(many) / static_cast<float>(targetTexture->PixelsOn(screen).x);
        // Check only reports a downsampling below 1, so it is raised to 1 here before the
        // division.
        const auto part = [&](int pixels) {
            return static_cast<int>(std::nearbyint(static_cast<float>(pixels) * unit /
                                                   static_cast<float>(std::max(resolutionDownsampling, 1))));
        };
        targetTexture->size = {part(screen.x), part(screen.y)};
        _camera = Object().Get<Camera>();
        // Off from the start, so that the camera draws into the texture only after TakeSnapshot.
        _camera->SetEnabled(false);
        _camera->SetTarget(targetTexture);
    }
    // Opens the exposure, or starts it afresh when one is still running. OnCreated must have run,
    // since it finds the camera.
    void TakeSnapshot()
    {
        _camera->SetEnabled(true);
        _elapsedTime = 0;
        _isOpen = true;
        // Late updates set this even while nothing is exposed, so it has to be cleared here.
        // Otherwise the next OnUpdate could end the exposure before its first frame.
        _hasDrawn = false;
    }
    void OnUpdate(float deltaTime) override
    {
        if (!_isOpen || !_hasDrawn) {
            return;
        }
        // The time is compared before it is added to, so the camera goes off one update after the
        // exposure has been reached. With 0.05 seconds and steps of 0.02, three updates bring the
        // time to 0.06 and the fourth closes; with 0 the first one does.
        if (_elapsedTime >= exposureTime) {
            _camera->SetEnabled(false);
            _isOpen = false;
        } else {
            _elapsedTime += deltaTime;
        }
    }
    // However short the exposure is, one frame is drawn.
    void OnLateUpdate(float) override { _hasDrawn = true; }

private:
    int resolutionDownsampling = 1;
    float exposureTime = 0;
    std::shared_ptr<RenderTexture> targetTexture;
    Ref<Camera> _camera;
    float _elapsedTime = 0;
    bool _isOpen = false;
    bool _hasDrawn = false;
    bool _isInitialized = false;
    Screen* _screen = nullptr;
};

/// Shows what the camera beside it sees in the colours of a material.
class CameraImageEffect : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("EffectMaterial", EffectMaterial); }
    void Check(const std::function<void(const std::string&)>& report) const override
    {
        if (!Object().Get<Camera>()) {
            report("needs a Camera beside it");
        }
    }
    void OnEnabled() override { SetMaterial(EffectMaterial); }
    void OnDisabled() override { SetMaterial(nullptr); }

private:
    // Does nothing without a camera. The pointer comes by value, so EffectMaterial keeps its own
    // share for the next time the component is enabled, and null takes the material off.
    void SetMaterial(std::shared_ptr<Material> material)
    {
        if (auto* camera = Object().Get<Camera>()) {
            camera->SetMaterial(std::move(material));
        }
    }

    std::shared_ptr<Material> EffectMaterial;
};

/// Turns an object with the finger that is dragged over this one.
class RotateTargetByTouch : public Component, public IDragHandler {
public:
    void Describe(Fields& fields) override { fields.Required("target", target); }
    // Only sideways movement counts, one degree for each unit: a drag of 10 along x turns the
    // target by -10 about its own y axis.
    void OnDrag(PointerEvent& event) override { TurnBy(*target, {0, -event.movement.x, 0}); }

private:
    Ref<SceneObject> target;
};

/// Puts a text on the clipboard, from where the player can paste it elsewhere.
class CopyToClipboard : public Component {
public:
    void Describe(Fields& fields) override
    {
        fields("_textLabel", _textLabel)("_richTextLabel", _richTextLabel);
    }
    void Inject(Container& container) override { container.Fill(_device); }
    void Offer(Operations& operations) override { operations("Copy", this, &CopyToClipboard::Copy); }

private:
    void Copy()
    {
        // The plain label wins when both are set, and with neither the clipboard stays as it is.
        if (const Ref<Label>& label = _textLabel ? _textLabel : _richTextLabel) {
            _device->SetClipboard(label->Text());
        }
    }

    Ref<Label> _textLabel;
    Ref<Label> _richTextLabel;
    Device* _device = nullptr;
};

} // namespace

void AddSceneComponents(Types& types)
{
    // A new component of this file must be added to this list, as no other file can name its
    // class.
    types.Add<Billboard, CameraImageEffect, CopyToClipboard, RandomVisual, RotateTargetByTouch,
              SnapshotCamera>();
}

void TurnBy(SceneObject& object, Vec3 degrees)
{
    // The new turn stands on the right of the product, so it happens about the object's own axes
    // and not those of its parent. Angles (0,90,0) turned by (0,-10,0) become (0,80,0). Both
    // factors have no offset and a scale of 1, and only the angles are written back.
    object.SetLocalAngles(
        AnglesOf(Affine::Place({}, object.LocalAngles(), {1, 1, 1}) * Affine::Place({}, degrees, {1, 1, 1})));
}

} // namespace Velmora
