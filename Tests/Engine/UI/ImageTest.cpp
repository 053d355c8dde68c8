// The rectangles that sliced, tiled and radial images are made of.
#include "Tests/Engine/UI/UiTestSupport.h"

namespace {

// Checks the quads and vertices that an image builds for its mesh against coordinates worked out
// from its size and its sprite. Make puts one image on a new canvas, and Quads turns its mesh back
// into rectangles in the order in which they were built. A test that changes the image reads the
// mesh again afterwards.
class ImageTest : public UiTest {
protected:
    Image& Make(Vector2 size, SpritePtr sprite, Image::Type type) {
        Image& image = Ui::Panel("Image", Canvas::Create("Canvas", 0), Ui::Place::At({}, size, {}, {}), Color::White);
        image.SetSprite(std::move(sprite));
        image.SetType(type);
        return image;
    }
    // 24 pixels at 24 pixels per unit cover 100 canvas units, as the tiled test shows, so one
    // border pixel is 100 / 24 = 4.17 units.
    static SpritePtr Plate(float pixelsPerUnit, Border border) {
        return Sprite::Create(Texture::Create(24, 24), pixelsPerUnit, {0.5f, 0.5f}, border);
    }
    // The rectangles of a mesh made of quads.
    static std::vector<Rect> Quads(Graphic& graphic) {
        std::vector<Rect> quads;
        for (const auto& piece : graphic.Mesh().pieces) {
            for (size_t i = 0; i < piece.vertices.size(); i += 4) {
                // Needs four vertices of its own for each quad, with the lower left corner first
                // and the upper right one third.
                quads.push_back(Rect::FromMinMax(piece.vertices[i].position, piece.vertices[i + 2].position));
            }
        }
        return quads;
    }
};

}  // namespace

TEST_F(ImageTest, SlicedBordersKeepTheirSizeUntilRoomIsShort) {
    Image& image = Make({200.0f, 100.0f}, Plate(24.0f, {4, 4, 6, 2}), Image::Type::Sliced);
    std::vector<Rect> quads = Quads(image);
    ASSERT_EQ(quads.size(), 9u);
    // The border reads left, bottom, right, top: 4 pixels give 16.67, 6 give 25 and 2 give 8.33.
    // Quads run row by row from the lower left.
    ExpectRect(quads[0], {0.0f, 0.0f, 16.67f, 16.67f});
    ExpectRect(quads[8], {175.0f, 91.67f, 25.0f, 8.33f});
    // 25 units of borders on 6: nothing is left for the middle, and both shrink alike.
    image.Rect().SetHeight(6.0f);
    quads = Quads(image);
    ASSERT_EQ(quads.size(), 6u);
    // Both borders shrink by 6 / 25 = 0.24, from 16.67 to 4 and from 8.33 to 2.
    ExpectRect(quads[0], {0.0f, 0.0f, 16.67f, 4.0f});
    ExpectRect(quads[3], {0.0f, 4.0f, 16.67f, 2.0f});
}

TEST_F(ImageTest, TilesRepeatAndAreCutAtTheEnd) {
    const std::vector<Rect> quads = Quads(Make({250.0f, 100.0f}, Plate(24.0f, {}), Image::Type::Tiled));
    ASSERT_EQ(quads.size(), 3u);
    ExpectRect(quads[1], {100.0f, 0.0f, 100.0f, 100.0f});
    ExpectRect(quads[2], {200.0f, 0.0f, 50.0f, 100.0f});
}

TEST_F(ImageTest, RadialFillRunsClockwiseFromTheTop) {
    Image& image = Make({100.0f, 100.0f}, nullptr, Image::Type::Radial);
    const auto end = [&](float amount) {
        image.SetFillAmount(amount);
        // The last vertex is where the fill ends. at(0) needs an amount above zero, since an empty
        // fill has no piece.
        return image.Mesh().pieces.at(0).vertices.back().position;
    };
    struct Case {
        float amount;
        Vector2 end;
    };
    for (const Case& c : {Case{0.125f, {100.0f, 100.0f}}, Case{0.25f, {100.0f, 50.0f}}, Case{0.5f, {50.0f, 0.0f}},
                          Case{0.75f, {0.0f, 50.0f}}, Case{1.0f, {50.0f, 100.0f}}}) {
        EXPECT_NEAR(end(c.amount).x, c.end.x, 0.01f) << c.amount;
        EXPECT_NEAR(end(c.amount).y, c.end.y, 0.01f) << c.amount;
    }
    image.SetFillAmount(0.0f);
    EXPECT_TRUE(image.Mesh().pieces.empty());
}

TEST_F(ImageTest, TextureEdgesRepeatOutside) {
    auto& image = Ui::Create("Map", Canvas::Create("Canvas", 0), Ui::Place::At({}, {100.0f, 100.0f}, {}, {}))
                      .Node()
                      .Add<TextureImage>();
    image.SetTexture(Texture::Create(8, 8));
    image.SetUv({-0.25f, 0.0f, 1.0f, 1.0f});
    const std::vector<Rect> quads = Quads(image);
    // u runs from -0.25 to 0.75. The quarter below 0 becomes a quad of its own, 25 wide, whose u
    // is 0 on both sides.
    ASSERT_EQ(quads.size(), 2u);
    ExpectRect(quads[0], {0.0f, 0.0f, 25.0f, 100.0f});
    const auto& vertices = image.Mesh().pieces[0].vertices;
    EXPECT_EQ(vertices[0].uv.x, 0.0f);
    EXPECT_EQ(vertices[1].uv.x, 0.0f);
    EXPECT_NEAR(vertices[5].uv.x, 0.75f, 1e-5f);
}
