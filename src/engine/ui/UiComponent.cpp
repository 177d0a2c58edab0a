/*
 * Marks the canvases as changed whenever a component goes on or off; Inject must have filled the
 * pointer before.
 */
#include "engine/ui/UiComponent.h"

#include "engine/base/Container.h"
#include "engine/ui/Canvases.h"

namespace Velmora {

void UiComponent::Inject(Container& container)
{
    container.Fill(_canvases);
}

void UiComponent::OnEnabled()
{
    _canvases->MarkChanged();
}

void UiComponent::OnDisabled()
{
    _canvases->MarkChanged();
}

} // namespace Velmora
