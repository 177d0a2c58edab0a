#pragma once

#include <vector>

#include "engine/scene/Component.h"
#include "engine/tweens/Sequence.h"
#include "world/grid/GridPorts.h"

namespace Velmora {
class SpriteRenderer;
}

namespace Velmora::Grid {

/// The tile that shows a cell: a clean or a dirty room, and the marks that help while something is dragged.
class CellView : public Component, public ICellView, public ICleanable {
public:
    SceneObject& GetSceneObject() const override { return Object(); }
    Vec2Int GridPosition() const override { return _gridPosition; }
    void SetGridPosition(Vec2Int coordinates) override { _gridPosition = coordinates; }
    Vec3 GetPosition() const override;
    Vec3 GetFXPosition() const override;
    void SetState(CellState state) override;
    void SetRoom(const RoomLook& room) override;
    void SetForeground(Foreground foreground) override;
    void Clean() override { SetState(CellState::CLEAN); }
    void Hop() override;
    void SetAvailableIndicator(bool isActive, Vec3 direction) override;
    void SetDropIndicator(bool isActive) override;

    void Describe(Fields& fields) override;

private:
    static constexpr float DIRTY_STAIN_PROBABILITY = 0.4f;
    static constexpr float FX_Y_OFFSET = 0.25f;
    static constexpr float dropIndicatorDelay = 0.035f;
    static constexpr float fadedFurniture = 0.4f, furnitureFadeSeconds = 0.25f;

    void HideLooks();
    void ShowDirtyLook();
    float Stretch() const { return _stretch; }
    /// The part of its height by which the clean look is higher than at rest.
    void SetStretch(float part);
    float FurnitureAlpha() const;
    void SetFurnitureAlpha(float alpha);
    float WantedFurnitureAlpha() const;
    Routine ShowDropIndicator();

    Ref<SceneObject> _cleanVisual;
    Ref<SceneObject> _dirtyVisual;
    std::vector<Ref<SceneObject>> _dirtyStains;
    /// These lie below the clean look, and are shown with it.
    Ref<SpriteRenderer> _furniture;
    Ref<SceneObject> _partition;
    Ref<SceneObject> _availableIndicator;
    Ref<SceneObject> _arrow;
    Ref<SceneObject> _dropIndicator;
    Vec2Int _gridPosition;
    CellState _currentState = CellState::DIRTY;
    RoutineHandle _dropRoutine;
    SequenceSlot _hop;
    SequenceSlot _fade;
    Foreground _foreground = Foreground::NONE;
    bool _isFurnitureBound = false;
    float _stretch = 0;
    bool _dropState = false;
};

} // namespace Velmora::Grid
