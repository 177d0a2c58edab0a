#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Velmora {
class Assets;
class Container;
class GridElement;
class SceneObject;
} // namespace Velmora

namespace Velmora::Grid {

struct IgnoringCase {
    bool operator()(const std::string& a, const std::string& b) const;
};

/// The kinds of elements that a level may place, found by their id whatever its letter case.
class LoadGridElementsUseCases {
public:
    using Elements = std::map<std::string, std::shared_ptr<GridElement>, IgnoringCase>;

    void Inject(Container& container);
    const Elements& GetGridElements();
    /// The template that shows elements of this kind; throws when there is none.
    const SceneObject& GetView(const std::string& elementId);

private:
    void RegisterElements(const std::vector<std::shared_ptr<GridElement>>& elements);
    void TryRegisterElement(const std::shared_ptr<GridElement>& element);

    Assets* _assets = nullptr;
    Elements _elementsById;
    bool _isLoaded = false;
};

} // namespace Velmora::Grid
