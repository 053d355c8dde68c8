/*
 * Checks the numbers and short texts that float over units: where they are born, how they move and
 * look, how they make way for each other and for a boss's word, and when they go. The tests put
 * targets into the world, ask for a text over them, let the game run and read back what is on the
 * shared labels canvas. Places there are on the screen, so they are turned into world units
 * through the main camera, which the fixture therefore creates before anything else. Texts vanish
 * as frames pass, so the list is fetched anew after each run.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Feedback/DamageFloatMotion.h"
#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/Files.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Resources/Resources.h"
#include "Engine/UI/Canvas.h"
#include "Engine/UI/UiText.h"
#include "Tests/Support/GameDriver.h"
#include "UI/UiPalette.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class DamageNumberTest : public testing::Test {
protected:
    DamageNumberTest() {
        SceneNode& camera = SceneNode::Create("Camera");
        camera.SetPosition({0, 0, -10});
        camera.Add<Camera>();
    }
    SceneNode& AddTarget(Vector2 place) {
        SceneNode& target = SceneNode::Create("Target");
        target.SetPosition(place);
        return target;
    }
    // Gives all texts on the canvas, names of units included. The tests count on a new one coming
    // last. A pointer is good only while its text is still shown.
    static std::vector<UiText*> Numbers() { return LabelsCanvas::Get().Node().GetAllInChildren<UiText>(); }
    static std::vector<std::string> Texts() {
        std::vector<std::string> texts;
        for (const UiText* number : Numbers()) texts.push_back(number->Text());
        return texts;
    }
    static Vector2 PlaceOf(const UiText& number) { return Camera::Main()->ScreenToWorld(number.Node().Position()); }

    GameDriver _game{{.width = 1920, .height = 1080}};
};

TEST_F(DamageNumberTest, SuccessiveNumbersFanOutOverTheHead) {
    SceneNode& target = AddTarget({3, -2});
    // Five directions, 26 degrees apart from left to right, after which the fan begins again at
    // 142.
    const float degrees[] = {142, 116, 90, 64, 38, 142};
    for (const float wanted : degrees) {
        FloatingDamageNumber::Show(&target, 12, DamageType::Physical, false);
        ASSERT_EQ(Numbers().size(), 1u);
        const Vector2 born = PlaceOf(*Numbers()[0]);
        // Born 0.7 away from a point 0.65 above the target. For 90 degrees that is (3, -2 + 0.65 +
        // 0.7) = (3, -0.65).
        EXPECT_LT(Distance(born, Vector2{3, -2 + 0.65f} + Math::DirectionOf(wanted) * 0.7f), 0.01f) << wanted;
        _game.Run(0.2);
        const Vector2 way = PlaceOf(*Numbers()[0]) - born;
        // It flies on in the direction in which it was born, at 2.55 units a second, so 0.51 in
        // these 0.2 seconds.
        EXPECT_NEAR(way.Length(), 0.2f * 2.55f, 0.01f);
        EXPECT_NEAR(Math::AngleOf(way), wanted, 0.5f);
        // The number is gone one second after its birth, yet the next one takes the next
        // direction. The place in the fan must therefore outlast the numbers.
        _game.Run(0.8);
        EXPECT_THAT(Numbers(), IsEmpty());
    }
}

TEST_F(DamageNumberTest, EachKindHasItsOwnTextSizeAndColour) {
    SceneNode& target = AddTarget({});
    // Takes down the look of the one number there is, then waits until it has gone, so that the
    // next call again finds its own at index 0. Alpha is set to 1 because only the colour matters
    // here.
    const auto shown = [&] {
        UiText* number = Numbers().at(0);
        const std::tuple look(number->Text(), number->Style().size, number->GetColor().WithAlpha(1.0f));
        _game.Run(1.2);
        return look;
    };
    using namespace FloatingDamageNumber;
    Show(&target, 120, DamageType::Physical, true);
    EXPECT_EQ(shown(), std::tuple("120", 46 * 1.28f * 1.35f, Color(1, 0.22f, 0.1f)));
    // A hit of 0.3 is shown as 1 and not as 0, whereas a heal of 0.5 further down shows nothing.
    // The size 43.2 is 32 * 1.35, with the same 1.35 as in the other sizes.
    Show(&target, 0.3f, DamageType::Spell, false);
    EXPECT_EQ(shown(), std::tuple("1", 43.2f, Math::Lerp(UiPalette::Cta, Color::White, 0.12f)));
    // The half is not rounded up: 2.5 reads as 2.
    ShowPlayerDamage(&target, 2.5f, DamageType::Physical);
    EXPECT_EQ(shown(), std::tuple("2", 43.2f, UiPalette::Danger));
    ShowHeal(&target, 41);
    EXPECT_EQ(shown(), std::tuple("+41", 36 * 1.35f, Math::Lerp(UiPalette::Success, Color::White, 0.18f)));
    ShowExecute(&target);
    EXPECT_EQ(shown(), std::tuple("EXECUTE", 42 * 1.35f, UiPalette::ElementFire));

    // Amounts that round to 0, and no target.
    Show(&target, 0, DamageType::Physical, true);
    ShowHeal(&target, 0.5f);
    ShowPlayerDamage(&target, -3, DamageType::Spell);
    ShowMiss(nullptr);
    EXPECT_THAT(Numbers(), IsEmpty());
}

TEST_F(DamageNumberTest, NumbersOfManyHitsDontOverlap) {
    SceneNode& target = AddTarget({});
    const auto expectNoOverlap = [] {
        std::vector<Rect> places;
        int blows = 0;
        for (UiText* number : Numbers()) {
            // Numbers that have begun to fade may be covered, so only those in full strength are
            // compared.
            if (number->GetColor().a < 1.0f) continue;
            const Vector2 center = number->Node().Position();
            // The box of a text is larger than its glyphs, so 90% of its width and 40% of its
            // height count. A box of 100 by 50 pixels is taken as 90 by 20.
            const Vector2 half = number->RenderedSize() * number->Node().WorldScale() * 0.5f * Vector2{0.9f, 0.4f};
            const Rect place = Rect::FromMinMax(center - half, center + half);
            for (const Rect& other : places) EXPECT_FALSE(place.Overlaps(other));
            places.push_back(place);
            // Counts the hits, as heals begin with a plus. At least 3 must be in full strength, or
            // hiding nearly everything would pass as well.
            blows += number->Text()[0] != '+';
        }
        EXPECT_GE(blows, 3);
    };
    // First 30 hits within one frame, then a second of steady fire: a hit in every other frame and
    // a heal in each.
    for (int hit = 0; hit < 30; ++hit) FloatingDamageNumber::Show(&target, 40, DamageType::Physical, false);
    _game.Step();
    expectNoOverlap();
    for (int frame = 0; frame < 60; ++frame) {
        if (frame % 2 == 0) FloatingDamageNumber::Show(&target, 40, DamageType::Physical, frame % 10 == 0);
        FloatingDamageNumber::ShowHeal(&target, 40);
        _game.Step();
        expectNoOverlap();
    }
}

// Learners read it in the middle of the fight.
TEST_F(DamageNumberTest, NothingThatFloatsHidesABossesWord) {
    Resources::Start(Folders::Resources());
    WordEntry word;
    word.English = "dragon";
    word.Definition = "龙";
    auto& boss = WordBossBehaviour::Create(word, 1, {});
    SceneNode& elite = AddTarget({1.0f, 0.5f});
    FloatingLabel::Create(&elite, "精英");
    const UiText& name = *Numbers().back();
    // Tells whether the middle 40% of the text's height touches a room kept for a boss's word. The
    // rooms are in world units, so the size is converted from the canvas first.
    const auto isOverWord = [](UiText& text) {
        const Vector2 size = LabelsCanvas::ToWorldSize(text.RenderedSize() * text.Node().LocalScale());
        const Vector2 half = size * Vector2{0.5f, 0.2f}, place = PlaceOf(text);
        return FloatingLabel::CrossesBossWord({place - half, place + half});
    };
    _game.Run(0.3);
    ASSERT_EQ(FloatingLabel::BossWordRooms().size(), 2u) << "the word with its bar, and what it means";
    // The elite stands so close that its name would lie on the word, so the name is hidden
    // altogether, unlike the hits, which move aside.
    EXPECT_EQ(name.GetColor().a, 0.0f);

    // Of the 16 hits at least 8 different numbers must have been seen. Otherwise leaving them out
    // would also keep the word free.
    std::set<const UiText*> hits;
    for (int hit = 0; hit < 8; ++hit) {
        FloatingDamageNumber::Show(&boss.Node(), 40, DamageType::Physical, false);
        FloatingDamageNumber::Show(&elite, 30, DamageType::Spell, false);
        _game.Run(0.05);
        for (UiText* number : Numbers()) {
            // The boss's own texts are on the same canvas and are left out by their content.
            if (number->Text() != "40" && number->Text() != "30") continue;
            hits.insert(number);
            EXPECT_FALSE(isOverWord(*number))
                << number->Text() << " at " << PlaceOf(*number).x << ", " << PlaceOf(*number).y;
        }
    }
    EXPECT_GE(hits.size(), 8u);

    // A boss that walks under a number, and away from a name.
    SceneNode& far = AddTarget({-12.0f, 0.0f});
    FloatingDamageNumber::Show(&far, 99, DamageType::Physical, false);
    const UiText& number = *Numbers().back();
    EXPECT_EQ(number.GetColor().a, 1.0f);
    boss.Node().SetPosition(far.Position());
    _game.Run(0.2);
    // A number already on its way is dimmed to a third when the word comes over it. The name of
    // the elite, now far from the boss, is back in full.
    EXPECT_NEAR(number.GetColor().a, 1.0f / 3.0f, 0.01f);
    EXPECT_EQ(name.GetColor().a, 1.0f);
}

TEST_F(DamageNumberTest, AStatusTextFollowsItsUnitAndOutlivesIt) {
    SceneNode& boss = AddTarget({});
    SceneNode& other = AddTarget({9, 0});
    FloatingDamageNumber::ShowSpellResist(&boss);
    // A second resist over the same unit adds nothing while the first is shown, but each immunity
    // gets a text of its own.
    FloatingDamageNumber::ShowSpellResist(&boss);
    EXPECT_THAT(Texts(), ElementsAre("SR"));
    FloatingDamageNumber::ShowSpellImmune(&other);
    FloatingDamageNumber::ShowSpellImmune(&other);
    EXPECT_THAT(Texts(), ElementsAre("SR", "IMMUNE", "IMMUNE"));

    _game.Run(0.25);
    // Taken once the text has nearly come to rest, so that the shift in the next frame is the
    // unit's (-4, 1) and not its own flight.
    const Vector2 before = PlaceOf(*Numbers()[0]);
    boss.SetPosition(Vector2{-4, 1});
    _game.Step();
    EXPECT_LT(Distance(PlaceOf(*Numbers()[0]), before + Vector2{-4, 1}), 0.01f);
    boss.Destroy();
    _game.Step();
    // With the unit gone, the text stays where it last followed it.
    EXPECT_LT(Distance(PlaceOf(*Numbers()[0]), before + Vector2{-4, 1}), 0.01f);
}

TEST_F(DamageNumberTest, LivesOnRealTimeWhileItsCanvasIsShown) {
    SceneNode& target = AddTarget({});
    Clock::SetScale(0.0f);
    FloatingDamageNumber::Show(&target, 7, DamageType::Physical, false);
    // Two seconds are twice what a number lives, but time spent hidden doesn't count. Once shown
    // again, it ends within the next second although the clock's scale is still 0.
    LabelsCanvas::SetShown(false);
    _game.Run(2.0);
    LabelsCanvas::SetShown(true);
    EXPECT_THAT(Texts(), ElementsAre("7"));
    _game.Run(1.0);
    EXPECT_THAT(Texts(), IsEmpty());
}

TEST_F(DamageNumberTest, IsSeenWholeAtTheEdgeOfTheScreen) {
    FloatingDamageNumber::Show(&AddTarget({24.8f, 13.9f}), 999, DamageType::Physical, true);
    FloatingDamageNumber::ShowExecute(&AddTarget({24.8f, -13.9f}));
    FloatingDamageNumber::ShowHeal(&AddTarget({60, 0}), 50);
    EXPECT_EQ(Numbers().size(), 3u) << "what happens far away is told at the edge";
    const Rect screen = Rect::FromMinMax({}, Screen::Size());
    // Watched over most of their life, since they move and could drift out after a good start.
    for (int frame = 0; frame < 50; ++frame) {
        for (UiText* number : Numbers()) {
            const Vector2 half = number->RenderedSize() * number->Node().WorldScale() * 0.5f;
            // The right edge may be passed by 5 pixels at most. With a screen of 1920, a centre at
            // 1880 and half a width of 45 give 1925, which just passes.
            EXPECT_LE(number->Node().Position().x + half.x, screen.width + 5.0f) << number->Text();
        }
        _game.Step();
    }
}

}  // namespace
