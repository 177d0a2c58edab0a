#pragma once

#include <string>
#include <vector>

#include "engine/ui/ScrollView.h"

namespace Velmora {

class RecycledList;

/// What a component needs to be a row of a `RecycledList`. The list fills it in.
class CellView {
public:
    virtual ~CellView() = default;
    /// The data behind the row has changed.
    virtual void RefreshCellView() {}

    /// Rows of one kind take each other's place.
    std::string cellIdentifier;
    std::int32_t cellIndex = -1;
    std::int32_t dataIndex = -1;
    bool active = false;
};

/// Whoever has the data of a `RecycledList`.
struct ICellSource {
    virtual ~ICellSource() = default;
    virtual std::int32_t GetNumberOfCells(RecycledList& list) = 0;
    /// The height of every row.
    virtual float GetCellViewSize(RecycledList& list) = 0;
    /// Takes a row from the list and fills it with the data.
    virtual void GetCellView(RecycledList& list, std::int32_t dataIndex, std::int32_t cellIndex) = 0;
};

/// A list of any length that has no more rows than can be seen: those that leave at one end come back with
/// other data at the other.
class RecycledList : public ScrollView {
public:
    /// The source lives as long as the list shows anything.
    void SetSource(ICellSource& source) { _source = &source; }
    /// Asks for everything anew and stays where it is as far as it can.
    void ReloadData();

    /// For the source: a free row like the template, or a new copy of it.
    template <class Row>
    Row& TakeCell(const Row& original)
    {
        return *TakeCell(original.Object()).template Get<Row>();
    }

    void OnLateUpdate(float deltaTime) override;

private:
    SceneObject& TakeCell(const SceneObject& original);
    void Refill();

    ICellSource* _source = nullptr;
    std::vector<Ref<SceneObject>> _rows;
    std::int32_t _count = 0;
    float _size = 0;
    /// The row that the source is asked for.
    std::int32_t _wanted = -1;
};

} // namespace Velmora
