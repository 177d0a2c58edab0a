/*
 * Lists the names of `eRewardType` with their numbers, which must match the enum, from -1 to 6.
 */
#include "data/looks/RewardType.h"

namespace Velmora {

EnumNames NamesOf(eRewardType)
{
    static constexpr EnumName names[]{{"NONE", -1},       {"RESOURCE", 0},   {"CARD", 1},  {"NO_ADS", 2},
                                      {"TIME_TRAVEL", 3}, {"EXTRA_GEMS", 4}, {"CHEST", 5}, {"WORKER", 6}};
    return names;
}

} // namespace Velmora
