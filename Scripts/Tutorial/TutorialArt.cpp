/*
 * Paints the hand, the arrow and the two pictures of the hole pixel by pixel from distance
 * functions. Paint asks a function for the colour at each pixel's centre; that function joins
 * shapes with min, turns the distance into opacity with Coverage and lays the layers over each
 * other with Over. An outline is the same shape with InkWidth taken off its distance, laid beneath
 * it.
 */
#include "Tutorial/TutorialArt.h"

#include <algorithm>
#include <cmath>

#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Sprite.h"
#include "Engine/UI/Image.h"
#include "UI/UiPalette.h"

namespace {

constexpr float Detail = 4.0f;  // pixels per canvas unit
constexpr Color Ink = UiPalette::BorderStrong;
constexpr float InkWidth = 1.8f;

// All shapes are distances in canvas units: negative inside.
float Capsule(Vector2 point, Vector2 a, Vector2 b, float radius) {
    return Math::DistanceToSegment(point, a, b) - radius;
}
// Shrinks the box by the radius, measures from there and takes the radius off again, which rounds
// the corners. With half a side of 24 and a radius of 10 the centre gives -14 - 10 = -24 and the
// middle of a side 10 - 10 = 0.
float RoundBox(Vector2 point, Vector2 centre, Vector2 half, float radius) {
    const Vector2 away{std::fabs(point.x - centre.x) - half.x + radius,
                       std::fabs(point.y - centre.y) - half.y + radius};
    return Math::Max(away, {}).Length() + std::min(std::max(away.x, away.y), 0.0f) - radius;
}
float Coverage(float distance) { return Math::Clamp01(0.5f - distance * Detail); }

Color Over(Color front, Color back) {
    // Half opaque over half opaque gives 0.5 + 0.5 * 0.5 = 0.75. The mixed colour is divided by
    // that, for the result isn't premultiplied; with an alpha of 0 there would be nothing to
    // divide by.
    const float alpha = front.a + back.a * (1.0f - front.a);
    if (alpha <= 0.0f) return Color::Clear;
    const Color mixed = (front * front.a + back * (back.a * (1.0f - front.a))) * (1.0f / alpha);
    return mixed.WithAlpha(alpha);
}

template <class ColorAt>
SpritePtr Paint(Vector2 size, float border, ColorAt colorAt) {
    const TexturePtr texture = Texture::Create(Math::ToInt(size.x * Detail), Math::ToInt(size.y * Detail));
    for (int y = 0; y < texture->Height(); ++y) {
        for (int x = 0; x < texture->Width(); ++x) {
            texture->Set(x, y, colorAt(Vector2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} / Detail));
        }
    }
    const float kept = border * Detail;
    return Sprite::Create(texture, Detail * Image::UnitsPerPixel, {0.5f, 0.5f}, {kept, kept, kept, kept});
}

SpritePtr PaintHand() {
    return Paint({36.0f, 28.0f}, 0.0f, [](Vector2 at) {
        // y runs upwards. The fingertip reaches 23.2 + 3 = 26.2 and its outline 28, the full
        // height, so the sprite's upper edge is the tip.
        const float forefinger = Capsule(at, {18.0f, 23.2f}, {18.0f, 10.0f}, 3.0f);
        const float thumb = Capsule(at, {11.0f, 11.5f}, {15.5f, 6.0f}, 2.6f);
        const float palm = RoundBox(at, {21.2f, 8.0f}, {6.6f, 6.2f}, 3.6f);
        const float folded = std::min(
            {Capsule(at, {22.8f, 13.6f}, {22.8f, 9.0f}, 2.5f), Capsule(at, {27.0f, 12.4f}, {27.0f, 8.0f}, 2.3f)});
        const float hand = std::min({forefinger, thumb, palm, folded});
        // Short lines between the fingers tell a hand from a glove.
        const float between = std::min(Capsule(at, {20.9f, 14.0f}, {20.9f, 10.5f}, 0.45f),
                                       Capsule(at, {25.1f, 14.0f}, {25.1f, 10.5f}, 0.45f));
        const Color skin =
            Over(Ink.WithAlpha(0.75f * Coverage(between)), Math::Lerp(UiPalette::P23, Color::White, at.y / 16.0f));
        return Over(skin.WithAlpha(Coverage(hand)), Ink.WithAlpha(Coverage(hand - InkWidth)));
    });
}

SpritePtr PaintArrow() {
    constexpr float Size = 26.0f;
    return Paint({Size, Size}, 0.0f, [](Vector2 at) {
        // A triangle with round corners that stands on its tip.
        const Vector2 corners[] = {{6.0f, 19.0f}, {20.0f, 19.0f}, {13.0f, 7.0f}};
        // The corners run clockwise, so the cross product is negative on the inner side of an
        // edge. The largest of the three is below 0 just inside the triangle.
        float inside = -1e6f, rim = 1e6f;
        for (int i = 0; i < 3; ++i) {
            const Vector2 a = corners[i], b = corners[(i + 1) % 3];
            inside = std::max(inside, Cross(b - a, at - a) / (b - a).Length());
            rim = std::min(rim, Math::DistanceToSegment(at, a, b));
        }
        // Outside, the distance to the nearest edge counts, which makes the corners round once 2.2
        // is taken off. The tip at y = 7 comes down to 4.8, with its outline to 3.
        const float arrow = (inside > 0.0f ? rim : inside) - 2.2f;
        return Over(Color::White.WithAlpha(Coverage(arrow)), Ink.WithAlpha(Coverage(arrow - InkWidth)));
    });
}

// The border has to hold all that changes towards the middle, the radius, the soft edge and the
// glow of 16, for the part between the borders is stretched.
constexpr float HoleSize = 48.0f, HoleBorder = 20.0f, HoleRadius = 10.0f, SoftEdge = 9.0f;

float HoleAt(Vector2 at) {
    constexpr Vector2 Middle{0.5f * HoleSize, 0.5f * HoleSize};
    return RoundBox(at, Middle, Middle, HoleRadius);
}

SpritePtr PaintHoleEdge() {
    return Paint({HoleSize, HoleSize}, HoleBorder, [](Vector2 at) {
        // Opaque on the hole's edge and in the corners beyond it, half at a depth of 4.5, gone at
        // 9.
        return Color::White.WithAlpha(Math::SmoothStep(0.0f, 1.0f, 1.0f + HoleAt(at) / SoftEdge));
    });
}

SpritePtr PaintHoleFrame() {
    constexpr float Line = 3.0f, Glow = 16.0f;
    return Paint({HoleSize, HoleSize}, HoleBorder, [](Vector2 at) {
        const float depth = -HoleAt(at);
        const float glow = Math::Clamp01(1.0f - depth / Glow);
        const float line = Coverage(depth - Line);
        // The first factor cuts off what lies outside the hole. Within it the line is full down to
        // a depth of about 3; at 8 the glow gives 0.3 * 0.5 * 0.5 = 0.075.
        return Color(0.88f, 0.92f, 1.0f, Coverage(-depth) * std::max(line, 0.3f * glow * glow));
    });
}

// Making one paints all four, and the getters hand out these same sprites.
struct Pictures {
    SpritePtr hand = PaintHand(), arrow = PaintArrow(), holeEdge = PaintHoleEdge(), holeFrame = PaintHoleFrame();
};
ProcessState<Pictures> s_pictures;

}  // namespace

SpritePtr TutorialArt::Hand() { return s_pictures->hand; }
SpritePtr TutorialArt::Arrow() { return s_pictures->arrow; }
SpritePtr TutorialArt::HoleEdge() { return s_pictures->holeEdge; }
SpritePtr TutorialArt::HoleFrame() { return s_pictures->holeFrame; }
