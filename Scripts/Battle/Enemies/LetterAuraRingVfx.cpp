/*
 * Builds a ring as a child node with a RingView on it, set up by one shared helper. Plain rings
 * and monster auras take a single ring, while a boss's aura is two: the ring and a softer glow.
 */
#include "Battle/Enemies/LetterAuraRingVfx.h"

#include "Engine/Graphics/RingView.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float Width = 0.08f, BossWidth = 0.2f;
constexpr int RingOrder = 40, GlowOrder = 41, BossRingOrder = 42;

constexpr float GlowWidthFactor = 2.4f;
constexpr float GlowAlpha = 0.38f;
constexpr float GlowRadiusFactor = 1.08f;

RingView& Create(const char* name, SceneNode* parent, Color color, float radius, float width, int order) {
    auto& ring = SceneNode::Create(name, parent).Add<RingView>();
    ring.SetRadius(radius);
    ring.SetWidth(width);
    ring.SetColor(color);
    ring.SetSortingOrder(order);
    return ring;
}

}  // namespace

RingView& LetterAuraRingVfx::CreateRing(SceneNode* parent, Color color, float radius) {
    return Create("AuraRing", parent, color, radius, Width, RingOrder);
}

SceneNode& LetterAuraRingVfx::CreateAura(SceneNode& unit, const AuraColors& colors, float radius,
                                         bool bossPresentation) {
    if (!bossPresentation) return CreateRing(&unit, colors.monster, radius).Node();

    SceneNode& ring = Create("BossAuraRing", &unit, colors.boss, radius, BossWidth, BossRingOrder).Node();
    // The glow hangs on the ring's node, so the one returned node carries both. It is 2.4 × 0.2 =
    // 0.48 wide and sorts at 41, just under the ring's 42.
    Create("BossAuraGlow", &ring, colors.boss.WithAlpha(colors.boss.a * GlowAlpha), GlowRadiusFactor * radius,
           GlowWidthFactor * BossWidth, GlowOrder);
    return ring;
}
