#pragma once

#include <atomic>
#include <chrono>
#include <cstdint>

namespace Velmora {

/// All the time there is. Values stay the same for a whole frame.
class Clock {
public:
    /// Real follows the device. Stepped adds one sixtieth of a second per frame, however long the frame took:
    /// tests and runs without a window then see the same game each time, as fast as the frames come.
    enum class Mode { Real, Stepped };
    using DeviceUtc = std::int64_t (*)();   // milliseconds since 1970
    using DeviceSleep = std::int64_t (*)(); // milliseconds slept since it was switched on
    explicit Clock(Mode mode);
    Clock(Mode mode, DeviceUtc deviceUtc);
    Clock(Mode mode, DeviceUtc deviceUtc, DeviceSleep deviceSleep);
    bool IsStepped() const { return _mode == Mode::Stepped; }

    /// Seconds of frames so far. Waits, clicks and tweens count in it; it stands still in the background.
    float GameTime() const { return static_cast<float>(_gameTime); }
    double PreciseGameTime() const { return _gameTime; }
    float Delta() const { return _delta; }
    /// Seconds since the process started, running on in the background.
    double RealTime() const { return _realTime; }
    /// Seconds since 1970 on the device's clock, which the player may set. Other threads may ask, too.
    std::int32_t UtcSeconds() const { return static_cast<std::int32_t>(UtcMilliseconds() / 1000); }
    std::int64_t UtcMilliseconds() const { return _utc; }
    std::chrono::seconds UtcOffset() const { return _utcOffset; }
    std::chrono::year_month_day LocalDate() const;

    void BeginFrame();
    /// Whether the device slept for a second or more since this was last asked. All values are still those of
    /// the last frame, before the sleep.
    bool HasSlept();
    /// Time that passes without frames: the application was in the background, or a test says so. The next
    /// frame's delta leaves it out.
    void Skip(double seconds);
    /// Leaves everything out of the next frame's delta that has passed on the device since the last one.
    void SkipToNow();
    void SetUtc(std::int64_t milliseconds, std::chrono::seconds offset);

private:
    double SecondsSinceStart() const;
    /// A device that sleeps also stops the clock that seconds are counted with: the date must not.
    void ReadDate();
    void TellUtc() { _utc = _utcAtStart + static_cast<std::int64_t>(_realTime * 1000); }

    Mode _mode;
    DeviceUtc _deviceUtc;
    DeviceSleep _deviceSleep;
    std::int64_t _sleepSoFar;
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
    double _gameTime = 0;
    double _realTime = 0;
    float _delta = 0;
    std::int64_t _utcAtStart = 0;
    std::atomic<std::int64_t> _utc = 0;
    std::int64_t _utcAhead = 0; // of the device's clock, because of skipped time
    std::chrono::seconds _utcOffset{0};
};

} // namespace Velmora
