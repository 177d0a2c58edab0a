/*
 * Reads a date with an optional time of day and zone and turns it into seconds since 1970 in UTC.
 * `ReadDate` passes one `DateReader` through the steps for day, time and offset, each of which
 * takes its part off the front. The order of these calls is therefore the order in the text.
 * Whatever is out of range or left over at the end makes the whole result none.
 */
#include "engine/base/DateReader.h"

#include <algorithm>
#include <string>

#include "engine/base/InvariantText.h"

namespace Velmora {
namespace {

/// Takes a text apart from its front.
class DateReader {
public:
    // Upper case lets "z", "pm" and "t" match as well. `_rest` looks into `_text`, so `_text` must
    // be declared first, and a reader is passed by reference, not copied.
    explicit DateReader(std::string_view text) : _text(ToUpper(text)), _rest(_text) {}

    bool IsAtEnd()
    {
        SkipBlanks();
        return _rest.empty();
    }
    // Takes the word only if it comes next; otherwise just the blanks before it are gone, so
    // alternatives can be tried one after another.
    bool Take(std::string_view word)
    {
        SkipBlanks();
        const bool isThere = _rest.starts_with(word);
        _rest.remove_prefix(isThere ? word.size() : 0);
        return isThere;
    }
    /// A number of one to four digits, or -1.
    int TakeNumber()
    {
        SkipBlanks();
        const std::size_t length = std::min(_rest.find_first_not_of("0123456789"), _rest.size());
        // Five digits or more are refused and left in place, which also keeps `number` far from
        // overflow.
        if (length == 0 || length > 4) {
            return -1;
        }
        int number = 0;
        for (const char digit : _rest.substr(0, length)) {
            number = number * 10 + (digit - '0');
        }
        _rest.remove_prefix(length);
        return number;
    }
    void SkipDigits() { _rest.remove_prefix(std::min(_rest.find_first_not_of("0123456789"), _rest.size())); }

private:
    void SkipBlanks() { _rest.remove_prefix(std::min(_rest.find_first_not_of(" \t\r\n"), _rest.size())); }

    std::string _text;
    std::string_view _rest;
};

// Sorts the three numbers into day, month, year. With month first, "12/31/2025" swaps the first
// two to 31, 12, 2025; "2025-12-31" swaps the outer two to the same.
std::optional<std::chrono::sys_days> ReadDay(DateReader& reader, DateOrder order)
{
    int parts[3];
    for (int& part : parts) {
        part = reader.TakeNumber();
        if (part < 0) {
            return std::nullopt;
        }
        if (&part != &parts[2] && !reader.Take("/") && !reader.Take("-") && !reader.Take(".")) {
            return std::nullopt;
        }
    }
    if (parts[0] > 31) {
        std::swap(parts[0], parts[2]); // the year comes first, then always the month
    } else if (order == DateOrder::MonthFirst) {
        std::swap(parts[0], parts[1]);
    }
    // Has to precede the conversion: chrono's day and month are only specified up to 255, so
    // larger numbers might pass as valid ones. Zeros and days such as 31 February are left to
    // `ok()`.
    if (parts[0] > 31 || parts[1] > 12) {
        return std::nullopt;
    }
    // Two-digit years belong to this century: 25 is 2025 and 99 is 2099.
    const int year = parts[2] < 100 ? parts[2] + 2000 : parts[2];
    const auto day = std::chrono::year(year) / parts[1] / parts[0];
    return day.ok() ? std::optional(std::chrono::sys_days(day)) : std::nullopt;
}

std::optional<std::chrono::seconds> ReadTimeOfDay(DateReader& reader)
{
    int hour = reader.TakeNumber();
    // Minutes are required: without a colon the -1 fails the range check below. Missing seconds
    // count as 0.
    const int minute = reader.Take(":") ? reader.TakeNumber() : -1;
    const int second = reader.Take(":") ? reader.TakeNumber() : 0;
    // Fractions of a second are dropped, not rounded, however many digits they have.
    if (reader.Take(".")) {
        reader.SkipDigits();
    }
    const bool isAfternoon = reader.Take("PM");
    if (isAfternoon || reader.Take("AM")) {
        if (hour < 1 || hour > 12) {
            return std::nullopt;
        }
        // 12 AM becomes 0, 12 PM stays 12 and 1 PM becomes 13.
        hour = hour % 12 + (isAfternoon ? 12 : 0);
    }
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) {
        return std::nullopt;
    }
    return std::chrono::hours(hour) + std::chrono::minutes(minute) + std::chrono::seconds(second);
}

std::optional<std::chrono::seconds> ReadOffset(DateReader& reader, std::chrono::seconds offset)
{
    if (reader.Take("Z") || reader.Take("GMT")) {
        return std::chrono::seconds(0);
    }
    const bool isWest = reader.Take("-");
    if (!isWest && !reader.Take("+")) {
        // No sign means that the text names no zone, so the caller's offset holds.
        return offset;
    }
    const int hours = reader.TakeNumber();
    const int minutes = reader.Take(":") ? reader.TakeNumber() : 0;
    // Also refuses offsets without a colon: "+0200" is read as 200 hours.
    if (hours < 0 || hours > 14 || minutes < 0 || minutes > 59) {
        return std::nullopt;
    }
    const std::chrono::seconds east = std::chrono::hours(hours) + std::chrono::minutes(minutes);
    // Positive is east of Greenwich: "+02:00" gives 7200 seconds, "-05:30" gives -19800.
    return isWest ? -east : east;
}

} // namespace

std::optional<std::int64_t> ReadDate(std::string_view text, DateOrder order, std::chrono::seconds offset)
{
    DateReader reader(text);
    const auto day = ReadDay(reader, order);
    if (!day) {
        return std::nullopt;
    }
    // A date alone means midnight at the caller's offset.
    std::optional<std::chrono::seconds> time(0);
    std::optional<std::chrono::seconds> zone = offset;
    if (!reader.IsAtEnd()) {
        // Both separators are optional, since a blank is skipped anyway.
        reader.Take("T") || reader.Take(",");
        time = ReadTimeOfDay(reader);
        zone = ReadOffset(reader, offset);
    }
    if (!time || !zone || !reader.IsAtEnd()) {
        return std::nullopt;
    }
    // Clocks in the east are ahead, so the zone is subtracted: 14:30 at +02:00 is 12:30 in UTC.
    return std::chrono::duration_cast<std::chrono::seconds>(day->time_since_epoch() + *time - *zone).count();
}

} // namespace Velmora
