// Somebody plays runs; what must hold in every moment of a battle is watched meanwhile.
#include "Core/ItemType.h"
#include "Core/SkillId.h"
#include "Tests/Support/Pilot.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <set>

#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/BattleUnit.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Tests/Scripts/Data/SaveFolder.h"

namespace {

constexpr double Seconds = 90.0;  // of play
constexpr int MoreNodes = 400;    // than at the start: loot, shots and effects come and go

struct Loadout {
    uint32_t seed;
    std::vector<std::string> words;
    std::vector<EquippedSkillEntry> skills;
};
// Seeds have to differ, because the test names are made from them and a suite cannot have two
// tests of one name.
const Loadout Loadouts[] = {
    {1, {"in", "dog"}, {{SkillId::ManaSurge, 1}, {}, {}, {}}},
    {2,
     {"mother"},
     {{SkillId::SummonMinion, 2}, {SkillId::SummonTurret, 2}, {SkillId::SummonPet, 1}, {SkillId::PhaseDash, 1}}},
};

// Without monsters, of which each task brings more.
int CountNodes(std::span<SceneNode* const> nodes) {
    int count = 0;
    for (const SceneNode* node : nodes) {
        // A unit is skipped together with everything below it, as the count does not go down into
        // its children.
        if (!node->Get<BattleUnit>()) count += 1 + CountNodes(node->Children());
    }
    return count;
}

class PilotTest : public SaveFolder, public testing::WithParamInterface<Loadout> {
protected:
    // Looks at one moment of the run and notes what is wrong instead of failing at once, so play
    // goes on and one run can show several faults. While the hero or the map is missing there is
    // nothing to check.
    void CheckMoment() {
        const auto* health = Scene::Find<PlayerHealth>();
        const auto* mana = Scene::Find<PlayerMana>();
        const BattleMap* map = BattleMapCache::Current();
        if (!health || !mana || !map) return;
        // Asking whether the value is not within its range, rather than whether it is outside,
        // also catches a NaN, for which each comparison is false.
        if (!(health->Hp() >= 0.0f && health->Hp() <= health->MaxHp())) Blame("the hero's hit points");
        if (!(mana->Mana() >= 0.0f && mana->Mana() <= mana->MaxMana())) Blame("the hero's mana");
        if (!map->IsWalkableForMovement(health->Node().Position())) Blame("the hero stands in rock");
        const auto checkGround = [&](const BattleUnit& unit) {
            // Crystals and the dead are allowed to be where nobody could walk.
            if (unit.UnitKind() == BattleUnit::Kind::Crystal || unit.IsDead()) return;
            if (!map->IsWalkableForMovement(unit.Node().Position())) Blame(unit.Node().Name() + " stands in rock");
        };
        BattleEnemyRegistry::ForEach(checkGround);
        BattlePlayerSideThreatQueries::ForEachRegisteredThreat(checkGround);
    }
    void Blame(const std::string& what) { _faults.insert(what); }

    // A set, so a fault that lasts for many frames is reported once.
    std::set<std::string> _faults;
};

TEST_P(PilotTest, ARunCanBePlayed) {
    GameDriver game({.width = 640, .height = 360, .onStart = Game::Options().onStart, .pace = FramePace(30)});
    ASSERT_TRUE(game.RunUntil([] { return DataServiceLocator::Data() && Scenes::ActiveName() == "MainMenu"; }, 30));
    // Seeded after the menu has come up, so that random numbers drawn while loading do not shift
    // those of the run.
    Random::Seed(GetParam().seed);
    GameManager& run = GameManager::Instance();
    run.ResetRunState();
    run.CurrentVocabId = 1;
    run.EquippedSkills = GetParam().skills;
    run.StarterItemStacks = {{ItemType::SmallHpPotion, 3}};
    run.StarterQuickBar = {{ItemType::SmallHpPotion}};
    for (const std::string& word : GetParam().words) run.PrepRelicPicks.push_back({.English = word, .WordId = -1});
    // The skills, potions and words are in place before the battle scene is loaded.
    Scenes::Load("Battle");
    ASSERT_TRUE(game.RunUntil([] { return GameDriver::FindElement("DepartBtn"); }, 60));
    game.Tap("DepartBtn");
    game.Run(1.0);  // until all packs have come

    // The starting point for the comparison after play: more than 400 additional nodes would
    // suggest that something is piling up.
    const int nodes = CountNodes(Scene::RootNodes());
    Pilot pilot(game);
    pilot.Play(Seconds, [this] { CheckMoment(); });
    RecordProperty("run", pilot.Details());

    const Pilot::Diary& diary = pilot.GetDiary();
    EXPECT_EQ(diary.trouble, "");
    EXPECT_GT(diary.kills, 0);
    EXPECT_LT(diary.longestPause, 28.0);  // a boss can bring three levels at once, each with a word to spell
    EXPECT_LT(diary.stuck, 10.0);
    EXPECT_LT(CountNodes(Scene::RootNodes()), nodes + MoreNodes);
    // Each fault becomes a failure of its own, after the checks of the diary.
    for (const std::string& fault : _faults) ADD_FAILURE() << fault;
    for (const Log::Entry& entry : Log::Entries()) EXPECT_NE(entry.level, Log::Level::Error) << entry.message;
    // The details are recorded as a property in any case and printed only if something failed.
    if (HasFailure()) fmt::print("{}\n{}\n", pilot.Report().Line(), pilot.Details());
}

INSTANTIATE_TEST_SUITE_P(Loadouts, PilotTest, testing::ValuesIn(Loadouts),
                         [](const auto& info) { return fmt::format("Seed{}", info.param.seed); });

}  // namespace
