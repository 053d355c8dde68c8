/*
 * Runs letter monsters in a scene and checks their strength, their attacks, the traits of single
 * letters and how the spawner fills a cave. MakeLetter puts a monster of a given letter and tier
 * at a place, and Wait or SceneFrame moves the game on. Most effects are read from the monsters
 * themselves or from the hits counted by a player with huge hp. Freezing holds a monster in place
 * while its traits go on, and charming makes it change sides. The waits are matched to the phases
 * of the traits, so a change in their timing shifts what a test sees.
 */
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Enemies/MonsterProjectile.h"
#include "Battle/Enemies/RangedMonsterBehaviour.h"
#include "Battle/Enemies/Traits/LetterTraitStealth.h"
#include "Battle/Enemies/Traits/LetterTraitSuicideBomb.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerStats.h"
#include "Core/GameEvents.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/UiText.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/MonsterTest.h"
#include "Tests/Support/TestUnit.h"

namespace {

using Kind = BattleUnit::Kind;

// Gives the tests a player at the origin who has too much hp to die and counts the hits. It is
// made after the base class has set up the scene.
class LetterMonstersTest : public MonsterTest {
protected:
    LetterMonstersTest() : MonsterTest(11) {}
    void SetUp() override {
        MonsterTest::SetUp();
        player = &TestUnit::Create(Kind::Player, {}, 1e6f);
        player->Node().SetTag("Player");
    }

    TestUnit* player;
};

TEST_F(LetterMonstersTest, AreAsStrongAsTheirLetters) {
    // The table holds rounded values, so each tolerance below is a little over half of the last
    // digit: 0.6 for whole hp, 0.006 for speeds with two decimals and 0.06 for damage with one.
    const struct {
        char letter;
        float hp, speed, damage;
    } melee[] = {{'a', 60, 2.86f, 17.8f}, {'b', 141, 2.28f, 8.3f}, {'c', 123, 3.0f, 11.3f}, {'d', 68, 3.08f, 10.3f},
                 {'e', 71, 4.06f, 10.8f}, {'f', 72, 3.0f, 10.8f},  {'g', 78, 5.28f, 11.3f}, {'h', 62, 3.0f, 21.7f}};
    for (const auto& m : melee) {
        SCOPED_TRACE(m.letter);
        const auto& monster = MakeLetter<LetterMonsterBehaviour>(m.letter, {50, 0});
        EXPECT_NEAR(monster.MaxHp(), m.hp, 0.6f);
        EXPECT_NEAR(monster.MoveSpeed(), m.speed, 0.006f);
        EXPECT_NEAR(monster.ContactDamage(), m.damage, 0.06f);
    }
    // The ranged form of a letter has its own values: b has 141 hp in melee but 90 here.
    const auto& ranged = MakeLetter<RangedMonsterBehaviour>('b', {50, 0});
    EXPECT_NEAR(ranged.MaxHp(), 90, 0.6f);
    EXPECT_NEAR(ranged.ContactDamage(), 6.0f, 0.06f);
}

TEST_F(LetterMonstersTest, ChiefsHaveLargerNamesThanElites) {
    for (const int tier : {0, 2, 3}) MakeLetter('b', {}, tier);
    std::vector<float> sizes;
    for (const UiText* name : LabelsCanvas::Get().Node().GetAllInChildren<UiText>()) {
        sizes.push_back(name->Style().size);
    }
    // Tier 0 makes no label, so three monsters leave two sizes, in the order in which they were
    // made: 16 for tier 2 and 20 for tier 3.
    EXPECT_EQ(sizes, (std::vector<float>{16.0f, 20.0f}));
}

TEST_F(LetterMonstersTest, AMeleeMonsterRunsUpAndStrikesAtOnce) {
    auto& monster = MakeLetter<LetterMonsterBehaviour>('a', {8, 0});
    Wait(1.0);
    // At a speed of 2.86 it gets from 8 to about 5.1 in the first second, which is too far away to
    // strike.
    EXPECT_LT(monster.Node().Position().x, 6.0f);
    EXPECT_EQ(player->hits, 0);
    Wait(3.0);
    EXPECT_GE(player->hits, 1);
    const int before = player->hits;
    monster.Status()->SetFrozen(2.0f);
    // This ends just before the freeze does, so a single blow would mean that frozen monsters
    // strike.
    Wait(1.9);
    EXPECT_EQ(player->hits, before);
}

// How many blows a hero who stands among them gets in a second.
TEST_F(LetterMonstersTest, CrowdsStrikeAsOftenAsTheyShould) {
    const struct {
        int monsters;
        double blows;
    } crowds[] = {{1, 0.9}, {4, 2.6}, {8, 5.9}};
    for (const auto& crowd : crowds) {
        SCOPED_TRACE(crowd.monsters);
        // The crowd before must be gone. This clears the fixture's player too, so the test goes on
        // with a hero of its own and must not touch that pointer.
        World::Reset();
        ArmedHero hero;
        for (int i = 0; i < crowd.monsters; ++i) {
            MakeLetter<LetterMonsterBehaviour>(
                'a', Math::DirectionOf(360.0f * static_cast<float>(i) / static_cast<float>(crowd.monsters)) * 4.0f);
        }
        int blows = 0;
        float healthy = 0.0f;
        constexpr double Seconds = 20.0;
        for (double time = 0.0; time < Seconds; time += 0.02) {
            // Healing comes before the reading, so that the hero survives 20 seconds and the loss
            // measured below belongs to this one frame.
            hero.health->Heal(1e6f, true);
            healthy = hero.health->Hp();
            SceneFrame();
            // One blow takes about 13.9 hp from this hero. Several may land in one frame: a loss
            // of 27.8 counts as 2.
            blows += Math::RoundToInt((healthy - hero.health->Hp()) / 13.9f);
        }
        EXPECT_NEAR(blows / Seconds, crowd.blows, 0.25 * crowd.blows);
    }
}

TEST_F(LetterMonstersTest, ARangedMonsterShootsFromAfar) {
    auto& monster = MakeLetter<RangedMonsterBehaviour>('a', {10, 0});
    Wait(6.0);
    EXPECT_GE(player->hits, 1);
    // It started at 10 and may come nearer, but has to keep its distance while it shoots.
    EXPECT_GT(Distance(monster.Node().Position(), player->Node().Position()), 7.0f);
}

TEST_F(LetterMonstersTest, ADeathPaysOnceAndCharmedMonstersFightOthers) {
    std::vector<LetterMonsterKill> kills;
    const auto subscription =
        GameEvents::OnLetterMonsterKilled.Add([&](const LetterMonsterKill& k) { kills.push_back(k); });
    auto& traitor = MakeLetter<LetterMonsterBehaviour>('a', {20, 0});
    auto& victim = MakeLetter<LetterMonsterBehaviour>('h', {21, 0});
    traitor.Status()->SetCharmed(60.0f);
    const float before = victim.HpNormalized();
    Wait(1.5);  // not long enough to kill it
    EXPECT_LT(victim.HpNormalized(), before);
    EXPECT_EQ(traitor.HpNormalized(), 1.0f);

    victim.TakeDamage(PlayerStats::HarvestExecuteDamage, DamageType::Physical, false);
    // The blow before has killed it already. This one hits a dead monster and must not report a
    // second kill.
    victim.TakeDamage(100, DamageType::Physical, false);
    ASSERT_EQ(kills.size(), 1u);
    EXPECT_EQ(kills[0].Letter, 'h');
    // That is 8.64, rounded to 9. 104 is the character code of h.
    EXPECT_EQ(kills[0].Exp, 9);  // 0.72 × (104 − 92)
    // The handler refers to the local list, so it has to go before the list does.
    GameEvents::OnLetterMonsterKilled.Remove(subscription);
}

TEST_F(LetterMonstersTest, APlayerWhoRunsFromABombGetsAway) {
    for (const auto& [tier, armingDistance] : {std::pair(0, 5.0f), std::pair(3, 9.4f)}) {
        SCOPED_TRACE(tier);
        // The run of the round before has left the player far from the origin.
        player->Node().SetPosition(Vector2{});
        // The reference turns false once the bomb is gone, which ends the chase below.
        const Ref<BattleUnit> alive = MakeLetter<LetterMonsterBehaviour>('c', {armingDistance, 0}, tier);
        Wait(0.3);  // before the player reacts
        while (alive) {
            const Vector2 away = player->Node().Position() - alive->Node().Position();
            // The player flees straight from the bomb at 6.5 units a second, which is 0.13 a
            // frame.
            player->Node().SetPosition(Vector2(player->Node().Position()) + away.Normalized() * (6.5f * 0.02f));
            SceneFrame();
        }
        EXPECT_EQ(player->hits, 0);
    }
    // Against a player who stands still the same bomb hits, and exactly once. Without this the
    // escapes above would prove little.
    MakeLetter<LetterMonsterBehaviour>('c', Vector2(player->Node().Position()) + Vector2{4, 0});
    player->hits = 0;
    Wait(3.0);
    EXPECT_EQ(player->hits, 1);
}

TEST_F(LetterMonstersTest, ACloakedMonsterHidesAgainAndAgain) {
    auto& monster = MakeLetter<LetterMonsterBehaviour>('j', {15, 0}, 3);
    monster.Status()->SetFrozen(100.0f);  // the cloak works on
    const auto* cloak = monster.Get<LetterTraitStealth>();
    ASSERT_TRUE(cloak);
    using Phase = LetterTraitStealth::Phase;
    Wait(2.7);
    EXPECT_EQ(cloak->CurrentPhase(), Phase::Hidden);
    EXPECT_TRUE(monster.IsPassedByProjectiles());
    // The limit of 500 frames lets the test fail instead of hanging if the phase never comes.
    for (int step = 0; step < 500 && cloak->CurrentPhase() != Phase::Cooling; ++step) SceneFrame();
    EXPECT_EQ(cloak->CurrentPhase(), Phase::Cooling);
    EXPECT_FALSE(monster.IsHiddenFromAim());
    Wait(0.3);  // the cooldown was over while it was hidden
    EXPECT_EQ(cloak->CurrentPhase(), Phase::Fading);
}

TEST_F(LetterMonstersTest, OfSeveralAurasTheStrongestWorksButAllHeal) {
    // Frozen units stay where they are put and don't fight, so only the auras change their hp and
    // their multipliers.
    const auto stand = [](char letter, Vector2 place, int tier = 0) -> LetterMonster& {
        auto& monster = MakeLetter<LetterMonsterBehaviour>(letter, place, tier);
        monster.Status()->SetFrozen(100.0f);
        return monster;
    };
    LetterMonster &inside = stand('b', {30, 0}), &charmed = stand('b', {30, 1}), &outside = stand('b', {44, 0});
    charmed.Status()->SetCharmed(100.0f);
    std::vector<SceneNode*> carriers;
    // Twelve carriers share one place: two ordinary ones and an elite for each letter. They are
    // about 1 unit from the first two monsters and 13 from the one outside.
    for (const int tier : {0, 2, 0}) {
        for (const char aura : {'o', 'q', 's', 't'}) {
            carriers.push_back(&stand(aura, {31, 0}, tier).Node());
        }
    }
    // Leaves room for healing, which would show nothing at full hp.
    inside.TakeDamage(0.5f * inside.MaxHp(), DamageType::Physical, false);
    Wait(0.1);
    const float before = inside.HpNormalized();
    Wait(1.0);
    // Each of the three healers adds its share of the maximum: 0.06 in a second.
    EXPECT_NEAR(inside.HpNormalized() - before, 0.015f + 0.03f + 0.015f, 0.001f);
    const auto expect = [](LetterMonster& monster, float speed, float damage) {
        EXPECT_NEAR(monster.Status()->GetMoveSpeedMultiplier(), speed, 1e-4f);
        EXPECT_NEAR(monster.Status()->LetterEmpowerDamageMul(), damage, 1e-4f);
    };
    expect(inside, 1.42f, 1.46f);
    // The charmed monster has changed sides: the 0.42 that speeds up the one inside is taken from
    // its speed. Its damage bonus stays.
    expect(charmed, 0.58f, 1.46f);
    expect(outside, 1.0f, 1.0f);

    for (SceneNode* carrier : carriers) carrier->Destroy();
    // The auras have to wear off soon after their carriers are gone, without any call that ends
    // them.
    Wait(0.2);
    expect(inside, 1.0f, 1.0f);
    expect(charmed, 1.0f, 1.0f);
}

TEST_F(LetterMonstersTest, CharmEndsWhatATraitHasBegun) {
    auto& bomb = MakeLetter<LetterMonsterBehaviour>('c', {4, 0});
    auto& cloaked = MakeLetter<RangedMonsterBehaviour>('j', {0, 18});
    // Holds it at its place until about the time when it is hidden.
    cloaked.Status()->SetFrozen(2.7f);
    Wait(0.3);
    // Charming proves something only if the bomb has already begun to act, hence the assertion.
    ASSERT_TRUE(bomb.Get<LetterTraitSuicideBomb>()->DrivesUnit());
    bomb.Status()->SetCharmed(60.0f);
    // Together with the 0.3 s above this makes 2.7 s, the time after which the cloak was complete
    // in the test before.
    Wait(2.4);
    ASSERT_TRUE(cloaked.IsHiddenFromAim());
    cloaked.Status()->SetCharmed(60.0f);
    Wait(0.1);
    EXPECT_FALSE(cloaked.IsHiddenFromAim());
    EXPECT_EQ(player->hits, 0);

    auto& healer = MakeLetter<LetterMonsterBehaviour>('t', {60, 0});
    const auto& healed = MakeLetter<LetterMonsterBehaviour>('a', {61, 0});
    Wait(0.5);
    const auto* motes = healed.Node().GetInChildren<ParticleSystem>();
    ASSERT_TRUE(motes && motes->IsPlaying());
    healer.Status()->SetCharmed(60.0f);
    Wait(0.1);
    EXPECT_FALSE(motes->IsPlaying());

    // Each fights for the player.
    const auto& nearBomb = MakeLetter<LetterMonsterBehaviour>('b', Vector2(bomb.Node().Position()) + Vector2{3, 0});
    const auto& nearCloaked = MakeLetter<LetterMonsterBehaviour>('b', {0, 28});
    Wait(5.0);
    EXPECT_LT(nearBomb.HpNormalized(), 1.0f);
    EXPECT_LT(nearCloaked.HpNormalized(), 1.0f);
}

TEST_F(LetterMonstersTest, TheCaveFillsAwayFromThePlayer) {
    const Ref<BattleMap> map = SceneNode::Create("BattleMap").Add<BattleMap>();
    map->SetRunVocabLevel(1);
    map->Start(map->GenerateWithProgress([](float) {}));
    // The grid isn't there at once after the start, so frames have to run until it is, 600 at
    // most.
    for (int i = 0; i < 600 && !map->HasCaveMovementGrid(); ++i) SceneFrame();
    Wait(0.5);
    ASSERT_TRUE(map->HasCaveMovementGrid());
    player->Node().SetPosition(map->GetStartPosition());

    auto& spawner = SceneNode::Create("Director").Add<LetterMonsterSpawner>();
    spawner.Init(1, 1, player->Node());
    spawner.SetTaskDifficultyIndex(0);
    Wait(0.5);
    EXPECT_GT(spawner.ActiveCount(), 150);
    EXPECT_LT(spawner.ActiveCount(), 300);
    BattleEnemyRegistry::ForEach([&](const BattleUnit& monster) {
        EXPECT_TRUE(map->IsWalkableForMovement(monster.Node().Position()));
        EXPECT_GT(Distance(monster.Node().Position(), player->Node().Position()), 29.0f);
    });

    // The next task's monsters replace these, wherever the player stands by then.
    const int before = spawner.ActiveCount();
    // The index replaces the old monsters. The call itself makes a first batch and the frames that
    // follow make the rest.
    spawner.SetTaskDifficultyIndex(1);
    EXPECT_LT(spawner.ActiveCount(), 50) << "not all in one frame";
    Wait(0.5);
    // The registry would count more than the spawner if monsters of the old task were left.
    EXPECT_EQ(BattleEnemyRegistry::ActiveCount(), spawner.ActiveCount());
    EXPECT_GT(spawner.ActiveCount(), before);

    // Packs that the grid places may stand 32 units from the player, all others at least 36. The nearest ones come first.
    int nearRefills = 0;
    for (int refill = 0; refill < 40; ++refill) {
        player->Node().SetPosition(map->GetRandomPositionInBounds());
        spawner.SetTaskDifficultyIndex(1);
        bool isNear = false;
        // No frame has run since the refill, so this sees the first batch, the nearest one. A
        // monster closer than 33 can only come from a pack that the grid has placed.
        BattleEnemyRegistry::ForEach([&](const BattleUnit& monster) {
            isNear = isNear || Distance(monster.Node().Position(), player->Node().Position()) < 33.0f;
        });
        nearRefills += isNear;
        SceneFrame();
    }
    // At most 8 of the 40 refills, a fifth, may have needed the grid for a near pack.
    EXPECT_LT(nearRefills, 9);

    const Vector2 bossPlace = map->GetRandomPositionAwayFrom(player->Node().Position(), 100.0f);
    const int guards = spawner.SpawnBossGuards(bossPlace);
    EXPECT_GE(guards, 5);
    EXPECT_LE(guards, 24);
}

}  // namespace
