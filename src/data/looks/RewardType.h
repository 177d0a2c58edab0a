#pragma once

#include "engine/base/Enum.h"

namespace Velmora {

/// What menus show a reward as. Its numbers are other ones than those of `eReward`.
enum class eRewardType { NONE = -1, RESOURCE, CARD, NO_ADS, TIME_TRAVEL, EXTRA_GEMS, CHEST, WORKER };
EnumNames NamesOf(eRewardType);

} // namespace Velmora
