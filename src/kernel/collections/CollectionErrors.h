#pragma once

#include <stdexcept>

namespace Velmora {

class DuplicateItemException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

class ItemNotFoundException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

} // namespace Velmora
