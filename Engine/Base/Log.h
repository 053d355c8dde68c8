// The engine's log. Warnings and errors are printed to stderr; everything is remembered for a while, so that tests and
// tools can read it.
// Any thread may write. Texts with arguments take fmt's placeholders: Log::Warning("[Audio] {} is missing", path).
#pragma once

#include <fmt/format.h>

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Log {

enum class Level { Info, Warning, Error };

struct Entry {
    Level level;
    std::string message;
};

void Write(Level level, std::string_view message);

// The text as it stands; braces in it mean nothing.
inline void Info(std::string_view message) { Write(Level::Info, message); }
inline void Warning(std::string_view message) { Write(Level::Warning, message); }
inline void Error(std::string_view message) { Write(Level::Error, message); }

template <class First, class... Rest>
void Info(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest) {
    Write(Level::Info, fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...));
}
template <class First, class... Rest>
void Warning(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest) {
    Write(Level::Warning, fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...));
}
template <class First, class... Rest>
void Error(fmt::format_string<First, Rest...> format, First&& first, Rest&&... rest) {
    Write(Level::Error, fmt::format(format, std::forward<First>(first), std::forward<Rest>(rest)...));
}

// Inside a catch block: an error that says what failed, and why.
void Caught(std::string_view what);

// The latest entries, oldest first; the log forgets all but the last thousand.
std::vector<Entry> Entries();
// Whether a remembered entry of this level has this text in it.
bool Contains(Level level, std::string_view part);
void Clear();
void PrintToTerminal(bool on);  // tests and tools read the log instead

}  // namespace Log
