/*
 * Shows a long list with a small pool of rows. ReloadData asks the source for count and height,
 * sizes the content and frees all rows; after that Refill runs on each late update, frees the rows
 * that left the view and asks the source for those that are missing. The source answers by calling
 * TakeCell, which reuses a free row or copies the template.
 */
#include "engine/ui/RecycledList.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/RectTransform.h"
#include "engine/scene/SceneObject.h"

namespace Velmora {

void RecycledList::ReloadData()
{
    // A source must have been set before this call.
    _count = _source->GetNumberOfCells(*this);
    _size = _source->GetCellViewSize(*this);
    Content()->SetSize({Content()->Size().x, _size * static_cast<float>(_count)});
    // Freed rows stay in the pool, so Refill has to ask for fresh data for every row in view.
    for (const Ref<SceneObject>& row : _rows) {
        row->Get<CellView>()->active = false;
        row->SetActive(false);
    }
    Refill();
}

void RecycledList::OnLateUpdate(float deltaTime)
{
    ScrollView::OnLateUpdate(deltaTime);
    if (_source && _count) {
        Refill();
    }
}

void RecycledList::Refill()
{
    const float height = Viewport().Size().y;
    // Position is 1 at the top, so 1 - y is the share hidden above. With content 1000, viewport
    // 200 and position 0.75 that is 0.25 * 800 = 200; rows of height 50 then run from 4 to 8.
    const float above = (1 - Position().y) * std::max(Content()->Size().y - height, 0.0f);
    const auto rowAt = [this](float y) { return static_cast<std::int32_t>(std::floor(y / _size)); };
    const std::int32_t first = std::max(rowAt(above), 0);
    const std::int32_t last = std::min(rowAt(above + height), _count - 1);
    std::vector<bool> isThere(static_cast<std::size_t>(std::max(last - first + 1, 0)));
    for (const Ref<SceneObject>& row : _rows) {
        CellView& cell = *row->Get<CellView>();
        if (!cell.active) {
            continue;
        }
        cell.active = first <= cell.dataIndex && cell.dataIndex <= last;
        if (cell.active) {
            isThere[static_cast<std::size_t>(cell.dataIndex - first)] = true;
        } else {
            row->SetActive(false);
        }
    }
    // The index is a member because TakeCell, called back from within GetCellView, reads it to
    // place and number the row.
    for (_wanted = first; _wanted <= last; ++_wanted) {
        if (!isThere[static_cast<std::size_t>(_wanted - first)]) {
            _source->GetCellView(*this, _wanted, _wanted - first);
        }
    }
}

SceneObject& RecycledList::TakeCell(const SceneObject& original)
{
    auto free = std::find_if(_rows.begin(), _rows.end(), [&](const Ref<SceneObject>& row) {
        const CellView& cell = *row->Get<CellView>();
        return !cell.active && cell.cellIdentifier == original.Name();
    });
    if (free == _rows.end()) {
        SceneObject& copy = _content->AddCopy(original);
        copy.Get<CellView>()->cellIdentifier = original.Name();
        free = _rows.insert(_rows.end(), &copy);
    }
    SceneObject& row = **free;
    CellView& cell = *row.Get<CellView>();
    cell.cellIndex = static_cast<std::int32_t>(free - _rows.begin());
    cell.dataIndex = _wanted;
    cell.active = true;
    row.SetActive(true);
    row.Rect()->SetAnchors({0, 1}, {1, 1});
    row.Rect()->SetPivot({0.5f, 1});
    // Rows hang from the content's top edge: row 4 of height 50 lies at -200.
    row.Rect()->SetAnchoredPosition({0, -_size * static_cast<float>(_wanted)});
    return row;
}

} // namespace Velmora
