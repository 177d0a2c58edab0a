#pragma once

#include <stdexcept>

namespace Velmora {

/// A collection already has what was to be added.
class DuplicateItemException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

/// A collection lacks what was asked for.
class ItemNotFoundException : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

} // namespace Velmora
