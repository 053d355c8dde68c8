/*
 * Lets bosses built from a word and a part of speech fight a test player in a running scene, then
 * checks hits, places, health and scene nodes. The fixture creates the player anew for each test;
 * tests that need rock around them also generate a map and make it the current one before a boss
 * appears. Outcomes come out of simulated frames, so each test sets the scene, lets time pass and
 * only then looks. Hits add up on the player across the fights of one test, which is why some
 * tests reset or remember the count.
 */
#include <algorithm>

#include "Battle/Enemies/BossLetterTraitScaled.h"
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Units/BattlePlayerSideThreatQueries.h"
#include "Battle/Units/WalkSlide.h"
#include "Core/GameEvents.h"
#include "Engine/Graphics/SpriteView.h"
#include "Tests/Support/MonsterTest.h"
#include "Tests/Support/TestUnit.h"

namespace {

class WordBossTest : public MonsterTest {
protected:
    WordBossTest() : MonsterTest(5) {}
    void SetUp() override {
        MonsterTest::SetUp();
        player = &TestUnit::Create(BattleUnit::Kind::Player, {}, 1e6f);
        player->Node().SetTag("Player");
    }
    // Steps frames until the generating routine has ended and only then publishes the map, so
    // nothing that asks the cache meets a half-built one.
    static BattleMap& MakeCave() {
        BattleMap& map = SceneNode::Create("BattleMap").Add<BattleMap>();
        const RoutineHandle making = map.Start(map.GenerateWithProgress(nullptr));
        while (making.IsRunning()) SceneFrame();
        BattleMapCache::SetCurrent(&map);
        return map;
    }
    // A shooting boss with its back to a wall; the target stands before it.
    static WordBossBehaviour& MakeCorneredBoss(const BattleMap& map, BattleUnit& target) {
        Vector2 place, away;
        // Draws a spot and a direction until 0.3 ahead is rock and the 5 units behind are clear.
        // With place (10, 10) and away (1, 0), (10.3, 10) must be blocked and the way to (5, 10)
        // free; the target then stands at (5, 10). There is no limit on the tries, so the map must
        // have such a spot.
        do {
            place = map.SamplePointFromWalkable();
            away = Math::DirectionOf(Random::Range(0.0f, 360.0f));
        } while (map.IsWalkableForMovement(place + away * 0.3f) ||
                 !WalkSlide().IsSegmentClear(&map, place, place - away * 5.0f));
        target.Node().SetPosition(place - away * 5.0f);
        return MakeBoss("nut", PartOfSpeech::Noun, place);
    }
    // Gives up quietly after 50 frames, about a second at 0.02 each, so a caller can't take it
    // that an attack has begun.
    static void WaitForAttack(const WordBossBehaviour& boss) {
        for (int i = 0; i < 50 && !boss.IsBusyMoving(); ++i) SceneFrame();
    }

    TestUnit* player;
};

TEST_F(WordBossTest, VerbsBiteAndNounsShoot) {
    auto& verb = MakeBoss("put", PartOfSpeech::Verb, {12, 0});
    EXPECT_FALSE(verb.IsRangedBoss());
    Wait(4.0);
    EXPECT_GE(player->hits, 1);
    EXPECT_LT(Distance(verb.Place(), player->Node().Position()), 4.5f);
    verb.Node().Destroy();

    // The count starts again, so the noun has to land a shot of its own and can't pass on the
    // verb's bites.
    player->hits = 0;
    auto& noun = MakeBoss("nut", PartOfSpeech::Noun, {12, 0});
    EXPECT_TRUE(noun.IsRangedBoss());
    Wait(4.0);
    EXPECT_GE(player->hits, 1);
    EXPECT_GT(Distance(noun.Place(), player->Node().Position()), 7.0f);
}

TEST_F(WordBossTest, NoticesOnlyAPlayerInRange) {
    auto& boss = MakeBoss("put", PartOfSpeech::Verb, {60, 0});
    Wait(0.1);
    EXPECT_FALSE(boss.IsAggro());
    // Damage makes it aggressive at once, but with the player still about 60 away the next updates
    // drop that again.
    boss.TakeDamage(1, DamageType::Physical, false);
    EXPECT_TRUE(boss.IsAggro());
    Wait(0.1);
    EXPECT_FALSE(boss.IsAggro());
    // Brings the distance down from 60 to about 51.5, so the limit of its sight must lie between
    // the two.
    player->Node().SetPosition(Vector2{8.5f, 0});
    Wait(0.1);
    EXPECT_TRUE(boss.IsAggro());
}

TEST_F(WordBossTest, DiesOnceAndHealsNoMore) {
    int killed = 0;
    // Adds up word ids rather than counting calls, which checks the id and the number of reports
    // together: word 7 reported once gives 7, twice gives 14.
    const auto subscription = GameEvents::OnBossKilled.Add([&](int word) { killed += word; });
    auto& boss = MakeBoss("put", PartOfSpeech::Verb, {9, 0});
    // Half of its health has to go first, or the heal would have nothing to restore.
    boss.TakeDamage(boss.MaxHp() * 0.5f, DamageType::Physical, false);
    EXPECT_GT(boss.HealByMaxHpFraction(0.1f), 0.0f);
    for (int i = 0; i < 5; ++i) boss.TakeDamage(1e7f, DamageType::Physical, false);
    EXPECT_EQ(killed, 7);
    EXPECT_TRUE(boss.IsDead());
    EXPECT_EQ(boss.HealByMaxHpFraction(0.1f), 0.0f);
    EXPECT_TRUE(boss.Node().FindChild("BossVisualRoot")->IsActive()) << "its letters burst one by one";
    EXPECT_FALSE(boss.Node().FindChild("BossAuraRing")->IsActive());
    const Vector2 place = boss.Place();
    Wait(1.0);
    EXPECT_EQ(boss.Place(), place);
    // The listener holds a reference to the local killed, so it must go before the test returns.
    // The checks above are all EXPECT, which don't leave the function when they fail.
    GameEvents::OnBossKilled.Remove(subscription);
}

TEST_F(WordBossTest, ReachesAPlayerWhoHitsItAllTheTime) {
    auto& boss = MakeBoss("put", PartOfSpeech::Verb, {14, 0});
    // Six seconds of recoil, 50 times 0.12, each push pointing away from the player at the origin.
    for (int i = 0; i < 50; ++i) {
        boss.ApplyRecoil({1, 0}, 5.0f);
        Wait(0.12);
    }
    EXPECT_GE(player->hits, 1);
}

TEST_F(WordBossTest, ItsBarFadesWithItAndStaysWhileItLives) {
    auto& boss = MakeBoss("jug", PartOfSpeech::Verb, {30, 0});
    // The freeze outlasts the test. The blows after it take 0.1% each and stop at 0.15% or less,
    // so the last one starts above 0.15% and still leaves more than 0.05%: the boss is nearly dead
    // but alive.
    boss.Status()->SetFrozen(100.0f);  // its cloak works on
    while (boss.HpNormalized() > 0.0015f) boss.TakeDamage(boss.MaxHp() * 0.001f, DamageType::Physical, false);
    for (int i = 0; i < 300 && !boss.IsHiddenFromAim(); ++i) SceneFrame();
    Wait(1.5);
    ASSERT_TRUE(boss.IsHiddenFromAim());
    // A Ref turns false once its node is gone, which the last check relies on. The plain pointer
    // to the fill may be used only while the boss lives.
    const Ref<SceneNode> bar = boss.Node().FindChild("MonsterHpBar");
    ASSERT_TRUE(bar);
    const auto* fill = bar->FindChild("Fill")->Get<SpriteView>();
    EXPECT_TRUE(fill->IsVisible());
    EXPECT_NEAR(fill->GetColor().a, 0.3f, 0.01f);

    boss.TakeDamage(1e7f, DamageType::Physical, false);
    Wait(0.1);
    EXPECT_FALSE(bar);
}

TEST_F(WordBossTest, StandsStillWhileItsFuseBurns) {
    auto& boss = MakeBoss("cap", PartOfSpeech::Verb, {13, 0});
    double burning = 0.0;
    for (int i = 0; i < 200 && burning < 0.5; ++i) {
        const Vector2 before = boss.Place();
        SceneFrame();
        // Sums up the frames without movement, 0.02 seconds each, so half a second takes about 25
        // of them. They needn't follow one another.
        if (Distance(before, boss.Place()) < 0.001f) burning += 0.02;
    }
    EXPECT_GE(burning, 0.5);
    EXPECT_GT(Distance(boss.Place(), player->Node().Position()), 8.0f);
    boss.Node().Destroy();

    for (int i = 0; i < 10; ++i) {  // this one would like to dash, sooner or later
        auto& dasher = MakeBoss("ace", PartOfSpeech::Verb, {13, 0});
        Wait(1.0);
        // It starts at 13, so it may come less than one unit closer within its first second.
        EXPECT_GT(dasher.Place().x, 12.0f);
        dasher.Node().Destroy();
    }
}

TEST_F(WordBossTest, AShooterWithItsBackToTheRockBreaksOut) {
    const BattleMap& map = MakeCave();
    for (int fight = 0; fight < 10; ++fight) {
        auto& boss = MakeCorneredBoss(map, *player);
        const Vector2 place = boss.Place();
        WaitForAttack(boss);
        // Either sign will do: a move under way right now, or more than 2 units already covered.
        EXPECT_TRUE(boss.IsBusyMoving() || Distance(boss.Place(), place) > 2.0f) << "it stands in its corner";
        boss.Node().Destroy();
    }
}

TEST_F(WordBossTest, AStunOrAFreezeEndsItsBiteAndItsCharge) {
    const BattleMap& map = MakeCave();
    for (int fight = 0; fight < 8; ++fight) {
        // Even fights take a cornered shooter, odd ones a biter 2 units from wherever the player
        // was left. Fights 0 to 3 stun and 4 to 7 freeze, so each pairing comes up twice.
        auto& boss = fight % 2 == 0 ? MakeCorneredBoss(map, *player)
                                    : MakeBoss("put", PartOfSpeech::Verb, player->Node().Position() + Vector2{2, 0});
        WaitForAttack(boss);
        // The attack may have landed while we waited, so only hits after this point count against
        // the boss.
        const int hits = player->hits;
        if (fight < 4) boss.Status()->SetStunned(1.0f);
        else boss.Status()->SetFrozen(1.0f);
        player->Node().SetPosition(boss.Place() + Vector2{40, 0});
        Wait(1.0);
        EXPECT_EQ(player->hits, hits) << fight;
        boss.Node().Destroy();
        SceneFrame();
    }
}

TEST_F(WordBossTest, AChargeEndsWhenItsTargetDies) {
    const BattleMap& map = MakeCave();
    for (int fight = 0; fight < 5; ++fight) {
        auto& turret = TestUnit::Create(BattleUnit::Kind::Turret, {});
        BattlePlayerSideThreatQueries::RegisterTurret(&turret);
        auto& boss = MakeCorneredBoss(map, turret);
        // With the player 40 units off and the turret 5 units away, the boss has the turret to
        // charge at.
        player->Node().SetPosition(boss.Place() + Vector2{40, 0});
        WaitForAttack(boss);
        turret.hp = 0.0f;
        Wait(0.5);
        // The count is never reset here, so it has to stay at zero through all five fights.
        EXPECT_EQ(player->hits, 0);
        boss.Node().Destroy();
        turret.Node().Destroy();
        SceneFrame();
    }
}

TEST_F(WordBossTest, ALongWordHitsWhoStandsAboveIt) {
    const auto& boss = MakeBoss("restaurant", PartOfSpeech::Noun, {});
    for (int i = 0; i < 100; ++i) {
        // The player is put back above the boss's centre before each frame, so it keeps that place
        // even if the boss moves or pushes it.
        player->Node().SetPosition(boss.Place() + Vector2{0, 2});
        SceneFrame();
    }
    EXPECT_GE(player->hits, 2);
}

TEST_F(WordBossTest, ItsLettersReturnAfterKillingTheTarget) {
    // With one point of health left, the first bite kills, and the target is lost in the middle of
    // the attack.
    player->hp = 1.0f;
    auto& boss = MakeBoss("put", PartOfSpeech::Verb, {2, 0});
    for (int i = 0; i < 100 && !player->IsDead(); ++i) SceneFrame();
    ASSERT_TRUE(player->IsDead());
    EXPECT_NE(boss.VisualRoot().LocalPosition(), Vector3());
    Wait(0.3);
    EXPECT_EQ(boss.VisualRoot().LocalPosition(), Vector3());
}

TEST_F(WordBossTest, HomingShotsStartTowardsThePlayer) {
    auto& turret = TestUnit::Create(BattleUnit::Kind::Turret, {24, 0});
    BattlePlayerSideThreatQueries::RegisterTurret(&turret);
    // The boss at 13 stands between the player at 0 and the turret at 24. The turret is nearer, 11
    // against 13, so "pup" has to pass over the closer target. A shot that starts left of the boss
    // is bound for the player.
    for (const auto& [word, goesFor] : {std::pair<const char*, BattleUnit*>{"pup", player}, {"nut", &turret}}) {
        auto& boss = MakeBoss(word, PartOfSpeech::Noun, {13, 0});
        const SceneNode* shot = nullptr;
        for (int i = 0; i < 100 && !shot; ++i) {
            SceneFrame();
            shot = Scene::FindNode("BossProjectile_" + std::string(word));
        }
        ASSERT_TRUE(shot);
        EXPECT_EQ(shot->Position().x < boss.Place().x, goesFor == player) << word;
        boss.Node().Destroy();
        Wait(3.0);
    }
}

TEST_F(WordBossTest, CallsMonstersUpToItsCap) {
    auto& spawner = SceneNode::Create("Director").Add<LetterMonsterSpawner>();
    spawner.Init(1, 1, player->Node());
    MakeBoss("hi", PartOfSpeech::Verb, {10, 0});
    int most = 0;
    for (int second = 0; second < 30; ++second) {
        Wait(1.0);
        most = std::max(most, spawner.ActiveCount());
    }
    // The peak of 30 readings, one a second, must equal the cap: calling too few fails just like
    // calling too many.
    EXPECT_EQ(most, BossLetterTraitScaled::Resolve(1).SummonCap);
}

TEST_F(WordBossTest, EveryTraitChangesTheFight) {
    // Records a fight with a word of one letter three times over. Each part of speech gives 3
    // starting figures and 10 rounds of 4, so a course holds 86 numbers.
    const auto fight = [&](char letter) {
        std::vector<float> course;
        for (const PartOfSpeech part : {PartOfSpeech::Verb, PartOfSpeech::Noun}) {
            // The same seed and full health at each start make two courses comparable; otherwise
            // chance alone would tell them apart.
            Random::Seed(5);
            player->hp = player->maxHp;
            auto& boss = MakeBoss(std::string(3, letter), part, {10, 0});
            const auto components = static_cast<float>(boss.Node().GetAll<LetterTrait>().size());
            course.insert(course.end(), {components, boss.MaxHp(), boss.TakeStunSeconds()});
            for (int i = 0; i < 10; ++i) {
                Wait(0.4);
                // Blows alternate between physical and spell, five of each, so a trait that
                // answers just one kind still shows.
                boss.TakeDamage(50.0f, i % 2 == 0 ? DamageType::Physical : DamageType::Spell, false);
                course.insert(course.end(), {boss.HpNormalized(), boss.Place().x, boss.Place().y, player->hp});
            }
            boss.Node().Destroy();
            Wait(2.0);
        }
        return course;
    };
    const std::string letters = "bcdefghijklmnopqrstuvwxyz";  // a has no trait, but weighs in a boss's attack
    const auto isPlain = [](char letter) { return BossLetterTraitKit::Resolve({&letter, 1}).Traits().empty(); };
    // The first letter without traits sets the standard. There must be one, since the result of
    // the search is used unchecked.
    const auto plain = fight(*std::ranges::find_if(letters, isPlain));
    for (const char letter : letters) {
        // Works both ways: a letter without traits must repeat the plain course to the last digit,
        // and one with traits must depart from it somewhere.
        EXPECT_EQ(fight(letter) == plain, isPlain(letter)) << letter << ": a boss warns of what it doesn't do";
    }
}

}  // namespace
