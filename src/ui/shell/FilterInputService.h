#pragma once

#include "ui/framework/FrameworkPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::InputFilter {
class FilteredInputModule;
}

namespace Velmora::UI {

/// Locks touches with the game's one click filter.
class FilterInputService : public IFilterInputService {
public:
    void Inject(Container& container);

    void Unlock() override;
    void Lock() override;
    bool IsFilterEnabled() const override;
    std::string GetClickableObject() const override;
    bool IsBackButtonAllowed() const override;

private:
    InputFilter::FilteredInputModule* _filteredInputModule = nullptr;
};

} // namespace Velmora::UI
