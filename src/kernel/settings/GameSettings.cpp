/*
 * Exposes three of the game settings as fields; the others aren't described and start from their
 * defaults in the class.
 */
#include "kernel/settings/GameSettings.h"

#include "engine/Fields.h"

namespace Velmora {

void GameSettings::Describe(Fields& fields)
{
    fields("APP_VERSION", APP_VERSION)("URL_GOOGLE_PLAY", URL_GOOGLE_PLAY)("CLANS_CACHE_EXPIRATION_TIME",
                                                                           CLANS_CACHE_EXPIRATION_TIME);
}

} // namespace Velmora
