#pragma once

#include <string>

#include "engine/base/Tracked.h"

namespace Velmora {

class Fields;

/// Something that a content file provides: a picture, a sound, a text, a settings record. Loaded once, shared
/// by everyone who holds it, and never changed by the game.
class Asset : public Tracked {
public:
    /// The file's name without folder and ending.
    std::string name;

    /// The field list, for assets that are written as JSON.
    virtual void Describe(Fields&) {}
};

} // namespace Velmora
