/*
 * Turns the device's clocks into values that hold still between frames. BeginFrame moves real time
 * on, by the steady clock or a fixed step, and adds the same delta to game time. UTC is stored as
 * a starting date plus real time, so a change to either needs TellUtc afterwards. Skip and
 * SkipToNow move real time but not game time.
 */
#include "engine/base/Clock.h"

#include <ctime>
#include <utility>

namespace Velmora {
namespace {

constexpr double step = 1.0 / 60;
constexpr std::int64_t shortestSleep = 1000;

std::int64_t SystemUtc()
{
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
}

/// The one clock runs on in a device that sleeps, the other stands still.
std::int64_t SystemSleep()
{
    const auto read = [](clockid_t clock) {
        std::timespec time{};
        clock_gettime(clock, &time);
        return std::int64_t{time.tv_sec} * 1000 + time.tv_nsec / 1000000;
    };
    return read(CLOCK_BOOTTIME) - read(CLOCK_MONOTONIC);
}

std::chrono::seconds DeviceUtcOffset()
{
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    return std::chrono::seconds(localtime_r(&now, &local) ? local.tm_gmtoff : 0);
}

} // namespace

Clock::Clock(Mode mode) : Clock(mode, SystemUtc) {}

Clock::Clock(Mode mode, DeviceUtc deviceUtc) : Clock(mode, deviceUtc, SystemSleep) {}

Clock::Clock(Mode mode, DeviceUtc deviceUtc, DeviceSleep deviceSleep)
    : _mode(mode),
      _deviceUtc(deviceUtc),
      _deviceSleep(deviceSleep),
      _sleepSoFar(deviceSleep()),
      _utcAtStart(deviceUtc()),
      _utcOffset(DeviceUtcOffset())
{
    TellUtc();
}

double Clock::SecondsSinceStart() const
{
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - _start).count();
}

void Clock::ReadDate()
{
    // Real time is subtracted because TellUtc adds it again: the result is the device's date plus
    // _utcAhead, even if the steady clock stood still during a sleep.
    _utcAtStart = _deviceUtc() + _utcAhead - static_cast<std::int64_t>(_realTime * 1000);
}

void Clock::BeginFrame()
{
    const double now = _mode == Mode::Real ? SecondsSinceStart() : _realTime + step;
    _delta = static_cast<float>(now - _realTime);
    _realTime = now;
    _gameTime += static_cast<double>(_delta);
    if (_mode == Mode::Real) {
        ReadDate();
    }
    TellUtc();
}

bool Clock::HasSlept()
{
    if (_mode == Mode::Stepped) {
        return false;
    }
    const std::int64_t slept = _deviceSleep();
    // The mark moves on with each question, so short sleeps don't add up: two of 600 ms, asked
    // about separately, both give false.
    return slept - std::exchange(_sleepSoFar, slept) >= shortestSleep;
}

void Clock::Skip(double seconds)
{
    _realTime += seconds;
    if (_mode == Mode::Real) {
        // With an earlier start, SecondsSinceStart includes the skipped time as _realTime already
        // does, and the next delta stays small.
        _start -= std::chrono::duration_cast<std::chrono::steady_clock::duration>(
            std::chrono::duration<double>(seconds));
        _utcAhead += static_cast<std::int64_t>(seconds * 1000);
    }
    TellUtc();
}

void Clock::SkipToNow()
{
    if (_mode == Mode::Real) {
        _realTime = SecondsSinceStart();
        _sleepSoFar = _deviceSleep();
        _utcOffset = DeviceUtcOffset(); // the player may have travelled
        ReadDate();
        TellUtc();
    }
}

void Clock::SetUtc(std::int64_t milliseconds, std::chrono::seconds offset)
{
    // Without this, the next ReadDate would return to the device's own date.
    _utcAhead = milliseconds - _deviceUtc();
    _utcAtStart = milliseconds - static_cast<std::int64_t>(_realTime * 1000);
    _utcOffset = offset;
    TellUtc();
}

std::chrono::year_month_day Clock::LocalDate() const
{
    using namespace std::chrono;
    // The offset is added before rounding down to days: 23:30 UTC with 3600 s is already the next
    // date.
    return floor<days>(sys_time<milliseconds>(milliseconds(UtcMilliseconds())) + _utcOffset);
}

} // namespace Velmora
