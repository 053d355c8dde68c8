/*
 * Reads the system clock, splits moments into local date and time, and writes them as text. Now
 * and FromUtc both cut a moment into whole seconds and ticks of 100 nanoseconds, then leave the
 * calendar to FromSeconds.
 */
#include "Engine/Base/Dates.h"

#include <fmt/format.h>

#include <cstdlib>
#include <ctime>

#include "Engine/Base/Math.h"

namespace Dates {

namespace {

LocalTime FromSeconds(int64_t seconds, int ticks) {
    const time_t moment = seconds;
    tm parts{};
    localtime_r(&moment, &parts);
    // tm counts years from 1900 and months from 0. Its offset is in seconds east of UTC, as it
    // applies at that moment.
    return {.year = parts.tm_year + 1900,
            .month = parts.tm_mon + 1,
            .day = parts.tm_mday,
            .hour = parts.tm_hour,
            .minute = parts.tm_min,
            .second = parts.tm_sec,
            .ticks = ticks,
            .offsetMinutes = static_cast<int>(parts.tm_gmtoff / 60)};
}

std::chrono::nanoseconds SinceEpoch() { return std::chrono::system_clock::now().time_since_epoch(); }

}  // namespace

int64_t UtcMilliseconds() { return std::chrono::floor<std::chrono::milliseconds>(SinceEpoch()).count(); }

LocalTime Now() {
    const int64_t ticks = SinceEpoch().count() / 100;
    return FromSeconds(ticks / 10'000'000, static_cast<int>(ticks % 10'000'000));
}

LocalTime FromUtc(int64_t milliseconds) {
    // Times come out of files too: whatever stands there, the result is a date of four digits.
    constexpr int64_t Earliest = -62'000'000'000'000, Latest = 253'000'000'000'000;
    const std::chrono::milliseconds moment(Math::Clamp(milliseconds, Earliest, Latest));
    // Rounds down, also before 1970, so the ticks are never negative: -1 ms becomes second -1 and
    // 9,990,000 ticks.
    const auto seconds = std::chrono::floor<std::chrono::seconds>(moment);
    return FromSeconds(seconds.count(), static_cast<int>((moment - seconds).count() * 10'000));
}

std::string Stamp(const LocalTime& t) {
    return fmt::format("{:04}{:02}{:02}_{:02}{:02}{:02}", t.year, t.month, t.day, t.hour, t.minute, t.second);
}

std::string Iso8601(const LocalTime& t) {
    // The sign is written apart, because division would put it on both numbers: -210 minutes
    // becomes "-03:30".
    const int offset = std::abs(t.offsetMinutes);
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}.{:07}{}{:02}:{:02}", t.year, t.month, t.day, t.hour,
                       t.minute, t.second, t.ticks, t.offsetMinutes < 0 ? '-' : '+', offset / 60, offset % 60);
}

}  // namespace Dates
