/*
 * Shows one cell by switching its parts on and off and by tweening the furniture's alpha and the
 * clean look's height. SetState picks the look, while SetRoom and SetForeground both lead to
 * WantedFurnitureAlpha, so neither undoes the other's wish. Fades, hops and the delayed drop mark
 * each have a slot of their own, so one does not disturb another. The grid position must be set
 * before the state, as it decides the stains.
 */
#include "world/grid/CellView.h"

#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/SpriteRenderer.h"

namespace Velmora::Grid {
namespace {

// Parts that are not assigned are skipped, and SetActive is called only on a real change.
void Show(const Ref<SceneObject>& part, bool isShown)
{
    if (part && part->IsSwitchedOn() != isShown) {
        part->SetActive(isShown);
    }
}

} // namespace

void CellView::Describe(Fields& fields)
{
    fields("_cleanVisual", _cleanVisual)("_dirtyVisual", _dirtyVisual)("_dirtyStains", _dirtyStains);
    fields("_furniture", _furniture)("_partition", _partition);
    fields("_availableIndicator", _availableIndicator)("_arrow", _arrow)("_dropIndicator", _dropIndicator);
}

Vec3 CellView::GetPosition() const
{
    return Object().Position();
}

Vec3 CellView::GetFXPosition() const
{
    return GetPosition() + Vec3{0, FX_Y_OFFSET, 0};
}

void CellView::SetState(CellState state)
{
    _currentState = state;
    // Everything goes off first, so HIDE needs no branch of its own and an old stain cannot stay.
    HideLooks();
    if (state == CellState::CLEAN) {
        Show(_cleanVisual, true);
    } else if (state != CellState::HIDE) {
        ShowDirtyLook();
    }
}

void CellView::SetRoom(const RoomLook& room)
{
    auto* wallpaper = _cleanVisual ? _cleanVisual->Get<SpriteRenderer>() : nullptr;
    // Without a wallpaper in the room, the sprite that is already there stays.
    if (wallpaper && room.wallpaper) {
        wallpaper->SetSprite(room.wallpaper);
    }
    if (auto* dirt = _dirtyVisual ? _dirtyVisual->Get<SpriteRenderer>() : nullptr) {
        dirt->SetColor(room.dirt);
        if (room.dirtyWall) {
            dirt->SetSprite(room.dirtyWall);
        }
    }
    Show(_partition, room.hasPartition);
    _isFurnitureBound = room.isFurnitureBound;
    if (_furniture) {
        _furniture->SetSprite(room.furniture);
        // A fade still under way would overwrite the alpha set on the next line.
        _fade->Kill();
        SetFurnitureAlpha(WantedFurnitureAlpha());
    }
}

void CellView::SetForeground(Foreground foreground)
{
    _foreground = foreground;
    if (!_furniture) {
        return;
    }
    Show(&_furniture->Object(), foreground != Foreground::LARGER);
    _fade->Kill();
    // No tween is made when the alpha already fits, as between NONE and LARGER, which both want 1.
    if (const float wanted = WantedFurnitureAlpha(); wanted != FurnitureAlpha()) {
        _fade.Renew(GetTweens(), Previous::Kill)
            .Append(TweenTo(*this, &CellView::FurnitureAlpha, &CellView::SetFurnitureAlpha, wanted,
                            furnitureFadeSeconds));
    }
}

float CellView::WantedFurnitureAlpha() const
{
    // Only unbound furniture behind a one-cell occupant fades, to 0.4; bound furniture stays at 1.
    return _foreground == Foreground::ONE_CELL && !_isFurnitureBound ? fadedFurniture : 1;
}

float CellView::FurnitureAlpha() const
{
    return _furniture->GetColor().a;
}

void CellView::SetFurnitureAlpha(float alpha)
{
    _furniture->SetColor(_furniture->GetColor().WithAlpha(alpha));
}

void CellView::HideLooks()
{
    Show(_cleanVisual, false);
    Show(_dirtyVisual, false);
    for (const Ref<SceneObject>& stain : _dirtyStains) {
        Show(stain, false);
    }
}

void CellView::ShowDirtyLook()
{
    if (!_dirtyVisual) {
        return;
    }
    Show(_dirtyVisual, true);
    // A chance of the cell's own: the same dirt must lie there when the player comes back.
    Random random(static_cast<std::uint64_t>(_gridPosition.y) * 1000 +
                  static_cast<std::uint64_t>(_gridPosition.x));
    // The draws come in a fixed order from one seed: chance, stain, angle. Cell (3, 2) has the
    // seed 2003, and another draw put in between would change the stains of existing cells.
    if (!_dirtyStains.empty() && random.Range(0.0f, 1.0f) <= DIRTY_STAIN_PROBABILITY) {
        const int which = random.Range(0, static_cast<int>(_dirtyStains.size()));
        if (const Ref<SceneObject>& stain = _dirtyStains[static_cast<std::size_t>(which)]) {
            stain->SetLocalAngles({0, random.Range(0.0f, 360.0f), 0});
            Show(stain, true);
        }
    }
}

void CellView::Hop()
{
    const auto stretch = [this](float part, float seconds, EasingKind easing) {
        return TweenTo(*this, &CellView::Stretch, &CellView::SetStretch, part, seconds).Ease(easing);
    };
    // An earlier hop is completed, not cut off, so the new one starts from rest. It rises to 0.17
    // in 0.08 seconds and falls back in 0.13.
    _hop.Renew(GetTweens(), Previous::Complete)
        .Append(stretch(0.17f, 0.08f, EasingKind::OutQuad))
        .Append(stretch(0, 0.13f, EasingKind::InQuad));
}

void CellView::SetStretch(float part)
{
    _stretch = part;
    if (_cleanVisual) {
        // It stays on its floor, and before the cell above.
        _cleanVisual->SetLocalScale({1, 1, 1 + part});
        // The offset is half the growth: a part of 0.17 gives a z scale of 1.17 and an offset of
        // 0.085.
        _cleanVisual->SetLocalPosition({0, part > 0 ? 0.02f : 0, part / 2});
    }
}

void CellView::SetAvailableIndicator(bool isActive, Vec3 direction)
{
    if (!_availableIndicator) {
        return;
    }
    Show(_availableIndicator, isActive);
    if (_arrow) {
        const Vec3 forward = direction.Normalized();
        // A zero direction has no heading, so the arrow then points along positive z.
        _arrow->SetForward(forward == Vec3{} ? Vec3{0, 0, 1} : forward);
    }
}

void CellView::SetDropIndicator(bool isActive)
{
    // Repeated calls with the same value must not start the delay again.
    if (!_dropIndicator || isActive == _dropState) {
        return;
    }
    _dropState = isActive;
    // Otherwise a delayed show could still switch the mark on after it was turned off.
    _dropRoutine.Stop();
    if (isActive) {
        _dropRoutine = StartRoutine(ShowDropIndicator());
    } else {
        Show(_dropIndicator, false);
    }
}

Routine CellView::ShowDropIndicator()
{
    co_await Velmora::Seconds{dropIndicatorDelay};
    Show(_dropIndicator, true);
}

} // namespace Velmora::Grid
