/*
 * Builds the altar's picture, two discs of light and a particle glow, and switches them between
 * lit and dark. OnCreate makes the parts and has to run before SetLit, which sets tint, particles
 * and lights at once. While the altar is lit, OnFrame makes the discs pulse through ShowLights,
 * the same method that SetLit uses.
 */
#include "Battle/Features/SpellingAltarArt.h"

#include <cmath>

#include "Battle/Features/FeatureLight.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Resources/Resources.h"
#include "UI/UiPalette.h"

namespace {

constexpr float VisualHeight = 3.7f;
constexpr int PictureOrder = 11, GlowOrder = 15;
constexpr Color LitTint = Color::White, DarkTint{0.55f, 0.55f, 0.58f};

// One pulse takes 2π / 2.4, about 2.6 seconds.
constexpr float PulseSpeed = 2.4f, PulseDepth = 0.22f;

// The lights overlap: stronger ones would add up to white and hide the book.
constexpr Color GroundTint{1.0f, 0.4f, 0.15f, 0.55f}, HaloTint{0.9f, 0.6f, 0.25f, 0.25f};
constexpr Color GlowTint{0.9f, 0.7f, 0.4f, 0.07f};

// What rises from the open pages.
ParticleSystem& AddBookGlow(SceneNode& altar) {
    SceneNode& node = SceneNode::Create("AltarBookGlow", &altar);
    node.SetLocalPosition(Vector3{0.0f, 0.7f, -0.04f});
    auto& glow = node.Add<ParticleSystem>();
    glow.worldSpace = true;
    glow.rate = 42.0f;
    // Even if each particle lived the full 1.35 seconds, 42 a second would come to about 57 at
    // once, so the cap leaves room.
    glow.maxParticles = 96;
    glow.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.85f};
    glow.lifetime = {0.7f, 1.35f};
    glow.speed = {0.04f, 0.28f};
    glow.size = {1.1f, 2.4f};
    glow.gravity = -0.08f;
    glow.color = {{1.0f, 0.94f, 0.62f, 1.0f}, {1.0f, 0.78f, 0.28f, 0.85f}};
    glow.sizeOverLife = Curve::Eased({{0.0f, 0.7f}, {0.35f, 1.15f}, {1.0f, 0.2f}});
    // The alpha ends at 0, so that no particle vanishes abruptly at the end of its life.
    glow.colorOverLife = Gradient({{0.0f, {1.0f, 0.96f, 0.78f}}, {1.0f, {1.0f, 0.72f, 0.22f}}},
                                  {{0.0f, 0.15f}, {0.22f, 1.0f}, {0.65f, 0.55f}, {1.0f, 0.0f}});
    glow.SetMaterial(FeatureLight::MaterialOf(GlowTint));
    glow.SetSortingOrder(GlowOrder);
    return glow;
}

}  // namespace

void SpellingAltarArt::OnCreate() {
    SceneNode& visual = SceneNode::Create("AltarVisual", &Node());
    if (const SpritePtr sprite = Resources::LoadSprite("Art/Map/spelling_altar")) {
        auto& picture = visual.Add<SpriteView>();
        picture.SetSprite(sprite);
        picture.SetSortingOrder(PictureOrder);
        Pictures::FitWidth(picture, VisualHeight, Pictures::Fit::LargerSide);
        _picture = picture;
    } else {
        // _picture stays empty here, so SetLit leaves the colour of this square alone.
        Pictures::FlatQuad(visual, 0.55f, 0.7f, UiPalette::P04).SetSortingOrder(PictureOrder);
    }
    // The second value is the base colour: ShowLights sets it on the view with its alpha scaled.
    _ground = {
        FeatureLight::Add(Node(), "AltarGroundLight",
                          {.diameter = 11.5f, .tint = GroundTint, .place = {0.0f, -0.35f, 0.06f}, .sortingOrder = 3}),
        {1.0f, 0.78f, 0.28f, 0.72f}};
    _halo = {
        FeatureLight::Add(Node(), "AltarHalo",
                          {.diameter = 5.4f, .tint = HaloTint, .place = {0.0f, 0.55f, -0.03f}, .sortingOrder = 13}),
        {1.0f, 0.93f, 0.62f, 0.88f}};
    _glow = AddBookGlow(Node());
}

void SpellingAltarArt::SetLit(bool lit) {
    _isLit = lit;
    if (_picture) _picture->SetColor(lit ? LitTint : DarkTint);
    // Going dark also clears the particles already in the air, which could otherwise glow on for
    // up to 1.35 seconds.
    if (lit) _glow->Play();
    else _glow->StopAndClear();
    ShowLights(lit ? 1.0f : 0.0f);
}

void SpellingAltarArt::OnFrame() {
    if (!_isLit) return;
    const auto phase = static_cast<float>(std::sin(Clock::Now() * static_cast<double>(PulseSpeed)));
    // A sine of 1 gives full strength and a sine of -1 gives 0.78. The ground light's alpha thus
    // swings between 0.72 and about 0.56.
    ShowLights(1.0f - PulseDepth * (0.5f - 0.5f * phase));
}

void SpellingAltarArt::ShowLights(float strength) {
    for (const auto& [view, base] : {_ground, _halo}) {
        view->SetColor(base.WithAlpha(base.a * strength));
        // At strength 0 the discs are hidden altogether, not drawn with an alpha of 0.
        view->SetVisible(strength > 0.0f);
    }
}
