// What monsters and bosses look like: how they walk, what surrounds them, how they die and how a boss is announced.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Battle/Boss/BossHintArrow.h"
#include "Battle/Boss/BossZoneIntroVfx.h"
#include "Battle/Enemies/BodyPixelChunks.h"
#include "Battle/Enemies/LetterAuraRingVfx.h"
#include "Battle/Enemies/LetterMonsterArt.h"
#include "Battle/Enemies/LetterTraitDashVfx.h"
#include "Battle/Enemies/MonsterDeathShatterVfx.h"
#include "Battle/Enemies/MonsterDeathVfx.h"
#include "Battle/Enemies/MonsterMoveSquashVisual.h"
#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Feedback/EnemyHitFlash.h"
#include "Battle/Units/LetterAuraStatusPips.h"
#include "Battle/Units/UnitBody.h"
#include "Core/BattleGameplayPause.h"
#include "Core/GameEvents.h"
#include "Engine/Base/Files.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/RingView.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Engine/UI/UiText.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestUnit.h"

namespace {

// Gives each test an empty world, no pauses and the game's resources. Pauses are cleared at both
// ends because some tests push one and leave it, as the one about dashes does.
class MonsterLooks : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        BattleGameplayPause::ClearAll();
        Resources::Start(Folders::Resources());
    }
    void TearDown() override {
        BattleGameplayPause::ClearAll();
        World::Reset();
    }

    // The visual is the unit's first child, and tests reach it as Child(0).
    static SceneNode& MakeLetter(char letter) {
        SceneNode& unit = SceneNode::Create("Letter");
        LetterMonsterArt::CreateBodyVisual(unit).Add<SpriteView>().SetSprite(
            LetterMonsterArt::LoadLetterSprite(letter, true));
        return unit;
    }
    static SceneNode& MakeBoss(const char* word) {
        SceneNode& boss = SceneNode::Create("Boss");
        LetterMonsterArt::BuildWordComposite(SceneNode::Create("BossVisualRoot", &boss), word, Color::White, true);
        return boss;
    }
    static void RunReal(double seconds) {
        // The small margin keeps rounding in the sum from adding a frame: 0.14 seconds are 7
        // frames of 0.02, even if seven steps add up to slightly less than 0.14.
        for (double t = 0.0; t < seconds - 1e-6; t += 0.02) SceneFrame(0.02);
    }
};

TEST_F(MonsterLooks, EveryLetterHasTwoPictures) {
    for (char letter = 'a'; letter <= 'z'; ++letter) {
        const SpritePtr capital = LetterMonsterArt::LoadLetterSprite(letter, true);
        const SpritePtr small = LetterMonsterArt::LoadLetterSprite(letter, false);
        ASSERT_TRUE(capital && small) << letter;
        EXPECT_NE(capital, small);
        EXPECT_FLOAT_EQ(capital->Size().x, 1.0f);
    }
    // What is no letter gives a null sprite, so callers have to check for it.
    EXPECT_FALSE(LetterMonsterArt::LoadLetterSprite('1', true));
    EXPECT_NEAR(LetterMonsterArt::GetQualityTint(2, true).r, 0.3087f, 1e-4f);
    EXPECT_EQ(LetterMonsterArt::GetQualityTint(0, true), Color::White);
}

TEST_F(MonsterLooks, BossesAreWordsOfLetters) {
    SceneNode& parent = SceneNode::Create("parent");
    const SceneNode* letters = LetterMonsterArt::BuildWordComposite(parent, "It's", Color::White, true);
    ASSERT_TRUE(letters);
    ASSERT_EQ(letters->ChildCount(), 3) << "the apostrophe is no letter";
    EXPECT_EQ(letters->Child(2).Name(), "Letter_s");
    // Letters stand 0.88 apart around the middle, so three of them are at -0.88, 0 and 0.88. The
    // dropped apostrophe takes up no place. With a width of 1.2 neighbours overlap by 0.32.
    EXPECT_NEAR(letters->Child(0).Position().x, -0.88f, 1e-5f);
    EXPECT_NEAR(letters->Child(2).Position().x, 0.88f, 1e-5f);
    EXPECT_NEAR(letters->Child(1).Get<SpriteView>()->WorldBounds().Size().x, 1.2f, 1e-5f);
    EXPECT_FALSE(LetterMonsterArt::BuildWordComposite(parent, "42", Color::White, true));
    // Five letters make four steps and one letter width: 4 * 0.88 + 1.2 = 4.72. A word without
    // letters still counts as one letter wide.
    EXPECT_FLOAT_EQ(LetterMonsterArt::EstimateBossWordWidth("apple"), 4.72f);
    EXPECT_FLOAT_EQ(LetterMonsterArt::EstimateBossWordWidth("42"), 1.2f);

    // Unlike the apostrophe, a space keeps its place though it gets no node: the five places run
    // from -1.76 to 1.76, and the middle one stays empty.
    letters = LetterMonsterArt::BuildWordComposite(parent, "go up", Color::White, true);
    ASSERT_EQ(letters->ChildCount(), 4);
    EXPECT_NEAR(letters->Child(2).Position().x - letters->Child(1).Position().x, 2.0f * 0.88f, 1e-5f);
    EXPECT_NEAR(letters->Child(3).Position().x, 2.0f * 0.88f, 1e-5f) << "centred with its gap";
    EXPECT_FLOAT_EQ(LetterMonsterArt::EstimateBossWordWidth("go up"), 4.72f);
}

TEST_F(MonsterLooks, BodiesWalkWithTheirUnit) {
    SceneNode& unit = MakeLetter('g');
    SceneNode& visual = unit.Child(0);
    auto& state = unit.Add<MonsterCombatState>();
    MonsterMoveSquashVisual::Bind(unit, visual, MonsterMoveGait::AmpMelee, MonsterMoveGait::TiltMeleeDeg);
    // Moves the unit by the step in each of 30 frames and returns the greatest change in the
    // height of its visual. A result of 0 therefore means that no frame was squashed at all.
    const auto walk = [&](float step) {
        float most = 0.0f;
        for (int i = 0; i < 30; ++i) {
            unit.SetPosition(Vector2(unit.Position()) + Vector2{step, 0.0f});
            SceneFrame();
            most = std::max(most, std::fabs(visual.LocalScale().y - 1.0f));
            EXPECT_NEAR(visual.LocalScale().x * visual.LocalScale().y, 1.0f, 1e-5f) << "it keeps its area";
        }
        return most;
    };
    EXPECT_EQ(walk(0.0f), 0.0f);
    // At 0.06 a frame the body is stretched or squashed by about a tenth at most, and its width
    // makes up for it: a height of 1.1 goes with a width of about 0.91.
    EXPECT_NEAR(walk(0.06f), 0.1f, 0.01f);
    EXPECT_NEAR(unit.WorldScale().y, 1.0f, 0.0f) << "the unit itself, and with it its collider, keeps its shape";

    // The unit is still moved from outside while frozen, so this shows that the state, and not a
    // lack of movement, stops the gait, from the first frame on.
    state.SetFrozen(10.0f);
    EXPECT_EQ(walk(0.06f), 0.0f);
}

TEST_F(MonsterLooks, RingsShowTheTrueRadius) {
    SceneNode& unit = MakeLetter('o');
    // The ring belongs to a scaled unit but its radius is meant in world units: if the scale of
    // 2.5 were passed on, the ring would reach 10 instead of 4.
    unit.SetLocalScale(2.5f);
    for (const bool boss : {false, true}) {
        const SceneNode& ring = LetterAuraRingVfx::CreateAura(unit, LetterAuraRingVfx::Slow, 4.0f, boss);
        EXPECT_NEAR(ring.Get<RingView>()->WorldBounds().max.x, 4.0f, 0.11f) << "up to half its width";
    }
}

TEST_F(MonsterLooks, SignsTellWhichAurasWork) {
    // Collects the places of the signs that are showing. A unit without the root node yields an
    // empty list, and hidden signs are left out, as they would distort the comparison.
    const auto places = [](SceneNode& unit) {
        std::vector<float> found;
        const SceneNode* signs = unit.FindChild(LetterAuraStatusPips::RootName);
        for (const SceneNode* sign : signs ? signs->Children() : std::span<SceneNode* const>{}) {
            if (sign->IsActive()) found.push_back(sign->LocalPosition().x);
        }
        return found;
    };
    SceneNode& monster = TestUnit::Enemy({}).Node();
    SceneNode& player = TestUnit::Create(BattleUnit::Kind::Player, {}).Node();
    LetterAuraStatusPips::EnsureHeal(&monster);
    LetterAuraStatusPips::EnsureSpeedUp(&monster);
    LetterAuraStatusPips::EnsureSlow(&player);
    SceneFrame();
    // Two signs on a monster are centred as a pair, 0.22 apart; their order is left open.
    EXPECT_THAT(places(monster), testing::UnorderedElementsAre(-0.11f, 0.11f));
    EXPECT_THAT(places(player), testing::ElementsAre(-0.22f)) << "the player's signs have fixed places";
    RunReal(0.14);
    // Signs last only while they are renewed. Healing is renewed here and speed is not, so 0.14
    // seconds later healing is left alone and moves to the middle. After 0.28 seconds without
    // renewal it is gone too, and so is the root.
    LetterAuraStatusPips::EnsureHeal(&monster);
    RunReal(0.14);
    EXPECT_THAT(places(monster), testing::ElementsAre(0.0f));
    RunReal(0.14);
    EXPECT_FALSE(monster.FindChild(LetterAuraStatusPips::RootName));
}

TEST_F(MonsterLooks, DashesFadeByThemselves) {
    LetterTraitDashVfx::PlayBoss({}, {3.0f, 0.0f});
    EXPECT_EQ(Scene::FindAll<LineView>().size(), 3u);
    EXPECT_EQ(Scene::FindAll<RingView>().size(), 2u);
    // The effect runs on real time: a shop pause must not keep the lines and rings on screen.
    BattleGameplayPause::Push(BattleGameplayPause::Shop);
    RunReal(0.6);
    EXPECT_TRUE(Scene::FindAll<LineView>().empty() && Scene::FindAll<RingView>().empty());
    LetterTraitDashVfx::PlayBoss({}, {});
    EXPECT_EQ(Scene::FindAll<LineView>().size(), 1u) << "without a way there are no streaks beside it";
}

// --- Deaths ---

TEST_F(MonsterLooks, BodiesBreakIntoTheirPixels) {
    const TexturePtr texture = Texture::Create(200, 100);  // read as 66 × 33
    texture->Fill(Color::Clear);
    // At 100 pixels a unit the sprite is 2 wide and centred, so the 40 filled columns cover x from
    // -1 to -0.6. That is why chunks must lie left of -0.5, and right of 0.5 once the view is
    // flipped.
    for (int y = 0; y < 100; ++y) {
        for (int x = 0; x < 40; ++x) texture->Set(x, y, Color{1.0f, 0.5f, 0.0f});
    }
    SceneNode& unit = SceneNode::Create("unit");
    auto& view = LetterMonsterArt::CreateBodyVisual(unit).Add<SpriteView>();
    view.SetSprite(Sprite::Create(texture, 100.0f));
    view.SetColor({0.5f, 1.0f, 1.0f, 0.3f});

    const auto chunks = BodyPixelChunks::BuildFromSprite(view, 50);
    EXPECT_GT(chunks.size(), 35u);
    EXPECT_LE(chunks.size(), 50u);
    for (const ShatterChunk& chunk : chunks) {
        EXPECT_LT(chunk.position.x, -0.5f);
        // A chunk's colour is the picture's times the view's: red 1 * 0.5, green 0.5 * 1, blue 0.
        // Green is first rounded as a pixel stores it, and the view's alpha of 0.3 is not taken
        // over.
        EXPECT_EQ(chunk.color, Color(0.5f, Pixel::From({1, 0.5f, 0}).ToColor().g, 0.0f));
    }
    view.SetFlip(true, false);
    for (const ShatterChunk& chunk : BodyPixelChunks::BuildFromSprite(view, 50)) EXPECT_GT(chunk.position.x, 0.5f);

    // What lies over a body or above it is no part of it.
    EnemyHitFlash::Of(unit).Play(1.0f, 1.0f, {}, 0.0f);
    // Lets the flash take effect before the sprites are counted.
    SceneFrame();
    SceneNode& bar = UnitBody::CreateOverlay("Bar", view.Node());
    // The sprite sits on a child of the overlay, so leaving out the overlay has to include what
    // hangs below it.
    SceneNode::Create("Fill", &bar).Add<SpriteView>().SetSprite(view.GetSprite());
    EXPECT_EQ(UnitBody::VisibleSprites(unit).size(), 1u);
    view.SetVisible(false);
    EXPECT_FALSE(MonsterDeathShatterVfx::Play(&unit, 0)) << "nothing to break";
    EXPECT_EQ(MonsterDeathShatterVfx::ActiveCount(), 0);
}

TEST_F(MonsterLooks, ChunksFlyWhereTheHitWent) {
    // Breaks a letter after a hit from the given direction and averages the velocities of its
    // particles. The average lets the scatter of single chunks cancel out, so what remains is the
    // push of the hit; without one it must be close to 0.
    const auto averageVelocity = [](Vector2 hit) {
        SceneNode& unit = MakeLetter('o');
        // The direction has to be remembered before the death is played, since Play is given only
        // the unit and a number.
        CombatImpactFeedback::RememberImpactDir(&unit, hit);
        EXPECT_TRUE(MonsterDeathShatterVfx::Play(&unit, 1));
        EXPECT_FALSE(unit.Child(0).IsActive());
        Vector2 sum;
        const auto particles = Scene::FindNode("ShatterBurst")->Get<ParticleSystem>()->Particles();
        for (const Particle& particle : particles) sum += particle.velocity;
        // Removes this burst, so that the next search by name finds the new one and not a
        // leftover.
        Scene::FindNode("MonsterDeathShatter")->Destroy();
        return sum / static_cast<float>(particles.size());
    };
    EXPECT_GT(averageVelocity({1.0f, 0.0f}).x, 2.0f);
    EXPECT_LT(averageVelocity({-1.0f, 0.0f}).x, -2.0f);
    EXPECT_LT(std::fabs(averageVelocity({}).x), 0.5f);
}

TEST_F(MonsterLooks, BossesBurstLetterByLetterWhileTheGameIsPaused) {
    SceneNode& boss = MakeBoss("apple");
    // The list is taken before the burst and read during it. The letters are switched off rather
    // than destroyed, so the pointers can still be asked.
    const std::vector<SpriteView*> letters = UnitBody::VisibleSprites(boss);
    EnemyHitFlash::Of(boss).Play(1.0f, 1.0f, {}, 0.0f);
    BattleGameplayPause::Push(BattleGameplayPause::BossKillCinematic);
    SceneFrame();
    ASSERT_TRUE(MonsterDeathShatterVfx::PlayBoss(&boss));
    EXPECT_NEAR(MonsterDeathShatterVfx::LastPlayedDuration(), 1.44f, 1e-4f);
    EXPECT_EQ(MonsterDeathVfx::ActiveDissolveCount(), 1);

    RunReal(0.02);
    std::vector<int> left;
    for (int i = 0; i < 5; ++i) {
        // Samples are 0.06 seconds apart, beginning at 0.02, and one more letter is gone in each:
        // 4, 3, 2, 1, 0.
        left.push_back(static_cast<int>(std::ranges::count_if(letters, [](auto* l) { return l->IsActive(); })));
        RunReal(0.06);
    }
    EXPECT_EQ(left, (std::vector<int>{4, 3, 2, 1, 0}));
    RunReal(0.4);
    EXPECT_EQ(MonsterDeathVfx::ActiveDissolveCount(), 0);
    // This brings the time to 0.02 + 5 * 0.06 + 0.4 + 0.7 = 1.42 seconds, just short of the 1.44
    // announced; the next 0.14 pass it.
    RunReal(0.7);
    EXPECT_EQ(MonsterDeathShatterVfx::ActiveCount(), 1);
    RunReal(0.14);
    EXPECT_EQ(MonsterDeathShatterVfx::ActiveCount(), 0);
}

// --- The way to a boss, and its announcement ---

TEST_F(MonsterLooks, ArrowsLeadToTheBoss) {
    // Arrows are due 0.8 along the path and then 1.6 apart. In the first case 2.4 lies 0.4 past
    // the corner at (2, 0), hence (2, 0.4), and the third, due at 4.0, would fall on the very end
    // and is left out. A path shorter than 0.8 gets one arrow at its middle.
    const struct {
        std::vector<Vector2> waypoints;
        std::vector<Vector2> arrows;
        float lastAngle;
    } cases[] = {
        {{{0, 0}, {2, 0}, {2, 2}}, {{0.8f, 0}, {2, 0.4f}}, 90},
        {{{0, 0}, {0.82f, 0}, {0.82f, -3}}, {{0.82f, 0}, {0.82f, -1.58f}}, -90},  // due at the very corner
        {{{5, 5}}, {{0, 0.8f}, {0, 2.4f}}, 90},                                   // no path: straight ahead
        {{{0, 0}, {0.5f, 0}}, {{0.25f, 0}}, 0},                                   // too short for the first step
    };
    for (const auto& c : cases) {
        BossHintArrow::Init(0.1f, c.waypoints, {0, 0}, {0, 3});
        const SceneNode* guide = Scene::FindNode("BossPathGuide");
        ASSERT_EQ(guide->ChildCount(), static_cast<int>(c.arrows.size()));
        for (int i = 0; i < guide->ChildCount(); ++i) {
            EXPECT_LT(Distance(guide->Child(i).Position(), c.arrows[static_cast<size_t>(i)]), 1e-4f) << i;
        }
        // The node is turned 90 degrees further than the way it points, so a way upwards, 90,
        // gives 180.
        EXPECT_NEAR(guide->Child(guide->ChildCount() - 1).Rotation(), c.lastAngle + 90.0f, 1e-3f);
        BattleGameplayPause::Push(BattleGameplayPause::Shop);
        // The guide was given 0.1 seconds, so 0.12 are enough for it to go.
        RunReal(0.12);
        EXPECT_FALSE(Scene::FindNode("BossPathGuide")) << "it runs down in a pause, too";
        BattleGameplayPause::ClearAll();
    }
}

TEST(BossZoneIntro, FitsAllItsTextsBetweenItsBars) {
    const std::string phrase(150, 'w');
    for (const char* threat : {"", "威胁：扇弹 · 追弹 · 闪现"}) {
        GameDriver game;
        BossZoneIntroVfx::Show("Dragon Boat Festival", "端午节", phrase, threat);
        game.Run(0.5);
        const SceneNode& banner = *Scene::FindNode("Banner");
        const auto bars = banner.ChildrenByPrefix("Bar"), texts = banner.ChildrenByPrefix("Text");
        EXPECT_EQ(texts.size(), *threat ? 5u : 4u);
        for (const SceneNode* text : texts) {
            // Heights grow upwards here: the first bar is the upper one, and a text has to end
            // below it and start above the second.
            EXPECT_LE(text->Rect()->ScreenRect().Max().y, bars[0]->Rect()->ScreenRect().y);
            EXPECT_GE(text->Rect()->ScreenRect().y, bars[1]->Rect()->ScreenRect().Max().y);
            // The phrase of 150 wide letters is the hard case; its drawn width must not exceed its
            // box.
            EXPECT_LE(text->Get<UiText>()->RenderedSize().x, text->Rect()->Width());
        }
    }
}

TEST(BossZoneIntro, SlowsTheBattleWhileItIsRead) {
    GameDriver game;
    const auto show = [] { BossZoneIntroVfx::Show("apple", "苹果", "", "威胁：扇弹"); };
    show();
    EXPECT_EQ(GameDriver::TextOf("Banner", "Text"), "发现单词BOSS！");
    game.Run(2.0);
    BattleGameplayPause::Push(BattleGameplayPause::UpgradePanel);
    game.Run(2.2);  // it runs on behind the cards
    BattleGameplayPause::Pop(BattleGameplayPause::UpgradePanel);
    // The announcement has run for 4.2 seconds, 2.2 of them behind the pause, and still holds the
    // clock at a third. By 4.6 seconds the speed is on its way back, and the node must be gone 0.5
    // later.
    EXPECT_FLOAT_EQ(Clock::Scale(), 1.0f / 3.0f);
    game.Run(0.4);
    EXPECT_GT(Clock::Scale(), 0.5f);
    EXPECT_TRUE(game.RunUntil([] { return !Scene::FindNode("BossZoneIntroVfx"); }, 0.5));
    game.Step();
    EXPECT_EQ(Clock::Scale(), 1.0f);

    show();
    // This time the whole announcement passes behind the pause, so lifting the pause must not
    // bring back the slow clock.
    BattleGameplayPause::Push(BattleGameplayPause::UpgradePanel);
    game.Run(5.0);
    EXPECT_FALSE(Scene::FindNode("BossZoneIntroVfx"));
    BattleGameplayPause::Pop(BattleGameplayPause::UpgradePanel);
    EXPECT_EQ(Clock::Scale(), 1.0f) << "the fight goes on at its usual speed";

    show();
    game.Step();
    Scene::FindNode("BossZoneIntroVfx")->Destroy();
    // Nothing tells the clock directly that the node was destroyed; its speed must be back within
    // two steps.
    game.Step();
    game.Step();
    EXPECT_EQ(Clock::Scale(), 1.0f) << "an announcement that is cut off leaves nothing behind";

    // The warning ends at once when the boss or the hero dies.
    for (const auto& end : {+[] { GameEvents::RaiseBossKilled(7); }, +[] { GameEvents::RaisePlayerDefeatPending(); }}) {
        // The plus signs turn the two lambdas, which have different types, into plain function
        // pointers, so that one list can hold both.
        show();
        game.Run(1.0);
        end();
        // Left alone, the announcement would last more than four seconds, so 0.3 can only suffice
        // if the event ends it.
        game.Run(0.3);
        EXPECT_FALSE(Scene::FindNode("BossZoneIntroVfx"));
        EXPECT_EQ(Clock::Scale(), 1.0f);
    }
}

}  // namespace
