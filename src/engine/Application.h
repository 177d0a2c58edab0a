#pragma once

#include <functional>

namespace Velmora {

/// What the game asks of the device it runs on, apart from clocks, files and input.
class Application {
public:
    int TargetFrameRate() const { return _targetFrameRate; }
    void SetTargetFrameRate(int framesPerSecond) { _targetFrameRate = framesPerSecond; }
    bool RunsWithoutFocus() const { return _runsWithoutFocus; }
    void SetRunsWithoutFocus(bool runs) { _runsWithoutFocus = runs; }
    bool MayScreenSleep() const { return _mayScreenSleep; }
    void SetMayScreenSleep(bool may) { _mayScreenSleep = may; }
    /// After the running frame.
    void Quit() { _isQuitting = true; }
    bool IsQuitting() const { return _isQuitting; }

private:
    int _targetFrameRate = 60;
    bool _runsWithoutFocus = false;
    bool _mayScreenSleep = true;
    bool _isQuitting = false;
};

} // namespace Velmora
