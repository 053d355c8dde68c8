// What is only unfair when two rules meet: a slide along a monster that ends in rock, several who stun at once.
#include <fmt/format.h>

#include "Battle/Enemies/RangedMonsterBehaviour.h"
#include "Battle/Flow/RunLevelUps.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerCombatState.h"
#include "Battle/Relics/AttackProjectile.h"
#include "Battle/Relics/RelicProjectileArt.h"
#include "Battle/Units/CharacterBlockerIdentity.h"
#include "Battle/Units/ShotDeflection.h"
#include "Core/GameManager.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/MonsterTest.h"
#include "Tests/Support/TestUnit.h"

namespace {

class FairFightTest : public MonsterTest {
protected:
    FairFightTest() : MonsterTest(3) {}
};

// Knocks the hero against a monster's collider beside rock 3000 times, from random places and
// directions. Each wall alone may stop him correctly, so the case that counts is the slide along
// the box with rock at its end.
TEST_F(FairFightTest, NobodyIsPushedIntoRockAlongAMonster) {
    BattleMap& map = SceneNode::Create("BattleMap").Add<BattleMap>();
    // Generation is a routine that advances only while frames pass, so the loop has to pump frames
    // until it ends. The map can't be sampled for places before that.
    const RoutineHandle making = map.Start(map.GenerateWithProgress(nullptr));
    while (making.IsRunning()) SceneFrame();
    BattleMapCache::SetCurrent(&map);
    ArmedHero hero;
    SceneNode& monster = SceneNode::Create("Monster");
    monster.Add<BoxCollider>().SetSize({1.5f, 1.5f});
    CharacterBlockerIdentity::Ensure(&monster, CharacterBlockerIdentity::Kind::MeleeMonster);

    // A place counts as at a wall if it is walkable itself and at least one point a unit away on
    // the four diagonals isn't.
    const auto isAtWall = [&map](Vector2 place) {
        const auto isRock = [&](float angle) { return !map.IsWalkableForMovement(place + Math::DirectionOf(angle)); };
        return map.IsWalkableForMovement(place) &&
               (isRock(45.0f) || isRock(135.0f) || isRock(225.0f) || isRock(315.0f));
    };
    int inRock = 0;
    for (int scuffle = 0; scuffle < 3000; ++scuffle) {
        Vector2 place;
        // The random offset of up to 3 units can end in rock or in the open, so it is drawn again
        // until the place fits.
        do {
            place = map.SamplePointFromWalkable() + Random::InsideUnitCircle() * 3.0f;
        } while (!isAtWall(place));
        hero.node.SetPosition(place);
        const Vector2 aside = Math::DirectionOf(Random::Range(0.0f, 360.0f));
        // The box is 1.5 wide and its centre 1.7 away, so along an axis its face is 0.95 from the
        // hero's centre. The knock is this direction plus at most one unit of noise, so it never
        // points away from the monster.
        monster.SetPosition(place + aside * 1.7f);
        hero.node.Get<PlayerController>()->ApplyKnockback(aside + Random::InsideUnitCircle(), 14.0f, false);
        Wait(0.2);
        // The bool adds 0 or 1. Counting the failures gives one message with their number instead
        // of up to 3000.
        inRock += !map.IsWalkableForMovement(hero.node.Position());
    }
    EXPECT_EQ(inRock, 0);
}

// Asks for a stun of 0.5 s every tenth frame for 500 frames, which at 0.02 s each are 10 s. If
// each request counted, the hero would be held almost throughout; one stun in two seconds makes
// five of them, or 2.5 s, which is inside the limits of 2 and 4.
TEST_F(FairFightTest, ManyStunsHoldNoLongerThanOneInTwoSeconds) {
    ArmedHero hero;
    auto& state = hero.node.Add<PlayerCombatState>();
    double held = 0.0;
    for (int i = 0; i < 500; ++i) {
        if (i % 10 == 0) state.ApplyStun(0.5f, DamageElement::None);  // by five letters in turn
        SceneFrame();
        if (state.IsStunned()) held += 0.02;
    }
    // The lower limit matters as well: a hero who can hardly be stunned at all would pass the
    // upper one.
    EXPECT_GT(held, 2.0);
    EXPECT_LT(held, 4.0);
}

// A stun may begin only in a frame in which the hero also loses health. Each kind of attacker
// meets a hero who evades some blows, then one who is invulnerable.
TEST_F(FairFightTest, OnlyWhatHitsStuns) {
    // Lambdas without captures convert to plain function pointers, so the makers can stand in a
    // table and run later, after the world has been reset for their case.
    const std::pair<const char*, void (*)()> stunners[] = {{"letter",
                                                            [] {
                                                                MakeLetter('r', {2.2f, 0.0f});
                                                            }},
                                                           {"small letter",
                                                            [] {
                                                                MakeLetter<RangedMonsterBehaviour>('r', {8.0f, 0.0f});
                                                            }},
                                                           {"boss",
                                                            [] {
                                                                MakeBoss("rub", PartOfSpeech::Verb, {2.5f, 0.0f});
                                                            }},
                                                           {"shooting boss", [] {
                                                                MakeBoss("rug", PartOfSpeech::Noun, {12.0f, 0.0f});
                                                            }}};
    for (const auto& [name, make] : stunners) {
        for (const bool isInvulnerable : {false, true}) {
            SCOPED_TRACE(fmt::format("{}, {}", name, isInvulnerable ? "invulnerable" : "evading"));
            // The reset comes before the hero is made, as an attacker left from the last case
            // could stun him too.
            World::Reset();
            ArmedHero hero;
            hero.Arm({"oyyyyy"}, 5);
            hero.attack->SetEnabled(false);
            hero.health->SetMaxHp(1e6f);
            // Without a real chance to evade, the first case would not show that an evaded blow
            // leaves no stun, so the test stops here.
            ASSERT_GT(hero.stats->TotalEvasionChance(), 0.2f);
            auto& state = hero.node.Add<PlayerCombatState>();
            if (isInvulnerable) hero.node.Get<PlayerCombatBuffs>()->ExtendInvulnerable(1000.0f);
            make();
            int stuns = 0;
            for (int step = 0; step < 2000; ++step) {
                // Health and stun are read right before the frame, so the comparison below covers
                // this one frame and no earlier damage.
                const float before = hero.health->Hp();
                const bool wasStunned = state.IsStunned();
                SceneFrame();
                // Only the change from free to stunned is judged. While a stun lasts, frames
                // without damage are normal.
                if (wasStunned || !state.IsStunned()) continue;
                ++stuns;
                EXPECT_LT(hero.health->Hp(), before);
            }
            // The evading hero must be stunned at least once, or the check in the loop would have
            // passed without ever running. The invulnerable one must never be.
            EXPECT_EQ(stuns > 0, !isInvulnerable);
        }
    }
}

// Pushes a stunned letter and a stunned boss to the right and expects neither to move that way.
TEST_F(FairFightTest, AFrozenOrStunnedUnitIsNotPushed) {
    ArmedHero hero;
    BattleUnit* const units[] = {&MakeLetter('a', {9.0f, 0.0f}), &MakeBoss("put", PartOfSpeech::Verb, {0.0f, 14.0f})};
    Wait(0.1);
    for (BattleUnit* unit : units) {
        unit->Status()->SetStunned(1.0f);
        unit->ApplyRecoil({1.0f, 0.0f}, 40.0f);
        SceneFrame();
        const float before = unit->Node().Position().x;
        // The wait is longer than the stun of 1 s, so a push that was merely stored and let go
        // afterwards would show as well. Only a greater x fails; a step to the left is allowed.
        Wait(1.2);
        EXPECT_LE(unit->Node().Position().x, before + 0.01f) << unit->Node().Name();
    }
}

// The boss stands above the hero, so a bite moves its letters down, to a negative local y. Both
// extremes are kept over 50 frames, because the lunge goes out and comes back and a single reading
// could miss it.
TEST_F(FairFightTest, ALongWordBitesWhomItTouches) {
    ArmedHero hero;
    hero.health->SetMaxHp(1e6f);
    auto& boss = MakeBoss("understand", PartOfSpeech::Verb, {0.0f, 2.2f});
    const SceneNode& letters = *boss.Node().FindChild("BossVisualRoot");
    float lowest = 0.0f, highest = 0.0f;
    for (int i = 0; i < 50; ++i) {
        SceneFrame();
        lowest = std::min(lowest, letters.LocalPosition().y);
        highest = std::max(highest, letters.LocalPosition().y);
    }
    EXPECT_LT(lowest, -0.05f);
    EXPECT_LT(highest, 0.3f) << "it jumps away from the hero";
}

// Forty letters attack from each distance, and some of them strike twice. The hero is put back to
// the origin for each, so the distance at the start is the same.
TEST_F(FairFightTest, ASecondBlowFollowsItsTarget) {
    ArmedHero hero;
    hero.health->SetMaxHp(1e6f);
    hero.health->Heal(1e6f, true);
    for (const float from : {5.0f, 2.2f}) {
        int second = 0;
        for (int i = 0; i < 40; ++i) {
            hero.node.SetPosition(Vector2{});
            auto& monster = MakeLetter('m', {from, 0.0f});
            std::vector<float> blows;
            // There are up to 100 frames for the first blow. It sets the counter to 20, which
            // leaves 19 more frames; a second blow doesn't set it again, so a wrong third one
            // would still be caught in what remains.
            for (int left = 100; left > 0; --left) {
                const float before = hero.health->Hp();
                SceneFrame();
                if (hero.health->Hp() >= before) continue;
                blows.push_back(before - hero.health->Hp());
                if (blows.size() == 1) left = 20;
            }
            ASSERT_FALSE(blows.empty());
            if (blows.size() > 1) {
                ++second;
                // Near a million a float moves in steps of 0.0625, so each measured blow can be
                // off by about 0.03. The tolerance of 0.1 covers the rounding of both blows.
                EXPECT_NEAR(blows[1], 0.62f * blows[0], 0.1f);
            }
            EXPECT_LE(blows.size(), 2u);
            monster.Node().Destroy();
            Wait(1.2);
        }
        // The second blow is a matter of chance: of 40 letters 9 to 26 must strike it, whether
        // they start far away or close by.
        EXPECT_GT(second, 8) << from;
        EXPECT_LT(second, 27) << from;
    }
}

TEST_F(FairFightTest, AFrozenLetterStrikesNoSecondBlow) {
    ArmedHero hero;
    hero.health->SetMaxHp(1e6f);
    hero.health->Heal(1e6f, true);
    for (int i = 0; i < 20; ++i) {
        auto& monster = MakeLetter('m', {1.5f, 0.0f});
        // Keeps the hero exactly 1.5 to the left of the letter in each frame, so a missing second
        // blow can't be explained by the distance.
        const auto stay = [&] {
            hero.node.SetPosition(Vector2(monster.Node().Position()) - Vector2{1.5f, 0.0f});
            SceneFrame();
        };
        const float before = hero.health->Hp();
        for (int step = 0; step < 100 && hero.health->Hp() >= before; ++step) stay();
        const float afterBlow = hero.health->Hp();
        // Frozen as soon as the first blow has landed. The 25 frames that follow are more than the
        // 19 in which the test above looks for a second blow.
        monster.Status()->SetFrozen(1.0f);
        for (int step = 0; step < 25; ++step) stay();
        EXPECT_EQ(hero.health->Hp(), afterBlow);
        monster.Node().Destroy();
        Wait(1.2);
    }
}

// Shoots past a letter that deflects shots, 60 times for each of two tiers, and wants a mixture of
// hits and misses.
TEST_F(FairFightTest, SomeShotsMissTheLetterThatBendsThem) {
    ArmedHero hero({-10.0f, 0.0f});
    for (const auto& [tier, aside] : {std::pair(0, 0.7f), std::pair(3, 0.1f)}) {
        int hits = 0;
        for (int shot = 0; shot < 60; ++shot) {
            auto& letter = MakeLetter('p', {0.0f, 0.0f}, tier);
            // A frozen letter stays at the origin, so only the bending decides whether a shot that
            // starts beside its axis hits.
            letter.Status()->SetFrozen(100.0f);
            AttackProjectile::Create({.Shooter = hero.node,
                                      .From = {-8.0f, aside},
                                      .Direction = {1.0f, 0.0f},
                                      .Set = &RelicProjectileArt::SetOf("r2"),
                                      .OnHit = [&hits](BattleUnit&, Vector2) { ++hits; }});
            Wait(1.5);
            letter.Node().Destroy();
            SceneFrame();
        }
        // From 9 to 44 of the 60 shots must hit. Outside these limits the letter would be either
        // nearly untouchable or no obstacle.
        EXPECT_GT(hits, 8) << tier;
        EXPECT_LT(hits, 45) << tier;
    }

    MakeLetter('p', {0.0f, 0.0f});
    // The point is about 1.95 from the letter. The bending has to begin gently there, so the
    // direction may gain at most 0.005 in y.
    EXPECT_NEAR(ShotDeflection().Bend({1.0f, 0.0f}, {-1.95f, 0.1f}, 0.06f).y, 0.0f, 0.005f) << "at the rim";
}

// A gain of 2 with a bonus of 20% is worth 2.4. Cut to whole numbers each time, ten gains would
// give 20, so the fractions have to be carried over to reach 24.
TEST_F(FairFightTest, ABonusOnExperienceIsPaidInFull) {
    ArmedHero hero;
    TotalsOf(*hero.stats).ExpBonusPercent = 0.2f;
    BattleRun run;
    run.player = hero.node;
    auto& levels = SceneNode::Create("Run").Add<RunLevelUps>();
    levels.Begin(run);
    GameManager::Instance().RunExp = 0;
    for (int i = 0; i < 10; ++i) levels.GainExp(2);
    EXPECT_EQ(GameManager::Instance().RunExp, 24);
}

// The wall covers x from 4.5 to 5.5 and y from -20 to 20, so it crosses the line between the boss
// at x 11 and its target at the origin. A boss that can't see its target has to approach instead
// of keeping its distance.
TEST_F(FairFightTest, AShootingBossComesAroundTheCorner) {
    ArmedHero hero;
    SceneNode& wall = SceneNode::Create("Wall");
    wall.SetPosition(Vector2{5.0f, 0.0f});
    wall.Add<BoxCollider>().SetSize({1.0f, 40.0f});
    TestUnit& target = TestUnit::Create(BattleUnit::Kind::Player, {});
    EnemyCombatBrain brain;
    brain.WakeBoss();
    const EnemyAiIntent intent = brain.TickBossRangedKite({11.0f, 0.0f}, &target, 13.0f, 11.0f);
    EXPECT_EQ(intent.MoveMode, EnemyLocomotion::Mode::Chase);
}

}  // namespace
