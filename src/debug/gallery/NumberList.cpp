/*
 * Makes itself the source of the list on its object, which then asks for rows by index.
 */
#include "debug/gallery/NumberList.h"

#include <fmt/format.h>

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"

namespace Velmora::Gallery {

void NumberList::OnFirstUpdate()
{
    RecycledList& list = *Object().Get<RecycledList>();
    list.SetSource(*this);
    list.ReloadData();
}

void NumberList::GetCellView(RecycledList& list, std::int32_t dataIndex, std::int32_t)
{
    SceneObject& row = list.TakeCell(*_row).Object();
    // Indices start at 0, so index 0 reads "Row 1 of a million".
    row.GetBelow<Label>(Include::Inactive)->SetText(fmt::format("Row {} of a million", dataIndex + 1));
}

} // namespace Velmora::Gallery
