#pragma once

#include <memory>
#include <vector>

#include "engine/files/Asset.h"

namespace Velmora {

class Sound;

/// The songs, in their order.
class MusicSettings : public Asset {
public:
    void Describe(Fields& fields) override;

    std::vector<std::shared_ptr<Sound>> songs;
};

/// Every effect that the game asks for by name.
class SoundSettings : public Asset {
public:
    void Describe(Fields& fields) override;

    std::vector<std::shared_ptr<Sound>> clips;
};

} // namespace Velmora
