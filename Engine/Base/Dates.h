// The calendar and the wall clock. The game's own time lives with the scene.
#pragma once

#include <chrono>
#include <cstdint>
#include <string>

// A moment as the player's calendar shows it.
struct LocalTime {
    int year = 1970, month = 1, day = 1;
    int hour = 0, minute = 0, second = 0;
    int ticks = 0;          // tenths of a microsecond within the second
    int offsetMinutes = 0;  // from UTC, east positive
};

namespace Dates {

int64_t UtcMilliseconds();  // since 1970
LocalTime Now();
LocalTime FromUtc(int64_t milliseconds);

std::string Stamp(const LocalTime& time);    // "20240131_235959"
std::string Iso8601(const LocalTime& time);  // "2024-01-31T23:59:59.1234567+08:00"

}  // namespace Dates

// Measures how long something takes.
class Stopwatch {
public:
    void Restart() { _start = std::chrono::steady_clock::now(); }
    double Seconds() const { return std::chrono::duration<double>(std::chrono::steady_clock::now() - _start).count(); }
    double Milliseconds() const { return Seconds() * 1000.0; }

private:
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
};
