/*
 * Checks how views in the world end up in the picture: what lies in front, how colours mix, where
 * turned and scaled sprites land, and what is skipped. The tests build a small scene, draw it,
 * then compare pixels, bounds or the counters of Renderer::LastFrame. The picture is 64 pixels and
 * 8 units wide around the camera, so places beyond 4 units from the middle are out of sight.
 * Helpers for flashes, fitted icons and soft dots are tested here too, as is the camera's own
 * arithmetic.
 */
#include "Engine/Graphics/AdditiveSpriteFlash.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Graphics/TileChunks.h"
#include "Tests/Engine/Graphics/PictureTest.h"

class WorldDrawingTest : public PictureTest {};

TEST_F(WorldDrawingTest, HigherOrderThenNearerThenYoungerLiesInFront) {
    const Color red{1, 0, 0}, green{0, 1, 0}, blue{0, 0, 1};
    // All cover the middle; the places left and right tell the pairs apart.
    Put(Square(green), {-2, 0, 0.0f}, 2.0f);
    Put(Square(red), {-2, 0, 0.5f}, 2.0f);  // farther, though younger
    // The camera looks towards greater z, so -5 is nearer than 0; the sorting order must still win
    // over it.
    Put(Square(green), {0, 0, 0.0f}, 2.0f).SetSortingOrder(3);
    Put(Square(red), {0, 0, -5.0f}, 2.0f).SetSortingOrder(2);  // nearer, but of a lower order
    // Order and depth are equal in this pair, which leaves age to decide: the later blue one
    // covers the red.
    Put(Square(red), {2, 0, 0.0f}, 2.0f);
    Put(Square(blue), {2, 0, 0.0f}, 2.0f);
    Draw();
    ExpectPixel(At({-2, 0}), 0, 255, 0);
    ExpectPixel(At({0, 0}), 0, 255, 0);
    ExpectPixel(At({2, 0}), 0, 0, 255);
}

TEST_F(WorldDrawingTest, ColoursAreMultipliedAsFloatsAndClampedAtTheEnd) {
    Camera::Main()->SetClearColor({0.2f, 0.2f, 0.2f});
    const MaterialPtr additive = Material::Additive();
    struct Case {
        Color picture, tint;
        bool added;
        int r, g, b;
    };
    // In the first case 0.5 × 1.6 = 0.8 gives 204, where a tint cut to 1 beforehand would give
    // 128. In the second the alphas multiply to 0.25, so red is 0.25 + 0.75 × 0.2 = 0.4, or 102.
    // The last one adds 0.5 × 0.4 to the ground's 0.2 and gets 102 as well, while its blue stays
    // at the ground's 51.
    const Case cases[] = {
        {{0.5f, 0.5f, 0.5f, 1.0f}, {1.6f, 1.0f, 0.0f, 1.0f}, false, 204, 128, 0},
        {{1.0f, 0.0f, 0.0f, 0.5f}, {1.0f, 1.0f, 1.0f, 0.5f}, false, 102, 38, 38},
        {{1.0f, 1.0f, 1.0f, 0.5f}, {3.0f, 1.0f, 0.0f, 1.0f}, false, 153, 153, 26},  // red counts as 1, not as 3
        {{0.5f, 0.5f, 0.5f, 1.0f}, {1.0f, 1.0f, 0.0f, 0.4f}, true, 102, 102, 51},
    };
    for (size_t i = 0; i < std::size(cases); ++i) {
        // Places 2 units apart, at -3, -1, 1 and 3, keep each case over bare ground.
        SpriteView& view = Put(Square(cases[i].picture), {-3.0f + 2.0f * static_cast<float>(i), 0, 0});
        view.SetColor(cases[i].tint);
        if (cases[i].added) view.SetMaterial(additive);
    }
    Draw();
    for (size_t i = 0; i < std::size(cases); ++i) {
        SCOPED_TRACE(i);
        ExpectPixel(At({-3.0f + 2.0f * static_cast<float>(i), 0}), cases[i].r, cases[i].g, cases[i].b);
    }
}

TEST_F(WorldDrawingTest, SpritesAreTurnedScaledAndFlippedAboutTheirPivot) {
    // Red on the left half, blue on the right; the pivot is the middle of the left edge.
    const TexturePtr texture = Texture::Create(8, 4);
    for (int y = 0; y < 4; ++y) {
        for (int x = 0; x < 8; ++x) texture->Set(x, y, x < 4 ? Color{1, 0, 0} : Color{0, 0, 1});
    }
    // At 4 pixels a unit the sprite is 2 × 1 units and reaches from x = 0 to x = 2, red up to 1.
    const SpritePtr sprite = Sprite::Create(texture, 4.0f, {0.0f, 0.5f});

    SpriteView& view = Put(sprite);
    Draw();
    ExpectPixel(At({0.5f, 0}), 255, 0, 0);
    ExpectPixel(At({1.5f, 0}), 0, 0, 255);
    ExpectPixel(At({-0.5f, 0}), 0, 0, 0);

    // The flip mirrors about the pivot, not about the sprite's middle: it now reaches from 0 to -2
    // with red still next to the pivot. Turned and scaled by 1.5 it hangs from y = 0 to -3, red
    // down to -1.5, and is 0.75 wide to either side.
    view.SetFlip(true, false);
    view.Node().SetRotation(90.0f);  // what pointed left points down
    view.Node().SetLocalScale(1.5f);
    Draw();
    ExpectPixel(At({0, -0.7f}), 255, 0, 0);
    ExpectPixel(At({0, -2.5f}), 0, 0, 255);
    const Bounds bounds = view.WorldBounds();
    EXPECT_NEAR(bounds.min.y, -3.0f, 0.001f);
    EXPECT_NEAR(bounds.max.x, 0.75f, 0.001f);

    view.Node().SetActive(false);
    Draw();
    ExpectPixel(At({0, -0.7f}), 0, 0, 0);
    // The bounds are still answered for a node that is switched off.
    EXPECT_NEAR(view.WorldBounds().min.y, -3.0f, 0.001f);
}

TEST_F(WorldDrawingTest, OnlyWhatIsSeenIsDrawnAndManyTexturesShareACall) {
    // The squares stand at -3, 0, 3, 6 and so on; those from 6 on lie outside of the picture,
    // which leaves three to draw.
    for (int i = 0; i < 40; ++i) Put(Square({1, 1, 1}), {static_cast<float>(i * 3 - 3), 0, 0});
    Put(Square()).SetVisible(false);
    SpriteView& gone = Put(Square());
    gone.Node().Destroy();
    Draw();
    EXPECT_EQ(Renderer::LastFrame().viewsDrawn, 3);
    // Neither the hidden view nor the destroyed one counts in the total, while those merely out of
    // sight do.
    EXPECT_EQ(Renderer::LastFrame().viewsTotal, 40);
    EXPECT_EQ(Renderer::LastFrame().batches, 1);
}

TEST_F(WorldDrawingTest, AFrameIsNewWhenAnythingInItChanges) {
    const TexturePtr texture = Texture::Create(4, 4);
    texture->Fill(Color::White);
    SpriteView& view = Put(Sprite::Create(texture, 4.0f));
    const struct {
        const char* what;
        std::function<void()> change;
    } changes[] = {
        {"a place",
         [&] {
             view.Node().SetPosition(Vector2{1.0f, 0.0f});
         }},
        {"a colour", [&] { view.SetColor(Color::Black); }},
        {"pixels", [&] { texture->Set(1, 1, Color::Black); }},
        {"the ground",
         [] {
             Camera::Main()->SetClearColor({1.0f, 0.0f, 0.0f});
         }},
        {"something more",
         [] {
             Put(Square(), {2.0f, 2.0f, 0.0f});
         }},
        {"the window", Renderer::ForgetPicture},
    };
    // Gives the first round a frame to be equal to. The changes pile up from round to round, so
    // the order of the list matters.
    Draw();
    for (const auto& [what, change] : changes) {
        Draw();
        EXPECT_FALSE(Renderer::IsPictureNew()) << "before " << what;
        change();
        Draw();
        EXPECT_TRUE(Renderer::IsPictureNew()) << what;
    }
    // The sprite added before the window was forgotten must be there after the picture is drawn
    // again.
    ExpectPixel(At({2.1f, 2.1f}), 255, 255, 255);
}

TEST_F(WorldDrawingTest, TilesLieByDepthAndLeaveNoGaps) {
    SceneNode& map = SceneNode::Create("Map");
    // An odd offset and tiles of 5.6 pixels put the seams at ever different places within a pixel,
    // where gaps would show.
    map.SetPosition(Vector3{0.113f, 0.057f, 0.0f});
    TileChunks& tiles = map.Add<TileChunks>();
    const SpritePtr wall = Square({0, 1, 0}), floor = Square({1, 1, 1});
    // The wall is added first but lies nearer, at 0.4 against 0.46, so depth and not the order of
    // adding must put it in front.
    tiles.Add(wall, Vector3{0.0f, 0.0f, 0.4f}, {0.7f, 0.7f});
    for (int y = -40; y <= 40; ++y) {
        for (int x = -40; x <= 40; ++x) {
            tiles.Add(floor, Vector3{static_cast<float>(x) * 0.7f, static_cast<float>(y) * 0.7f, 0.46f}, {0.7f, 0.7f});
        }
    }
    Draw();
    int holes = 0;
    // White floor and green wall both have full green, so a lower value means that the ground
    // shines through.
    for (const Pixel pixel : _picture->Pixels()) holes += pixel.g < 250;
    EXPECT_EQ(holes, 0);
    ExpectPixel(At({0.1f, 0.1f}), 0, 255, 0);
    // The floor has 81 × 81 tiles, over 13,000 triangles at two a tile, of which about 12 × 12
    // tiles fit into the picture; the limit fails if the rest is drawn too.
    EXPECT_LT(Renderer::LastFrame().triangles, 1000);
}

TEST_F(WorldDrawingTest, FlashOverlayShowsTheSourceInAddedWhite) {
    SpriteView& source = Put(Square({0.2f, 0.4f, 0.0f}));
    source.SetSortingOrder(7);
    SpriteView* overlay = AdditiveSpriteFlash::EnsureOverlay(&source);
    EXPECT_EQ(AdditiveSpriteFlash::EnsureOverlay(&source), overlay);
    EXPECT_FALSE(overlay->IsVisible());

    // The sprite changes after the overlay was made, so Apply has to take over the present one.
    source.SetSprite(Square({0.4f, 0.2f, 0.0f}));
    AdditiveSpriteFlash::Apply(overlay, &source, 0.5f);
    EXPECT_EQ(overlay->SortingOrder(), 8);
    Draw();
    ExpectPixel(At({0, 0}), 153, 77, 0);  // 0.4 + 0.5 × 0.4

    // A strength this close to zero hides the overlay instead of drawing it.
    AdditiveSpriteFlash::Apply(overlay, &source, 0.0005f);
    EXPECT_FALSE(overlay->IsVisible());
}

TEST_F(WorldDrawingTest, PicturesAreFittedToAWidth) {
    const SpritePtr tall = Sprite::Create(Texture::Create(8, 16), 4.0f);  // 2 × 4 units
    SceneNode& enemy = SceneNode::Create("Enemy");
    enemy.SetLocalScale(3.0f);
    SpriteView& icon = SceneNode::Create("Icon", &enemy).Add<SpriteView>();
    icon.SetSprite(tall);

    // The width counts in the parent's units here, so a parent scaled by 3 makes it 3 in the
    // world. The calls below ask for world units, and each replaces the scale that the one before
    // it left.
    Pictures::FitWidth(icon, 1.0f);
    EXPECT_FLOAT_EQ(icon.WorldBounds().Size().x, 3.0f);
    Pictures::FitWorldWidth(icon, 1.0f);
    EXPECT_FLOAT_EQ(icon.WorldBounds().Size().x, 1.0f);
    // The height is the larger side: 4 units become 1, and the width follows to 0.5.
    Pictures::FitWorldWidth(icon, 1.0f, Pictures::Fit::LargerSide);
    EXPECT_FLOAT_EQ(icon.WorldBounds().Size().y, 1.0f);
}

TEST_F(WorldDrawingTest, SoftDotFadesByTheSquare) {
    const TexturePtr dot = Pictures::SoftDot(64)->GetTexture();
    // The centre lies at 31.5, between pixels, so even the innermost pixel falls a little short of
    // 255.
    EXPECT_GE(dot->Get(31, 31).a, 240);
    EXPECT_EQ(dot->Get(0, 0).a, 0);
    EXPECT_NEAR(dot->Get(47, 31).a, 255 * 0.508f * 0.508f, 3);  // 15.5 of 31.5 from the centre
    // A second request for the same size gives the same sprite, not a new one.
    EXPECT_EQ(Pictures::SoftDot(64), Pictures::SoftDot(64));
}

TEST_F(WorldDrawingTest, CameraMapsBetweenWorldAndScreen) {
    Camera& camera = *Camera::Main();
    camera.Node().SetPosition(Vector3{2.0f, -1.0f, -10.0f});
    const Vector3 screen = camera.WorldToScreen({3.0f, -1.0f, 0.5f});
    // One unit right of the camera is 8 pixels from the middle, 32 + 8 = 40; z is the distance
    // ahead of the camera, 0.5 + 10.
    EXPECT_FLOAT_EQ(screen.x, 40.0f);
    EXPECT_FLOAT_EQ(screen.y, 32.0f);
    EXPECT_FLOAT_EQ(screen.z, 10.5f);
    // The point is 4 units above the camera, which is the upper edge, and 1 unit behind it, which
    // makes z negative.
    EXPECT_FLOAT_EQ(camera.WorldToViewport({-2.0f, 3.0f, -11.0f}).y, 1.0f);
    EXPECT_LT(camera.WorldToViewport({-2.0f, 3.0f, -11.0f}).z, 0.0f);
    const Vector3 world = camera.ScreenToWorld({40.0f, 32.0f});
    EXPECT_FLOAT_EQ(world.x, 3.0f);
    // Points from the screen land on the plane z = 0, not at the camera's depth.
    EXPECT_FLOAT_EQ(world.z, 0.0f);
}
