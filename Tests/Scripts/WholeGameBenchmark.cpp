// The real game as players have it, at 1920 x 1080: how long it keeps them waiting, and what its heaviest moments cost.
// Frames shall take less than 16 ms and the one in which a task begins less than 33, on a phone that is half as fast.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <optional>
#include <thread>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Player/SkillLoadout.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Core/GameManager.h"
#include "Core/SkillCatalog.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/UiRect.h"
#include "Game.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Tests/Scripts/AllocationCount.h"
#include "Tests/Support/FrameTime.h"

namespace {

constexpr int HardestBook = 4, FifthTask = 4;
constexpr int Awake = 150;  // around the hero

class WholeGame {
public:
    WholeGame() {
        Log::PrintToTerminal(false);
        Random::Seed(21);
        DataServiceLocator::Set(nullptr, nullptr);
        game.emplace(GameDriver::Options{.width = 1920, .height = 1080, .onStart = Game::Options().onStart});
    }

    // As fast as a player's clock, so that what happens beside the frames has its time. Seconds until it is done.
    double Wait(const std::function<bool()>& isDone) {
        const Stopwatch time;
        while (!isDone()) {
            const Stopwatch frame;
            longestFrame = std::max(longestFrame, StepMilliseconds(*game));
            std::this_thread::sleep_for(std::chrono::duration<double>(GameDriver::FrameTime - frame.Seconds()));
        }
        return time.Seconds();
    }
    double WaitForMenu() {
        return Wait([] { return Scenes::ActiveName() == "MainMenu" && !GameBootLoadingScreen::IsActive(); });
    }
    double WaitForCave() {
        Scenes::Load("Battle");
        return Wait([] { return GameDriver::FindElement("DepartBtn") != nullptr; });
    }
    void Depart() {
        game->Tap("DepartBtn");
        while (!Scene::Find<WordBossBehaviour>()) game->Step();
        health = Scene::Find<PlayerHealth>();
    }
    // What the press leads to happens in the next frame, which can be measured.
    static void PressInNextFrame(const std::string& element) {
        const Vector2 place = GameDriver::FindElement(element)->Rect()->ScreenRect().Center();
        Input::FeedPointer({Input::PointerChange::Kind::Press, 0, place, {}});
        Input::FeedPointer({Input::PointerChange::Kind::Release, 0, place, {}});
    }
    // Or the clock would stand still.
    static void ChooseWhatIsOffered() {
        const SceneNode* card = Scene::FindNodeContaining("SkillOfferCard_");
        if (GameDriver::FindElement("放弃挑战")) PressInNextFrame("放弃挑战");  // it lies over the cards
        else if (card) PressInNextFrame(card->Name());
    }
    void KeepAlive() const {
        health->SetMaxHp(1e9f);
        health->Heal(1e9f, true);
    }

    std::optional<GameDriver> game;
    Ref<PlayerHealth> health;
    double longestFrame = 0.0;  // milliseconds of work
};

// The first start unpacks the books and their recordings.
void FromTheStartToTheMenu(benchmark::State& state) {
    const bool isFirst = state.range(0) == 1;
    double longest = 0.0;
    for (auto _ : state) {
        if (isFirst) Files::Delete(Folders::PersistentData());
        const Stopwatch time;
        WholeGame player;
        player.WaitForMenu();
        state.SetIterationTime(time.Seconds());
        longest = std::max(longest, player.longestFrame);
    }
    state.counters["worst frame ms"] = longest;
}
BENCHMARK(FromTheStartToTheMenu)
    ->ArgName("first")
    ->Arg(1)
    ->Arg(0)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(3);

// While the cave is made the player reads the words; from the press on "depart" on the hero obeys.
void FromTheLoadoutIntoTheCave(benchmark::State& state) {
    double longest = 0.0, departure = 0.0;
    for (auto _ : state) {
        WholeGame player;
        player.WaitForMenu();
        player.longestFrame = 0.0;
        GameManager::Instance().CurrentVocabId = HardestBook;
        state.SetIterationTime(player.WaitForCave());
        longest = std::max(longest, player.longestFrame);
        player.PressInNextFrame("DepartBtn");
        for (int i = 0; i < 10; ++i) departure = std::max(departure, StepMilliseconds(*player.game));
    }
    state.counters["worst frame ms"] = longest;
    state.counters["departure ms"] = departure;
}
BENCHMARK(FromTheLoadoutIntoTheCave)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(3);

// From the boss's death to the next one: the worst frame, and the one in which the next task begins.
void ATaskBegins(benchmark::State& state) {
    double worst = 0.0, begins = 0.0;
    for (auto _ : state) {
        WholeGame player;
        player.WaitForMenu();
        GameManager::Instance().CurrentVocabId = HardestBook;
        player.WaitForCave();
        player.Depart();
        for (int task = 0; task < 2; ++task) {
            player.KeepAlive();
            auto* boss = Scene::Find<WordBossBehaviour>();
            while (!boss->IsDead()) boss->TakeDamage(1e9f, DamageType::Spell, false);
            while (GameManager::Instance().CurrentTaskIndex == task) {
                const double frame = StepMilliseconds(*player.game);
                const bool hasBegun = GameManager::Instance().CurrentTaskIndex != task;
                (hasBegun ? begins : worst) = std::max(hasBegun ? begins : worst, frame);
                player.ChooseWhatIsOffered();
            }
        }
    }
    state.counters["begins ms"] = begins;
    state.counters["worst other ms"] = worst;
}
BENCHMARK(ATaskBegins)->Unit(benchmark::kMillisecond)->Iterations(2);

// The fifth task's monsters around a hero with the heaviest weapons and all skills, under the whole interface.
void WorstFight(benchmark::State& state) {
    WholeGame player;
    player.WaitForMenu();
    GameManager::Instance().CurrentVocabId = HardestBook;
    // Mostly the same fight, however long the threads took: runs can be compared.
    Random::Seed(21);
    player.WaitForCave();
    player.Depart();
    Random::Seed(21);
    player.KeepAlive();
    Scene::Find<LetterMonsterSpawner>()->SetTaskDifficultyIndex(FifthTask);
    auto* relics = Scene::Find<RelicEquipment>();
    while (relics->TryUnequipToBag(0)) {
    }
    for (const char* word : {"far", "bee", "and", "or"}) {
        relics->TryEquipDirect(RunRelicItem::Create(-1, word, 8, false, HardestBook));
    }
    auto* map = Scene::Find<BattleMap>();
    auto* skills = Scene::Find<SkillLoadout>();
    auto* controller = Scene::Find<SkillController>();
    const auto addMonsters = [&] {
        const Vector2 here = player.health->Node().Position();
        const auto isNear = [&](const LetterMonster* monster) {
            return Distance(monster->Node().Position(), here) < 16.0f;
        };
        for (auto near = std::ranges::count_if(Scene::FindAll<LetterMonsterBehaviour>(), isNear); near < Awake;) {
            const Vector2 place = here + Random::InsideUnitCircle() * 14.0f;
            if (!map->QueryWalkableForMovement(place)) continue;
            SceneNode& node = SceneNode::Create("Monster");
            node.SetPosition(place);
            node.Add<LetterMonsterBehaviour>().Setup(
                {.letter = static_cast<char>('a' + Random::Range(0, 26)), .qualityTier = 2});
            ++near;
        }
    };

    double emitting = 0.0, pixels = 0.0, fastestPixels = 1e9, worst = 0.0, calls = 0.0, triangles = 0.0;
    int64_t allocations = 0;
    int frame = 0;
    const auto& all = SkillCatalog::AllSkillDefinitions();
    for (auto _ : state) {
        state.PauseTiming();
        if (frame % 60 == 0) addMonsters();
        if (frame % 6 == 0) {
            skills->SetSlot(0, all[static_cast<size_t>(frame / 6) % all.size()].Id, 6);
            skills->ResetAllCooldowns();
            Scene::Find<PlayerMana>()->Restore(1e6f);
            controller->TryCastSmart(0);
        }
        ++frame;
        player.KeepAlive();
        player.ChooseWhatIsOffered();
        state.ResumeTiming();
        const int64_t allocationsBefore = CountAllocations();
        const double cost = StepMilliseconds(*player.game);
        allocations += CountAllocations() - allocationsBefore;
        if (frame > 1) worst = std::max(worst, cost);  // in the first one all those monsters appear
        state.PauseTiming();
        const Stopwatch emit;
        const int64_t allocationsBeforeDrawing = CountAllocations();
        Renderer::DrawFrame();
        allocations += CountAllocations() - allocationsBeforeDrawing;
        emitting += emit.Milliseconds();
        const Stopwatch fill;
        Renderer::Finish();
        pixels += fill.Milliseconds();
        fastestPixels = std::min(fastestPixels, fill.Milliseconds());
        calls += Renderer::LastFrame().batches;
        triangles += Renderer::LastFrame().triangles;
        state.ResumeTiming();
    }
    const auto average = [](double sum) { return benchmark::Counter(sum, benchmark::Counter::kAvgIterations); };
    state.counters["worst ms"] = worst;
    state.counters["emitting ms"] = average(emitting);
    state.counters["pixels ms"] = average(pixels);
    state.counters["alive"] = BattleEnemyRegistry::ActiveCount();
    state.counters["calls"] = average(calls);
    state.counters["triangles"] = average(triangles);
    state.counters["allocations"] = average(static_cast<double>(allocations));
}
BENCHMARK(WorstFight)->Unit(benchmark::kMillisecond)->Iterations(600);

}  // namespace
