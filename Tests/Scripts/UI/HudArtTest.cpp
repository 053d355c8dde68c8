/*
 * Checks the pictures that the interface paints for itself, pixel by pixel, and the colours and
 * names of relic tiers. The expected colours are worked out from the fill by small helpers and
 * rounded as a texture rounds them, so they can be compared exactly. Row 0 is the bottom of a
 * picture, so larger y lies higher. The tests also compare the sprites and textures themselves, to
 * see which calls share their result.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Graphics/Sprite.h"
#include "Engine/Resources/Resources.h"
#include "UI/HudArt.h"
#include "UI/RelicTierColors.h"
#include "UI/UiArt.h"
#include "UI/UiPalette.h"

namespace {

Color At(const SpritePtr& sprite, int x, int y) { return sprite->GetTexture()->Get(x, y).ToColor(); }
// A round trip through the pixel format gives the colour the precision it has in a texture.
// Without it, exact comparison would fail on rounding.
Color Stored(Color color) { return Pixel::From(color).ToColor(); }
// Adds the same amount to each channel and stops at 1, so 0.9 and 0.22 give 1.0. Alpha stays as it
// is.
Color Lighter(Color c, float k) {
    return Stored({std::min(c.r + k, 1.0f), std::min(c.g + k, 1.0f), std::min(c.b + k, 1.0f), c.a});
}
Color Darker(Color c, float k) {
    return Stored({std::max(c.r - k, 0.0f), std::max(c.g - k, 0.0f), std::max(c.b - k, 0.0f), c.a});
}

// The picture is 24 pixels wide with a ring of 2, so columns 2 and 21 are the first inside it. In
// the corner, pixels with x + y below 2 are cut away: (1,0) is clear, (2,0) and (1,1) belong to
// the ring.
TEST(HudArtTest, PanelsHaveCutCornersARingAndABevel) {
    const Color fill = UiPalette::SurfacePanel;
    const SpritePtr box = HudArt::GetOutlineBox(fill, {}, 2, 2);
    ASSERT_EQ(box->GetTexture()->Width(), 24);
    EXPECT_EQ(box->GetBorder().left, 4.0f);
    const struct {
        int x, y;
        Color expected;
    } pixels[] = {
        {0, 0, Color::Clear},
        {1, 0, Color::Clear},
        {2, 0, Stored(UiPalette::BorderStrong)},
        {1, 1, Stored(UiPalette::BorderStrong)},
        {2, 12, Lighter(fill, 0.22f)},   // left edge
        {21, 12, Darker(fill, 0.38f)},   // right edge
        {12, 21, Lighter(fill, 0.22f)},  // the first row inside the ring, above
        {2, 21, Lighter(fill, 0.22f)},   // the upper left diagonal
        {12, 12, Stored(fill)},
    };
    for (const auto& pixel : pixels) EXPECT_EQ(At(box, pixel.x, pixel.y), pixel.expected) << pixel.x << "," << pixel.y;
    // Asking again with the same values must give the same sprite, not a second painting.
    EXPECT_EQ(HudArt::GetOutlineBox(fill, {}, 2, 2), box);
    EXPECT_EQ(HudArt::GetBarTrackSharp({}, true),
              HudArt::GetLightOutlineBox(UiPalette::SurfaceDeep.WithAlpha(0.95f), 1, 2));
}

TEST(HudArtTest, InsetsBarsAndTapes) {
    const Color fill = UiPalette::SurfaceCard;
    const SpritePtr inset = HudArt::GetEmbeddedInsetBezel(fill, 2, 2);
    // Light and shadow are the other way round than on a panel: dark above and lighter below,
    // which makes the box look sunken.
    EXPECT_EQ(At(inset, 12, 19), Darker(fill, 0.52f));
    EXPECT_EQ(At(inset, 12, 4), Lighter(fill, 0.06f));
    EXPECT_EQ(At(inset, 12, 12), Darker(fill, 0.28f));
    EXPECT_EQ(inset->GetBorder().left, 5.0f) << "the groove keeps its width";
    const SpritePtr bar = HudArt::GetBarFill(UiPalette::Danger);
    EXPECT_EQ(At(bar, 5, 15), Lighter(UiPalette::Danger, 0.32f));
    EXPECT_EQ(At(bar, 5, 3), Darker(UiPalette::Danger, 0.34f));
    // The size is rounded up to an even number and kept between 8 and 32: 7 becomes 8, 9 becomes
    // 10 and 40 becomes 32.
    for (const auto& [asked, made] : {std::pair{7, 8}, {8, 8}, {9, 10}, {40, 32}}) {
        EXPECT_EQ(HudArt::GetCapacitySealHatch(asked)->GetTexture()->Width(), made);
    }
}

TEST(HudArtTest, ButtonsOfOneColourShareTheirPicture) {
    // Half transparent on purpose: the edges are expected to be opaque all the same, while the
    // middle keeps the alpha of the fill.
    const Color fill = UiPalette::Cta.WithAlpha(0.5f);
    const SpritePtr first = GameButtonSprite::CreateButton(fill);
    const SpritePtr second = GameButtonSprite::CreateButton(fill);
    // Each button gets a sprite of its own, but the texture behind them is painted once.
    EXPECT_NE(first, second);
    EXPECT_EQ(first->GetTexture(), second->GetTexture());
    EXPECT_EQ(first->GetBorder().left, 5.0f);
    EXPECT_EQ(At(first, 40, 27), Lighter(fill, 0.28f).WithAlpha(1.0f));
    EXPECT_EQ(At(first, 40, 2), Stored({fill.r * 0.65f, fill.g * 0.65f, fill.b * 0.65f, 1.0f}));
    EXPECT_EQ(At(first, 40, 15), Stored(fill));
    EXPECT_EQ(At(GameButtonSprite::CreateBadge(fill), 0, 1), Color::Clear);
}

// All else is painted on purpose. Without this picture, the log tells of an incomplete installation.
TEST(UiArtTest, TheTrackOfUprightBarsIsShippedAndLooksLikeThePaintedOnes) {
    Resources::Start(Folders::Resources());
    // Cleared after the start, so that a warning found below comes from fetching the picture.
    Log::Clear();
    const SpritePtr shipped = UiArt::Current().verticalBarTrack, painted = HudArt::GetBarTrackSharp({}, true);
    EXPECT_FALSE(Log::Contains(Log::Level::Warning, ""));
    // Being another sprite shows that the file was used and not the painted substitute. The
    // pixels, border and scale must then agree.
    EXPECT_NE(shipped, painted);
    EXPECT_TRUE(std::ranges::equal(shipped->GetTexture()->Pixels(), painted->GetTexture()->Pixels()));
    EXPECT_EQ(shipped->GetBorder().left, painted->GetBorder().left);
    EXPECT_EQ(shipped->PixelsPerUnit(), painted->PixelsPerUnit());
    // Puts the resources back, so that later tests don't find them started.
    Resources::Reset();
}

TEST(RelicTierColorsTest, ColourAndNameTheTiers) {
    // The first tier is bold, the fourth isn't, and an empty name gets no tags at all.
    EXPECT_EQ(RelicTierColors::FormatNameRichText("apple", 1), "<b><color=#8AA0CC>apple</color></b>");
    EXPECT_EQ(RelicTierColors::FormatNameRichText("apple", 4), "<color=#18B56F>apple</color>");
    EXPECT_EQ(RelicTierColors::FormatNameRichText("", 4), "");
    EXPECT_EQ(RelicTierColors::ToRichTextHex(3), "#69CFA1");
    EXPECT_EQ(RelicTierColors::ToRichTextHex(5), "#5CBAFF");
    // A tier without a name of its own is shown as T and its number.
    EXPECT_EQ(RelicTierColors::GetTierName(0), "T0");
    EXPECT_EQ(RelicTierColors::GetTierName(8), "至臻");
}

}  // namespace
