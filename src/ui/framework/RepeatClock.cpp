/*
 * Paces the clicks of a held button by counting them since the press and shortening the wait as
 * the count grows.
 */
#include "ui/framework/RepeatClock.h"

#include <algorithm>

namespace Velmora::UI {

void RepeatClock::Describe(Fields& fields)
{
    fields("_secondClickDelay", _secondClickDelay)("_startClicksDelay", _startClicksDelay);
    fields("_finalClicksDelay", _finalClicksDelay)("_clicksForFinalDelay", _clicksForFinalDelay);
}

void RepeatClock::Start()
{
    _clicksCount = 0;
    _clickDelay = _startClicksDelay;
}

bool RepeatClock::IsDue(float now, float timeLastClick)
{
    if (now < timeLastClick + (_clicksCount == 1 ? _secondClickDelay : _clickDelay)) {
        return false;
    }
    ++_clicksCount;
    const float way =
        static_cast<float>(_clicksCount) / static_cast<float>(std::max(_clicksForFinalDelay, 1));
    // The second click comes so late that the speed-up begins only after it.
    _clickDelay = _clicksCount == 2 ? _startClicksDelay
                                    : Lerp(_startClicksDelay, _finalClicksDelay, std::min(way, 1.0f));
    return true;
}

} // namespace Velmora::UI
