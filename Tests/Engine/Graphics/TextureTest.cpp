/*
 * Checks that what is written into a texture reaches the picture, and that PNG files keep it.
 * Apart from the sprite test, the drawing tests lay a textured quad over the whole picture with
 * Cover, draw a frame and read pixels back. Textures are also changed after they have been drawn,
 * and the next Draw must show the change.
 */
#include "Engine/Base/Files.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/Renderer.h"
#include "Tests/Engine/Graphics/PictureTest.h"

class TextureTest : public PictureTest {
protected:
    // Over the whole picture, with texture coordinates of one's own.
    static void Cover(const TexturePtr& texture, Vector2 uvMin = {0, 0}, Vector2 uvMax = {1, 1}) {
        MeshView& view = SceneNode::Create("Mesh").Add<MeshView>();
        Mesh quad = Mesh::Quad(4.0f, 4.0f);
        // Stretches the quad's coordinates from 0..1 to the range asked for: with -1..2 the middle
        // stays at 0.5 and the right edge becomes 2.
        for (MeshVertex& vertex : quad.vertices) vertex.uv = uvMin + vertex.uv * (uvMax - uvMin);
        view.SetMesh(quad);
        view.SetMaterial(Material::Alpha(texture));
    }
    static TexturePtr Halves(int width, int height) {  // red left, blue right
        const TexturePtr texture = Texture::Create(width, height);
        for (int y = 0; y < height; ++y) {
            // An odd width gives the spare column to blue: of 5 columns, two are red.
            for (int x = 0; x < width; ++x) texture->Set(x, y, x < width / 2 ? Color{1, 0, 0} : Color{0, 0, 1});
        }
        return texture;
    }
};

TEST_F(TextureTest, ChangesShowInTheNextFrame) {
    // Small textures share a page, large ones have their own, and so has one that goes on changing.
    for (const int side : {16, 600}) {
        SCOPED_TRACE(side);
        const TexturePtr texture = Texture::Create(side, side);
        Cover(texture);
        for (int round = 0; round < 6; ++round) {
            const Color color{round % 2 == 0 ? 1.0f : 0.0f, 0.0f, 1.0f};
            // A lone pixel and a block away from it change before the same frame. Blue stays on
            // while red goes on and off, so a stale picture would show in the red channel.
            texture->Set(0, 0, color);
            std::vector<Pixel> block(static_cast<size_t>(side * side / 2), Pixel::From(color));
            texture->Paste(0, side / 2, side, side / 2, block);
            Draw();
            // Row 0 is the lowest, so the block fills the upper half, and the lower half must stay
            // as it was.
            ExpectPixel(At({0, 2}), round % 2 == 0 ? 255 : 0, 0, 255);
            ExpectPixel(At({0, -2}), 0, 0, 0);
        }
    }
}

// Only what has changed goes to the graphics card: a few places one by one, many of them together.
TEST_F(TextureTest, ScatteredChangesAllShow) {
    constexpr int Size = 600, Gap = 6;  // pixels; its corner is seen as large as it is
    const TexturePtr texture = Texture::Create(Size, Size);
    // This shows 64 of the 600 texels across 64 pixels, one texel to a pixel, so the loop below
    // can compare them without any blending.
    Cover(texture, {}, Vector2{1, 1} * (static_cast<float>(Side) / Size));
    Draw();
    for (const int count : {2, 5}) {
        texture->Fill(Color::Black);
        // The black goes out in a frame of its own, which leaves just the scattered pixels for the
        // next one.
        Draw();
        // Sets 4 or 25 places in a square grid: with count 2, i = 3 sets (8, 8).
        for (int i = 0; i < count * count; ++i) texture->Set(i % count * Gap + 2, i / count * Gap + 2, Color::White);
        Draw();
        for (int y = 0; y < Side; ++y) {
            for (int x = 0; x < Side; ++x) {
                const bool isSet = x % Gap == 2 && y % Gap == 2 && x / Gap < count && y / Gap < count;
                const int shade = isSet ? 255 : 0;
                ExpectPixel(_picture->Get(x, y), shade, shade, shade);
            }
        }
    }
}

TEST_F(TextureTest, EdgesRepeatOutsideOfAClampedTexture) {
    // The range is three textures wide over 8 units, so x = -3.5 falls on u = -0.81 and x = 3.5 on
    // u = 1.81, both outside of 0..1.
    Cover(Halves(8, 8), {-1.0f, 0.0f}, {2.0f, 1.0f});
    Draw();
    ExpectPixel(At({-3.5f, 0}), 255, 0, 0);
    ExpectPixel(At({3.5f, 0}), 0, 0, 255);
}

TEST_F(TextureTest, SmallPicturesAreAveragedNotSampled) {
    const TexturePtr stripes = Texture::Create(512, 512);
    for (int y = 0; y < 512; ++y) {
        for (int x = 0; x < 512; ++x) stripes->Set(x, y, x % 2 == 0 ? Color::White : Color::Black);
    }
    Cover(stripes);  // an eighth of its size
    Draw();
    // A pixel takes in 8 × 8 texels, half of them white, which averages to 127.5; a single sample
    // would give 0 or 255.
    for (int x = 4; x < 60; ++x) ExpectPixel(_picture->Get(x, 30), 128, 128, 128, 3);
}

TEST_F(TextureTest, PointFilterKeepsEdgesHard) {
    const TexturePtr texture = Halves(2, 2);
    texture->SetFilter(Texture::Filter::Point);
    Cover(texture);
    Draw();
    // A texel is 32 pixels wide here, and the edge lies between pixels 31 and 32.
    ExpectPixel(_picture->Get(30, 32), 255, 0, 0);
    ExpectPixel(_picture->Get(33, 32), 0, 0, 255);
    texture->SetFilter(Texture::Filter::Smooth);
    Draw();
    // The two pixels lie 1.5 pixels to either side of the edge, so a smooth blend has as much red
    // in one as blue in the other, about 139.
    EXPECT_NEAR(_picture->Get(30, 32).r, _picture->Get(33, 32).b, 12);
}

TEST_F(TextureTest, FreedPlacesAreUsedAgain) {
    // A button's picture is made anew at every redraw; none may show another one's pixels.
    SpriteView& view = Put(nullptr, {}, 4.0f);
    for (int i = 0; i < 300; ++i) {
        const float green = static_cast<float>(i % 5) / 4.0f;
        // The test keeps no hold on the former sprite, so its place can be given away. Successive
        // greens differ by at least a quarter, far more than the tolerance.
        view.SetSprite(Square({0.0f, green, 0.0f}));
        Draw();
        ASSERT_NEAR(At({0, 0}).g, green * 255.0f, 1.0f) << i;
    }
}

TEST_F(TextureTest, PngFilesGoBothWaysAndDamagedOnesGiveNone) {
    const TexturePtr picture = Halves(5, 3);
    // Four different values, one of them a partial alpha, would give away swapped channels or
    // colour lost to transparency.
    picture->Set(1, 2, Pixel{10, 20, 30, 40});
    const std::string path = Files::Join(Folders::TemporaryCache(), "picture.png");
    ASSERT_TRUE(picture->SavePng(path));
    Bytes file = *Files::ReadBytes(path);
    // The lambda looks at the bytes as they are when it is called, so it serves for the whole, the
    // halved and the replaced file.
    const auto read = [&] { return Texture::FromPng({reinterpret_cast<const uint8_t*>(file.data()), file.size()}); };
    const TexturePtr same = read();
    ASSERT_TRUE(same);
    EXPECT_TRUE(std::ranges::equal(same->Pixels(), picture->Pixels()));

    file.resize(file.size() / 2);
    EXPECT_FALSE(read());
    file = "no picture";
    EXPECT_FALSE(read());
}
