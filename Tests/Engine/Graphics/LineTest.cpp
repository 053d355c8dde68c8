/*
 * Draws lines into a small picture and checks single pixels, then checks the curves that give
 * values over a length or a lifetime. Each drawing test sets up a line, draws a frame and probes
 * places just inside and just outside the expected band. The fixture's picture is black where
 * nothing is drawn, so brightness tells coverage and overlap.
 */
#include "Engine/Graphics/LineView.h"

#include "Engine/Graphics/Gradient.h"
#include "Engine/Graphics/Pictures.h"
#include "Tests/Engine/Graphics/PictureTest.h"

class LineTest : public PictureTest {
protected:
    static LineView& Line(std::vector<Vector3> points, float width, Color color = Color::White) {
        LineView& line = SceneNode::Create("Line").Add<LineView>();
        line.SetPoints(points);
        line.SetWidth(width, width);
        line.SetColors(color, color);
        return line;
    }
};

TEST_F(LineTest, WidthRunsFromEndToEndAndIgnoresParents) {
    SceneNode& big = SceneNode::Create("Big");
    big.SetLocalScale(3.0f);
    LineView& line = SceneNode::Create("Line", &big).Add<LineView>();
    line.SetInWorldSpace(false);
    line.SetPoints(std::vector{Vector3{-1, 0, 0}, Vector3{1, 0, 0}});
    // The points lie at x = -3 and 3 in the world because the parent scales them, but the width
    // stays as given. At x = -2.5 the band reaches 1.83 to each side, at 1.5 only 0.5.
    line.SetWidth(4.0f, 0.0f);
    Draw();
    ExpectPixel(At({-2.5f, 1.6f}), 255, 255, 255);
    ExpectPixel(At({-2.5f, 2.2f}), 0, 0, 0);
    ExpectPixel(At({1.5f, 0.3f}), 255, 255, 255);
    ExpectPixel(At({1.5f, 0.9f}), 0, 0, 0);
    EXPECT_FLOAT_EQ(line.WorldBounds().max.x, 5.0f);  // 3, and half of the largest width
}

TEST_F(LineTest, SeeThroughBendsAreEven) {
    // Sharp, blunt and round corners: nowhere may the band lie on itself.
    for (const int cornerVertices : {0, 2}) {
        SCOPED_TRACE(cornerVertices);
        // Half-transparent white over black gives 128; where the band covered itself it would
        // reach about 191.
        LineView& line = Line({{-3, -2, 0}, {0, 2, 0}, {3, -2, 0}}, 1.0f, {1, 1, 1, 0.5f});
        line.SetRoundness(4, cornerVertices);
        Draw();
        for (const Pixel pixel : _picture->Pixels()) ASSERT_LE(pixel.r, 129);
        ExpectPixel(At({0, 1.9f}), 128, 128, 128);
        ExpectPixel(At({-3.15f, -2.2f}), 128, 128, 128);  // the round end
        // A line left over would shine through the next round's and spoil its brightness.
        line.Node().Destroy();
    }
}

TEST_F(LineTest, ClosedLinesHaveNoGap) {
    LineView& line = Line({{-2, -2, 0}, {2, -2, 0}, {2, 2, 0}, {-2, 2, 0}}, 1.0f);
    line.SetClosed(true);
    Draw();
    // Corners are probed 0.2 beyond the path on both axes; the last place lies on the side that
    // joins the last point to the first.
    for (const Vector2 corner : {Vector2{-2, -2}, Vector2{2, -2}, Vector2{2, 2}, Vector2{-2, 2}, Vector2{-2, 0}}) {
        ExpectPixel(At(corner * 1.1f), 255, 255, 255);
    }
    ExpectPixel(At({0, 0}), 0, 0, 0);
}

TEST_F(LineTest, GlowingRingsGlowAllRound) {
    LineView& line = Line({{-2, -2, 0}, {2, -2, 0}, {2, 2, 0}, {-2, 2, 0}}, 2.0f);
    line.SetClosed(true);
    line.SetMaterial(Material::Additive(Pictures::SoftDot(64)->GetTexture()));
    Draw();
    // The last place is just behind the first point, where a texture laid once along the whole
    // ring would only begin.
    for (const Vector2 place : {Vector2{0, -2}, Vector2{2, 0}, Vector2{0, 2}, Vector2{-2, 0}, Vector2{-1.5f, -2}}) {
        EXPECT_GT(At(place).r, 180);
    }
}

TEST_F(LineTest, LinesThinnerThanAPixelAreFaintButWhole) {
    Line({{-4, -1, 0}, {4, 1.3f, 0}}, 0.5f / PixelsPerUnit);
    Draw();
    // Half a pixel of white adds up to about 128 in each column, however it is spread over the
    // rows. Four columns at each side are left out because the line ends there.
    for (int x = 4; x < Side - 4; ++x) {
        int light = 0;
        for (int y = 0; y < Side; ++y) light += _picture->Get(x, y).r;
        ASSERT_NEAR(light, 128, 50) << x;
    }
}

TEST(CurveTest, RunsThroughItsKeysWithTheirSlopes) {
    const Curve eased = Curve::Eased({{0.0f, 0.0f}, {0.5f, 1.0f}, {1.0f, 0.0f}});
    EXPECT_FLOAT_EQ(eased.At(0.25f), 0.5f);
    EXPECT_FLOAT_EQ(eased.At(0.5f), 1.0f);
    // A straight line would be at 0.1 here; with a flat start the curve has only reached 0.028.
    EXPECT_LT(eased.At(0.05f), 0.05f);  // eases in
    EXPECT_FLOAT_EQ(eased.At(7.0f), 0.0f);
    EXPECT_FLOAT_EQ(Curve::Linear(1.0f, 0.12f).At(0.25f), 0.78f);
    // A key holds time, value, and the slopes before and behind it; leaving with slope 2 gives
    // about 0.02 after 0.01.
    const Curve steep = Curve::Keys({{0.0f, 0.0f, 0.0f, 2.0f}, {1.0f, 1.0f, 0.0f, 0.0f}});
    EXPECT_NEAR(steep.At(0.01f), 0.02f, 0.001f);
    // A curve without keys is 1 everywhere, so it changes nothing as a factor.
    EXPECT_FLOAT_EQ(Curve().At(0.3f), 1.0f);
}
