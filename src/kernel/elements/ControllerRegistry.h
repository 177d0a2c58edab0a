#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <vector>

namespace Velmora {

/// Owns the elements of one kind, in the order of their creation, and shows them to others as their
/// interface. One blow can remove elements that somebody is just walking over or working with: a removed one
/// is disposed of at once but lives on until `Tidy`.
template <class Interface, class Controller>
class ControllerRegistry {
public:
    const std::vector<Interface*>& All() const { return _all; }

    Controller& Add(std::unique_ptr<Controller> controller)
    {
        _all.push_back(controller.get());
        _owned.push_back(std::move(controller));
        return *_owned.back();
    }

    Controller* Find(const std::string& id) const
    {
        return FindIf([&](const Controller& controller) { return controller.Model().Id == id; });
    }
    template <class Matches>
    Controller* FindIf(Matches&& matches) const
    {
        const auto found = std::find_if(_owned.begin(), _owned.end(),
                                        [&](const auto& controller) { return matches(*controller); });
        return found == _owned.end() ? nullptr : found->get();
    }

    /// Visits those that are there now, and none that is removed meanwhile.
    template <class Visit>
    void ForEach(Visit&& visit)
    {
        std::vector<Interface*> walked = std::move(_walked); // keeps its memory from one walk to the next
        walked = _all;
        for (Interface* controller : walked) {
            if (std::find(_all.begin(), _all.end(), controller) != _all.end()) {
                visit(static_cast<Controller&>(*controller));
            }
        }
        _walked = std::move(walked);
    }

    void Remove(const Interface& controller)
    {
        const auto found = std::find(_all.begin(), _all.end(), &controller);
        if (found != _all.end()) {
            const auto owned = _owned.begin() + (found - _all.begin());
            _removed.push_back(std::move(*owned));
            _owned.erase(owned);
            _all.erase(found);
            _removed.back()->Dispose();
        }
    }
    void Clear()
    {
        while (!_all.empty()) {
            Remove(*_all.front());
        }
    }
    /// For the beginning of a step, when nobody holds a removed one any more.
    void Tidy() { _removed.clear(); }

private:
    std::vector<std::unique_ptr<Controller>> _owned;
    std::vector<Interface*> _all; // the same ones
    std::vector<std::unique_ptr<Controller>> _removed;
    std::vector<Interface*> _walked;
};

} // namespace Velmora
