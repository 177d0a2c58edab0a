#pragma once

#include "ui/framework/FrameworkPorts.h"

namespace Velmora {
class Container;
}
namespace Velmora::InputFilter {
class FilteredInputModule;
}
namespace Velmora::Older {
struct IUISystem;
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
    /// The popups of the start come up over the game, too, and then the back key is theirs.
    Older::IUISystem* _menusAbove = nullptr;
};

} // namespace Velmora::UI
