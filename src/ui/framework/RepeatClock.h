#pragma once

#include "engine/files/Fields.h"

namespace Velmora::UI {

/// Says when a button that is held down clicks again: at once, after a moment, then faster and faster.
class RepeatClock {
public:
    /// The button was pressed.
    void Start();
    /// True when it clicks now. Times are seconds of the game.
    bool IsDue(float now, float timeLastClick);
    int ClicksCount() const { return _clicksCount; }
    /// Until the next click, from the second one on.
    float ClickDelay() const { return _clickDelay; }

    void Describe(Fields& fields);

private:
    float _secondClickDelay = 0.5f;
    float _startClicksDelay = 0.2f;
    float _finalClicksDelay = 0.05f;
    int _clicksForFinalDelay = 25;

    int _clicksCount = 0;
    float _clickDelay = 0;
};

} // namespace Velmora::UI
