/*
 * Draws rings and compares the picture with plain geometry. One test works out how much of a pixel
 * the ring covers and expects that share of its colour; the other looks at the colours around the
 * ring. Scale and pixel access come from the shared fixture.
 */
#include "Engine/Graphics/RingView.h"

#include "Tests/Engine/Graphics/PictureTest.h"

class RingTest : public PictureTest {
protected:
    // What the ring covers of a pixel, by the distance of its middle from the centre.
    static float CoverAt(float distance, float radius, float width) {
        const float beside = (distance - radius) * PixelsPerUnit, half = width * 0.5f * PixelsPerUnit;
        // The overlap of the ring's band with a pixel one wide. At 8 pixels a unit, a width of
        // 0.05 gives half = 0.2, so at most 0.4 of a pixel is covered; a band that misses comes
        // out negative and counts as 0.
        return std::max(std::min(beside + half, 0.5f) - std::max(beside - half, -0.5f), 0.0f);
    }
};

TEST_F(RingTest, IsRoundEvenAndOfItsTrueSizeEverywhere) {
    SceneNode& parent = SceneNode::Create("Parent");
    // The parent's scale must not reach the ring: the expected cover takes radius and width as
    // they were set.
    parent.SetLocalScale(5.0f);
    auto& ring = SceneNode::Create("Ring", &parent).Add<RingView>();
    ring.SetColor({1.0f, 1.0f, 1.0f, 0.6f});
    struct Case {
        float radius, width;
    };
    // The last ring is wider than twice its radius, so it has no hole.
    for (const auto [radius, width] : {Case{3.5f, 0.5f}, Case{3.0f, 0.05f}, Case{0.5f, 0.25f}, Case{0.5f, 1.5f}}) {
        SCOPED_TRACE(radius);
        ring.SetRadius(radius);
        ring.SetWidth(width);
        Draw();
        for (int y = 0; y < Side; ++y) {
            for (int x = 0; x < Side; ++x) {
                const Vector2 place =
                    Vector2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} - Vector2{Side, Side} * 0.5f;
                const float cover = CoverAt(place.Length() / PixelsPerUnit, radius, width);
                ASSERT_NEAR(_picture->Get(x, y).r, 0.6f * 255.0f * cover, 2.0f) << x << " " << y;
            }
        }
    }
}

TEST_F(RingTest, ItsColourRunsOnceRound) {
    auto& ring = SceneNode::Create("Ring").Add<RingView>();
    ring.SetRadius(3.0f);
    ring.SetWidth(1.0f);
    ring.SetColors({1.0f, 0.0f, 0.0f}, {0.0f, 0.0f, 1.0f});
    Draw();
    // The colours run counterclockwise from the positive x axis, so just above it lies the first
    // one and just below it the second.
    ExpectPixel(At({3.0f, 0.1f}), 255, 0, 0, 8);
    ExpectPixel(At({-3.0f, 0.0f}), 128, 0, 128, 8);
    ExpectPixel(At({3.0f, -0.1f}), 0, 0, 255, 8);
}
