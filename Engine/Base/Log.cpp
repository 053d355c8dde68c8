#include "Engine/Base/Log.h"

#include <poll.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <climits>
#include <csignal>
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

// Never destroyed: the destructors of other static objects may still log.
State& Shared() {
    static State& s_state = *new State;
    return s_state;
}

// A text from outside, such as an account's name, must not look like entries of its own.
std::string OnOneLine(std::string_view message) {
    std::string line;
    for (const char c : message) {
        const bool isControl = static_cast<unsigned char>(c) < 0x20 || c == 0x7F;
        if (isControl) line += c == '\n' ? "\\n" : fmt::format("\\x{:02x}", static_cast<int>(c));
        else line += c;
    }
    return line;
}

// False once nobody reads stderr any more. Writing to a closed terminal would end the game by SIGPIPE, and writing to a
// full one would freeze it.
bool Print(std::string_view text) {
    constexpr int Patience = 100;       // milliseconds
    constexpr size_t Piece = PIPE_BUF;  // bytes that a pipe takes without blocking, once poll says that it has room
    static const auto s_ignored = signal(SIGPIPE, SIG_IGN);
    static_cast<void>(s_ignored);
    while (!text.empty()) {
        pollfd terminal = {STDERR_FILENO, POLLOUT, 0};
        if (poll(&terminal, 1, Patience) != 1 || !(terminal.revents & POLLOUT)) return false;
        const ssize_t written = write(STDERR_FILENO, text.data(), std::min(text.size(), Piece));
        if (written < 0 && errno != EINTR) return false;
        text.remove_prefix(static_cast<size_t>(std::max<ssize_t>(written, 0)));
    }
    return true;
}

}  // namespace

void Write(Level level, std::string_view message) {
    State& state = Shared();
    const std::lock_guard lock(state.mutex);
    const std::string line = OnOneLine(message);
    state.entries.push_back({level, line});
    if (state.entries.size() > Remembered) state.entries.pop_front();
    if (!state.prints || level == Level::Info) return;

    state.prints = Print((level == Level::Error ? "error: " : "warning: ") + line + "\n");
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
