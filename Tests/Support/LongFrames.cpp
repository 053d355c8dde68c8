/*
 * Samples a thread's call stack by a timer signal and tells where the longest frames spent their
 * time. The handler only fills a fixed buffer between Begin and End; End copies it when the frame
 * ranks among the longest, and Longest looks up names and reduces each frame to one chain of
 * calls. Handler and frame share the buffer, its count and a flag without a lock, so Begin and End
 * belong in the thread that called Watch.
 */
#include "Tests/Support/LongFrames.h"

#include <dlfcn.h>
#include <execinfo.h>
#include <fmt/format.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <map>
#include <set>
#include <string_view>
#include <utility>

#include "Engine/Base/Files.h"

extern const char __executable_start, etext;  // from the linker

namespace {

constexpr long Interval = 1'000'000;  // nanoseconds
constexpr int Deepest = 64;
// With a look every millisecond this covers half a second; what a longer frame does after that
// goes unseen.
constexpr size_t MostLooks = 500;  // in one frame
constexpr size_t NamesTold = 6;

// Where the thread was, from the innermost function on.
struct Look {
    std::array<void*, Deepest> functions;
    int depth = 0;
};
// Of the current frame. Written by the signal's handler, which may not allocate.
std::array<Look, MostLooks> s_looks;
// Volatile, because the handler changes it in the middle of whatever the same thread is doing.
volatile size_t s_lookCount = 0;
// False between frames: while the drawing library starts, it holds a lock that backtrace needs, which would be a
// deadlock.
volatile bool s_isFrame = false;

using Path = std::vector<const char*>;  // from the outermost function on
// Keeps bare addresses, since finding their names starts another process, which would be too slow
// inside a frame.
struct Kept {
    double milliseconds;
    std::string place;
    std::vector<Path> paths;
};
// Longest first and never more than Most after End, so the last one is the one to beat.
std::vector<Kept> s_longest;
std::function<std::string()> s_place;

void LookNow(int) {
    if (!s_isFrame || s_lookCount == MostLooks) return;
    Look& look = s_looks[s_lookCount];
    look.depth = backtrace(look.functions.data(), Deepest);
    // Raised only after the look is complete, so the count never includes a half-written one.
    s_lookCount = s_lookCount + 1;
}

// Leaves out the innermost two functions: the signal's handler and what called it.
Path PathOf(const Look& look) {
    Path path;
    // A depth of 5 gives the functions 4, 3 and 2; a depth of 2 or less gives an empty path.
    for (int i = look.depth; --i > 1;) {
        // A return address belongs to the instruction after the call, which may already be part of
        // another function.
        path.push_back(static_cast<const char*>(look.functions[static_cast<size_t>(i)]) - 1);  // inside the call
    }
    return path;
}

std::string LibraryOf(const char* place) {
    Dl_info library{};
    return dladdr(place, &library) && library.dli_fname ? Files::Name(library.dli_fname) : "?";
}

// "(anonymous namespace)::Draw(Painter&) const" → "Draw"
std::string ShortName(std::string name) {
    constexpr std::string_view Nowhere = "(anonymous namespace)::";
    // These go first, for their own parenthesis would otherwise end the name at once. The cut
    // below also takes off the line break that fgets leaves.
    for (size_t at = 0; (at = name.find(Nowhere)) != name.npos;) name.erase(at, Nowhere.size());
    return name.substr(0, name.find_first_of("(\n"));
}

// Functions of the program, and libraries as a whole.
std::map<const char*, std::string> NamesOf(const std::set<const char*>& places) {
    std::map<const char*, std::string> names;
    std::vector<const char*> own;
    for (const char* place : places) {
        if (place >= &__executable_start && place < &etext) own.push_back(place);
        else names[place] = LibraryOf(place);
    }
    // The process id keeps test programs that run side by side out of each other's lists.
    const std::string list = fmt::format("/tmp/long-frames-{}", getpid());
    std::string offsets;
    for (const char* place : own) offsets += fmt::format("{:#x}\n", place - &__executable_start);
    Files::Write(list, offsets);
    // Names the process by its id, because /proc/self would mean addr2line itself. With -f it
    // answers each address with two lines, the function and then its source.
    std::FILE* const answer = popen(fmt::format("addr2line -Cfe /proc/{}/exe <{}", getpid(), list).c_str(), "r");
    std::array<char, 16384> line{}, source;
    for (const char* place : own) {
        // The source line is of no use here but has to be read, or the next address would get it
        // as its name. The answers come in the order in which the offsets were written.
        const bool isKnown =
            answer && std::fgets(line.data(), line.size(), answer) && std::fgets(source.data(), source.size(), answer);
        names[place] = isKnown ? ShortName(line.data()) : "?";
    }
    if (answer) pclose(answer);
    Files::Delete(list);
    return names;
}

// From the outermost function on, for as long as a third of the looks agree.
std::string WorkOf(const Kept& frame, const std::map<const char*, std::string>& names) {
    std::vector<std::vector<std::string>> ways;
    for (const Path& path : frame.paths) {
        std::vector<std::string>& way = ways.emplace_back();
        for (const char* place : path) {
            // A recursive function counts once.
            if (way.empty() || way.back() != names.at(place)) way.push_back(names.at(place));
        }
    }
    std::vector<std::string> common;
    // Six looks, two each of A B C, A B D and A E: A has 6, B has 4, C and D have 2 each, which is
    // just a third. The tie goes to C, the first in the map, so the result is "A > B > C".
    while (true) {
        std::map<std::string, size_t> next;
        for (const auto& way : ways) {
            if (way.size() > common.size()) ++next[way[common.size()]];
        }
        const auto most = std::ranges::max_element(next, {}, [](const auto& entry) { return entry.second; });
        // The share is of all the frame's looks and not of those still in the running, so the
        // chain ends where the time scatters.
        if (most == next.end() || most->second * 3 < frame.paths.size()) break;
        // Drops the looks that ended here or went elsewhere, so the next step counts only those
        // that share the whole chain so far.
        std::erase_if(
            ways, [&](const auto& way) { return way.size() <= common.size() || way[common.size()] != most->first; });
        common.push_back(most->first);
    }
    if (common.size() > NamesTold) common.erase(common.begin(), common.end() - NamesTold);
    return fmt::format("{}", fmt::join(common, " > "));
}

}  // namespace

void LongFrames::Watch(std::function<std::string()> place) {
    s_place = std::move(place);
    void* first = nullptr;
    backtrace(&first, 1);  // loads what it needs, which a handler may not
    struct sigaction action {};
    action.sa_handler = LookNow;
    // Lets many interrupted system calls go on by themselves instead of failing each millisecond
    // with EINTR.
    action.sa_flags = SA_RESTART;
    sigaction(SIGPROF, &action, nullptr);

    sigevent event{};
    // Sends the signal to the thread that calls Watch; an ordinary process signal could reach any
    // other.
    event.sigev_notify = SIGEV_THREAD_ID;
    event.sigev_signo = SIGPROF;
    event._sigev_un._tid = static_cast<pid_t>(syscall(SYS_gettid));
    timer_t timer{};
    // This clock also runs while the thread waits, so blocking shows up in the looks as well as
    // computing.
    timer_create(CLOCK_MONOTONIC, &event, &timer);
    const itimerspec pace = {{0, Interval}, {0, Interval}};
    timer_settime(timer, 0, &pace, nullptr);
}

void LongFrames::Begin() {
    // Before the flag, so the handler never goes by the last frame's count.
    s_lookCount = 0;
    s_isFrame = true;
}

void LongFrames::End(double milliseconds) {
    // Comes first: from here on the handler leaves the buffer alone while it is being read.
    s_isFrame = false;
    const size_t looks = s_lookCount;
    // Without looks there is nothing to tell, as when nobody called Watch. A full list takes no
    // frame that merely equals its shortest.
    if (looks == 0 || (s_longest.size() == Most && milliseconds <= s_longest.back().milliseconds)) return;
    Kept frame{milliseconds, s_place(), {}};
    for (size_t i = 0; i < looks; ++i) frame.paths.push_back(PathOf(s_looks[i]));
    const auto isShorter = [&](const Kept& other) { return other.milliseconds < milliseconds; };
    // Goes in before the first shorter frame, or at the end if there is none, which keeps the list
    // sorted.
    s_longest.insert(std::ranges::find_if(s_longest, isShorter), std::move(frame));
    if (s_longest.size() > Most) s_longest.pop_back();
}

std::vector<LongFrames::Frame> LongFrames::Longest() {
    // Gathers the addresses of all frames first, so that addr2line starts once and looks up each
    // address once.
    std::set<const char*> places;
    for (const Kept& frame : s_longest) {
        for (const Path& path : frame.paths) places.insert(path.begin(), path.end());
    }
    const auto names = NamesOf(places);
    std::vector<Frame> frames;
    for (const Kept& frame : s_longest) {
        frames.push_back({frame.milliseconds, frame.place, WorkOf(frame, names)});
    }
    return frames;
}
