/*
 * Checks how mines are laid, where they go, and when and whom they hurt. Some tests arm the hero
 * with words and gun mods and let time pass; others bury a mine directly with known life and
 * damage. Both then look the mines up in the scene and read hit counters or hit points of test
 * units. The place search is called on its own, with a list of taken places that grows by its own
 * answers.
 */
#include <gmock/gmock.h>

#include "Battle/Relics/Forms/RelicMineHazard.h"
#include "Battle/Units/BattleNotices.h"
#include "Tests/Support/WeaponTest.h"

namespace {

class MineTest : public WeaponTest {
protected:
    static std::vector<RelicMineHazard*> Mines() { return Scene::FindAll<RelicMineHazard>(); }
    static RelicMineHazard& Bury(Vector2 place) {
        return RelicMineHazard::Bury({.Place = place, .LifeSeconds = 9.0f, .Damage = 10.0f});
    }
};

TEST_F(MineTest, AreLaidWithoutEnemiesAndHalfAsOftenAsOthersFire) {
    // One a second; the last volley before a change of weapons may hold the first one up.
    const auto countLaid = [this](const std::vector<std::string>& words) {
        // With 2.0 attacks a second, 8.2 seconds would hold about 16 ordinary shots, but 8 or 9
        // mines are expected. The count matches what was laid as long as no mine runs out within
        // that time.
        ArmPlainly(words);
        TotalsOf(*hero->stats).TotalAttackSpeed = 2.0f;
        Wait(8.2);
        const size_t laid = Mines().size();
        // Clears the field so that the next count starts from zero; Mines() returns its own list,
        // so destroying while looping does not disturb it.
        for (RelicMineHazard* mine : Mines()) mine->Node().Destroy();
        return static_cast<double>(laid);
    };
    EXPECT_NEAR(countLaid({"m", "d"}), 8.5, 0.5);
    EXPECT_NEAR(countLaid({"d"}), 8.5, 0.5);
    TestUnit::Enemy({12, 0}, 1e6f);
    EXPECT_NEAR(countLaid({"m", "d"}), 8.0, 1.0);
}

TEST_F(MineTest, LeaveHalfOfTheManaWhileThereIsNoEnemy) {
    int notices = 0;
    const Subscription heard = BattleNotices::ManaInsufficient.Add([&](int) { ++notices; });
    ArmPlainly({"d"});
    TotalsOf(*hero->stats).EquippedGunMods.ConjunctionMul = 4;
    Wait(60.0);
    EXPECT_GE(hero->mana->ManaNormalized(), 0.5f);
    EXPECT_LT(hero->mana->ManaNormalized(), 0.6f);
    EXPECT_EQ(notices, 0);
    // The enemy comes after the first checks: mana that stayed between 0.5 and 0.6 for a minute
    // must now fall below 0.1, and the shortage must be announced.
    TestUnit::Enemy({8, 0}, 1e6f);
    Wait(60.0);
    EXPECT_LT(hero->mana->ManaNormalized(), 0.1f);
    EXPECT_GT(notices, 0);
    // The handler writes to a local variable, so it has to go before the function returns; a later
    // notice would otherwise reach a dead counter.
    BattleNotices::ManaInsufficient.Remove(heard);
}

TEST_F(MineTest, AreLaidBesideEachOther) {
    // The spacing is 0.3 of the diameter: 2.484 * 0.3 = 0.7452, so neighbouring mines overlap.
    constexpr float Diameter = 2.484f, Spacing = 0.7452f;
    std::vector<Vector2> occupied;
    for (int i = 0; i < 73; ++i) {
        occupied.push_back(RelicMineHazard::ResolveBuryPosition({1, 2}, Diameter, occupied, {0, 3}));
    }
    EXPECT_EQ(occupied[0], (Vector2{1, 2}));
    EXPECT_LT(Distance(occupied[1], {1, 2 + Spacing}), 0.001f);
    // The given direction {0, 3} points to 90 degrees and its length does not count; the next
    // place lies 60 degrees further round, at 150.
    EXPECT_LT(Distance(occupied[2], Vector2{1, 2} + Math::DirectionOf(150.0f) * Spacing), 0.001f);
    const auto closest = [&](size_t index) {
        float best = 100.0f;
        for (size_t i = 0; i < index; ++i) best = std::min(best, Distance(occupied[i], occupied[index]));
        return best;
    };
    EXPECT_GT(closest(30), Spacing - 0.01f);
    EXPECT_EQ(occupied[72], occupied[1]);  // no room is left
}

TEST_F(MineTest, BlowsUpUnderWhoStepsOnItAndHurtsAllAround) {
    TestUnit& summon = TestUnit::Create(BattleUnit::Kind::Minion, {20, 0});
    TestUnit& near = TestUnit::Enemy({20, 2.4f});
    TestUnit& far = TestUnit::Enemy({20, 2.6f});
    Bury({20, 0});
    Wait(1.0);
    EXPECT_EQ(Mines().size(), 1u);

    // A charmed enemy still sets the mine off and is hurt by it, while the minion on top of it did
    // neither. At 1.7 it is near enough to trigger; the enemy at 2.4 was not, yet the blast
    // reaches it.
    TestUnit& charmed = TestUnit::Enemy({21.7f, 0});
    charmed.Status()->SetCharmed(100.0f);
    Wait(0.04, 0.02);
    EXPECT_TRUE(Mines().empty());
    EXPECT_EQ(charmed.hits, 1);
    EXPECT_EQ(near.hits, 1);
    EXPECT_EQ(near.lastType, DamageType::Physical);
    EXPECT_EQ(far.hits + summon.hits, 0);
}

TEST_F(MineTest, PartsMakeThemMoreLargerAndLasting) {
    ArmPlainly({"d"});
    TotalsOf(*hero->stats).EquippedGunMods = {
        .ScalePercent = 1.0f, .DurationPercent = 1.0f, .ExtraProjectiles = 2, .BackshotCount = 1};
    TotalsOf(*hero->stats).SummonDamageBonusPercent = 0.5f;
    Wait(0.02, 0.02);
    EXPECT_EQ(Mines().size(), 3u + 1u);
    // Without the relic no new mines follow, so the four found 17.8 seconds later are the first
    // four.
    hero->relics->TryUnequipToBag(0);
    Wait(17.8);
    EXPECT_EQ(Mines().size(), 4u);
    TestUnit& enemy = TestUnit::Enemy({-2.9f, 0}, 1e6f);  // reached by the one in the middle
    Wait(0.02, 0.02);
    // Several mines may reach the enemy, so the loss is compared per hit: 32 * 4 * 1.5 = 192,
    // where 1.5 comes from the summon bonus of 0.5.
    EXPECT_FLOAT_EQ(enemy.maxHp - enemy.hp, 32.0f * 4.0f * 1.5f * static_cast<float>(enemy.hits));
    EXPECT_GT(enemy.hits, 0);
}

TEST_F(MineTest, EndsWithoutABlastWhenNobodyStepsOnIt) {
    // At 1.9 the enemy is too far to trigger the mine but within its blast, so a blast at the end
    // of the 9 seconds would show as a hit.
    TestUnit& enemy = TestUnit::Enemy({20, 1.9f});
    Bury({20, 0});
    Wait(8.9);
    EXPECT_EQ(Mines().size(), 1u);
    Wait(0.2);
    EXPECT_TRUE(Mines().empty());
    EXPECT_EQ(enemy.hits, 0);
}

}  // namespace
