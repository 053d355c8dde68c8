// How long the game stands still when a window of the battle opens: for the first time, and later. A frame has 16 ms, and
// a phone takes three times as long. Letters and painted boxes are kept by the program: what the first opening costs a
// player is seen when a window is measured alone, with --benchmark_filter=OpenWindow/1/
#include <benchmark/benchmark.h>

#include "Battle/Features/NpcShopBehaviour.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/Windows/RelicDetail.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Tests/Support/FrameTime.h"

namespace {

void OpenBackpack(BattleHud& hud) { hud.Toggle(BattleGameplayPause::Backpack); }
void OpenCharacter(BattleHud& hud) { hud.Toggle(BattleGameplayPause::CharacterPanel); }
void OpenQuitConfirm(BattleHud& hud) { hud.Toggle(BattleGameplayPause::QuitConfirm); }
void OpenLevelUp(BattleHud& hud) { hud.ShowUpgradePanel(2); }
void OpenRelic(BattleHud& hud) { hud.Panel<RelicDetail>()->ShowWorn(0); }
void OpenShop(BattleHud&) { GameDriver::FindElement("打开商店")->GetInParents<Button>()->Click(); }
void OpenSettlement(BattleHud& hud) {
    hud.ShowSettlement({.masteredWordIds = {1, 2, 3}, .vocabId = 1, .victory = true, .onContinueExplore = [] {}});
}

constexpr struct {
    const char* name;
    void (*open)(BattleHud& hud);
    BattleGameplayPause::Reason reason;
} Windows[] = {
    {"backpack", OpenBackpack, BattleGameplayPause::Backpack},
    {"character", OpenCharacter, BattleGameplayPause::CharacterPanel},
    {"quit", OpenQuitConfirm, BattleGameplayPause::QuitConfirm},
    {"level-up", OpenLevelUp, BattleGameplayPause::UpgradePanel},
    {"relic", OpenRelic, BattleGameplayPause::RelicDetail},
    {"shop", OpenShop, BattleGameplayPause::Shop},
    {"settlement", OpenSettlement, BattleGameplayPause::Settlement},
};

void OpenWindow(benchmark::State& state) {
    const auto& window = Windows[state.range(0)];
    GameDriver game({.width = 1920, .height = 1080, .onStart = Game::Options().onStart});
    game.RunUntil([] { return DataServiceLocator::Data() && Scenes::ActiveName() == "MainMenu"; }, 30);
    GameManager::Instance().CurrentVocabId = 1;
    GameManager::Instance().PrepRelicPicks = {{.English = "dog", .WordId = -1}};
    Scenes::Load("Battle");
    game.RunUntil([] { return GameDriver::FindElement("DepartBtn"); }, 60);
    game.Tap("DepartBtn");
    const Vector3 teacher = Scene::Find<NpcShopBehaviour>()->Node().Position();
    Scene::FindByTag("Player")->SetPosition(teacher - Vector3{0.0f, 3.0f, 0.0f});  // whose shop is one of the windows
    game.Run(1.0);
    BattleHud& hud = *BattleHud::Instance();
    for (const char* word : {"strawberry", "window", "representative", "communication"}) {
        hud.OfPlayer<RelicBag>()->PickUp(RunRelicItem::Create(-1, word, 5, false, 1));
    }
    const auto measure = [&] {
        const double milliseconds = MillisecondsOf([&] {
            window.open(hud);
            game.Step();
        });
        hud.Close(window.reason);
        game.Run(0.1);
        return milliseconds;
    };
    state.SetLabel(window.name);
    state.counters["first ms"] = measure();
    for (auto _ : state) state.SetIterationTime(measure() / 1000.0);
}

BENCHMARK(OpenWindow)
    ->DenseRange(0, std::size(Windows) - 1)
    ->Iterations(20)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
