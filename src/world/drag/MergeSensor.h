#pragma once

#include <string>
#include <utility>

#include "engine/base/Container.h"
#include "world/drag/SensorBaseBehaviour.h"
#include "world/grid/GridPorts.h"
#include "world/input/PointerLook.h"

namespace Velmora::DragAndDrop {

/// Shows with whom a carried element can merge, and merges it with the one that the finger is on. `System`
/// has them in the list `All`, `UseCases` know who can merge and do it, and a view says whether it
/// `IsCarried`.
template <class System, auto All, class UseCases, auto IsCarried>
class MergeSensor : public SensorBaseBehaviour {
public:
    void Initialize(const std::string& elementId) { _elementId = elementId; }
    bool CanMerge() const { return GetPointed() != nullptr; }
    /// After a merge the carried element is gone.
    bool TryMerge()
    {
        auto* target = Pointer().HasLetGo() ? GetPointed() : nullptr;
        if (target) {
            _useCases->Merge(*target, _elementId);
        }
        return target != nullptr;
    }
    void ShowMergeables()
    {
        ForEachView([this](auto& view, const std::string& id) {
            view.SetMergeableVisibility(_useCases->CanMerge(_elementId, id));
        });
    }
    void HideMergeables()
    {
        MoveMergeFX({});
        ForEachView([](auto& view, const std::string&) { view.SetMergeableVisibility(false); });
    }
    /// Marks the one that the finger is on.
    void ShowMergeableFX()
    {
        const auto* target = GetPointed();
        MoveMergeFX(target ? target->Model().Id : std::string());
    }

    void Inject(Container& container) override
    {
        SensorBaseBehaviour::Inject(container);
        container.Fill(_system, _useCases);
    }

private:
    /// Only one that it can merge with.
    auto GetPointed() const -> decltype(std::declval<System&>().Find(std::string()))
    {
        const auto* carried = _system->Find(_elementId);
        if (!carried || !carried->View() || !(carried->View()->*IsCarried)()) {
            return nullptr;
        }
        const Grid::ICellController* cell = Pointer().FindCell();
        if (!cell || !_useCases->CanMerge(_elementId, cell->Model().OccupantId())) {
            return nullptr;
        }
        return _system->Find(cell->Model().OccupantId());
    }
    template <class Visit>
    void ForEachView(const Visit& visit) const
    {
        for (const auto* element : (_system->*All)()) {
            if (auto* view = element->View()) {
                visit(*view, element->Model().Id);
            }
        }
    }
    void MoveMergeFX(const std::string& targetId)
    {
        if (_markedId == targetId) {
            return;
        }
        const std::string previousId = std::exchange(_markedId, targetId);
        ForEachView([&](auto& view, const std::string& id) {
            if (id == previousId) {
                view.StopMergeFX();
            } else if (id == targetId) {
                view.ShowMergeFX();
            }
        });
    }

    std::string _elementId;
    std::string _markedId;
    System* _system = nullptr;
    UseCases* _useCases = nullptr;
};

} // namespace Velmora::DragAndDrop
