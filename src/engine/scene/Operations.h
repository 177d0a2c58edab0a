#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Callback.h"

namespace Velmora {

class SceneObject;

/// What a component lets the events of content files call by name:
///
///     void Offer(Operations& operations) override { operations("Close", this, &Menu::Close); }
class Operations {
public:
    explicit Operations(std::string_view wanted) : _wanted(wanted) {}

    template <class T, class Base>
    Operations& operator()(std::string_view name, T* object, void (Base::*operation)())
    {
        if (_found) {
            return *this;
        }
        if (name == _wanted) {
            _found = Delegate<void()>(object, operation);
        } else {
            _names.push_back(name);
        }
        return *this;
    }

    /// Empty when nobody offers it.
    const Delegate<void()>& Found() const { return _found; }
    /// All there are, when the wanted one was not found.
    const std::vector<std::string_view>& Names() const { return _names; }

private:
    std::string_view _wanted;
    Delegate<void()> _found;
    std::vector<std::string_view> _names;
};

} // namespace Velmora
