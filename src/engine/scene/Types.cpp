/*
 * Keeps the registry through which content files reach classes by name, and hands out layer
 * numbers. Components are found as shared type descriptions, while assets are made anew by a
 * stored function. A lookup that fails gives null, and SuggestFor can then offer a similar name
 * from both maps.
 */
#include "engine/scene/Types.h"

#include <stdexcept>

#include "engine/base/NearestWord.h"

namespace Velmora {

// An unknown name is added and gets the next number: the third new one gets 2. Numbers go from 0
// to 31 and stay the same, as names are only appended here.
int Layers::Of(std::string_view name)
{
    for (std::size_t i = 0; i < _names.size(); ++i) {
        if (_names[i] == name) {
            return static_cast<int>(i);
        }
    }
    if (_names.size() == 32) {
        throw std::length_error("there are more than 32 layers");
    }
    _names.emplace_back(name);
    return static_cast<int>(_names.size()) - 1;
}

void Types::AddComponent(const ComponentType& type)
{
    // try_emplace keeps an entry that is there already. Adding the same type again is therefore
    // harmless, and only a different one under that name throws.
    if (_components.try_emplace(std::string(type.name), &type).first->second != &type) {
        throw std::logic_error("there are two components called " + std::string(type.name));
    }
}

const ComponentType* Types::FindComponent(std::string_view name) const
{
    const auto found = _components.find(name);
    return found == _components.end() ? nullptr : found->second;
}

std::unique_ptr<Asset> Types::MakeAsset(std::string_view name) const
{
    const auto found = _assets.find(name);
    return found == _assets.end() ? nullptr : found->second();
}

std::string Types::SuggestFor(std::string_view name) const
{
    std::vector<std::string_view> known;
    for (const auto& [component, type] : _components) {
        known.push_back(component);
    }
    for (const auto& [asset, maker] : _assets) {
        known.push_back(asset);
    }
    return NearestWord(name, known);
}

} // namespace Velmora
