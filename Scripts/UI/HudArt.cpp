/*
 * Paints small textures by asking a function for the colour of each pixel, then wraps them in
 * sprites. Angular pictures go through PaintPlaces, which turns coordinates into distances from
 * the edges; round icons go through PaintRound, which turns them into offsets from the centre.
 * Sprites made through Cached stay until the program ends, under a key that must name every value
 * the picture depends on. Button and badge sprites are made anew for each call and share just
 * their texture, for as long as one of them lives.
 */
#include "UI/HudArt.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <string>
#include <unordered_map>

#include <fmt/format.h>

#include "Engine/Graphics/Sprite.h"
#include "UI/UiPalette.h"

namespace {

using UiPalette::Transparent;

constexpr Color OutlineBlack = UiPalette::BorderStrong;
constexpr Color OutlineLight = UiPalette::BorderHighlight;
constexpr float PanelPpu = 24.0f;
constexpr float SmallPpu = 16.0f;
constexpr int PanelExtraPadding = 16;  // pixels in the middle, which nine-slicing stretches

constexpr int ButtonWidth = 96, ButtonHeight = 30, ButtonChamfer = 5, ButtonBorder = 2;
constexpr int BadgeWidth = 40, BadgeHeight = 14, BadgeChamfer = 2;
constexpr float BadgePpu = 14.0f;

// Each channel lighter or darker by a fixed amount; alpha stays.
Color Shift(Color color, float amount) {
    return {Math::Clamp01(color.r + amount), Math::Clamp01(color.g + amount), Math::Clamp01(color.b + amount), color.a};
}

// A pixel's distances from the edges and the cut corners of a picture.
struct Place {
    int left, right, bottom, top;

    int TopLeft() const { return left + top; }
    int BottomRight() const { return right + bottom; }
    // Pixels with an equal sum lie on a diagonal, so comparing the sum with a number cuts a corner
    // at 45 degrees. A chamfer of 2 removes the sums 0 and 1, which are three pixels per corner.
    int Corner() const { return std::min({left + top, right + top, left + bottom, right + bottom}); }
    int Edge() const { return std::min({left, right, bottom, top}); }
};

// Cut corners, a ring, and a bevel that is light above and on the left, dark below and on the right.
struct Plate {
    int chamfer, border;
    Color fill, ring, light, dark;

    // The tests run from the outside inwards, and the first match wins. With chamfer 2 and border
    // 2, the diagonal sums 0 and 1 are clear, 2 and 3 are ring, and 4 is bevel.
    Color operator()(const Place& p) const {
        const int corner = p.Corner(), frame = chamfer + border;
        if (corner < chamfer) return Transparent;
        if (p.Edge() < border || corner < frame) return ring;
        // Only the upper left and lower right corners get a slanted bevel. At the other two the
        // straight tests below decide, and light wins where a light and a dark edge meet.
        if (corner == frame && p.TopLeft() == corner) return light;
        if (corner == frame && p.BottomRight() == corner) return dark;
        if (p.top == border || p.left == border) return light;
        if (p.bottom == border || p.right == border) return dark;
        return fill;
    }
};

template <class ColorAt>
TexturePtr Paint(int width, int height, ColorAt colorAt, Texture::Wrap wrap = Texture::Wrap::Clamp) {
    // Point filtering keeps the pixel steps hard when the picture is drawn larger than it is.
    TexturePtr texture = Texture::Create(width, height, Texture::Filter::Point, wrap);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) texture->Set(x, y, colorAt(x, y));
    }
    return texture;
}
template <class ColorAt>
TexturePtr PaintPlaces(int width, int height, ColorAt colorAt) {
    // Row 0 is the bottom one, so y itself is the distance from the bottom.
    return Paint(width, height, [&](int x, int y) { return colorAt(Place{x, width - 1 - x, y, height - 1 - y}); });
}
// For round icons: dx and dy from the centre, dy upwards.
template <class ColorAt>
TexturePtr PaintRound(int size, ColorAt colorAt) {
    // An even size has its centre between two pixels: size 8 gives 3.5, and the offsets run evenly
    // from -3.5 to 3.5.
    const float centre = static_cast<float>(size - 1) / 2.0f;
    return Paint(size, size,
                 [&](int x, int y) { return colorAt(static_cast<float>(x) - centre, static_cast<float>(y) - centre); });
}

Border Sides(int pixels) {
    const auto width = static_cast<float>(pixels);
    return {width, width, width, width};
}

template <class Make>
SpritePtr Cached(const std::string& key, Make make) {
    // Each type of make has a map of its own. All round icons come through the same lambda in
    // RoundIcon and share one map, which is why their keys need the name.
    static std::unordered_map<std::string, SpritePtr> s_cache;
    SpritePtr& sprite = s_cache[key];
    if (!sprite) sprite = make();
    return sprite;
}

std::string EncodeColor(Color color) {
    // Colours are told apart in steps of 1/255, so nearly equal ones can share a picture. Opaque
    // white becomes 255_255_255_255.
    const auto channel = [](float value) { return Math::ToInt(value * 255.0f); };
    return fmt::format("{}_{}_{}_{}", channel(color.r), channel(color.g), channel(color.b), channel(color.a));
}

SpritePtr RoundIcon(const char* name, int size, Color (*colorAt)(float dx, float dy, float size)) {
    // Name and size are a complete key because colorAt is a plain function pointer: it can't
    // capture anything else that would change the picture.
    return Cached(fmt::format("{}|{}", name, size), [&] {
        const auto extent = static_cast<float>(size);
        return Sprite::Create(PaintRound(size, [&](float dx, float dy) { return colorAt(dx, dy, extent); }), SmallPpu);
    });
}

}  // namespace

// --- Panels and bars ---

SpritePtr HudArt::GetOutlineBox(Color fill, std::optional<Color> outline, int chamfer, int border) {
    // Settled before the key is made, so a box without an outline and one with the same black
    // given explicitly share a sprite.
    const Color ring = outline.value_or(OutlineBlack);
    const int frame = chamfer + border;
    return Cached(fmt::format("box|{}|{}|{}|{}", EncodeColor(fill), EncodeColor(ring), chamfer, border), [&] {
        // Chamfer 2 and border 2 make a frame of 4 and a picture of 2 × 4 + 16 = 24 pixels, which
        // is one unit at PanelPpu.
        const int size = 2 * frame + PanelExtraPadding;
        const Plate plate{chamfer, border, fill, ring, Shift(fill, 0.22f), Shift(fill, -0.38f)};
        return Sprite::Create(PaintPlaces(size, size, plate), PanelPpu, {0.5f, 0.5f}, Sides(frame));
    });
}

SpritePtr HudArt::GetLightOutlineBox(Color fill, int chamfer, int border) {
    return GetOutlineBox(fill, OutlineLight, chamfer, border);
}

SpritePtr HudArt::GetEmbeddedInsetBezel(Color fill, int chamfer, int border) {
    return Cached(fmt::format("inset|{}|{}|{}", EncodeColor(fill), chamfer, border), [&] {
        const int frame = chamfer + border, groove = border + 2;
        const int size = 2 * frame + PanelExtraPadding;
        // The border holds the vertical grooves, so that they keep their width in long chips. The horizontal ones lie
        // in the stretched middle: low chips squeeze them, where the word covers them.
        Border sides = Sides(frame);
        // Distances count from 0, so the groove is covered only by a border one pixel wider than
        // its number. With chamfer 2 and border 2 both frame and groove are 4, and the side border
        // becomes 5.
        sides.left = sides.right = static_cast<float>(std::max(frame, groove + 1));
        const auto colorAt = [&](const Place& p) {
            const int corner = p.Corner();
            if (corner < chamfer) return Transparent;
            if (p.Edge() < border || corner < frame) return OutlineBlack;
            // The reverse of Plate's bevel, dark above and on the left, makes the field look sunk
            // in.
            if (p.top == groove || p.left == groove) return Shift(fill, -0.52f);
            if (p.bottom == groove || p.right == groove) return Shift(fill, 0.06f);
            return Shift(fill, -0.28f);
        };
        return Sprite::Create(PaintPlaces(size, size, colorAt), PanelPpu, {0.5f, 0.5f}, sides);
    });
}

SpritePtr HudArt::GetBarTrackSharp(std::optional<Color> trackFill, bool lightOutline) {
    // A chamfer of 1 takes away just the outermost pixel of each corner.
    return GetOutlineBox(trackFill.value_or(UiPalette::SurfaceDeep.WithAlpha(0.95f)),
                         lightOutline ? OutlineLight : OutlineBlack, 1, 2);
}

SpritePtr HudArt::GetBarFill(Color fill) {
    return Cached("fill|" + EncodeColor(fill), [&] {
        // The bevel is the outermost pixel on each side, without a ring. The border of 1 keeps it
        // that thin while the 4 × 14 pixels inside stretch.
        const auto colorAt = [&](const Place& p) {
            if (p.top == 0 || p.left == 0) return Shift(fill, 0.32f);
            if (p.bottom == 0 || p.right == 0) return Shift(fill, -0.34f);
            return fill;
        };
        return Sprite::Create(PaintPlaces(6, 16, colorAt), SmallPpu, {0.5f, 0.5f}, Sides(1));
    });
}

// --- Small icons ---

SpritePtr HudArt::GetJoystickRing(int size) {
    return RoundIcon("ring", size, [](float dx, float dy, float extent) {
        // The circle just touches the edge of the picture: for size 64 the radius is 31.5, as is
        // the largest offset. The rim then reaches inwards to 29.5 and the light ring to 27.5.
        const float radius = extent / 2.0f - 0.5f, distance = std::hypot(dx, dy);
        if (distance > radius) return Transparent;
        if (distance > radius - 2.0f) return UiPalette::P07.WithAlpha(0.55f);
        if (distance > radius - 4.0f) return OutlineLight;
        return UiPalette::SurfaceDeep.WithAlpha(0.32f);
    });
}

SpritePtr HudArt::GetJoystickKnob(int size) {
    return RoundIcon("knob", size, [](float dx, float dy, float extent) {
        const float radius = extent / 2.0f - 0.5f, distance = std::hypot(dx, dy);
        if (distance > radius) return Transparent;
        if (distance > radius - 1.5f) return OutlineLight;
        // The dot in the middle grows with the icon, while the outline stays 1.5 pixels wide at
        // any size.
        if (distance < 0.18f * extent) return UiPalette::TextPrimary;
        return UiPalette::P12.WithAlpha(0.98f);
    });
}

SpritePtr HudArt::GetDiamondIcon(int size) {
    return RoundIcon("diamond", size, [](float dx, float dy, float extent) {
        // The sum of both offsets takes the place of the distance here: points with an equal sum
        // form a square standing on its tip.
        const float radius = 0.46f * extent, distance = std::fabs(dx) + std::fabs(dy);
        if (distance > radius) return Transparent;
        if (distance > radius - 1.5f) return UiPalette::BorderStrong;
        // The upper left of the core gleams and the lower right is in shade. At size 32 the radius
        // is 14.72, and the gleam ends at a sum of about 8.1.
        if (dy > 0.0f && dx < 0.0f && distance < 0.55f * radius) return UiPalette::P08;
        if (dy < -1.0f && dx > 1.0f) return UiPalette::CtaPressed;
        return UiPalette::Cta;
    });
}

SpritePtr HudArt::GetAlertBall(int size) {
    return RoundIcon("alertball", size, [](float dx, float dy, float extent) {
        const float radius = 0.48f * extent, distance = std::hypot(dx, dy);
        if (distance > radius) return Transparent;
        // Lighter towards the top, with a gleam in the upper left and a dark rim.
        Color color = Math::Lerp(UiPalette::DangerPressed, UiPalette::Danger, 0.55f + 0.38f * dy / radius);
        // Measured from the gleam's centre, in radii: it lies 0.38 to the left and 0.42 above the
        // middle.
        const float u = dx / radius + 0.38f, w = dy / radius - 0.42f;
        // The gleam has its full strength, 55% white, up to a quarter of the radius from its
        // centre, and fades out at about 0.69.
        color = Math::Lerp(color, Color::White, 0.55f * Math::Clamp01(1.15f - 2.4f * (u * u + w * w)));
        // Comes after the gleam, so that the rim is darkened there too.
        if (distance > radius - 1.35f) color = Math::Lerp(color, UiPalette::DangerPressed, 0.55f);
        return color.WithAlpha(1.0f);
    });
}

SpritePtr HudArt::GetAlertDot(int size) {
    return RoundIcon("alertdot", size, [](float dx, float dy, float extent) {
        const float radius = 0.46f * extent, distance = std::hypot(dx, dy);
        if (distance > radius) return Transparent;
        return distance > radius - 1.2f ? UiPalette::DangerPressed : UiPalette::Danger;
    });
}

SpritePtr HudArt::GetClockIcon(int size) {
    return RoundIcon("clock", size, [](float dx, float dy, float extent) {
        const float radius = 0.48f * extent, inner = radius - 1.4f, distance = std::hypot(dx, dy);
        if (distance > radius) return Transparent;
        if (distance > inner) return UiPalette::P22;
        // The tick stays apart from the long hand: at size 24, inner is 10.12, the hand ends at
        // about 7.6 and the tick begins at about 7.9. The limit of 0.6 makes both two pixels wide
        // at even sizes and one at odd sizes.
        const bool tick = dy > inner - 2.2f && std::fabs(dx) < 0.6f;
        const bool shortHand = dx >= 0.0f && dx < 0.55f * inner && std::fabs(dy) < 0.6f;
        const bool longHand = dy >= 0.0f && dy < 0.75f * inner && std::fabs(dx) < 0.6f;
        return tick || shortHand || longHand ? UiPalette::BorderHighlight : UiPalette::SurfacePanel;
    });
}

SpritePtr HudArt::GetSolid() {
    return Cached("solid",
                  [] { return Sprite::Create(Paint(8, 8, [](int, int) { return UiPalette::White; }), SmallPpu); });
}

SpritePtr HudArt::GetCapacitySealHatch(int cell) {
    int size = Math::Clamp(cell, 8, 32);
    // Stripes of equal width need an even size: 9 becomes 10. The upper limit of 32 is even, so
    // this can't exceed it.
    size += size % 2;
    return Cached(fmt::format("capSealTape|{}", size), [size] {
        static constexpr Color Yellow{1.0f, 0.85f, 0.05f, 0.92f}, Black{0.08f, 0.08f, 0.08f, 0.9f};
        // The remainder repeats after size pixels in both directions, so stripes run on across the
        // seams of repeated tiles. One tile is one unit wide.
        return Sprite::Create(
            Paint(
                size, size, [size](int x, int y) { return (x + y) % size < size / 2 ? Yellow : Black; },
                Texture::Wrap::Repeat),
            static_cast<float>(size));
    });
}

// --- Buttons ---

namespace {

// The picture of a colour, shared by all sprites made of it and freed with the last of them.
template <class ColorAt>
SpritePtr ShareByColor(std::map<std::string, std::weak_ptr<Texture>>& pictures, Color fill, int width, int height,
                       float pixelsPerUnit, int chamfer, ColorAt colorAt) {
    // The key is the colour alone, so each kind of picture needs its own map. An entry whose
    // texture has been freed stays and is filled again on the next request.
    std::weak_ptr<Texture>& known = pictures[EncodeColor(fill)];
    TexturePtr picture = known.lock();
    // picture holds the new texture until the sprite takes it over; the weak entry alone would
    // lose it at once.
    if (!picture) known = picture = PaintPlaces(width, height, colorAt);
    return Sprite::Create(std::move(picture), pixelsPerUnit, {0.5f, 0.5f}, Sides(chamfer));
}

}  // namespace

SpritePtr GameButtonSprite::CreateButton(Color fill) {
    static std::map<std::string, std::weak_ptr<Texture>> s_pictures;
    // The bevel is opaque even on a translucent fill. Its dark side is scaled, not shifted, so
    // dark colours keep their hue: a channel of 0.2 becomes 0.13, where a shift by -0.38 would
    // give 0.
    const Plate plate{ButtonChamfer,
                      ButtonBorder,
                      fill,
                      UiPalette::BorderStrong,
                      Shift(fill, 0.28f).WithAlpha(1.0f),
                      Colors::Scale(fill, 0.65f).WithAlpha(1.0f)};
    // Slicing at the chamfer of 5 is enough, although chamfer and border add up to 7: five pixels
    // in from the side, the rows from the top are already ring, ring, light and fill, as in the
    // middle.
    return ShareByColor(s_pictures, fill, ButtonWidth, ButtonHeight, PanelPpu, ButtonChamfer, plate);
}

SpritePtr GameButtonSprite::CreateBadge(Color fill) {
    static std::map<std::string, std::weak_ptr<Texture>> s_pictures;
    return ShareByColor(s_pictures, fill, BadgeWidth, BadgeHeight, BadgePpu, BadgeChamfer,
                        [&](const Place& p) { return p.Corner() < BadgeChamfer ? Transparent : fill; });
}

const SpritePtr& BattleBarSprites::White() {
    static const SpritePtr s_white = Sprite::Create(Paint(1, 1, [](int, int) { return UiPalette::White; }), 1.0f);
    return s_white;
}
