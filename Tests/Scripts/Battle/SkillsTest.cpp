/*
 * Casts skills with an armed hero against plain enemies, lets frames pass and checks what came of
 * it: damage, movement, states, mana, cooldowns, sounds and allies. SetUp builds a new World with
 * a hero of fixed totals whose automatic attack is off, so the expected numbers can be worked out
 * from 32 attack. Cast fills slot 0 and fires at the nearest enemy, while passive auras work just
 * by sitting in a slot. Wait is what moves time on, and tests that cast again reset the cooldowns
 * first. Tests that need sounds, pictures or a map start the Resources themselves.
 */
#include <gtest/gtest.h>

#include <optional>

#include "Audio/GameAudio.h"
#include "Audio/SkillAudio.h"
#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Battle/Enemies/LetterTrait.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Relics/Forms/RelicBlackHoleField.h"
#include "Battle/Skills/Auras/SkillPassiveAuraHost.h"
#include "Battle/Skills/SkillAimIndicator.h"
#include "Battle/Skills/SkillCast.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Battle/Summons/MinionUnit.h"
#include "Battle/Summons/PetUnit.h"
#include "Battle/Summons/SummonTurretUnit.h"
#include "Battle/Units/ProjectileLinecastHelper.h"
#include "Battle/Units/UnitBody.h"
#include "Core/BattleGameplayPause.h"
#include "Core/DebugSessionLog.h"
#include "Core/SkillCatalog.h"
#include "Engine/Audio/Audio.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"
#include "UI/UiArt.h"

namespace {

class SkillsTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        // A fixed seed makes the random choices the same in each run.
        Random::Seed(7);
        SceneNode& eye = SceneNode::Create("Camera");
        eye.SetPosition(Vector3{0.0f, 0.0f, -10.0f});
        eye.Add<Camera>();
        hero.emplace();
        // Without this, the hero's own shots would mix with the hits and damage that the tests
        // count.
        hero->attack->SetEnabled(false);
        PlayerTotals totals;
        totals.TotalAtk = 32.0f;
        totals.TotalMaxHp = 200.0f;
        totals.TotalAttackRange = 14.0f;
        totals.TotalMoveSpeed = 5.0f;
        totals.SpellDamageMultiplier = 1.0f;
        // Replaces the totals as a whole, so nothing from the hero's equipment remains in them.
        TotalsOf(*hero->stats) = totals;
        // The large, full pool keeps mana from being the reason why a cast fails, except where a
        // test uses it up.
        hero->mana->SetMaxMana(1000.0f, true);
        skills = &hero->node.Add<SkillController>();
        hero->node.Add<SkillPassiveAuraHost>();
    }
    void TearDown() override {
        // The hero goes before the World that holds its node. The reasons to pause belong to the
        // whole program, so they are cleared too, or the next test would stand still.
        hero.reset();
        World::Reset();
        BattleGameplayPause::ClearAll();
    }
    static void Wait(double seconds, double frame = 1.0 / 60.0) {
        // Whole frames only, rounded up: 0.1 seconds are six frames of 1/60, and 0.04 seconds are
        // three. The small limit keeps a rounding remainder from costing one more frame.
        for (; seconds > 0.0001; seconds -= frame) SceneFrame(frame);
    }
    // In slot 0, at the nearest enemy.
    bool Cast(SkillId id, int level = 1) {
        // The slot is overwritten but its cooldown isn't reset here, so a caller that has cast
        // before resets it first.
        hero->skills->SetSlot(0, id, level);
        return skills->TryCastSmart(0);
    }

    static BattleMap& MakeCave() {
        auto& map = SceneNode::Create("Map").Add<BattleMap>();
        Resources::Start(Folders::Resources());  // without pictures there is no grid to find ways on
        // Generation is a routine spread over many frames, so frames have to run until it ends;
        // only then can the map be asked for ways.
        const RoutineHandle making = map.Start(map.GenerateWithProgress({}));
        while (making.IsRunning()) SceneFrame();
        return map;
    }

    std::optional<ArmedHero> hero;
    SkillController* skills = nullptr;
};

TEST(SkillTables, EachSkillHasItsIcon) {
    GameDriver game;  // for the pictures
    for (const SkillDefinition& skill : SkillCatalog::AllSkillDefinitions()) {
        const std::string name = EnumNames::Of(skill.Id);
        EXPECT_TRUE(GameSkillIconSprite::CreateSkillIcon(skill.Id)) << "Resources/Art/Skills/" << name << "_64.png";
    }
}

TEST_F(SkillsTest, EachIsHeard) {
    Resources::Start(Folders::Resources());
    SceneNode::Create("GameAudio").Add<GameAudio>();
    // Enough health to outlast all the casts, so each skill finds a target.
    TestUnit::Enemy({5.0f, 0.0f}, 1e6f);
    for (const SkillDefinition& skill : SkillCatalog::AllSkillDefinitions()) {
        if (skill.IsPassiveAura) continue;
        Audio::ClearHistory();
        SkillAudio::PlayCast(skill.Id);
        const bool hasTwoSounds = skill.Id == SkillId::MarkReturn;  // one for the mark, one for the way back
        // Usually the history must not be empty. For MarkReturn the comparison turns round:
        // PlayCast has to stay silent, because the cast itself picks one of the two sounds.
        EXPECT_NE(Audio::History().empty(), !hasTwoSounds)
            << EnumNames::Of(skill.Id) << " has no sound in SkillAudio.cpp";

        // Forgets the sound played directly above, or it would hide a cast that is silent.
        Audio::ClearHistory();
        hero->skills->ResetAllCooldowns();
        EXPECT_TRUE(Cast(skill.Id)) << EnumNames::Of(skill.Id);
        EXPECT_FALSE(Audio::History().empty()) << EnumNames::Of(skill.Id) << " is cast in silence";
    }
}

// The last tick counts whatever the length of a frame is.
TEST_F(SkillsTest, DealTheirDamage) {
    // The damage follows from 32 attack. ManaSurge deals 32 × 2.4 = 76.8 at level 1 and 1.9 times
    // as much, 145.92, at level 6; Fireball goes from 70 to 122.5, which is 1.75 times.
    const struct {
        SkillId id;
        float first, sixth;  // at these levels, over time included
    } Cases[] = {
        {SkillId::ManaSurge, 76.8f, 145.92f}, {SkillId::UltraSnipe, 134.4f, 255.36f},
        {SkillId::AcidVenom, 92.8f, 212.8f},  {SkillId::BallLightning, 83.2f, 509.6f},
        {SkillId::Fireball, 70.0f, 122.5f},   {SkillId::ChainLightning, 57.6f, 100.8f},
        {SkillId::IceDrop, 11.2f, 19.6f},     {SkillId::StunHammer, 115.2f, 218.88f},
    };
    for (const auto& one : Cases) {
        for (const double frame : {1.0 / 120.0, 1.0 / 30.0}) {
            for (const int level : {1, 6}) {
                TestUnit& enemy = TestUnit::Enemy({5.0f, 0.0f}, 1e6f);
                hero->skills->ResetAllCooldowns();
                EXPECT_TRUE(Cast(one.id, level)) << EnumNames::Of(one.id);
                // Long enough for the shot to arrive and for damage over time to run out.
                Wait(8.0, frame);
                // Floats near a million move in steps of 0.0625, so the lost health is only
                // roughly exact, and more so after many small ticks.
                EXPECT_NEAR(1e6f - enemy.hp, level == 1 ? one.first : one.sixth, 0.6f)
                    << EnumNames::Of(one.id) << " at level " << level << ", frames of " << frame;
                // The next round needs a fresh enemy with full health, and no second target beside
                // it.
                enemy.Node().Destroy();
                Wait(0.1);
            }
        }
    }
}

TEST_F(SkillsTest, BallLightningGoesOnToTheNextEnemy) {
    // The first enemy is nearer, so it is the target, and it dies at a touch. The ball then has to
    // turn round and cross 11 units to the other one.
    TestUnit &first = TestUnit::Enemy({5.0f, 0.0f}, 1.0f), &next = TestUnit::Enemy({-6.0f, 0.0f}, 1e6f);
    EXPECT_TRUE(Cast(SkillId::BallLightning, 6));
    Wait(5.0);
    EXPECT_TRUE(first.IsDead());
    EXPECT_GT(next.hits, 3);
}

TEST_F(SkillsTest, AreRefusedBeforeAnythingIsPaid) {
    hero->skills->SetSlot(0, SkillId::ChainLightning, 1);
    EXPECT_FALSE(skills->TryCast(0));  // nobody there
    TestUnit::Enemy({20.0f, 0.0f});
    EXPECT_FALSE(skills->TryCast(0));  // too far
    // A refused cast must leave no trace: neither a cooldown nor a lower mana count.
    EXPECT_FALSE(hero->skills->IsOnCooldown(0));
    EXPECT_EQ(hero->mana->Mana(), 1000.0f);

    // The fireball may be cast although the only enemy is out of the lightning's reach.
    EXPECT_TRUE(Cast(SkillId::Fireball));
    const float mana = hero->mana->Mana();
    EXPECT_LT(mana, 1000.0f);
    EXPECT_FALSE(skills->TryCast(0));  // cools down
    EXPECT_EQ(hero->mana->Mana(), mana);
    // Leaves 5 mana. The cooldown is reset as well, so that mana alone can be the reason for the
    // refusal.
    hero->mana->TryConsume(mana - 5.0f);
    hero->skills->ResetAllCooldowns();
    EXPECT_FALSE(skills->TryCast(0));  // too little mana
    // There are only four slots.
    EXPECT_FALSE(skills->TryCast(7));
}

TEST_F(SkillsTest, KeysCastAtOnceOrAimWhileTheyAreHeld) {
    TestUnit& enemy = TestUnit::Enemy({0.0f, 5.0f}, 1e6f);
    hero->skills->SetSlot(1, SkillId::StunHammer, 1);
    // B belongs to slot 1, V to slot 0. A tenth of a second still counts as a tap, so no aim is
    // shown yet.
    Input::FeedKey(Key::B, true);
    Wait(0.1);
    EXPECT_FALSE(skills->IsAiming());
    Input::FeedKey(Key::B, false);  // a tap finds its enemy
    Wait(1.0);
    EXPECT_EQ(enemy.hits, 1);
    EXPECT_TRUE(enemy.Status()->IsStunned());

    // A panel, another program and a line to type into end the aim without a cast.
    hero->skills->ResetAllCooldowns();
    // The three ways out are tried in turn on the same key, each after the aim has begun.
    const std::function<void()> interruptions[] = {[] { BattleGameplayPause::Push(BattleGameplayPause::Backpack); },
                                                   [] { Input::ReleaseAll(); }, [] { Input::SetTextEntry(true); }};
    for (const auto& interrupt : interruptions) {
        Input::FeedKey(Key::B, true);
        Wait(0.3);
        EXPECT_TRUE(skills->IsAimingSlot(1));
        EXPECT_TRUE(skills->GetAimState().IsValid());
        interrupt();
        Wait(0.1);
        EXPECT_FALSE(skills->IsAiming());
        // The key comes up while the interruption still lasts. Only then is it undone, and the
        // unused cooldown shows that neither step has cast the skill.
        Input::FeedKey(Key::B, false);
        Input::SetTextEntry(false);
        BattleGameplayPause::ClearAll();
        Wait(0.1);
        EXPECT_FALSE(hero->skills->IsOnCooldown(1));
    }

    // The next key comes down before the first one is up.
    hero->skills->SetSlot(0, SkillId::Fireball, 1);
    Input::FeedKey(Key::V, true);
    Wait(0.05);
    Input::FeedKey(Key::B, true);
    Wait(0.05);
    // Both keys come up in the same frame. Each press has to be remembered on its own, or one of
    // the two casts would be lost.
    Input::FeedKey(Key::V, false);
    Input::FeedKey(Key::B, false);
    Wait(0.05);
    EXPECT_TRUE(hero->skills->IsOnCooldown(0));
    EXPECT_TRUE(hero->skills->IsOnCooldown(1));
    hero->skills->ResetAllCooldowns();

    // A finger begins to aim while a key is down: only the finger casts.
    Input::FeedKey(Key::B, true);
    Wait(0.05);
    // The finger takes the aim over for slot 0. Letting go of B must then do nothing, and slot 1
    // stays ready to the end.
    skills->NotifyPointerAimHeld(0, true);
    Input::FeedKey(Key::B, false);
    Wait(0.05);
    EXPECT_TRUE(skills->ReleaseAim(0));
    Wait(0.05);
    EXPECT_FALSE(hero->skills->IsOnCooldown(1));
}

TEST_F(SkillsTest, AKeyIsHeldOnTheGameClock) {
    hero->skills->SetSlot(1, SkillId::StunHammer, 1);
    BattleGameplayPause::SetSlowMo(1.0f / 3.0f);
    Wait(0.1);
    Input::FeedKey(Key::B, true);
    // At a third of the speed, 0.6 seconds are 0.2 on the game clock, still a tap. With the next
    // 0.12 they make 0.24, and the aim begins.
    Wait(0.6);
    EXPECT_FALSE(skills->IsAiming());
    Wait(0.12);
    EXPECT_TRUE(skills->IsAimingSlot(1));
    Input::FeedKey(Key::B, false);
}

TEST_F(SkillsTest, ADeadPlayerCastsNothing) {
    hero->skills->SetSlot(0, SkillId::CycloneBurst, 1);
    hero->health->TakeDamage(1e6f, DamageType::Physical, false);
    ASSERT_TRUE(hero->health->IsDead());
    Input::FeedKey(Key::V, true);
    Wait(0.1);
    Input::FeedKey(Key::V, false);
    // A cast would have started the cooldown, so it serves as the trace of one.
    EXPECT_FALSE(hero->skills->IsOnCooldown(0));
}

TEST_F(SkillsTest, ZoomTheCameraBackWhenAnAimedShotFails) {
    auto& follow = Scene::FindNode("Camera")->Add<CameraFollow>();
    hero->node.Add<SkillAimIndicator>();
    hero->skills->SetSlot(0, SkillId::UltraSnipe, 1);
    // Holding the aim for a second draws the camera back by more than a fifth.
    skills->NotifyPointerAimHeld(0, true);
    Wait(1.0);
    EXPECT_GT(Camera::Main()->Size(), follow.DefaultOrthoSize() * 1.2f);
    hero->mana->TryConsume(hero->mana->Mana());  // the automatic attack has used it up
    // The cast is refused for lack of mana, but the aim has ended all the same, and the camera
    // must not stay zoomed out.
    EXPECT_FALSE(skills->ReleaseAim(0));
    Wait(5.0);
    EXPECT_NEAR(Camera::Main()->Size(), follow.DefaultOrthoSize(), 0.1f);
}

TEST_F(SkillsTest, FreezeAndCharmEnemies) {
    TestUnit& monster = TestUnit::Enemy({4.0f, 0.0f}, 1e6f);
    // The boss stands beside the monster, so one cast reaches both and their times can be
    // compared: after one second both are frozen, after four only the monster.
    const TestUnit& boss = TestUnit::Enemy({4.0f, 1.0f}, 1e6f, BattleUnit::Kind::Boss);
    Cast(SkillId::IceDrop);
    Wait(1.0);
    EXPECT_TRUE(monster.Status()->IsFrozen());
    EXPECT_TRUE(boss.Status()->IsFrozen());
    Wait(3.0);
    EXPECT_TRUE(monster.Status()->IsFrozen());
    EXPECT_FALSE(boss.Status()->IsFrozen());  // shakes it off sooner

    // A tap takes the nearest, which is the crystal. Only bosses can't be charmed.
    const TestUnit& crystal = TestUnit::Enemy({3.0f, 0.0f}, 1e6f, BattleUnit::Kind::Crystal);
    const TestUnit& turret = TestUnit::Create(BattleUnit::Kind::Turret, {1.3f, 0.0f});
    hero->skills->ResetAllCooldowns();
    Cast(SkillId::CharmKiss);
    Wait(0.5);
    // One kiss charms a whole group. The boss was placed 1.4 from the crystal and the turret 1.7,
    // so it isn't distance that spares the boss.
    EXPECT_TRUE(monster.IsCharmAlly() && crystal.IsCharmAlly() && turret.IsCharmAlly());
    EXPECT_FALSE(boss.IsCharmAlly());
}

TEST_F(SkillsTest, MoveThePlayer) {
    // The dash goes where the hero faces, so the direction is set to make x the only coordinate to
    // check.
    hero->node.Get<PlayerController>()->LastFacingDirection = {1.0f, 0.0f};
    const auto& view = hero->node.Add<SpriteView>();
    Cast(SkillId::PhaseDash, 3);
    EXPECT_NEAR(hero->node.Position().x, 4.125f, 0.001f);
    // The pause comes right after the dash, while the hero's picture could still be faint.
    BattleGameplayPause::Push(BattleGameplayPause::LevelUpCeremony);
    Wait(0.2);
    EXPECT_GT(view.GetColor().a, 0.8f) << "unseen while the game stands still";
    BattleGameplayPause::ClearAll();
    Wait(0.5);

    hero->skills->ResetAllCooldowns();
    const float mana = hero->mana->Mana();
    // The first cast leaves a mark at x = 4.125 and costs 14 mana. The second brings the hero back
    // to it from wherever he has gone.
    Cast(SkillId::MarkReturn);
    EXPECT_NEAR(hero->mana->Mana(), mana - 14.0f, 0.01f);
    hero->node.SetPosition(Vector2{-3.0f, 2.0f});
    Wait(0.1);  // before the mark has grown up
    hero->skills->ResetAllCooldowns();
    Cast(SkillId::MarkReturn);
    EXPECT_NEAR(hero->node.Position().x, 4.125f, 0.001f);
    Wait(1.0);
    // The mark is used up by the return and has to be gone from the scene.
    EXPECT_FALSE(Scene::FindNode("MarkReturnAnchor"));
}

TEST_F(SkillsTest, PushEnemiesAway) {
    TestUnit &near = TestUnit::Enemy({2.0f, 0.0f}), &far = TestUnit::Enemy({7.0f, 0.0f});
    Cast(SkillId::CycloneBurst);
    // Pushed by 1.85, from 2.0 to 3.85. The other enemy at 7.0 is out of reach and doesn't move at
    // all.
    EXPECT_NEAR(near.Node().Position().x, 3.85f, 0.001f);
    EXPECT_NEAR(near.recoil.x, 24.0f * 1.85f, 0.01f);
    EXPECT_TRUE(near.Status()->IsStunned());
    EXPECT_EQ(far.Node().Position().x, 7.0f);
    EXPECT_EQ(hero->node.Get<PlayerCombatBuffs>()->BurstMoveSpeedMul(), 1.5f);

    // Effects around the feet aren't part of the body, or the numbers and signs over the hero would tremble with them.
    hero->skills->SetSlot(1, SkillId::AuraFocus, 1);
    Wait(0.1);
    // Makes sure that the aura's effects are there, or the next check would prove nothing. This
    // hero has no body picture, so nothing may be left to measure.
    EXPECT_GT(hero->node.ChildCount(), 2);
    EXPECT_FALSE(UnitBody::VisibleBounds(&hero->node));
}

TEST_F(SkillsTest, PushEnemiesThatSomethingElseMoves) {
    const auto place = [](char letter, Vector2 where) {
        SceneNode& node = SceneNode::Create("Monster");
        node.SetPosition(where);
        node.Add<LetterMonsterBehaviour>().Setup({.letter = letter, .vocabLevel = 1});
        return &node;
    };
    const SceneNode* bomb = place('c', {2.0f, 0.0f});
    Wait(0.2);
    // The trait moves this letter by itself, so the push has to win against it. The monster walks
    // on afterwards, hence the wide tolerance below.
    ASSERT_TRUE(bomb->Get<LetterTrait>()->DrivesUnit()) << "its fuse burns";
    Cast(SkillId::CycloneBurst);
    Wait(0.3);
    EXPECT_NEAR(bomb->Position().x, 3.85f, 0.5f);

    const SceneNode* dragged = place('h', {0.0f, 2.0f});
    // The field starts on the letter itself and lasts five seconds, so it is still pulling when
    // the burst comes.
    RelicBlackHoleField::Spawn({.Player = hero->node,
                                .From = {0.0f, 2.0f},
                                .Direction = {0.0f, 1.0f},
                                .Radius = 2.2f,
                                .LifeSeconds = 5.0f,
                                .MaxTravel = 0.1f});
    Wait(0.1);
    hero->skills->ResetAllCooldowns();
    Cast(SkillId::CycloneBurst);
    // Looks after three frames only, while the push is fresh. From y = 2 a push of 1.85 would lead
    // to 3.85.
    Wait(0.04);
    EXPECT_GT(dragged->Position().y, 3.5f);
}

TEST_F(SkillsTest, BeamsMeetTheLetterOfAWordThatStandsInTheirWay) {
    const struct {
        Vector2 middle;
        float width;
        std::optional<float> distance;
    } cases[] = {// A unit as high as it is wide counts with its middle.
                 {{5.0f, 0.5f}, 1.0f, 5.0f},
                 {{10.3f, 0.0f}, 1.0f, 10.3f},
                 {{10.4f, 0.0f}, 1.0f, {}},
                 {{-0.1f, 0.0f}, 1.0f, {}},
                 {{5.0f, 1.2f}, 1.0f, {}},
                 // A word of 8 letters.
                 {{12.0f, 0.3f}, 8.0f, 8.5f},
                 {{-2.0f, 0.0f}, 8.0f, 0.0f},
                 {{-4.2f, 0.0f}, 8.0f, {}},
                 {{4.0f, 0.0f}, 8.0f, 0.5f}};
    // A wide unit is met between the middles of its outer letters. With its middle at 12 and a
    // width of 8, its edge is at 8 and its first letter's middle at 8.5. Around -2 the word covers
    // the start of the beam, which gives 0; around -4.2 even the last letter's middle is behind
    // it, at -0.7, and the beam misses.
    for (const auto& c : cases) {
        TestUnit& unit = TestUnit::Enemy(c.middle);
        unit.Get<BoxCollider>()->SetSize({c.width, 1.0f});
        const auto hits = SkillStrikes::AlongBeam({}, {1.0f, 0.0f}, 10.0f, 0.58f);
        ASSERT_EQ(hits.size(), c.distance ? 1u : 0u) << c.middle.x;
        EXPECT_NEAR(hits.empty() ? 0.0f : hits[0].distance, c.distance.value_or(0.0f), 0.01f) << c.middle.x;
        // Each case needs the beam to itself, as the number of hits is checked.
        unit.Node().Destroy();
    }
    // Beams that cross a word at a right angle, and at another one.
    TestUnit::Enemy({3.0f, 4.0f}).Get<BoxCollider>()->SetSize({8.0f, 1.0f});
    EXPECT_NEAR(SkillStrikes::AlongBeam({}, {0.0f, 1.0f}, 10.0f, 0.58f).at(0).place.x, 0.0f, 0.01f);
    EXPECT_NEAR(SkillStrikes::AlongBeam({}, {0.6f, 0.8f}, 10.0f, 0.58f).at(0).place.x, 3.0f, 0.1f);
}

TEST_F(SkillsTest, AurasWeakenEnemiesAsLongAsTheyAreInside) {
    TestUnit& enemy = TestUnit::Enemy({4.8f, 0.0f});  // its body reaches in
    hero->skills->SetSlot(0, SkillId::CurseArmorBreak, 1);
    hero->skills->SetSlot(1, SkillId::FrostField, 1);
    Wait(0.1);
    // The two auras work side by side: 12 percent more damage taken and a fifth less speed.
    EXPECT_FLOAT_EQ(enemy.Status()->IncomingDamageMultiplier(), 1.12f);
    EXPECT_FLOAT_EQ(enemy.Status()->GetMoveSpeedMultiplier(), 0.8f);
    enemy.Node().SetPosition(Vector2{9.0f, 0.0f});
    Wait(0.05);
    // Both effects must end on leaving, and the signs that hung on the enemy must go with them.
    EXPECT_EQ(enemy.Status()->IncomingDamageMultiplier(), 1.0f);
    EXPECT_EQ(enemy.Status()->GetMoveSpeedMultiplier(), 1.0f);
    EXPECT_EQ(enemy.Node().ChildCount(), 0);
}

// Players pay diamonds for passive skills, so each must change one of these numbers. What a new one
// changes is added to them.
TEST_F(SkillsTest, EveryPassiveSkillChangesSomething) {
    const auto numbersWith = [&](SkillId aura) {
        hero->skills->SetSlot(0, SkillId::Fireball, 1);
        // After the 12 seconds below, 18 of these 30 would still be left. An aura that shortens
        // cooldowns shows itself only if it uses up those as well.
        hero->skills->StartCooldown(0, 30.0f);
        hero->skills->SetSlot(1, aura, 6);
        // The slot was changed just now; the totals have to be worked out again with the aura in
        // it.
        hero->stats->Rebuild();
        TestUnit& enemy = TestUnit::Enemy({3.0f, 0.0f}, 1e6f);
        Wait(12.0);
        const MonsterCombatState& status = SkillStrikes::StatusOf(enemy);
        // The tuple holds copies, taken before the enemy and its state are destroyed, so the
        // results of two auras can be compared later.
        const auto numbers = std::tuple(hero->stats->Totals(), hero->stats->AsSkillCaster().spell,
                                        hero->stats->SkillAuraMpCostMultiplier(), hero->skills->IsOnCooldown(0),
                                        status.IncomingDamageMultiplier(), status.GetMoveSpeedMultiplier());
        enemy.Node().Destroy();
        Wait(0.1);
        return numbers;
    };
    // The same steps with an empty slot give the numbers to compare with.
    const auto without = numbersWith(SkillId::None);
    for (const SkillDefinition& skill : SkillCatalog::AllSkillDefinitions()) {
        if (!skill.IsPassiveAura) continue;
        EXPECT_FALSE(numbersWith(skill.Id) == without) << EnumNames::Of(skill.Id) << " does nothing for its price";
    }
}

TEST_F(SkillsTest, LightningIsSeenWhenItKills) {
    TestUnit& enemy = TestUnit::Enemy({5.0f, 0.0f}, 1.0f);
    // The enemy disappears in the middle of the hit, so the arc can't rely on its target still
    // being there when it is drawn.
    enemy.onHit = [&] { enemy.Node().Destroy(); };
    EXPECT_TRUE(Cast(SkillId::ChainLightning));
    Wait(0.05);
    EXPECT_TRUE(Scene::FindNode("ChainLightningArc"));
    // The arc has to clear itself away as well, though its target is gone.
    Wait(0.3);
    EXPECT_FALSE(Scene::FindNode("ChainLightningArc"));
}

// It begins to bite from a little farther off than its jaws reach.
TEST_F(SkillsTest, ThePetsFirstBiteHits) {
    TestUnit& enemy = TestUnit::Enemy({3.45f, 0.0f}, 1e6f);
    PetUnit::Spawn({}, *hero->stats, 2.05f, 0.2f);
    Wait(0.1);
    EXPECT_EQ(enemy.hits, 1);
}

// The enemy stands between the pet and a hero who has gone too far from both.
TEST_F(SkillsTest, AStrayedAllyComesBackBeforeItFightsAgain) {
    TestUnit& enemy = TestUnit::Enemy({}, 1e6f);
    // The pet starts close enough to the enemy to bite once before the hero goes away.
    const PetUnit& pet = PetUnit::Spawn({3.0f, 0.0f}, *hero->stats, 2.05f, 0.2f);
    const auto fromHero = [&] { return Distance(pet.Node().Position(), hero->node.Position()); };
    Wait(0.1);
    ASSERT_EQ(enemy.hits, 1);
    // The hero jumps between too far and near enough in each frame. All this takes a fifth of a
    // second, so a second bite would mean that being called back had cut the pause between bites
    // short.
    for (int i = 0; i < 12; ++i) {  // called back and let go again, it doesn't bite more often
        hero->node.SetPosition(Vector2{i % 2 == 0 ? -25.0f : -5.0f, 0.0f});
        Wait(1.0 / 60.0);
    }
    EXPECT_EQ(enemy.hits, 1);

    // The two are now 22.4 apart, with the enemy on the way at 0.
    hero->node.SetPosition(Vector2{-18.9f, 0.0f});
    pet.Node().SetPosition(Vector2{3.5f, 0.0f});
    for (float before = fromHero(); before > 15.5f; before = fromHero()) {
        Wait(1.0 / 30.0);
        // The pet must come nearer in each step instead of stopping to fight. ASSERT also ends the
        // test if it stands still, where the loop would otherwise go on forever.
        ASSERT_LT(fromHero(), before);
    }
    EXPECT_EQ(enemy.hits, 1);
    // Close to the hero again, it is free to go back and bite.
    Wait(2.0);
    EXPECT_GT(enemy.hits, 2);
}

TEST_F(SkillsTest, GunnersWalkAroundCornersUntilTheySeeTheirEnemy) {
    const BattleMap& map = MakeCave();
    int corners = 0;
    // Draws random pairs of places until 60 corners are found. The limit on tries keeps a map
    // without enough corners from running forever, and the count after the loop reports it.
    for (int i = 0; i < 100000 && corners < 60; ++i) {
        const Vector2 here = map.GetStartPosition() + Random::InsideUnitCircle() * 40.0f;
        const Vector2 there = here + Random::InsideUnitCircle() * 9.0f;
        if (!map.IsWalkableForMovement(here) || !map.IsWalkableForMovement(there)) continue;
        // Only pairs with a wall between them are of use: from the hero's place the enemy can't be
        // shot.
        if (ProjectileLinecastHelper::HasClearLineOfSight(here, there)) continue;
        ++corners;
        hero->node.SetPosition(here);
        Camera::Main()->Node().SetPosition(Vector3{here, -10.0f});
        const TestUnit& enemy = TestUnit::Enemy(there, 1e6f);
        hero->skills->ResetAllCooldowns();
        hero->mana->Restore(1e6f);
        Cast(SkillId::SummonMinion);
        // Time to walk round the corner. Hits are counted only after it.
        Wait(5.0);
        const int before = enemy.hits;
        Wait(1.4);
        // Three gunners make 10 hits each in 1.4 seconds, one every 0.14. If one of them stood
        // behind the wall, about 20 would be counted, well outside the tolerance.
        EXPECT_NEAR(enemy.hits - before, 30, 3) << "not all three shoot from " << here.x << ", " << here.y;
        MinionUnit::DismissAll();
        enemy.Node().Destroy();
        Wait(0.1);
    }
    EXPECT_EQ(corners, 60);
}

TEST_F(SkillsTest, TheSessionsLogTellsOfAurasAndAllies) {
    Resources::Start(Folders::Resources());
    TestUnit::Enemy({3.0f, 0.0f}, 1e6f);
    // Stands within the kiss, so that the log gets its record of a boss left out.
    TestUnit::Enemy({3.0f, 1.0f}, 1e6f, BattleUnit::Kind::Boss);
    // Slots 1 and 2, because Cast overwrites slot 0.
    hero->skills->SetSlot(1, SkillId::FrostField, 1);
    hero->skills->SetSlot(2, SkillId::CurseArmorBreak, 1);
    PetUnit::Spawn({}, *hero->stats, 2.05f, 0.2f);
    MinionUnit::Spawn({}, *hero->stats, 1.0f, 0, 1);
    Cast(SkillId::CharmKiss);
    Wait(1.0);
    // Taking the curse out of its slot while enemies are inside ends it for them and writes
    // "curse_exit".
    hero->skills->SetSlot(2, SkillId::None, 1);
    Wait(0.1);
    DebugSessionLog::Write("", "", "");
    // A log that can't be read becomes an empty text, so each record is reported as not found.
    const std::string log = Files::ReadText(DebugSessionLog::PrimaryLogFile()).value_or("");
    for (const char* record :
         {"ring_built", "charm_skip_boss", R"("location":"PetUnit","message":"visual_built")", "bite",
          R"("location":"MinionUnit","message":"visual_built")", "curse_exit",
          R"("message":"status_created","data":{"enemy":"TestUnit","frameCount":)",
          R"("message":"curse_enter","data":{"enemy":"TestUnit","statusOk":true,"runId":"post-fix2"})"}) {
        // Compared as plain text, so the order of the fields within a record counts too.
        EXPECT_NE(log.find(record), log.npos) << record;
    }
}

TEST_F(SkillsTest, TurretsFindRoomBesideAWall) {
    const BattleMap& map = MakeCave();
    Vector2 place = map.GetStartPosition();
    while (map.IsWalkableForMovement(place)) place.x += 0.1f;
    // One step back from the first place that can't be walked on. The hero faces the wall, so the
    // place straight ahead is blocked, and the turret has to find another one.
    hero->node.SetPosition(place - Vector2{0.1f, 0.0f});
    hero->node.Get<PlayerController>()->LastFacingDirection = {1.0f, 0.0f};
    EXPECT_TRUE(Cast(SkillId::SummonTurret));
}

TEST_F(SkillsTest, AlliesDontStandInEachOther) {
    Cast(SkillId::SummonMinion, 6);
    PetUnit::Spawn({}, *hero->stats, 2.05f, 0.2f);
    Wait(1.5);
    for (int step = 0; step < 60; ++step) {
        // A tenth of a unit per frame of 0.02 seconds is 5 units a second, the hero's own speed,
        // so the allies follow him as in a normal walk.
        hero->node.SetPosition(Vector2{0.1f * static_cast<float>(step), 0.0f});
        Wait(0.02, 0.02);
    }
    Wait(2.0);
    const auto allies = Scene::FindAll<AllySummonUnit>();
    // Eight minions at level 6 and the pet.
    ASSERT_EQ(allies.size(), 9u);
    for (const AllySummonUnit* one : allies) {
        // Both limits are needed together: allies could keep apart simply by scattering, or keep
        // close by standing in one spot.
        EXPECT_LT(Distance(one->Node().Position(), hero->node.Position()), 3.2f);
        for (const AllySummonUnit* other : allies) {
            if (one == other) continue;
            EXPECT_GT(Distance(one->Node().Position(), other->Node().Position()), 0.3f);
        }
    }
}

TEST_F(SkillsTest, SummonAllies) {
    TestUnit& enemy = TestUnit::Enemy({6.0f, 0.0f}, 1e6f);
    Cast(SkillId::SummonMinion, 3);
    Wait(2.0);
    const auto minions = Scene::FindAll<MinionUnit>();
    ASSERT_EQ(minions.size(), 5u);
    // At level 3 there are five, each with 0.56 of the hero's 32 attack, which is 17.92.
    EXPECT_FLOAT_EQ(minions[0]->CurrentAtk(), 32.0f * 0.56f);
    EXPECT_LT(enemy.hp, 1e6f);

    for (int call = 0; call < 2; ++call) {  // the second while the first group arrives
        hero->skills->ResetAllCooldowns();
        Cast(SkillId::SummonMinion, 3);
        Wait(0.3);
    }
    Wait(1.0);
    // A new group takes the place of the old one, even of one still arriving. Otherwise there
    // would be 10 or 15.
    EXPECT_EQ(Scene::FindAll<MinionUnit>().size(), 5u);
    MinionUnit::DismissAll();

    hero->skills->ResetAllCooldowns();
    Cast(SkillId::SummonPet);
    Wait(0.6);
    auto* pet = Scene::Find<PetUnit>();
    ASSERT_TRUE(pet);
    pet->TakeDamage(250.0f, DamageType::Physical, false);
    const float hurt = pet->HpNormalized();
    EXPECT_LT(hurt, 0.55f);
    Wait(3.0);
    EXPECT_GT(pet->HpNormalized(), hurt);  // its bites heal
    // The pet has to go, and the enemy gets its health back, so that the damage measured next is
    // the turret's alone.
    pet->Node().Destroy();

    enemy.hp = 1e6f;
    hero->skills->ResetAllCooldowns();
    Cast(SkillId::SummonTurret);
    Wait(3.0);
    EXPECT_TRUE(Scene::Find<SummonTurretUnit>());
    // A shot deals 14.4, which is 32 × 0.45. About two are expected in this time, and one more or
    // less is allowed.
    EXPECT_NEAR(1e6f - enemy.hp, 14.4f * 2.0f, 14.4f);
    // By now the turret's time is over, and it has to leave the scene by itself.
    Wait(20.0);
    EXPECT_FALSE(Scene::Find<SummonTurretUnit>());
}

TEST_F(SkillsTest, AlliesStrikeAsOftenAtEveryFrameRate) {
    TestUnit& enemy = TestUnit::Enemy({4.0f, 0.0f}, 1e6f);
    for (const SkillId ally : {SkillId::SummonMinion, SkillId::SummonPet, SkillId::SummonTurret}) {
        // Counts the hits of one kind of ally over ten seconds, at frames of the given length.
        const auto hitsAt = [&](double frame) {
            hero->skills->ResetAllCooldowns();
            Cast(ally);
            Wait(2.0, frame);  // until it is there
            const int before = enemy.hits;
            Wait(10.0, frame);
            const int hits = enemy.hits - before;
            // Clears away whichever kind was called, so that the next count has only its own
            // allies in it.
            MinionUnit::DismissAll();
            for (const auto* pet : Scene::FindAll<PetUnit>()) pet->Node().Destroy();
            for (const auto* turret : Scene::FindAll<SummonTurretUnit>()) turret->Node().Destroy();
            Wait(1.0);
            return hits;
        };
        const int usual = hitsAt(1.0 / 120.0);
        // Guards the comparison below: an ally that hardly strikes would pass it at any frame
        // rate.
        EXPECT_GT(usual, 6) << EnumNames::Of(ally);
        // Four times longer frames may cost or add a few strikes at the ends, but mustn't slow the
        // rhythm.
        EXPECT_NEAR(hitsAt(1.0 / 30.0), usual, 3) << EnumNames::Of(ally);
    }
}

}  // namespace
