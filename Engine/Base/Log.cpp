#include "Engine/Base/Log.h"

#include <cstdio>
#include <deque>
#include <exception>
#include <mutex>

namespace Log {

namespace {

constexpr size_t Remembered = 1000;

struct State {
    std::mutex mutex;
    std::deque<Entry> entries;
    bool prints = true;
};

// Never destroyed: objects that end with the process may still have something to say.
State& Shared() {
    static State& s_state = *new State;
    return s_state;
}

}  // namespace

void Write(Level level, std::string_view message) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    state.entries.push_back({level, std::string(message)});
    if (state.entries.size() > Remembered) state.entries.pop_front();
    if (!state.prints) return;

    const char* const prefix = level == Level::Error ? "error: " : level == Level::Warning ? "warning: " : "";
    const std::string line = prefix + std::string(message) + "\n";
    std::fwrite(line.data(), 1, line.size(), stderr);
}

void Caught(std::string_view what) {
    std::string reason = "unknown reason";
    try {
        throw;
    } catch (const std::exception& error) {
        reason = error.what();
    } catch (...) {
    }
    Error("{}: {}", what, reason);
}

std::vector<Entry> Entries() {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    return {state.entries.begin(), state.entries.end()};
}

bool Contains(Level level, std::string_view part) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    for (const Entry& entry : state.entries) {
        if (entry.level == level && entry.message.find(part) != std::string::npos) return true;
    }
    return false;
}

void Clear() {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    state.entries.clear();
}

void PrintToTerminal(bool on) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    state.prints = on;
}

}  // namespace Log
