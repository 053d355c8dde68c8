/*
 * Computes a few white pictures pixel by pixel and scales nodes so that their sprites get a wanted
 * width. Each picture is made at its first request and kept in a static that is never destroyed,
 * so later calls hand out the same sprite. Shape lies in alpha alone, the colour stays white.
 * FitWorldWidth only divides out the parent's scale and leaves the rest to FitWidth.
 */
#include "Engine/Graphics/Pictures.h"

#include <cmath>
#include <map>

#include "Engine/Scene/SceneNode.h"

namespace {

// Keeps divisors and node scales from becoming zero.
constexpr float Smallest = 0.0001f;  // of widths and scales

}  // namespace

SpritePtr Pictures::SoftDot(int pixels) {
    static std::map<int, SpritePtr>& s_dots = *new std::map<int, SpritePtr>();
    // A new size gets an empty entry here; the reference stays bound to it, so the assignment at
    // the end fills the cache.
    SpritePtr& dot = s_dots[pixels];
    if (dot) return dot;

    const TexturePtr texture = Texture::Create(pixels, pixels);
    // With 5 pixels this is 2: x = 2 in the middle row has alpha 1, x = 3 has 0.25 and x = 4 has
    // 0.
    const float half = static_cast<float>(pixels - 1) * 0.5f;
    for (int y = 0; y < pixels; ++y) {
        for (int x = 0; x < pixels; ++x) {
            const Vector2 fromCenter = Vector2{static_cast<float>(x) - half, static_cast<float>(y) - half} / half;
            const float a = Math::Clamp01(1.0f - fromCenter.Length());
            texture->Set(x, y, Color::White.WithAlpha(a * a));
        }
    }
    return dot = Sprite::Create(texture, static_cast<float>(pixels));
}

SpritePtr Pictures::SoftBar() {
    static SpritePtr& s_bar = *new SpritePtr();
    if (s_bar) return s_bar;

    constexpr int Width = 64, Height = 16;
    const auto arch = [](int at, int pixels) {
        return std::sin(Math::Pi * static_cast<float>(at) / static_cast<float>(pixels - 1));
    };
    const TexturePtr texture = Texture::Create(Width, Height);
    for (int y = 0; y < Height; ++y) {
        for (int x = 0; x < Width; ++x) texture->Set(x, y, Color::White.WithAlpha(arch(x, Width) * arch(y, Height)));
    }
    return s_bar = Sprite::Create(texture, static_cast<float>(Height));
}

SpritePtr Pictures::Vignette() {
    static SpritePtr& s_vignette = *new SpritePtr();
    if (s_vignette) return s_vignette;

    constexpr int Side = 256;
    constexpr float ClearShare = 0.55f;  // of the way from the centre to a corner
    constexpr float Middle = static_cast<float>(Side - 1) * 0.5f;
    const float toCorner = Vector2{Middle, Middle}.Length();
    const TexturePtr texture = Texture::Create(Side, Side);
    for (int y = 0; y < Side; ++y) {
        for (int x = 0; x < Side; ++x) {
            const Vector2 fromCenter{static_cast<float>(x) - Middle, static_cast<float>(y) - Middle};
            // Negative inside the clear part, 1 at a corner. The middle of an edge is 0.707 of the
            // way out, which gives about 0.35 before smoothing.
            const float way = (fromCenter.Length() / toCorner - ClearShare) / (1.0f - ClearShare);
            texture->Set(x, y, Color::White.WithAlpha(Math::SmoothStep(0.0f, 1.0f, way)));
        }
    }
    return s_vignette = Sprite::Create(texture, 100.0f);
}

void Pictures::FitWidth(SpriteView& view, float width, Fit fit) {
    if (!view.GetSprite()) return;
    const Vector2 size = view.GetSprite()->Size();
    const float side = fit == Fit::Width ? size.x : std::max(size.x, size.y);
    if (side >= Smallest) view.Node().SetLocalScale(std::max(width / side, Smallest));
}

void Pictures::FitWorldWidth(SpriteView& view, float width, Fit fit) {
    const SceneNode* parent = view.Node().Parent();
    // Without the absolute value, a mirrored parent would make the width negative, and FitWidth
    // would shrink the sprite to almost nothing. A width of 3 below a parent scaled by 2 is passed
    // on as 1.5.
    const float parentScale = parent ? std::fabs(parent->WorldScale().x) : 1.0f;
    FitWidth(view, width / std::max(parentScale, Smallest), fit);
}

MeshView& Pictures::FlatQuad(SceneNode& node, float halfWidth, float halfHeight, Color color) {
    MeshView& view = node.GetOrAdd<MeshView>();
    view.SetMesh(Mesh::Quad(halfWidth, halfHeight));
    view.SetColor(color);
    return view;
}
