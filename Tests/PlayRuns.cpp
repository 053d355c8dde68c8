// Plays whole runs, as learners of all kinds do, and prints a line for each. Several players play at the same time; each
// begins with an empty folder and lives with the game for some runs. What no player should ever see ends their game and is
// told in a sentence, and so are the longest frames of all. Tools/play_runs starts it by hand.
#include <fmt/format.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <functional>
#include <map>
#include <thread>
#include <vector>

#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Tests/Support/DailyPlayer.h"
#include "Tests/Support/LongFrames.h"
#include "Tests/Support/SharedMemory.h"

namespace {

constexpr int RunsOfOnePlayer = 20;
constexpr int Books = 4;              // that everybody has
constexpr unsigned LongestRun = 600;  // seconds of the machine's time, after which the game counts as hung

// What somebody meets for the first time stays loaded, so memory settles only after some runs. From then on a whole page
// may still be opened for pictures or letters, now and then; all else grows by 2 MB at most until the last run.
constexpr int WarmUp = 10;
constexpr double MostGrowth = 5.0;  // MB

// The seed decides who plays, and how fast the frames come: twelve seeds in a row are twelve different players.
struct Kind {
    const char* name;
    Pilot::Talents talents;
};
constexpr std::array Kinds = {Kind{"good", {.dodges = 1.0f, .aims = 1.0f, .spells = 0.95f}},
                              Kind{"usual", {.dodges = 0.8f, .aims = 0.8f, .spells = 0.8f}},
                              Kind{"poor", {.dodges = 0.3f, .aims = 0.3f, .spells = 0.4f}}};
constexpr std::array FrameRates = {60, 0, 30, 144};  // 0: uneven

// Begins with a new save in every run, to tell how hard a book is.
constexpr Kind Beginner = {"careful", {.dodges = 0.8f, .aims = 0.8f, .spells = 0.9f}};

// How a run was lost.
constexpr std::array Blows = {"touch", "shots", "boss", "its shots", "time"};
size_t BlowOf(const RunReport& run) {
    if (run.end == RunReport::TimeIsUp) return 4;
    return (run.end.starts_with("boss") ? 2 : 0) + (run.end.ends_with("shot") ? 1 : 0);
}

// What all players of one kind did, or all in one book.
struct Totals {
    static constexpr int Tasks = 3;
    std::atomic<int> runs, won, lostIn[Tasks], lostBy[Blows.size()];
    std::atomic<int> seconds, levels, mastered, misspelled, gold, diamonds, relics;

    void Add(const RunReport& run) {
        ++runs;
        ++(run.victory ? won : lostIn[std::clamp(run.task, 1, Tasks) - 1]);
        if (!run.victory) ++lostBy[BlowOf(run)];
        seconds += static_cast<int>(run.seconds);
        levels += run.level;
        mastered += run.mastered;
        misspelled += run.misspelled;
        gold += run.gold;
        diamonds += run.diamonds;
        relics += run.relics;
    }
};
struct Record {
    std::array<Totals, Kinds.size()> kinds;
    std::array<Totals, Books> books;
    std::atomic<int> troubles;
};
Record& s_record = MakeShared<Record>();

void Print(const std::string& line) {
    fmt::print("{}\n", line);
    std::fflush(stdout);
}

void TellTrouble(uint32_t seed, int run, const std::string& what) {
    ++s_record.troubles;
    Print(fmt::format("{:4}.{:<2} FAULT: {}", seed, run, what));
}

// --- A player's life, in a process of its own ---

std::string s_home;                                    // of this process
constexpr const char* LongFramesFile = "long-frames";  // of all players, beside their homes: a line for each

struct Moment {
    uint32_t seed = 0;
    int run = 0;
    double begin = 0.0;  // game time
} s_now;

std::string WhereItIs() {
    const int seconds = static_cast<int>(Clock::Now() - s_now.begin);
    const char* const loads = GameDriver::FindElement("BattleLoadScreen") ? " (loading)" : "";
    return fmt::format("{:4}.{:<2} {:2}:{:02} {}{}", s_now.seed, s_now.run, seconds / 60, seconds % 60,
                       Scenes::ActiveName(), loads);
}

void MoveIn(uint32_t seed) {
    s_home = Files::Join(Folders::PersistentData(), std::to_string(seed));
    Folders::SetPersistentData(Files::Join(s_home, "data"));
    Folders::SetTemporaryCache(Files::Join(s_home, "cache"));
    Files::CreateFolder(Folders::PersistentData());
    Files::CreateFolder(Folders::TemporaryCache());

    Log::PrintToTerminal(false);
    LongFrames::Watch(WhereItIs);
}

[[noreturn]] void MoveOut() {
    for (const LongFrames::Frame& frame : LongFrames::Longest()) {
        const std::string line = fmt::format("{:6.1f} ms {}: {}\n", frame.milliseconds, frame.place, frame.work);
        Files::Append(Files::Join(Files::Parent(s_home), LongFramesFile), line);
    }
    Files::Delete(s_home);  // 40 MB
    std::_Exit(0);
}

bool Play(DailyPlayer& player, GameDriver& game, uint32_t seed, int run) {
    alarm(LongestRun);
    s_now = {seed, run, Clock::Now()};
    if (player.PlayRun()) return true;
    const std::string picture = fmt::format("/tmp/fault-{}.{}.png", seed, run);
    TellTrouble(seed, run, player.Trouble() + (game.Screenshot(picture) ? " " + picture : ""));
    return false;
}

[[noreturn]] void BeginIn(int book, uint32_t seed) {
    MoveIn(seed);
    GameDriver game({.onStart = Game::Options().onStart, .pace = FramePace(30)});
    Random::Seed(seed);
    DailyPlayer player(game, {.longestRun = 3600.0, .talents = Beginner.talents});
    player.ChooseBook(book);
    if (Play(player, game, seed, 1)) {
        const RunReport& report = player.LastRun();
        s_record.books[static_cast<size_t>(std::clamp(report.book, 1, Books) - 1)].Add(report);
        Print(fmt::format("{:4}    {:<8} {}", seed, Beginner.name, report.Line()));
    }
    MoveOut();
}

[[noreturn]] void Live(uint32_t seed, int runs) {
    MoveIn(seed);
    const Kind& kind = Kinds[seed % Kinds.size()];
    const int rate = FrameRates[seed % FrameRates.size()];
    GameDriver game({.onStart = Game::Options().onStart,
                     .hasConsented = false,
                     .isNewPlayer = true,
                     .pace = rate > 0 ? FramePace(rate) : FramePace::Uneven(seed)});
    Random::Seed(seed);
    DailyPlayer player(game, {.followsLessons = seed % 2 == 0, .talents = kind.talents});
    double settled = 0.0;
    for (int run = 1; run <= runs; ++run) {
        if (!Play(player, game, seed, run)) break;
        const RunReport& report = player.LastRun();
        s_record.kinds[seed % Kinds.size()].Add(report);
        s_record.books[static_cast<size_t>(std::clamp(report.book, 1, Books) - 1)].Add(report);
        Print(fmt::format("{:4}.{:<2} {:<5} {:>4} {}", seed, run, kind.name, rate > 0 ? std::to_string(rate) : "odd",
                          report.Line()));
        // A won run leads to the next book, one lost in its first task to the easier one.
        if (report.victory) player.ChooseBook(std::min(report.book + 1, Books));
        else if (report.task == 1) player.ChooseBook(std::max(report.book - 1, 1));
        if (run == WarmUp) settled = report.objects;
        if (const double growth = report.objects - settled; run == RunsOfOnePlayer && growth > MostGrowth) {
            TellTrouble(seed, run, fmt::format("memory has grown by {:.1f} MB since run {}", growth, WarmUp));
        }
    }
    MoveOut();
}

// --- All of them ---

void WaitForOne(std::map<pid_t, uint32_t>& players) {
    int status = 0;
    const pid_t ended = wait(&status);
    const auto player = players.find(ended);
    if (player == players.end()) return;
    if (status != 0) {
        TellTrouble(player->second, 0, WTERMSIG(status) == SIGALRM ? "the game hangs" : "the game crashed");
    }
    players.erase(player);
}

void PrintTotals(const std::string& name, const Totals& all) {
    if (all.runs == 0) return;
    const auto average = [&](int sum) { return static_cast<double>(sum) / all.runs; };
    Print(fmt::format(
        "{:<6} {:>4} {:>4} {:>14} {:>3} {:>3} {:>9.1f} {:>5.1f} {:>8.1f} {:>10.1f} {:>5.0f} {:>8.1f} {:>6.1f}", name,
        all.runs.load(), all.won.load(), all.lostIn[0].load(), all.lostIn[1].load(), all.lostIn[2].load(),
        average(all.seconds) / 60.0, average(all.levels), average(all.mastered), average(all.misspelled),
        average(all.gold), average(all.diamonds), average(all.relics)));
    std::string blows;
    for (size_t i = 0; i < Blows.size(); ++i) blows += fmt::format("  {} {}", Blows[i], all.lostBy[i].load());
    Print("       lost by" + blows);
}

void Summarise() {
    Print("\n       runs  won  lost in task 1   2   3   minutes level mastered misspelled  gold diamonds relics");
    for (size_t i = 0; i < Kinds.size(); ++i) PrintTotals(Kinds[i].name, s_record.kinds[i]);
    for (size_t i = 0; i < Books; ++i) PrintTotals(fmt::format("book {}", i + 1), s_record.books[i]);

    Print("\nThe longest frames, where, and what took most of each");
    auto frames =
        Files::ReadLines(Files::Join(Folders::PersistentData(), LongFramesFile)).value_or(std::vector<std::string>());
    std::ranges::sort(frames, std::greater());
    frames.resize(std::min(frames.size(), LongFrames::Most));
    for (const std::string& frame : frames) Print(frame);
    Print(fmt::format("\n{} faults", s_record.troubles.load()));
}

}  // namespace

int main(int count, char** arguments) {
    const int runs = count > 1 ? Numbers::ParseInt(arguments[1]).value_or(0) : 0;
    auto seed = static_cast<uint32_t>(count > 2 ? Numbers::ParseInt(arguments[2]).value_or(1) : 1);
    const int book = count > 3 ? Numbers::ParseInt(arguments[3]).value_or(0) : 0;
    const size_t atOnce = std::max(1u, std::thread::hardware_concurrency() / (book > 0 ? 4 : 2));
    const int runsOfOne = book > 0 ? 1 : RunsOfOnePlayer;

    Print("seed.run player fps " + RunReport::Heading());
    std::map<pid_t, uint32_t> players;
    for (int left = runs; left > 0; left -= runsOfOne, ++seed) {
        if (players.size() == atOnce) WaitForOne(players);
        const pid_t player = fork();
        if (player == 0) book > 0 ? BeginIn(book, seed) : Live(seed, std::min(left, RunsOfOnePlayer));
        players[player] = seed;
    }
    while (!players.empty()) WaitForOne(players);
    Summarise();
    return s_record.troubles > 0;
}
