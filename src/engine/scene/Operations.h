#pragma once

#include <functional>
#include <string_view>
#include <vector>

namespace Velmora {

class SceneObject;

/// What a component lets the events of content files call by name:
///
///     void Offer(Operations& operations) override { operations("Close", this, &Menu::Close); }
///
/// One that takes a number is called with the `number` of the call.
class Operations {
public:
    explicit Operations(std::string_view wanted, int number = 0) : _wanted(wanted), _number(number) {}

    template <class T, class Base>
    Operations& operator()(std::string_view name, T* object, void (Base::*operation)())
    {
        if (IsWanted(name)) {
            _found = [object, operation] { (object->*operation)(); };
        }
        return *this;
    }
    template <class T, class Base>
    Operations& operator()(std::string_view name, T* object, void (Base::*operation)(int))
    {
        if (IsWanted(name)) {
            _found = [object, operation, number = _number] { (object->*operation)(number); };
        }
        return *this;
    }

    /// To be called at once. Empty when nobody offers it.
    const std::function<void()>& Found() const { return _found; }
    /// All there are, when the wanted one was not found.
    const std::vector<std::string_view>& Names() const { return _names; }

private:
    bool IsWanted(std::string_view name)
    {
        if (!_found && name != _wanted) {
            _names.push_back(name);
        }
        return !_found && name == _wanted;
    }

    std::string_view _wanted;
    int _number;
    std::function<void()> _found;
    std::vector<std::string_view> _names;
};

} // namespace Velmora
