/*
 * Checks how the hero's armed words attack without any input: their rhythm, pauses, choice of
 * target, mana and the damage of each weapon form. A test places enemies, arms words with
 * ArmPlainly and only then overwrites entries of TotalsOf. It then steps the game with Wait and
 * reads the outcome from the hero's record, the enemies' hit counts or the projectiles in the
 * scene. Enemies mostly get huge hit points, so that they outlast the fight and their hits can be
 * counted.
 */
#include "Battle/Relics/PlayerAutoAttack.h"

#include "Battle/Relics/AttackProjectile.h"
#include "Battle/Relics/RelicProjectileArcLink.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameEvents.h"
#include "Tests/Support/WeaponTest.h"

namespace {

using testing::ElementsAre;

class AutoAttackTest : public WeaponTest {
protected:
    // A volley is noticed by the last fire time having grown since the frame before. Ten seconds
    // make 1000 frames of 0.01 s, and two volleys within one frame would count as one.
    int CountVolleys(double seconds) {
        int volleys = 0;
        double last = hero->record->LastFireGameTime;
        for (int frame = 0; frame < seconds * 100; ++frame) {
            Wait(0.01, 0.01);
            volleys += hero->record->LastFireGameTime > last;
            last = hero->record->LastFireGameTime;
        }
        return volleys;
    }
    // Finds what is in the scene at the moment of the call, so shots that are already gone don't
    // count.
    static std::vector<AttackProjectile*> Shots() { return Scene::FindAll<AttackProjectile>(); }
};

// --- The loop ---

TEST_F(AutoAttackTest, FiresInItsRhythmWhileThereIsAnEnemyToReach) {
    TestUnit& enemy = TestUnit::Enemy({4, 0}, 1e6f);
    const struct {
        std::vector<std::string> words;
        int volleys;  // in 10 s at two a second
    } cases[] = {
        {{"man"}, 20}, {{"tie"}, 26}, {{"été"}, 0}, {{"red"}, 0}, {{"é", "m", "t"}, 26}};  // é will never be a weapon
    for (const auto& c : cases) {
        ArmPlainly(c.words);
        // At an attack speed of 2, man is expected to fire 20 times in 10 s and tie 26 times, 1.3
        // times as often. The tolerance of 1 allows for where in the beat the count begins.
        TotalsOf(*hero->stats).TotalAttackSpeed = 2.0f;
        // Whatever a change of weapons does to the rhythm in its first second stays out of the
        // count.
        Wait(1.0);
        EXPECT_NEAR(CountVolleys(10.0), c.volleys, 1) << c.words.back();
    }
    // The words of the last case are still armed, and their longest reach ends between 13.9 and
    // 14.1.
    enemy.Node().SetPosition(Vector2{14.1f, 0});
    EXPECT_EQ(CountVolleys(2.0), 0);
    enemy.Node().SetPosition(Vector2{13.9f, 0});
    // This is a single frame, so a fire time equal to now means that the volley came in that very
    // frame.
    Wait(0.01, 0.01);
    EXPECT_EQ(hero->record->LastFireGameTime, Clock::Now());  // at once, not at the next beat
}

TEST_F(AutoAttackTest, StopsWithTheRunAndInAPause) {
    TestUnit::Enemy({4, 0}, 1e6f);
    ArmPlainly({"man"});
    BattleGameplayPause::Push(BattleGameplayPause::Backpack);
    EXPECT_EQ(CountVolleys(2.0), 0);
    BattleGameplayPause::Pop(BattleGameplayPause::Backpack);
    EXPECT_GT(CountVolleys(2.0), 0);
    GameEvents::RaiseRunEnded(false);
    EXPECT_EQ(CountVolleys(2.0), 0);
    hero->attack->ResumeCombat();
    EXPECT_GT(CountVolleys(2.0), 0);
    // This kills the hero. ResumeCombat brings the volleys back after the end of a run, but not
    // for a dead hero.
    hero->health->TakeDamage(1e6f, DamageType::Spell, false);
    hero->attack->ResumeCombat();
    EXPECT_EQ(CountVolleys(2.0), 0);
}

TEST_F(AutoAttackTest, NoWeaponHitsInAPause) {
    for (const char* word : {"m", "b", "f", "i", "e", "d", "t"}) {
        TestUnit& enemy = TestUnit::Enemy({0.6f, 0}, 1e6f);
        ArmPlainly({word});
        // Steps to the very frame in which the weapon fires, so that the pause falls into the
        // middle of its attack. The loop ends only once there is a volley, so each word here must
        // be a weapon that reaches 0.6 units.
        do Wait(0.01, 0.01);
        while (hero->record->LastFireGameTime != Clock::Now());
        // Hits dealt in the frame of the volley are allowed. Only further ones during the pause
        // are wrong.
        const int hits = enemy.hits;
        BattleGameplayPause::Push(BattleGameplayPause::Backpack);
        Wait(0.2);
        EXPECT_EQ(enemy.hits, hits) << word;
        BattleGameplayPause::Pop(BattleGameplayPause::Backpack);
        // The next word shall meet its own enemy alone.
        enemy.Node().Destroy();
    }
}

TEST_F(AutoAttackTest, AWeaponWithoutAnEnemyInItsOwnReachNeitherFiresNorPays) {
    // Ten units are within the reach of man but not of tie, so at first only the second weapon
    // hits.
    TestUnit& enemy = TestUnit::Enemy({10, 0}, 1e6f);
    ArmPlainly({"tie", "man"});
    TotalsOf(*hero->stats).EquippedGunMods.ExtraProjectiles = 2;  // for the blade
    Wait(1.0);
    EXPECT_GT(enemy.hits, 0);
    EXPECT_FALSE(hero->record->SwingsBlade);
    // Full mana shows that the idle blade hasn't paid for its two extra projectiles.
    EXPECT_EQ(hero->mana->Mana(), hero->mana->MaxMana());

    // From body to body: half of 1.6, the reach of 4.1, half of 1.
    enemy.Node().SetPosition(Vector2{5.3f, 0});
    // The sum is 0.8 + 4.1 + 0.5 = 5.4, so at 5.3 the enemy is just inside, and the blade both
    // swings and pays.
    Wait(1.0);
    EXPECT_TRUE(hero->record->SwingsBlade);
    EXPECT_LT(hero->mana->Mana(), hero->mana->MaxMana());
}

TEST_F(AutoAttackTest, TheSecondWeaponAimsAgainWhenTheFirstHasKilledItsTarget) {
    // The two enemies stand on opposite sides, so a missile still aimed at the weak one would
    // never hit this one.
    const TestUnit& next = TestUnit::Enemy({-9, 0}, 1e6f);
    const TestUnit& weak = TestUnit::Enemy({2.5f, 0}, 1.0f);
    ArmPlainly({"t", "m"});
    Wait(0.5);
    EXPECT_TRUE(weak.IsDead());
    EXPECT_EQ(next.hits, 1);
}

TEST_F(AutoAttackTest, FiresAsOftenAtEveryFrameRate) {
    const auto countHits = [this](double frame) {
        TestUnit& enemy = TestUnit::Enemy({9, 0}, 1e6f);
        ArmPlainly({"m"});
        // For a weapon that fires once per unit of attack speed a beat lasts 0.143 s, a little
        // over three frames of 0.045 s. Rounding each beat up to four frames would take 0.18 s and
        // give about 111 hits in 20 s instead of 140, far beyond the tolerance of 3.
        TotalsOf(*hero->stats).TotalAttackSpeed = 7.0f;
        Wait(20.0, frame);
        const int hits = enemy.hits;
        enemy.Node().Destroy();
        return hits;
    };
    EXPECT_NEAR(countHits(0.045), countHits(1.0 / 60.0), 3);
}

TEST_F(AutoAttackTest, AWeaponWithoutTheManaForItsExtraShotsSkipsTheVolley) {
    int notices = 0;
    const Subscription heard = BattleNotices::ManaInsufficient.Add([&](int) { ++notices; });
    TestUnit::Enemy({12, 0}, 1e6f);
    ArmPlainly({"man", "map"});
    TotalsOf(*hero->stats).EquippedGunMods.ExtraProjectiles = 2;
    TotalsOf(*hero->stats).EquippedGunMods.BackshotCount = 1;
    // Leaves exactly 3 mana. The first volley takes 2 of it, as the 1 left at the end shows, and
    // that is too little for the next one.
    hero->mana->TryConsume(hero->mana->Mana() - 3.0f);
    Wait(0.02, 0.02);
    EXPECT_EQ(Shots().size(), 3u + 1u + 1u);  // forwards, to the back, and the second weapon's
    EXPECT_EQ(notices, 0);
    // By now the first shots are gone and the next volley is due. The first weapon skips it
    // entirely, without falling back to a single free shot, while the second weapon fires on.
    Wait(0.79);
    EXPECT_EQ(Shots().size(), 1u);  // the second weapon's
    EXPECT_FLOAT_EQ(hero->mana->Mana(), 1.0f);
    EXPECT_EQ(notices, 1);
    // The handler refers to a local variable, so it must be gone before the test returns.
    BattleNotices::ManaInsufficient.Remove(heard);
}

TEST_F(AutoAttackTest, AFanSpreadsEvenlyAroundItsAim) {
    // The first shot lies half the whole spread to one side, the others follow one step apart.
    // Four shots at 15 degrees span 45, so they start at -22.5.
    const struct {
        int count;
        float step;
        std::vector<float> degrees;  // from the aim
    } cases[] = {{1, 15, {0}}, {2, 18, {-9, 9}}, {3, 15, {-15, 0, 15}}, {4, 15, {-22.5f, -7.5f, 7.5f, 22.5f}}};
    for (const auto& c : cases) {
        std::vector<float> degrees;
        for (const Vector2 direction : WeaponShot{.Direction = {0, 1}, .Count = c.count}.Fan(c.step)) {
            degrees.push_back(Math::SignedAngle({0, 1}, direction));
        }
        // Pointwise compares in order and fails on a different number of shots too.
        EXPECT_THAT(degrees, testing::Pointwise(testing::FloatNear(0.01f), c.degrees));
    }
}

TEST_F(AutoAttackTest, ABarrageFollowsItsTargetAndWithoutOneFliesAsItWasFirstAimed) {
    TestUnit& enemy = TestUnit::Enemy({12, 0}, 1e6f);
    ArmPlainly({"b"});
    Wait(0.02, 0.02);
    // The first shot has left to the right by now. The second follows the enemy to the top, and
    // the last two, fired after it is destroyed, go right again rather than to where it was last
    // seen.
    enemy.Node().SetPosition(Vector2{0, 12});
    Wait(0.08, 0.02);
    enemy.Node().Destroy();
    Wait(0.2, 0.02);
    std::vector<int> degrees;
    for (const AttackProjectile* shot : Shots()) {
        // The shots' angles are measured from the origin, so a position tells the direction of
        // flight.
        degrees.push_back(Math::RoundToInt(Math::AngleOf(shot->Node().Position())));
    }
    EXPECT_THAT(degrees, ElementsAre(0, 90, 0, 0));
}

TEST_F(AutoAttackTest, AimsAtTheNearestAndFindsTheHiddenOnlyWithABlade) {
    TestUnit& hidden = TestUnit::Enemy({0, 3}, 1e6f);
    hidden.isCloaked = true;
    TestUnit& charmed = TestUnit::Enemy({0, -2});
    // The charmed enemy is the nearest at 2 units, the hidden one comes next at 3 and the seen one
    // last at 6. Man must pass over the first two, and the blade only over the charmed one.
    charmed.Status()->SetCharmed(100.0f);
    const TestUnit& seen = TestUnit::Enemy({-6, 0}, 1e6f);
    ArmPlainly({"man"});
    Wait(0.02, 0.02);
    EXPECT_EQ(hero->record->LastFireAimDirection, (Vector2{-1, 0}));
    ArmPlainly({"tie"});
    Wait(1.0);
    EXPECT_EQ(hero->record->LastFireAimDirection, (Vector2{0, 1}));
    EXPECT_GT(hidden.hits, 0);
    EXPECT_EQ(charmed.hits, 0);

    // What flies beside the blade still doesn't see whom it finds.
    const int hits = seen.hits;
    // At 6 units the seen enemy is beyond the blade's 5.4, so new hits on it come from man.
    ArmPlainly({"tie", "man"});
    Wait(1.0);
    EXPECT_GT(seen.hits, hits);
}

// --- The forms ---

TEST_F(AutoAttackTest, ABladeStrikesAllAroundAgainAndAgain) {
    std::vector<TestUnit*> around;
    for (const Vector2 place : {Vector2{3, 0}, Vector2{-3, 0}, Vector2{0, -3}, Vector2{0, 3}}) {
        around.push_back(&TestUnit::Enemy(place, 1e5f));
    }
    // One of the four falls to the first strike, which triggers the healing for a kill exactly
    // once.
    around[3]->hp = 1.0f;
    ArmPlainly({"t"});
    TotalsOf(*hero->stats).EquippedGunMods.ExtraProjectiles = 2;
    TotalsOf(*hero->stats).HitCooldownCutSeconds = 0.2f;
    TotalsOf(*hero->stats).KnockbackBonus = 0.5f;
    TotalsOf(*hero->stats).KillHealHpPercent = 0.1f;
    // A negative healing takes 50 hit points away, since at full health the healing for a kill
    // couldn't show.
    hero->health->Heal(-50.0f, true);
    hero->skills->SetSlot(0, SkillId::Fireball, 1);
    hero->skills->StartCooldown(0, 30.0f);
    Wait(0.02, 0.02);
    EXPECT_THAT(around, testing::Each(testing::Field(&TestUnit::hits, 1)));
    // Each of the four enemies struck cuts 0.2 s, so 29.2 s remain. The tolerance covers the 0.02
    // s that have passed.
    EXPECT_NEAR(hero->skills->GetCooldownRemaining(0), 30.0f - 4 * 0.2f, 0.03f);
    EXPECT_EQ(around[0]->recoil.Length(), 2.2f * 1.5f);
    // These two stand on opposite sides of the hero, so a push away from him would give them
    // opposite recoils.
    EXPECT_EQ(around[0]->recoil, around[1]->recoil);  // the way the blade goes
    EXPECT_FLOAT_EQ(hero->health->Hp(), hero->health->MaxHp() - 50.0f + 10.0f);
    Wait(0.2);
    // One strike and the two extra ones make three. The enemy that fell to the first is not struck
    // again.
    EXPECT_EQ(around[0]->hits, 3);
    EXPECT_EQ(around[3]->hits, 1);
}

TEST_F(AutoAttackTest, AKillDoesNotReviveTheHero) {
    TestUnit& enemy = TestUnit::Enemy({8, 0}, 1.0f);
    ArmPlainly({"m"});
    TotalsOf(*hero->stats).KillHealHpPercent = 0.5f;
    Wait(0.02, 0.02);
    // The missile is still in flight when the hero dies, so its kill comes after his death and the
    // healing of half his hit points must not reach him.
    hero->health->TakeDamage(1e6f, DamageType::Spell, false);
    Wait(0.5);
    EXPECT_TRUE(enemy.IsDead());
    EXPECT_TRUE(hero->health->IsDead());
}

TEST_F(AutoAttackTest, EachFormDealsItsDamageASecond) {
    constexpr double Seconds = 30.0;
    const struct {
        const char* word;
        float distance;
        float damage;  // to one enemy in a second
        float struck;  // of a pack of twelve, on average
    } cases[] = {{"man", 5.0f, 81.0f, 6},      {"box", 5.0f, 122.0f, 1}, {"tie", 2.6f, 198.0f, 8},
                 {"fox", 2.6f, 169.0f, 4.75f}, {"ice", 5.0f, 80.0f, 2},  {"eat", 5.0f, 147.0f, 6.1f},
                 {"dog", 1.5f, 83.0f, 2}};
    for (const auto& c : cases) {
        for (const bool isPack : {false, true}) {
            SCOPED_TRACE(c.word);
            ArmPlainly({c.word});
            std::vector<TestUnit*> enemies = {&TestUnit::Enemy({c.distance, 0.8f}, 1e5f)};
            for (int i = 1; i < 12 && isPack; ++i) {
                // The twelve stand in three columns of four, 1.6 units apart, and the integer
                // division picks the column. Number 5 gets column 1 and row -0.5, which is 1.6 to
                // the right and 0.8 down; number 0 would be the first enemy's own place.
                const Vector2 place = Vector2{static_cast<float>(i / 4), 0.5f - static_cast<float>(i % 4)} * 1.6f;
                enemies.push_back(&TestUnit::Enemy(Vector2{c.distance, 0} + place, 1e5f));
            }
            Wait(Seconds);
            float lost = 0.0f;
            for (TestUnit* enemy : enemies) {
                lost += enemy->maxHp - enemy->hp;
                enemy->Node().Destroy();
            }
            // For man and the pack this is 81 * 6 = 486 a second, give or take 24. At such rates
            // nobody loses 100000 hit points in 30 s, so the number of targets stays the same.
            const float expected = c.damage * (isPack ? c.struck : 1.0f);
            EXPECT_NEAR(lost / Seconds, expected, 0.05f * expected);
            // What is still flying or swinging gets a second without enemies, so that it doesn't
            // count for the next case.
            Wait(1.0);
        }
    }
}

}  // namespace
