#pragma once

#include <memory>
#include <string>

#include "engine/base/Math.h"
#include "engine/tweens/Sequence.h"
#include "ui/framework/ModelWidget.h"

namespace Velmora {
class Image;
class Label;
class LayoutGroup;
class Sprite;
} // namespace Velmora

namespace Velmora::UI {

struct IWorldToUIService;

struct InfoFxModel {
    std::shared_ptr<Sprite> icon;
    std::string label;
    /// In the world.
    Vec3 position;
    bool showBackground = false;
};

/// A label that pops up over a point of the world and drifts upwards. It has a canvas of its own.
class InfoFxWidget : public ModelWidget<InfoFxModel> {
public:
    Sequence Show();
    void Complete() { _sequence->Complete(); }

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void OnLateUpdate(float deltaTime) override;

protected:
    void SetDataInternal(const InfoFxModel& model) override;

private:
    void Place();

    IWorldToUIService* _worldToUIService = nullptr;
    Ref<SceneObject> _content;
    /// Icon and text.
    Ref<LayoutGroup> _row;
    /// The part of the screen that nothing covers.
    Ref<SceneObject> _room;
    /// So much at its right edge belongs to the main menu's buttons, and so much above to its counters.
    float _rightMargin = 0;
    float _topMargin = 0;
    Ref<Image> _icon;
    Ref<SceneObject> _background;
    Ref<Label> _label;
    SequenceSlot _sequence;
    /// How far it has drifted, in the world.
    float _height = 0;
};

} // namespace Velmora::UI
