#pragma once

#include "engine/files/Asset.h"

namespace Velmora {

/// What happens when a check fails while the game runs.
struct AssertionSystemSettings {
    void Describe(Fields& fields);

    bool SendAnalyticOnError = true;
};

/// The settings of everything that watches over the game.
class DebugSettings : public Asset {
public:
    void Describe(Fields& fields) override;

    AssertionSystemSettings AssertionSystem;
};

} // namespace Velmora
