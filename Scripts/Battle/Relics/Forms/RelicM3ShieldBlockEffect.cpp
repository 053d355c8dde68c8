/*
 * Shows a flash and a burst of sparks where a shield has stopped a shot. Spawn hangs a node under
 * the shield, so the flash moves along with it, and OnFrame swells and fades the picture until the
 * node destroys itself.
 */
#include "Battle/Relics/Forms/RelicM3ShieldBlockEffect.h"

#include "Battle/Feedback/CombatSoftParticle.h"
#include "Battle/Relics/RelicProjectileArt.h"
#include "Core/RelicUpgradeEconomy.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/SpriteView.h"

namespace {

constexpr float FlashWidth = 1.4f;  // a good half of the shield
constexpr float Growth = 0.35f;
constexpr int FlashOrder = 85, SparkOrder = 86;
constexpr Color BrightSpark{0.75f, 0.95f, 1.0f}, DarkSpark{0.35f, 0.7f, 1.0f, 0.85f};
constexpr Color SparkFrom{0.9f, 0.98f, 1.0f}, SparkTo{0.4f, 0.75f, 1.0f, 0.0f};

void AddSparks(SceneNode& flash) {
    auto& sparks = SceneNode::Create("Sparks", &flash).Add<ParticleSystem>();
    CombatSoftParticle::ApplyRenderer(sparks, SparkOrder, CombatSoftParticle::Shape::Round);
    sparks.duration = 0.18f;
    sparks.loop = false;
    // No spark outlives the 0.22 s after which the whole node goes.
    sparks.lifetime = {0.12f, 0.22f};
    sparks.speed = {5.0f, 11.0f};
    sparks.size = {0.2f, 0.42f};
    sparks.color = {BrightSpark, DarkSpark};
    sparks.gravity = 0.15f;
    // Sparks already in flight keep their own course and aren't dragged around by the circling
    // shield.
    sparks.worldSpace = true;
    // Nothing flows steadily: all 14 sparks come from the burst at the start.
    sparks.rate = 0.0f;
    sparks.bursts = {{0.0f, 14}};
    sparks.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.08f};
    sparks.colorOverLife = Gradient(SparkFrom, SparkTo);
    sparks.Play();
}

}  // namespace

void RelicM3ShieldBlockEffect::Spawn(SceneNode& shield) {
    SceneNode& node = SceneNode::Create("M3ShieldBlockFx", &shield);
    auto& effect = node.Add<RelicM3ShieldBlockEffect>();
    // Without the picture the node still lives its time for the sparks, and OnFrame finds no view
    // to fade.
    if (const SpritePtr flash = RelicProjectileArt::TryLoadM3ShieldHitSprite(RelicUpgradeEconomy::MaxTier)) {
        auto& view = node.Add<SpriteView>();
        view.SetSprite(flash);
        view.SetSortingOrder(FlashOrder);
        Pictures::FitWorldWidth(view, FlashWidth);
        effect._scale = node.LocalScale().x;
    }
    AddSparks(node);
}

void RelicM3ShieldBlockEffect::OnFrame() {
    _life -= Clock::Delta();
    if (_life <= 0.0f) return Node().Destroy();
    // Halfway through, alpha is 0.5 and the flash has grown by 17.5 %.
    const float alpha = _life / LifetimeSeconds;
    Node().SetLocalScale(_scale * (1.0f + (1.0f - alpha) * Growth));
    if (auto* view = Get<SpriteView>()) view->SetColor(Color::White.WithAlpha(alpha));
}
