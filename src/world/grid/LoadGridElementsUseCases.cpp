/*
 * Loads the grid elements on first use and looks them up by id. GetGridElements fills the map
 * once, skipping null entries and elements without an id; GetView builds on it and throws when an
 * id is unknown or its element has no view.
 */
#include "world/grid/LoadGridElementsUseCases.h"

#include <fmt/format.h>

#include <algorithm>
#include <cctype>
#include <utility>

#include "engine/base/Container.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "kernel/enums/GridElement.h"

namespace Velmora::Grid {

bool IgnoringCase::operator()(const std::string& a, const std::string& b) const
{
    // Compares upper-case forms, so "crane" and "CRANE" count as the same key. The unsigned char
    // matters: std::toupper is undefined for most negative values, which a plain char can have.
    return std::lexicographical_compare(
        a.begin(), a.end(), b.begin(), b.end(),
        [](unsigned char x, unsigned char y) { return std::toupper(x) < std::toupper(y); });
}

void LoadGridElementsUseCases::Inject(Container& container)
{
    container.Fill(_assets);
}

const LoadGridElementsUseCases::Elements& LoadGridElementsUseCases::GetGridElements()
{
    // The flag is set before loading, so the load is tried only once, even if it brings nothing.
    if (!std::exchange(_isLoaded, true)) {
        RegisterElements(_assets->LoadAll<GridElement>());
    }
    return _elementsById;
}

const SceneObject& LoadGridElementsUseCases::GetView(const std::string& elementId)
{
    const auto found = GetGridElements().find(elementId);
    if (found == _elementsById.end()) {
        throw InvalidOperationError(fmt::format("GridElement with id '{}' was not found.", elementId));
    }
    if (!found->second->view) {
        throw InvalidOperationError(
            fmt::format("GridElement '{}' does not have a view prefab assigned.", elementId));
    }
    return *found->second->view;
}

void LoadGridElementsUseCases::RegisterElements(const std::vector<std::shared_ptr<GridElement>>& elements)
{
    for (const auto& element : elements) {
        TryRegisterElement(element);
    }
}

void LoadGridElementsUseCases::TryRegisterElement(const std::shared_ptr<GridElement>& element)
{
    if (!element) {
        return;
    }
    if (element->id.empty()) {
        Log::Warning("GridElement '{}' does not have an id assigned. It will be ignored.", element->name);
        return;
    }
    // An existing entry is left alone by emplace, so of two elements with the same id the first
    // stays.
    _elementsById.emplace(element->id, element);
}

} // namespace Velmora::Grid
