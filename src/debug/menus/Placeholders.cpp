/*
 * Gives the placeholder classes their behaviour: the visibility condition asks the stored settings
 * for its key, and the draggable element writes down each event before passing it to its base
 * class. The settings pointer comes from Inject, which has to run before MeetsCondition.
 */
#include "debug/menus/Placeholders.h"

#include "engine/base/Container.h"
#include "engine/base/Culture.h"
#include "engine/files/StoredSettings.h"

namespace Velmora::MenuStage {

void TestVisibilityCondition::Inject(Container& container)
{
    container.Fill(_storedSettings);
}

bool TestVisibilityCondition::MeetsCondition() const
{
    return _storedSettings->Has(KEY);
}

std::function<std::string(double)> TestProgressBarLabelWidgetModel::NumberToTextMethod(const Culture& culture)
{
    // Keeps a reference to the culture, which therefore has to outlive the returned function.
    return [&culture](double amount) { return culture.Format(amount, "N0"); };
}

// ---- what is carried: noted first, then done

void TestDraggableElement::Describe(Fields& fields)
{
    BaseDraggableElement::Describe(fields);
    fields("elementId", elementId);
}

void TestDraggableElement::OnPicked()
{
    WasPicked = true;
    LastPickedPosition = GetWorldPosition();
    BaseDraggableElement::OnPicked();
}

void TestDraggableElement::OnDragging(Vec3 worldPosition)
{
    LastDragPosition = worldPosition;
    BaseDraggableElement::OnDragging(worldPosition);
}

void TestDraggableElement::OnDropped(Vec3 worldPosition)
{
    LastDropPosition = worldPosition;
    WasDropped = true;
    // Clears an earlier failure, so DropFailed speaks of the latest drop, while WasPicked and
    // WasDropped stay true once set.
    DropFailed = false;
    BaseDraggableElement::OnDropped(worldPosition);
}

void TestDraggableElement::OnDropFailed(Vec3 fallbackPosition)
{
    LastDropFailedFallbackPosition = fallbackPosition;
    DropFailed = true;
    BaseDraggableElement::OnDropFailed(fallbackPosition);
}

} // namespace Velmora::MenuStage
