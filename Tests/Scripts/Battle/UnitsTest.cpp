/*
 * Checks combat arithmetic, target searches, monster states, alerts, hit contexts and sprite tints
 * on a handful of units placed by hand around the origin, with no map and no running game. The
 * fixture resets the world before and after its tests, because units enter shared registries when
 * they are made and would be found by the next test. An empty position in a query means the
 * origin. Rules that depend on time are checked by stepping frames through Wait, so their order
 * within a test matters.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Feedback/UnitEffect.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/BattleTargets.h"
#include "Battle/Units/CombatImpact.h"
#include "Battle/Units/CombatMitigation.h"
#include "Battle/Units/MonsterAlertSystem.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Graphics/Pictures.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"
#include "Word/RelicDeliveryRules.h"

namespace {

using testing::ElementsAre;
using Kind = BattleUnit::Kind;

class UnitsTest : public testing::Test {
protected:
    void SetUp() override { World::Reset(); }
    void TearDown() override { World::Reset(); }
    static void Wait(double seconds) {
        // The margin of 0.001 absorbs rounding: 1.1 seconds are 55 steps of 0.02, and a tiny
        // remainder must not add a 56th frame.
        for (; seconds > 0.001; seconds -= 0.02) SceneFrame();
    }
};

TEST(CombatMitigationTest, DefenceOfTheConfiguredValueHalvesAHit) {
    // The results fit damage * 50 / (50 + defence): 50 leaves a half, 150 leaves 50 / 200, a
    // quarter. A negative defence counts as zero instead of raising the damage, and negative
    // damage becomes zero.
    EXPECT_FLOAT_EQ(DamageCalculator::ApplyMitigation(100, DamageType::Physical, 50, 0), 50);
    EXPECT_FLOAT_EQ(DamageCalculator::ApplyMitigation(100, DamageType::Spell, 0, 150), 25);
    EXPECT_FLOAT_EQ(DamageCalculator::ApplyMitigation(100, DamageType::Physical, -10, 50), 100);
    EXPECT_FLOAT_EQ(DamageCalculator::ApplyMitigation(-5, DamageType::Physical, 0, 0), 0);
    // On the player's side an element is met by resist, whatever the kind of hit.
    const auto player = [](DamageType type, DamageElement element) {
        // Defence is 150 and resist 50 here, so 25 shows that defence was used and 50 that resist
        // was.
        return CombatMitigation::MitigatePlayerIncomingDamage(100, type, element, 150, 50);
    };
    EXPECT_FLOAT_EQ(player(DamageType::Physical, DamageElement::None), 25);
    EXPECT_FLOAT_EQ(player(DamageType::Physical, DamageElement::Frost), 50);
    EXPECT_FLOAT_EQ(player(DamageType::Spell, DamageElement::None), 50);

    // The base is two seconds. Resist works as it does on damage, then the burden takes its share:
    // 2 * 0.5 * (1 - 0.5) = 0.5. A burden outside 0 to 1 is clamped, so it can neither lengthen a
    // stun nor make it negative.
    const auto stun = [](float resist, float burden) {
        return CombatMitigation::MitigatePlayerControlDuration(2, ControlEffectKind::Stun, DamageElement::None, resist,
                                                               burden);
    };
    EXPECT_FLOAT_EQ(stun(0, 0.4f), 1.2f);
    EXPECT_FLOAT_EQ(stun(50, 0.5f), 0.5f);
    EXPECT_FLOAT_EQ(stun(0, 1.5f), 0);
    EXPECT_FLOAT_EQ(stun(0, -1), 2);

    // The result stays within 0.25 and 3: a reduction of 0.9 alone would leave 0.1, and an
    // increase of 5 would give 6.
    EXPECT_FLOAT_EQ(CombatSpeedModMath::CombineIncreasedReduced(0, 0.9f), 0.25f);
    EXPECT_FLOAT_EQ(CombatSpeedModMath::CombineIncreasedReduced(5, 0), 3);
}

TEST_F(UnitsTest, ForEachToleratesUnitsThatLeaveDieAndJoin) {
    TestUnit& first = TestUnit::Enemy({1, 0});
    TestUnit& second = TestUnit::Enemy({2, 0});
    TestUnit& third = TestUnit::Enemy({3, 0});
    // The unit is registered already, so the second call must not count it twice.
    BattleEnemyRegistry::Register(&third);
    EXPECT_EQ(BattleEnemyRegistry::ActiveCount(), 3);

    std::vector<BattleUnit*> visited;
    // The walk goes from the newest unit to the oldest. While it stands at the third, the second
    // dies, the third leaves and a fourth joins; the outer walk must skip the dead one and not
    // visit the newcomer, while a walk begun inside sees the newcomer at once.
    BattleEnemyRegistry::ForEach([&](BattleUnit& unit) {
        visited.push_back(&unit);
        if (&unit != &third) return;
        second.Node().Destroy();
        BattleEnemyRegistry::Unregister(&third);
        TestUnit::Enemy({4, 0});
        BattleEnemyRegistry::ForEach([&](BattleUnit& inner) { visited.push_back(&inner); });
    });
    // Outside: the third, then the first. Inside: who joined, then the first.
    ASSERT_EQ(visited.size(), 4u);
    EXPECT_EQ(visited[0], &third);
    EXPECT_EQ(visited[2], &first);
    EXPECT_EQ(visited[3], &first);
    EXPECT_EQ(BattleEnemyRegistry::ActiveCount(), 2);

    // Leaving the registry is not final: a unit that still lives can come back.
    BattleEnemyRegistry::Register(&third);
    EXPECT_EQ(BattleEnemyRegistry::ActiveCount(), 3);
}

TEST_F(UnitsTest, TheNearestLivingEnemyThatIsNotCharmedIsTheTarget) {
    TestUnit& near = TestUnit::Enemy({1, 0});
    TestUnit& charmed = TestUnit::Enemy({0.5f, 0});
    TestUnit& far = TestUnit::Enemy({-3, 0});
    TestUnit& asFar = TestUnit::Enemy({3, 0});
    charmed.Status()->SetCharmed(1.0f);
    EXPECT_EQ(BattleEnemyQueries::FindNearestEnemy({}, 5), &near);
    // The range excludes its edge: a unit at distance 1 is not found within 1, and the closer one
    // is charmed.
    EXPECT_EQ(BattleEnemyQueries::FindNearestEnemy({}, 1), nullptr);
    near.hp = 0;
    // Two units stand at distance 3, and the one that was made later wins the tie. The collected
    // list below keeps the same order, and asking for nine when two qualify is allowed.
    EXPECT_EQ(BattleEnemyQueries::FindNearestEnemy({}, 5), &asFar);
    EXPECT_THAT(BattleEnemyQueries::CollectNearestEnemies({}, 5, 9), ElementsAre(&asFar, &far));
    Wait(1.1);
    EXPECT_EQ(BattleEnemyQueries::FindNearestEnemy({}, 5), &charmed);
}

TEST_F(UnitsTest, AreasSpareTheKindsThatAreNamed) {
    TestUnit& monster = TestUnit::Create(Kind::MeleeMonster, {0, 0});
    TestUnit& charmed = TestUnit::Create(Kind::RangedMonster, {1, 0});
    TestUnit& crystal = TestUnit::Create(Kind::Crystal, {0, 1});
    TestUnit& minion = TestUnit::Create(Kind::Minion, {0, -1});
    TestUnit::Create(Kind::Player, {0, 0});
    TestUnit::Create(Kind::MeleeMonster, {9, 0});
    charmed.Status()->SetCharmed(9.0f);
    // The player stands in the centre and is still not a target, and the monster at 9 is out of
    // reach.
    EXPECT_THAT(BattleTargets::InCircle({}, 2, Spare::Nobody), ElementsAre(&monster, &charmed, &crystal, &minion));
    EXPECT_THAT(BattleTargets::InCircle({}, 2, Spare::Charmed | Spare::Summons), ElementsAre(&monster, &crystal));
    // The sweep is a thin line along the x axis, so the crystal and the minion, one unit beside
    // it, are missed.
    EXPECT_THAT(BattleTargets::AlongSweep({-3, 0}, {3, 0}, 0.1f, Spare::Nobody), ElementsAre(&monster, &charmed));
    monster.hp = 0;
    EXPECT_THAT(BattleTargets::InBox({}, {0.5f, 0.5f}, 0, Spare::Nobody), ElementsAre());
}

TEST_F(UnitsTest, MonstersAttackTheNearestOfThePlayersSide) {
    TestUnit& player = TestUnit::Create(Kind::Player, {3, 0});
    TestUnit& turret = TestUnit::Create(Kind::Turret, {-3, 0});
    BattlePlayerSideThreatQueries::RegisterTurret(&turret);
    using namespace BattlePlayerSideThreatQueries;
    // Both are 3 away, and the player wins the tie. From -1 the turret is 2 away and the player 4;
    // a range of exactly 2 finds neither.
    EXPECT_EQ(FindNearestThreatTarget({}, 10, &player), &player);
    EXPECT_EQ(FindNearestThreatTarget({-1, 0}, 10, &player), &turret);
    EXPECT_EQ(FindNearestThreatTarget({-1, 0}, 2, &player), nullptr);

    const auto* hitbox = TestUnit::Create(Kind::MeleeMonster, {-4.3f, 0}).Get<Collider>();
    // The centres are 1.3 apart but contact is measured between the colliders, whose gap is 0.3: a
    // reach of 0.31 touches the turret and 0.29 doesn't.
    EXPECT_EQ(FindNearestThreatInContact(hitbox, &player, 0.31f), &turret);
    EXPECT_EQ(FindNearestThreatInContact(hitbox, &player, 0.29f), nullptr);

    // The first blow finishes the turret. From then on it takes no damage and is no longer a
    // target, although it is nearer than the player.
    EXPECT_TRUE(TryApplyThreatDamage(&turret, 100, DamageType::Physical, nullptr, DamageElement::None));
    EXPECT_FALSE(TryApplyThreatDamage(&turret, 1, DamageType::Physical, nullptr, DamageElement::None));
    EXPECT_EQ(FindNearestThreatTarget({-1, 0}, 10, &player), &player);
}

TEST_F(UnitsTest, StatusesCombineByTheirRules) {
    TestUnit& monster = TestUnit::Enemy({});
    TestUnit& boss = TestUnit::Enemy({}, 100, Kind::Boss);
    MonsterCombatState& status = *monster.Status();

    boss.Status()->SetStunned(2);
    monster.Status()->SetStunned(2);
    // A shorter stun must not cut a longer one: the monster is still frozen after 1.2 seconds. The
    // boss was given the same two seconds and is free by then.
    monster.Status()->SetStunned(0.1f);
    Wait(1.2);
    EXPECT_FALSE(boss.Status()->IsStunned());
    EXPECT_TRUE(status.IsLocomotionFrozen());

    // The stronger of two slows counts; frost multiplies on top.
    status.ApplyAdverbSlow(0.6f, 1);
    status.ApplyPlayerSideAuraSlow(0.5f, 1);
    // These two slows are given as the speed that remains, so 0.5 is stronger than 0.6. Frost is
    // given as the share it takes: 0.99 would leave 0.01, which is raised to 0.05 before the other
    // slow halves it.
    EXPECT_FLOAT_EQ(status.GetMoveSpeedMultiplier(), 0.5f);
    status.ApplyFrostSlow(0.99f, 1);
    EXPECT_FLOAT_EQ(status.GetAttackSpeedMultiplier(), 0.05f * 0.5f);

    // The bonus is added to the slowed speed, 0.5 + 0.5 = 1. The weaker bonus doesn't replace the
    // stronger while that lasts; once it has run out, 0.3 gives 0.8.
    status.ApplyLetterSpeedBonus(0.5f, 0.3f);
    status.ApplyLetterSpeedBonus(0.3f, 0.3f);
    status.ClearFrostSlow();
    EXPECT_FLOAT_EQ(status.GetMoveSpeedMultiplier(), 1.0f);
    Wait(0.4);
    status.ApplyLetterSpeedBonus(0.3f, 1);
    EXPECT_FLOAT_EQ(status.GetMoveSpeedMultiplier(), 0.8f);

    status.ApplyDamageVulnerability(0.5f, 5);
    // Here the latest call wins even if it is weaker and shorter, and the earlier five seconds
    // don't return when it ends.
    status.ApplyDamageVulnerability(0.2f, 0.1f);
    EXPECT_FLOAT_EQ(status.IncomingDamageMultiplier(), 1.2f);
    Wait(0.2);
    EXPECT_FLOAT_EQ(status.IncomingDamageMultiplier(), 1.0f);
}

TEST_F(UnitsTest, AnAlertReachesMonstersAroundAndTheNearestBoss) {
    TestUnit& hit = TestUnit::Enemy({});
    TestUnit& near = TestUnit::Enemy({8, 0});
    TestUnit& away = TestUnit::Enemy({12, 0});
    TestUnit& boss = TestUnit::Enemy({50, 0}, 100, Kind::Boss);
    TestUnit& otherBoss = TestUnit::Enemy({-57, 0}, 100, Kind::Boss);
    // The radius reaches the monster at 8 but not the one at 12. Bosses hear at any of these
    // distances, but just the nearest living one: at 57 the other is alerted only after the first
    // is dead.
    MonsterAlertSystem::PropagateAggro({}, {}, MonsterAlertSystem::AlertRadius);
    EXPECT_THAT((std::vector{hit.alerts, near.alerts, away.alerts, boss.alerts, otherBoss.alerts}),
                ElementsAre(1, 1, 0, 1, 0));
    boss.hp = 0;
    MonsterAlertSystem::PropagateAggro({}, {}, MonsterAlertSystem::AlertRadius);
    EXPECT_EQ(otherBoss.alerts, 1);
}

TEST_F(UnitsTest, TheContextOfAHitEndsWithTheHit) {
    TestUnit& monster = TestUnit::Enemy({});
    RelicDeliveryForm seen{};
    // The effect reads the context in the middle of the hit and then throws, so the context has to
    // be removed on the way out of an exception too.
    monster.onHit = [&] {
        seen = CombatImpact::Current().Form;
        throw std::runtime_error("a broken effect");
    };
    EXPECT_THROW(CombatImpact::Strike(monster, 5, DamageType::Spell, true, {.Form = RelicDeliveryForm::Slash}),
                 std::runtime_error);
    EXPECT_EQ(seen, RelicDeliveryForm::Slash);
    EXPECT_FALSE(CombatImpact::HasContext());
}

TEST_F(UnitsTest, TintsOfSeveralEffectsCombineAndGoAgain) {
    SceneNode& unit = SceneNode::Create("Unit");
    SceneNode& body = SceneNode::Create(UnitBody::GaitVisualName, &unit);
    auto& view = body.Add<SpriteView>();
    view.SetColor({1, 1, 1, 1});
    auto& ice = UnitBody::CreateOverlay("Ice", unit).Add<SpriteView>();

    SpriteTints::SetOnBody(unit, "Frost", {.towards = {0, 1, 1, 1}, .share = 0.5f});
    SpriteTints::SetOnBody(unit, "Stealth", {.alpha = 0.25f});
    // Frost moves red halfway from 1 to 0, and stealth multiplies the alpha. The ice overlay hangs
    // under the same unit but is not tinted.
    EXPECT_EQ(view.GetColor(), Color(0.5f, 1, 1, 0.25f));
    EXPECT_EQ(ice.GetColor(), Color::White);
    SpriteTints::SetOnBody(unit, "Fuse", {.towards = {1, 0, 0, 1}, .share = 1});
    EXPECT_EQ(view.GetColor(), Color(1, 0, 0, 0.25f));
    SpriteTints::ClearOnBody(unit, "Fuse");
    SpriteTints::ClearOnBody(unit, "Frost");
    // The effects end in another order than they began, with a new one in between, and the sprite
    // must still come back to exactly its own colour.
    SpriteTints::SetOnBody(unit, "Charm", {.towards = {1, 0, 1, 1}, .share = 1});
    SpriteTints::ClearOnBody(unit, "Stealth");
    SpriteTints::ClearOnBody(unit, "Charm");
    EXPECT_EQ(view.GetColor(), Color::White);
}

TEST_F(UnitsTest, WhatAStatusDrawsIsNoPartOfTheBody) {
    SceneNode& unit = SceneNode::Create("Unit");
    auto& body = unit.Add<SpriteView>();
    body.SetSprite(Pictures::SoftDot(8));
    const auto* status = UnitEffect::Apply<UnitEffect>(&unit, "AnyName", 1.0f, UnitEffect::Renew::Replace);
    auto& stars = SceneNode::Create("Stars", &status->Node()).Add<SpriteView>();
    // The stars get a real picture, so that they are left out for belonging to a status and not
    // for being empty.
    stars.SetSprite(body.GetSprite());

    EXPECT_THAT(UnitBody::VisibleSprites(unit), ElementsAre(&body)) << "or it lifts what floats above the unit";
    SpriteTints::SetOnBody(unit, "Frost", {.alpha = 0.5f});
    EXPECT_EQ(stars.GetColor(), Color::White);
}

}  // namespace
