/*
 * Sorts out the codes that mean nothing went wrong and finds the name of a code. The names come
 * from the same list that makes the enum, so a code added there gets its name here too.
 */
#include "server/settings/ErrorCodes.h"

#include <algorithm>

namespace Velmora::Server {
namespace {

struct NamedCode {
    int code;
    std::string_view name;
};

constexpr NamedCode namedCodes[]{
#define CODE(name, number) {number, #name},
#include "server/settings/ErrorCodeList.h"
#undef CODE
};

} // namespace

// ResultOK is not in this list, so 1 gives false while 99 gives true.
bool ErrorCodes::IsNone(int code)
{
    static constexpr int none[]{None,
                                BuildingsNone,
                                ItemsNone,
                                SkillsNone,
                                InventoryNone,
                                CharacterNone,
                                CombatLogNone,
                                ClanNone,
                                MossfangRoomNone,
                                MossfangPVENone,
                                MossfangImprovementNone,
                                MossfangBattleNone,
                                MossfangSquadNone,
                                BrightcallCardsNone};
    return std::find(std::begin(none), std::end(none), code) != std::end(none);
}

std::string_view ErrorCodesInverse::GetStringFromCode(int code, std::string_view defaultString)
{
    // Reports never name these two.
    if (code == ErrorCodes::NotImplemented || code == ErrorCodes::ProxyError) {
        return defaultString;
    }
    // Stays the result for a number that the list lacks. It is a view, so the caller's text must
    // outlive the result.
    std::string_view found = defaultString;
    for (const NamedCode& named : namedCodes) {
        if (named.code == code) {
            // No break here: 41015 first finds TilequarrelRecruiterAlreadyInProgress, then ends as
            // TilequarrelRecruiterNotInProgress.
            found = named.name; // of two names for a number the later one counts
        }
    }
    return found;
}

} // namespace Velmora::Server
