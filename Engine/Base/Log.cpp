#include "Engine/Base/Log.h"

#include <cstdio>
#include <deque>
#include <mutex>

namespace Log {

namespace {

constexpr size_t Remembered = 1000;

struct State {
    std::mutex Gate;
    std::deque<Entry> Entries;
    bool Prints = true;
};

// Never destroyed: objects that end with the process may still have something to say.
State& Shared() {
    static State& state = *new State;
    return state;
}

}  // namespace

void Write(Level level, std::string_view message) {
    State& state = Shared();
    const std::lock_guard lock(state.Gate);
    state.Entries.push_back({level, std::string(message)});
    if (state.Entries.size() > Remembered) state.Entries.pop_front();
    if (!state.Prints) return;

    const char* const prefix = level == Level::Error ? "error: " : level == Level::Warning ? "warning: " : "";
    const std::string line = prefix + std::string(message) + "\n";
    std::fwrite(line.data(), 1, line.size(), stderr);
}

std::vector<Entry> Entries() {
    State& state = Shared();
    const std::lock_guard lock(state.Gate);
    return {state.Entries.begin(), state.Entries.end()};
}

bool Contains(Level level, std::string_view part) {
    State& state = Shared();
    const std::lock_guard lock(state.Gate);
    for (const Entry& entry : state.Entries) {
        if (entry.Severity == level && entry.Message.find(part) != std::string::npos) return true;
    }
    return false;
}

void Clear() {
    State& state = Shared();
    const std::lock_guard lock(state.Gate);
    state.Entries.clear();
}

void PrintToTerminal(bool on) {
    State& state = Shared();
    const std::lock_guard lock(state.Gate);
    state.Prints = on;
}

}  // namespace Log
