#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

namespace Velmora {
class Assets;
class Container;
class GridElement;
}

namespace Velmora::Grid {

/// The kinds of elements that a level may place, found by their id whatever its letter case.
class LoadGridElementsUseCases {
public:
    struct IgnoringCase {
        bool operator()(const std::string& a, const std::string& b) const;
    };
    using Elements = std::map<std::string, std::shared_ptr<GridElement>, IgnoringCase>;

    void Inject(Container& container);
    const Elements& GetGridElements();

private:
    void RegisterElements(const std::vector<std::shared_ptr<GridElement>>& elements);
    void TryRegisterElement(const std::shared_ptr<GridElement>& element);

    Assets* _assets = nullptr;
    Elements _elementsById;
    bool _isLoaded = false;
};

} // namespace Velmora::Grid
