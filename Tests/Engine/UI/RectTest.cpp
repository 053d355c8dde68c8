// Anchors, pivots, canvases: everything that is right at once, without a layout step.
#include "Tests/Engine/UI/UiTestSupport.h"

using RectTest = UiTest;

// The expected sizes follow from a reference of 1920 × 1080: the scale is the width's ratio and
// the height's ratio, weighted by match as exponents. For 2400 × 1080 and 0.5 that is √1.25 ≈
// 1.118, so 2146.6 × 966 units; with 0 only the width counts, 1.25, so 1920 × 864.
TEST_F(RectTest, CanvasScalesWithTheWindow) {
    struct Case {
        int width, height;
        float match;
        Vector2 size;
    };
    for (const Case& c : {Case{1920, 1080, 0.5f, {1920.0f, 1080.0f}}, Case{2400, 1080, 0.5f, {2146.6f, 966.0f}},
                          Case{2400, 1080, 0.0f, {1920.0f, 864.0f}}, Case{1280, 720, 0.5f, {1920.0f, 1080.0f}}}) {
        Screen::SetSize(c.width, c.height);
        const Canvas& canvas = Canvas::Create("Canvas", 0, c.match);
        EXPECT_NEAR(canvas.Node().Rect()->Width(), c.size.x, 0.1f);
        EXPECT_NEAR(canvas.Node().Rect()->Height(), c.size.y, 0.1f);
        // The node's position is in pixels while Width and Height are in canvas units, so it is
        // compared with half the window.
        EXPECT_NEAR(canvas.Node().Position().x, c.width * 0.5f, 0.01f);
        EXPECT_NEAR(canvas.Node().Position().y, c.height * 0.5f, 0.01f);
    }

    Canvas& canvas = Canvas::Create("Canvas", 0);
    const UiRect& right = Ui::Create("Right", canvas, {0.5f, 0.0f, 1.0f, 1.0f});
    // The window still has the last case's 1280 × 720 when this canvas is made; the new size is
    // checked after a frame.
    Screen::SetSize(1920, 1080);
    Frame();
    ExpectRect(right.ScreenRect(), {960.0f, 0.0f, 960.0f, 1080.0f});
}

TEST_F(RectTest, AnchorsOffsetsAndPivot) {
    Canvas& canvas = Canvas::Create("Canvas", 0);
    UiRect& panel = Ui::Create("Panel", canvas.Node());
    // Without a place an element is 100 × 100 around the parent's centre: 960 - 50 and 540 - 50.
    ExpectRect(panel.ScreenRect(), {910.0f, 490.0f, 100.0f, 100.0f});

    panel.SetAnchors({0.25f, 0.5f}, {0.75f, 1.0f});
    panel.SetOffsets({10.0f, 20.0f}, {-30.0f, -40.0f});
    // The anchors span 480 to 1440 and 540 to 1080. The offsets move these edges to 490, 1410, 560
    // and 1040, which is 40 narrower and 60 lower than the anchors.
    ExpectRect(panel.ScreenRect(), {490.0f, 560.0f, 920.0f, 480.0f});
    EXPECT_EQ(panel.SizeBeyondAnchors(), Vector2(-40.0f, -60.0f));
    EXPECT_EQ(panel.AnchoredPosition(), Vector2(-10.0f, -10.0f));

    // Another pivot keeps size and anchored position, so the rectangle moves.
    panel.SetPivot({0.0f, 0.0f});
    EXPECT_EQ(panel.AnchoredPosition(), Vector2(-10.0f, -10.0f));
    EXPECT_EQ(panel.Size(), Vector2(920.0f, 480.0f));
    // The position now counts from the anchors' lower left corner to the rectangle's: 480 - 10 and
    // 540 - 10.
    ExpectRect(panel.ScreenRect(), {470.0f, 530.0f, 920.0f, 480.0f});

    panel.SetWidth(200.0f);
    panel.SetHeight(100.0f);
    ExpectRect(panel.ScreenRect(), {470.0f, 530.0f, 200.0f, 100.0f});

    // A child follows its parent's size, scale and place at once.
    UiRect& corner = Ui::Create("Corner", panel, Ui::Place::At({1.0f, 1.0f}, {22.0f, 22.0f}, {-15.0f, -12.0f}));
    // The panel's upper right corner is at 670, 630. Adding the position gives the centre 655,
    // 618, and half of 22 goes off each way.
    ExpectRect(corner.ScreenRect(), {644.0f, 607.0f, 22.0f, 22.0f});
    panel.Node().SetLocalScale(Vector2{2.0f, 1.0f});
    // Scaling starts at the panel's pivot, its left edge here: 470 + 2 × 174 = 818. BoundsOf stays
    // in the panel's unscaled units.
    ExpectRect(corner.ScreenRect(), {818.0f, 607.0f, 44.0f, 22.0f});
    ExpectRect(panel.BoundsOf(corner), {174.0f, 77.0f, 22.0f, 22.0f});
}

TEST_F(RectTest, WorldPositionIsThePlaceOnScreen) {
    Screen::SetSize(960, 540);
    Canvas& canvas = Canvas::Create("Canvas", 0);
    UiRect& panel = Ui::Create("Panel", canvas, {0.5f, 0.5f, 1.0f, 1.0f});
    UiRect& icon = Ui::Create("Icon", panel, Ui::Place::At({0.0f, 0.0f}, {56.0f, 56.0f}));
    EXPECT_EQ(Vector2(icon.Node().Position()), Vector2(480.0f, 270.0f));
    icon.Node().SetPosition(Vector2{100.0f, 50.0f});
    // At half the reference size a unit is half a pixel: from 480 to 100 is -380 pixels, so -760
    // units. The icon of 56 units reaches 14 pixels from its centre, hence 113 is inside and 115
    // outside.
    EXPECT_NEAR(icon.AnchoredPosition().x, -760.0f, 0.01f);
    EXPECT_NEAR(icon.AnchoredPosition().y, -440.0f, 0.01f);
    EXPECT_TRUE(icon.ContainsScreenPoint({113.0f, 63.0f}));
    EXPECT_FALSE(icon.ContainsScreenPoint({115.0f, 50.0f}));

    // A screen canvas covers the screen wherever its node hangs.
    SceneNode& holder = SceneNode::Create("Holder");
    holder.SetPosition(Vector2{30.0f, 40.0f});
    SceneNode& dialog = SceneNode::Create("Dialog", &holder);
    dialog.Add<Canvas>();
    ExpectRect(dialog.Rect()->ScreenRect(), {0.0f, 0.0f, 960.0f, 540.0f});
}
