#include "backend/Database.h"
#include "backend/ServerContent.h"
#include "backend/SocialCommands.h"

namespace Velmora::Backend {

OrderedMap<GameData::ClanDynamicModel> ClanOf(const Work&)
{
    return {};
}

void FillInClan(Work&) {}

} // namespace Velmora::Backend
