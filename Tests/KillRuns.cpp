// Kills the game at random moments of whole runs: while it starts, in a fight, in a settlement, while it buys and saves.
// Whatever was saved has to be there after each kill, and the game has to go on. Tools/kill_runs starts it by hand.
#include <fmt/format.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <cstring>
#include <map>
#include <random>
#include <thread>

#include "Data/DataServiceLocator.h"
#include "Data/Saves/JsonFileDataService.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Component.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Tests/Support/Belongings.h"
#include "Tests/Support/DailyPlayer.h"
#include "Tests/Support/SharedMemory.h"

namespace {

constexpr int LivesOfOnePlayer = 25;  // then another one begins with an empty folder
constexpr double LongestLife = 25.0;  // seconds

// What the game tells, in memory that outlives it.
struct Story {
    static constexpr size_t Longest = 200;
    std::atomic<int> saves, revision;  // since this life began; of the last save that was reported
    char moment[Longest], trouble[Longest];

    static void Write(char (&place)[Longest], const std::string& text) {
        std::strncpy(place, text.c_str(), Longest - 1);
    }
};
Story* s_story = nullptr;

// What the next start finds: what was saved, and what the run owes in which the game was killed.
Belongings CountForNextStart(const SaveDto& save) {
    Belongings all = Count(save);
    if (!save.Player) return all;
    all["diamonds"] += save.Player->Unfinished.Diamonds;
    for (const auto& [itemId, left] : save.Player->Unfinished.Items) all[itemId] += left;
    for (const auto& [key, count] : save.Player->Unfinished.Fragments) all["fragments of " + key] += count;
    if (save.Player->Unfinished.HasEnded) ++all["runs"];
    return all;
}

// --- The game's side ---

JsonFileDataService& Data() { return dynamic_cast<JsonFileDataService&>(*DataServiceLocator::Data()); }
Belongings CountNow() { return Count(*SaveDocument::Parse(Data().BuildCompactJson())); }

// Writes down where the game is, and checks what is saved: a kill can come after any save, so each has to be a whole deal.
class Reporter : public Component {
public:
    void OnCreate() override {
        const std::optional<SaveDto> save = ReadSave();
        if (save && save->Player && save->Player->StarterDiamondGiftGranted) _expected = CountForNextStart(*save);
        JsonFileDataService::LocalSaveCommitted.Add(this, &Reporter::OnSaved);
    }
    void OnFrame() override {
        const char* moment = Scene::FindNode("SettlementPanel")      ? "settlement"
                             : Scene::FindNode("DiamondShopOverlay") ? "shop"
                             : Scene::FindNode("BattleLoadScreen")   ? "departure"
                             : Scenes::ActiveName() == "Battle"      ? "fight"
                             : Scenes::ActiveName() == "MainMenu"    ? "menu"
                                                                     : "start";
        Story::Write(s_story->moment, moment);
        if (!_expected || Scenes::ActiveName() != "MainMenu") return;
        const Belongings changes = Changes(*_expected, CountNow());
        if (!changes.empty()) Story::Write(s_story->trouble, "the start changed" + Describe(changes));
        _expected.reset();
    }

private:
    void OnSaved(bool) {
        s_story->revision = Data().SaveRevision();
        ++s_story->saves;
        const Belongings now = CountNow(), changes = Changes(_saved, now);
        _saved = now;
        // Only a run that counts for nothing gives its diamonds back, when the player leaves it or at the next start.
        const bool isPaid = changes.contains("diamonds") && changes.at("diamonds") < 0;
        const bool isReturned = !std::strcmp(s_story->moment, "settlement") || !std::strcmp(s_story->moment, "start");
        if (isPaid && changes.size() == 1 && !isReturned) {
            Story::Write(s_story->trouble, "paid for nothing:" + Describe(changes));
        }
    }

    std::optional<Belongings> _expected;  // in the menu
    Belongings _saved;
};

[[noreturn]] void Live(uint32_t seed) {
    Log::PrintToTerminal(false);
    GameDriver game({.onStart =
                         [] {
                             SceneNode& node = SceneNode::Create("Reporter");
                             node.KeepAcrossScenes();
                             node.Add<Reporter>();
                             Game::Options().onStart();
                         },
                     .isNewPlayer = true});
    Random::Seed(seed);
    DailyPlayer player(game, {.followsLessons = seed % 3 == 0});
    while (player.PlayRun()) {
        if (s_story->trouble[0] != '\0') _exit(1);
    }
    Story::Write(s_story->trouble, player.Trouble());
    _exit(1);
}

// --- The killer's side ---

// Waits for a moment worth killing in: any, one after some saves, or one of those that are short.
void WaitForMoment(pid_t game, std::mt19937& chance) {
    using Clock = std::chrono::steady_clock;
    const auto after = [](double seconds) {
        return Clock::now() + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
    };
    const auto upTo = [&](double most) { return std::uniform_real_distribution(0.0, most)(chance); };
    const int kind = static_cast<int>(chance() % 4), saves = static_cast<int>(chance() % 20) + 1;
    const Clock::time_point end = after(kind == 0 ? upTo(LongestLife) : LongestLife);
    const auto hasCome = [&] {
        if (kind == 1) return s_story->saves >= saves;
        return (kind == 2 && !std::strcmp(s_story->moment, "settlement")) ||
               (kind == 3 && !std::strcmp(s_story->moment, "shop"));
    };
    while (Clock::now() < end && !hasCome()) {
        siginfo_t ended{};
        waitid(P_PID, static_cast<id_t>(game), &ended, WEXITED | WNOHANG | WNOWAIT);
        if (ended.si_pid == game) return;
        std::this_thread::sleep_for(std::chrono::microseconds(100));
    }
    std::this_thread::sleep_until(after(upTo(kind == 1 ? 0.003 : 0.02)));
}

}  // namespace

int main(int count, char** arguments) {
    const int kills = count > 1 ? Numbers::ParseInt(arguments[1]).value_or(0) : 0;
    const int seed = count > 2 ? Numbers::ParseInt(arguments[2]).value_or(0) : 1;
    std::mt19937 chance(static_cast<uint32_t>(seed));
    s_story = &MakeShared<Story>();

    int failures = 0;
    std::map<std::string, int> moments;
    for (int life = 0; life < kills; ++life) {
        if (life % LivesOfOnePlayer == 0) {
            Files::Delete(Folders::PersistentData());
            Files::CreateFolder(Folders::PersistentData());
            s_story->revision = 0;
        }
        s_story->saves = 0;
        Story::Write(s_story->moment, "start");
        const pid_t game = fork();
        if (game == 0) Live(chance());
        WaitForMoment(game, chance);
        kill(game, SIGKILL);
        int status = 0;
        waitpid(game, &status, 0);
        ++moments[s_story->moment];

        const std::optional<SaveDto> save = ReadSave();
        std::string trouble = s_story->trouble;
        const UnfinishedRun owed = save && save->Player ? save->Player->Unfinished : UnfinishedRun();
        if (!WIFSIGNALED(status) || WTERMSIG(status) != SIGKILL) trouble += " (it ended by itself)";
        if (s_story->revision > 0 && !save) trouble += " the save is gone";
        if (save && save->SaveRevision < s_story->revision) trouble += " what was saved is lost";
        if (!Files::List(Folders::PersistentData(), "*.damaged*").empty()) trouble += " the save was damaged";
        fmt::print("{:3} {:10} {:3} saves, {} items and {} fragments owed {}\n", life + 1, s_story->moment,
                   s_story->saves.load(), owed.Items.size(), owed.Fragments.size(), trouble);
        std::fflush(stdout);
        if (!trouble.empty()) ++failures;
        Story::Write(s_story->trouble, "");
    }
    for (const auto& [moment, times] : moments) fmt::print("{} × {}\n", times, moment);
    return failures > 0;
}
