#include "world/decorations/DecorationsServices.h"

#include "engine/base/Container.h"
#include "kernel/enums/GridElement.h"
#include "world/decorations/DecorationView.h"
#include "world/grid/LoadGridElementsUseCases.h"

namespace Velmora::Decorations {

void DecorationsRepository::Inject(Container& container)
{
    container.Fill(_gridElements);
}

bool DecorationsRepository::Knows(const std::string& decorationId)
{
    const auto& elements = _gridElements->GetGridElements();
    const auto found = elements.find(decorationId);
    return found != elements.end() && found->second->elementType == eGridElementType::DECORATION;
}

void DecorationViewService::Inject(Container& container)
{
    container.Fill(_gridElements);
    _views.Inject(container);
}

IDecorationView& DecorationViewService::CreateView(const std::string& elementId)
{
    return _views.Create<DecorationView>(_gridElements->GetView(elementId),
                                         fmt::format("assigned to grid element '{}'", elementId));
}

} // namespace Velmora::Decorations
