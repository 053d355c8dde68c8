// Where two rules of the weapons meet: whatever a player adds, nobody hits less for it.
#include "Battle/Relics/Forms/RelicBlackHoleField.h"
#include "Battle/Relics/Forms/RelicLaserBeamEffect.h"
#include "Battle/Relics/Forms/RelicMineHazard.h"
#include "Tests/Support/Homebody.h"
#include "Tests/Support/WeaponTest.h"

namespace {

// Measures the damage of one word under two sets of conditions and compares the sums. The places
// of the enemies are chosen for each rule, since most rules matter only at a certain distance or
// in a crowd.
class FairWeaponsTest : public WeaponTest {
protected:
    // The defaults are the plain case, so an empty Hand is the usual thing to compare with. The
    // mods must stay the first field, because the cases write a Hand with mods alone as a brace
    // within a brace, and designated fields must follow the order of declaration.
    struct Hand {
        RelicGunMods mods;
        float attackSpeed = 1.27f;
        float potion = 0.0f;  // the share that it adds to the attack
        float mana = 100.0f;
        double frame = 1.0 / 60.0;
        const char* second = "o";  // word
    };
    // To enemies who come back when they are pushed.
    float Damage(const char* word, const std::vector<Vector2>& places, const Hand& hand) {
        // Tears the fixture down and sets it up again in the middle of a test, so the second
        // measurement inherits nothing from the first. Pointers taken before this call must not be
        // used after it.
        TearDown();
        SetUp();
        ArmPlainly({word, hand.second});
        TotalsOf(*hero->stats).EquippedGunMods = hand.mods;
        TotalsOf(*hero->stats).TotalAttackSpeed = hand.attackSpeed;
        TotalsOf(*hero->stats).WeaponAtkBonusPercent = hand.potion;
        // Mana is brought down by consuming the surplus: a hand with 0 consumes all that is there.
        hero->mana->TryConsume(hero->mana->Mana() - hand.mana);
        std::vector<TestUnit*> enemies;
        for (const Vector2 place : places) enemies.push_back(&Homebody::Enemy(place, place, 1e6f));
        Wait(10.0, hand.frame);  // some shots fly three laps first
        // Refilling the enemies after the first 10 s throws away the damage of the start, so only
        // the next 30 s count. With a million hit points nobody dies and leaves a gap.
        for (TestUnit* enemy : enemies) enemy->hp = enemy->maxHp;
        Wait(30.0, hand.frame);
        float damage = 0.0f;
        for (const TestUnit* enemy : enemies) damage += enemy->maxHp - enemy->hp;
        return damage;
    }
    // Eight places, at 10, 55 and so on to 325 degrees. Starting at 10 keeps all of them off the
    // axes and the diagonals.
    static std::vector<Vector2> AllAround(float distance) {
        std::vector<Vector2> places;
        for (float angle = 10.0f; angle < 360.0f; angle += 45.0f) {
            places.push_back(Math::DirectionOf(angle) * distance);
        }
        return places;
    }
    // Twelve enemies in three columns, 1.6 apart. The middle column is shifted by half a step, so
    // they stand staggered. Comparing x with 6.6f is exact here, because x was copied from the
    // same literal.
    static std::vector<Vector2> Pack() {
        std::vector<Vector2> places;
        for (const float x : {5.0f, 6.6f, 8.2f}) {
            for (const float y : {-3.2f, -1.6f, 0.0f, 1.6f}) places.push_back({x, x == 6.6f ? y + 0.8f : y});
        }
        return places;
    }
};

// Each row changes one thing in the hand and bounds the damage afterwards as a multiple of that
// before. Some rules continue the sentence of the row above.
TEST_F(FairWeaponsTest, MoreNeverMeansLess) {
    const struct {
        const char* rule;
        const char* word;
        std::vector<Vector2> places;
        Hand before, after;
        // A least value just below 1 leaves room for timing, and 9 hardly limits the gain. Where
        // the result is known the range is narrow: a potion of 0.25 must give between 1.24 and
        // 1.26 times the damage.
        float least, most;  // of the damage before
    } cases[] = {
        {"one shot of an even fan flies at the target", "b", {{10, 0}}, {}, {{.ExtraProjectiles = 1}}, 0.95f, 2.0f},
        {"a black hole flies on from its ring", "e", {{2.3f, 0}}, {}, {{.OrbitSatelliteCount = 1}}, 0.8f, 9.0f},
        {"if its way from there is short, it stays for longer",
         "e",
         {{1.6f, 0}},
         {{.ScalePercent = 0.2f}},
         {{.ScalePercent = 0.2f, .OrbitSatelliteCount = 1}},
         0.95f,
         9.0f},
        {"and hurts as often after three laps",
         "e",
         AllAround(1.6f),
         {{.OrbitSatelliteCount = 1}},
         {{.OrbitSatelliteCount = 3}},
         0.95f,
         9.0f},
        {"a row of them takes nobody along, whatever its rhythm",
         "e",
         {{5, 0.5f}},
         {{.OrbitSatelliteCount = 2}},
         {.mods = {.OrbitSatelliteCount = 2}, .attackSpeed = 1.4f},
         0.95f,
         9.0f},
        {"a blade that has circled begins at the hero",
         "f",
         {{2.3f, 0}},
         {},
         {{.OrbitSatelliteCount = 1}},
         0.85f,
         9.0f},
        {"and has time to come home", "f", AllAround(1.6f), {}, {{.OrbitSatelliteCount = 1}}, 1.0f, 9.0f},
        {"a black hole drags nobody out of a blade's reach",
         "t",
         {{2.3f, 0}},
         {.frame = 1.0 / 30.0},
         {.frame = 1.0 / 30.0, .second = "e"},
         1.5f,
         9.0f},
        {"without mana the plain shot flies",
         "m",
         {{9, 0}},
         {},
         {.mods = {.ConjunctionMul = 4}, .mana = 0},
         0.95f,
         1.1f},
        {"potions strengthen shields, too", "r", {{3.4f, 0.5f}}, {}, {.potion = 0.25f}, 1.24f, 1.26f},
        {"a faster ring hits more often",
         "r",
         {{2.3f, 0}},
         {{.ScalePercent = 0.2f}},
         {.mods = {.ScalePercent = 0.2f}, .attackSpeed = 1.5f},
         0.95f,
         1.3f},
        {"as many volleys at every frame rate",
         "m",
         {{9, 0}},
         {.attackSpeed = 7.0f},
         {.attackSpeed = 7.0f, .frame = 0.045},
         0.97f,
         1.03f},
        {"homing leads no blade out of a crowd", "f", Pack(), {}, {{.HomingDegPerSec = 20.0f}}, 0.95f, 9.0f},
        {"but to whom it would miss", "f", {{5, 0}, {6.5f, 5}}, {}, {{.HomingDegPerSec = 80.0f}}, 1.1f, 9.0f},
        {"homing leads no black hole out of a crowd", "e", Pack(), {}, {{.HomingDegPerSec = 20.0f}}, 0.95f, 9.0f},
        {"and it, too, to whom it would miss",
         "e",
         {{4, 0}, {-3.5f, 3.2f}},
         {{.BackshotCount = 1}},
         {{.HomingDegPerSec = 80.0f, .BackshotCount = 1}},
         1.1f,
         9.0f},
        {"also while it drags somebody along",
         "e",
         {{1.6f, 0}, {0, 2.5f}},
         {},
         {{.HomingDegPerSec = 80.0f}},
         1.3f,
         9.0f},
        {"a larger black hole circles no farther away",
         "e",
         {{2.3f, 0}},
         {{.OrbitSatelliteCount = 2}},
         {{.ScalePercent = 0.2f, .OrbitSatelliteCount = 2}},
         1.0f,
         9.0f},
        {"its parts stay with those whom it holds", "e", Pack(), {}, {{.SplitCount = 4}}, 3.0f, 9.0f},
        {"it opens where others hold a crowd",
         "e",
         AllAround(1.6f),
         {{.BackshotCount = 4}},
         {.mods = {.BackshotCount = 4}, .second = "e"},
         1.0f,
         9.0f},
        {"and drags mines along with those whom it keeps off them",
         "d",
         {{1.6f, 0}},
         {{.BackshotCount = 4}},
         {.mods = {.BackshotCount = 4}, .second = "e"},
         1.0f,
         9.0f},
    };
    for (const auto& c : cases) {
        // Both calls rebuild the scene, so neither result depends on the order of the two.
        const float before = Damage(c.word, c.places, c.before), after = Damage(c.word, c.places, c.after);
        EXPECT_GE(after, before * c.least) << c.rule;
        EXPECT_LE(after, before * c.most) << c.rule;
    }
}

// One enemy is kept through three weapons, and only its distance changes. Each weapon must hold
// back or stop when its effect would reach nobody.
TEST_F(FairWeaponsTest, NothingIsFiredInVain) {
    TestUnit& enemy = TestUnit::Enemy({9, 0}, 1e6f);
    ArmPlainly({"e"});
    Wait(1.0);
    EXPECT_FALSE(Scene::Find<RelicBlackHoleField>()) << "it wouldn't get there";

    ArmPlainly({"i"});
    Wait(1.0);
    EXPECT_TRUE(Scene::Find<RelicLaserBeamEffect>());
    hero->relics->TryUnequipToBag(0);
    // A single frame of 0.02 s, so the beam has to end at once and may not run out slowly.
    Wait(0.02, 0.02);
    EXPECT_FALSE(Scene::Find<RelicLaserBeamEffect>()) << "it ends with its word";

    enemy.Node().SetPosition(Vector2{20, 0});
    ArmPlainly({"d"});
    TotalsOf(*hero->stats).EquippedGunMods.ConjunctionMul = 4;
    // With the enemy 20 away for a minute, mines must be laid while at least half of the mana
    // remains.
    Wait(60.0);
    EXPECT_GE(hero->mana->ManaNormalized(), 0.5f) << "mines for nobody";
    EXPECT_TRUE(Scene::Find<RelicMineHazard>());
    enemy.Node().SetPosition(Vector2{8, 0});
    Wait(60.0);
    // The same minute with the enemy at 8 nearly empties the mana. This shows that the saving
    // before came from the distance and not from a weapon that costs nothing.
    EXPECT_LT(hero->mana->ManaNormalized(), 0.1f);
}

}  // namespace
