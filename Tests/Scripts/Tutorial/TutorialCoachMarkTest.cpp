/*
 * Checks the marks that darken the screen around a target and explain it in a bubble. Each test
 * opens a bare screen with two buttons, shows a mark over one of them and then steps the game,
 * since a mark follows its target, waits and closes as frames pass. The buttons count their taps,
 * which tells what a mark lets through, and a third counter tells how often marks reported being
 * closed. Places are compared in screen pixels with y pointing up.
 */
#include "Tutorial/TutorialCoachMark.h"

#include <gtest/gtest.h>

#include "Core/BattleGameplayPause.h"
#include "Data/TutorialConfig.h"
#include "Engine/Scene/Scenes.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/TestFonts.h"
#include "Tutorial/TutorialGuideOverlay.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

namespace {

using Mode = TutorialCoachMark::Mode;

constexpr const char* LongTip =
    "右侧是技能按钮：装配的技能在这里释放（直接点击智能施法，或按住滑动瞄准、松手施放）。本游戏采用自动普攻，靠近怪物会"
    "自动攻击。";

bool IsPaused() { return BattleGameplayPause::HasReason(BattleGameplayPause::TutorialCoach); }
// The element must exist, as the result of the search is used unchecked.
Rect PlaceOf(const char* element) { return Scene::FindNode(element)->Rect()->ScreenRect(); }
// A bubble can exist before its mark is visible, so the group must take hits as well.
bool IsShown() { return GameDriver::FindElement("Bubble") && Scene::Find<UiGroup>()->TakesHits(); }

// The counters belong to the fixture and outlive a game, so a test that opens several screens has
// to reset them itself.
class CoachMarkTest : public SaveFolder {
protected:
    // Opens a screen with two buttons, without the rest of the game.
    UiRect& Open(const GameDriver::Options& options = {}) {
        // The old game has to end before the next is made. Assigning the new one directly would
        // build it while the old one still runs.
        _game = nullptr;
        _game = std::make_unique<GameDriver>(options);
        TestFonts::Install();
        Canvas& screen = Canvas::Create("Screen", 0);
        GameButton::Create("Elsewhere", screen, {0.0f, 0.0f, 0.1f, 0.1f}, "", {}, [this] { ++_elsewhere; });
        // The target's middle lies at 0.45 of the width, 576 of 1280 pixels, so a hole over it can
        // be told from one in the middle of the screen.
        return *GameButton::Create("Target", screen, {0.4f, 0.4f, 0.5f, 0.5f}, "", {}, [this] { ++_taps; })
                    .Node()
                    .Rect();
    }
    // The game must be gone before the base class clears away the folder of its saves.
    void TearDown() override {
        _game = nullptr;
        SaveFolder::TearDown();
    }

    std::unique_ptr<GameDriver> _game;
    int _taps = 0, _elsewhere = 0, _closed = 0;
};

TEST_F(CoachMarkTest, TheHoleFollowsItsTarget) {
    for (const auto& [width, height] : {std::pair{1280, 720}, {1920, 1080}, {2400, 1080}}) {
        UiRect& target = Open({.width = width, .height = height});
        const auto mark = TutorialCoachMark::Show({target}, LongTip, {});
        const auto expectLight = [&, width = width](Rect around) {
            // The hole is wider than its target by 10 canvas units on each side. At a scale of 1.5
            // that is 15 pixels.
            const float pad = 10.0f * Scene::Find<Canvas>()->ScaleFactor();
            around = around.GrownBy({pad, pad});
            const Rect hole = PlaceOf("HoleFrame");
            EXPECT_NEAR(Distance(hole.Min(), around.Min()) + Distance(hole.Max(), around.Max()), 0.0f, 0.05f) << width;
            // The dark parts must meet the hole without a gap. Where the hole reaches past the
            // left edge of the screen, the left part ends at 0.
            EXPECT_NEAR(PlaceOf("DimLeft").Max().x, std::max(hole.x, 0.0f), 0.05f);
            EXPECT_NEAR(PlaceOf("DimTop").y, hole.Max().y, 0.05f);
        };
        expectLight(target.ScreenRect());
        // The mark isn't told about the move, it has to notice within one frame.
        target.SetAnchoredPosition({300.0f, -50.0f});
        _game->Step();
        expectLight(target.ScreenRect());
        // Exchanging width and height turns the device upright, which changes the canvas scale and
        // with it the margin.
        _game->Resize(height, width);
        _game->Step();
        expectLight(target.ScreenRect());

        UiRect* other = GameDriver::FindElement("Elsewhere")->Rect();
        mark->Retarget(other);
        _game->Step();
        // Copied while the element still exists, because the hole has to stay at this place after
        // it is destroyed.
        const Rect last = other->ScreenRect();
        expectLight(last);
        other->Node().Destroy();
        _game->Run(0.2);
        expectLight(last);
    }
}

// The player can scroll a list, and the target in it, through the hole.
TEST_F(CoachMarkTest, KeepsItsTargetVisibleInAList) {
    Open();
    UiRect& frame = Ui::Create("List", *Scene::Find<Canvas>(), Ui::Place::At({0.5f, 0.5f}, {600.0f, 400.0f}));
    ScrollView& list = Kit::List(frame);
    // Twenty rows of 80 units are far more than the 400 units in view. Row12 begins at least 960
    // units down, so it is out of sight until the mark brings it in.
    for (int i = 0; i < 20; ++i) Ui::Height(Ui::Panel(fmt::format("Row{}", i), *list.Content(), {}, {}), 80.0f);
    UiRect& row = *Scene::FindNode("Row12")->Rect();
    // The condition is never met, so the mark stays for the whole test while drags pass through
    // its hole.
    TutorialCoachMark::Show({row}, "", {.mode = Mode::ForceAction, .until = [] { return false; }});
    // The hole must lie inside the visible part of the list and still be centred on the row, so
    // that it doesn't light another row instead.
    const auto expectSight = [&] {
        const Rect seen = list.Viewport()->ScreenRect(), lit = PlaceOf("HoleFrame");
        EXPECT_GE(lit.y, seen.y - 0.1f);
        EXPECT_LE(lit.Max().y, seen.Max().y + 0.1f);
        EXPECT_NEAR(lit.Center().y, row.ScreenRect().Center().y, 0.1f);
    };
    // No frame has passed yet, so showing the mark must itself have scrolled the list.
    expectSight();
    for (const float way : {300.0f, -300.0f}) {
        // Read anew each time, since the first drag may have moved the row.
        const Vector2 from = row.ScreenRect().Center();
        _game->Drag(from, from + Vector2{0.0f, way});
        expectSight();
        // The list may go on moving after the finger is lifted, so it is checked again a second
        // later.
        _game->Run(1.0);
        expectSight();
    }
}

TEST_F(CoachMarkTest, WaitsForATargetBeforeItLightsTheMiddle) {
    UiRect& target = Open();
    target.Node().SetActive(false);
    const auto mark = TutorialCoachMark::Show({target}, "", {});
    // The mark gives its target half a second to appear: after 0.4 s nothing is shown, after 0.5 s
    // the hole opens in the middle.
    _game->Run(0.4);
    EXPECT_FALSE(IsShown());
    EXPECT_TRUE(_game->Tap("Elsewhere"));
    EXPECT_EQ(_elsewhere, 1) << "what can't be seen takes no taps";
    _game->Run(0.1);
    EXPECT_TRUE(IsShown());
    EXPECT_NEAR(PlaceOf("HoleFrame").Center().x, 640.0f, 0.1f);
    // A target that comes late still gets the hole, within one frame.
    target.Node().SetActive(true);
    _game->Step();
    EXPECT_NEAR(PlaceOf("HoleFrame").Center().x, target.ScreenRect().Center().x, 0.1f);
}

TEST_F(CoachMarkTest, LetsThroughWhatItsModeAllows) {
    const auto never = [] { return false; };
    // The numbers are what one tap on the target must cause: presses of the button itself, and
    // calls of onHoleClicked. Where that callback is set it takes the place of the press.
    struct Case {
        const char* name;
        TutorialCoachMark::Settings settings;
        int taps, holeTaps;
    };
    int holeTaps = 0;
    const auto onHole = [&] { ++holeTaps; };
    // The loop refers to the cases in the temporary vector and isn't const, so that it can move
    // their settings out.
    for (Case& test : std::vector<Case>{
             {"explains", {}, 0, 0},
             {"explains while it waits", {.until = never}, 1, 0},
             {"asks for something", {.mode = Mode::ForceAction, .until = never}, 1, 0},
             {"acts for the target", {.mode = Mode::ForceAction, .until = never, .onHoleClicked = onHole}, 0, 1},
             {"explains what can be used", {.mode = Mode::Soft}, 1, 0},
         }) {
        // A new game for each case, so no mark of the last one is left to catch taps.
        UiRect& target = Open();
        _taps = _elsewhere = holeTaps = 0;
        TutorialCoachMark::Show({target}, LongTip, std::move(test.settings));
        _game->Step();
        _game->Tap(target.ScreenRect().Center());
        EXPECT_EQ(_taps, test.taps) << test.name;
        EXPECT_EQ(holeTaps, test.holeTaps) << test.name;
        // Outside the hole no mode lets a tap through.
        _game->Tap(PlaceOf("Elsewhere").Center());
        EXPECT_EQ(_elsewhere, 0) << test.name;
    }
}

TEST_F(CoachMarkTest, CallsOnClosedOnceHoweverItIsClosed) {
    UiRect& target = Open();
    bool isDone = false;
    // The condition reads isDone by reference, so the test can meet it later.
    const TutorialCoachMark::Settings settings{
        .mode = Mode::ForceAction, .onClosed = [this] { ++_closed; }, .until = [&] { return isDone; }};
    TutorialCoachMark::Handle mark = TutorialCoachMark::Show({target}, "", settings);
    _game->Run(3.0);
    EXPECT_TRUE(mark);
    isDone = true;
    _game->Step();
    // The handle turns false once its mark is gone.
    EXPECT_FALSE(mark);
    EXPECT_EQ(_closed, 1);

    // Two marks are closed together, which takes the count from 1 to 3. The second CloseAll finds
    // nothing and must not report them again.
    TutorialCoachMark::Show({target}, "", {.onClosed = settings.onClosed});
    TutorialCoachMark::ShowOrFallback(nullptr, "", {.onClosed = settings.onClosed}, "");
    TutorialCoachMark::CloseAll();
    TutorialCoachMark::CloseAll();
    EXPECT_EQ(_closed, 3);
    // There is no target, but with a text to tell, the bubble appears and can be acknowledged.
    EXPECT_TRUE(TutorialCoachMark::ShowOrFallback(nullptr, LongTip, {.onClosed = settings.onClosed}, "容量"));
    _game->Step();
    EXPECT_TRUE(_game->Tap("知道了"));
    EXPECT_EQ(_closed, 4);
    EXPECT_FALSE(Scene::Find<TutorialCoachMark>());
}

// The player may close the target's window by a key: then nothing can be done any more.
TEST_F(CoachMarkTest, ClosesWhenItsTargetIsGone) {
    UiRect& target = Open();
    // Since the condition is never met, only the loss of the target can close the mark.
    const TutorialCoachMark::Settings settings{.mode = Mode::ForceAction,
                                               .onClosed = [this] { ++_closed; },
                                               .until = [] { return false; },
                                               .pausesGameplay = true};
    const auto mark = TutorialCoachMark::Show({target}, "", settings);
    _game->Run(3.0);
    target.Node().SetActive(false);
    // A target may be away for about 2 seconds: the mark is still there after 1.8 s and gone after
    // 2.1 s.
    _game->Run(1.8);
    EXPECT_TRUE(mark);
    _game->Run(0.3);
    EXPECT_FALSE(mark);
    EXPECT_FALSE(IsPaused());

    // This one has no target from the start. It must not hold the battle meanwhile, but it still
    // closes and reports it.
    TutorialCoachMark::ShowOrFallback(nullptr, "", settings, "");
    _game->Step();
    EXPECT_FALSE(IsPaused()) << "nothing on the screen would tell why";
    _game->Run(2.0);
    EXPECT_EQ(_closed, 2);
}

TEST_F(CoachMarkTest, PausesTheBattleAsLongAsOneIsThere) {
    UiRect& target = Open();
    // Both marks ask for the same pause, so closing the first must not end it for the second.
    const auto first = TutorialCoachMark::Show({target}, "", {.pausesGameplay = true});
    const auto second =
        TutorialCoachMark::Show({target}, "", {.onClosed = [this] { ++_closed; }, .pausesGameplay = true});
    first->Close();
    _game->Step();
    EXPECT_TRUE(IsPaused());
    Scenes::Define("Next", [] {});
    // Loading a scene destroys the second mark without closing it. The pause has to end all the
    // same, but onClosed isn't called, or a lesson would go on in the wrong scene.
    Scenes::Load("Next");
    _game->Step();
    EXPECT_FALSE(IsPaused()) << "gone with its scene, unclosed";
    EXPECT_EQ(_closed, 0);
}

// Wherever the target is, and also below the button that ends the teaching.
TEST_F(CoachMarkTest, ShowsTheWholeTip) {
    for (const auto& [width, height] : {std::pair{1280, 720}, {1920, 1080}, {2400, 1080}}) {
        UiRect& target = Open({.width = width, .height = height});
        // The button that ends the teaching only shows once the opening tutorial counts as
        // completed.
        TutorialConfig::MarkTutorialCompleted();
        TutorialSkipChrome::Sync();
        ASSERT_TRUE(TutorialSkipChrome::IsVisible());
        const Rect screen{0.0f, 0.0f, static_cast<float>(width), static_cast<float>(height)};
        // Sixteen places on each of three screens. The target covers 0.08 of the screen each way,
        // so 0.95 puts it between 0.91 and 0.99, close to the edge.
        for (const float x : {0.05f, 0.5f, 0.84f, 0.95f}) {
            for (const float y : {0.05f, 0.5f, 0.7f, 0.93f}) {
                target.SetAnchors({x - 0.04f, y - 0.04f}, {x + 0.04f, y + 0.04f});
                const auto mark = TutorialCoachMark::Show({target}, LongTip, {});
                const Rect bubble = PlaceOf("Bubble"), tip = PlaceOf("Tip");
                // Cutting the bubble to the screen must take nothing away from it.
                EXPECT_NEAR(Distance(bubble.CutTo(screen).Size(), bubble.Size()), 0.0f, 0.01f) << x << " " << y;
                EXPECT_FALSE(bubble.Overlaps(PlaceOf("HoleFrame"))) << x << " " << y;
                EXPECT_FALSE(bubble.Overlaps(TutorialSkipChrome::Button()->ScreenRect())) << x << " " << y;
                auto& text = *Scene::FindNode("Tip")->Get<UiText>();
                // The text must fit its box in height, or its last lines would run out of it.
                EXPECT_LE(text.RenderedSize().y, text.Rect().Height() + 0.01f);
                EXPECT_GE(tip.y, PlaceOf("Ack").Max().y);
                // The mark has to be gone before the next is shown, because the parts are looked
                // up by name.
                mark->Close();
                _game->Step();
            }
        }
    }
}

}  // namespace
