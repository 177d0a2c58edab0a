#pragma once

#include <string>

#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora {

/// What the stores and the servers know of this application.
class GameSettings : public ProjectWideSettings<GameSettings> {
public:
    void Describe(Fields& fields) override;

    float APP_VERSION = 0.1f;
    std::string URL_GOOGLE_PLAY;
    int CLANS_CACHE_EXPIRATION_TIME = 60;
};

} // namespace Velmora
