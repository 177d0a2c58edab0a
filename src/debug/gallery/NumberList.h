#pragma once

#include "engine/ui/RecycledList.h"

namespace Velmora::Gallery {

/// A row of a `NumberList`.
class NumberRow : public Component, public CellView {};

/// Fills the `RecycledList` beside it with a million numbers.
class NumberList : public Component, public ICellSource {
public:
    void Describe(Fields& fields) override { fields.Required("row", _row); }
    void OnFirstUpdate() override;
    std::int32_t GetNumberOfCells(RecycledList&) override { return 1'000'000; }
    float GetCellViewSize(RecycledList&) override { return 100; }
    void GetCellView(RecycledList& list, std::int32_t dataIndex, std::int32_t cellIndex) override;

private:
    Ref<NumberRow> _row;
};

} // namespace Velmora::Gallery
