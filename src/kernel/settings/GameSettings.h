/*
 * Holds application-wide values with defaults that serve when BindSettings is given no settings
 * and finds no asset. Passing itself to ProjectWideSettings lets the base find that asset by this
 * class's name.
 */
#pragma once

#include <string>

#include "engine/base/Math.h"
#include "kernel/settings/ProjectWideSettings.h"

namespace Velmora {

/// What the stores and the servers know of this application.
class GameSettings : public ProjectWideSettings<GameSettings> {
public:
    void Describe(Fields& fields) override;

    std::string APP_NAME = "Game template";
    float APP_VERSION = 0.1f;
    std::string URL_APPSTORE;
    std::string URL_GOOGLE_PLAY;
    std::string GOOGLE_SENDER_ID;
    bool DISABLE_LOGS = false;
    bool TUTORIAL_DISABLED = false;
    bool DISABLE_REBUILD_WAREHOUSES_IN_QUESTS = false;
    int CLANS_CACHE_EXPIRATION_TIME = 60;
    Color NOTIFICATION_ICON_BACKGROUND_COLOR{0, 0, 0, 1};
};

} // namespace Velmora
