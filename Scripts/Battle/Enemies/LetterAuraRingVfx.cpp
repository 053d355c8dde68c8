#include "Battle/Enemies/LetterAuraRingVfx.h"

#include <algorithm>
#include <vector>

#include "Engine/Graphics/LineView.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr int FewestSegments = 16;
constexpr int MonsterSegments = 48, BossSegments = 56;
constexpr float MonsterWidth = 0.08f, BossWidth = 0.2f;
constexpr int RingOrder = 40, GlowOrder = 41, BossRingOrder = 42;

constexpr float GlowWidthFactor = 2.4f;
constexpr float GlowAlpha = 0.38f;
constexpr float GlowRadiusFactor = 1.08f;

LineView& CreateCircle(const char* name, SceneNode* parent, Color color, float width, int segments, int order) {
    const int count = std::max(segments, FewestSegments);
    std::vector<Vector3> points;
    for (int i = 0; i < count; ++i) {
        points.emplace_back(Math::DirectionOf(360.0f * static_cast<float>(i) / static_cast<float>(count)));
    }
    auto& ring = SceneNode::Create(name, parent).Add<LineView>();
    ring.SetPoints(points);
    ring.SetInWorldSpace(false);
    ring.SetClosed(true);
    ring.SetWidth(width, width);
    ring.SetColors(color, color);
    ring.SetSortingOrder(order);
    return ring;
}

}  // namespace

namespace LetterAuraRingVfx {

LineView& CreateAura(SceneNode& unit, const AuraColors& colors, float radius, bool bossPresentation) {
    LineView& ring = bossPresentation ? CreateBossRing(&unit, colors.boss, BossSegments)
                                      : CreateRing(&unit, colors.monster, MonsterWidth, MonsterSegments);
    SetRadius(&ring, radius);
    return ring;
}

LineView& CreateRing(SceneNode* parent, Color color, float width, int segments) {
    return CreateCircle("AuraRing", parent, color, width, segments, RingOrder);
}

LineView& CreateBossRing(SceneNode* parent, Color color, int segments) {
    LineView& ring = CreateCircle("BossAuraRing", parent, color, BossWidth, segments, BossRingOrder);
    // A child, so that it grows with the ring.
    LineView& glow = CreateCircle("BossAuraGlow", &ring.Node(), color.WithAlpha(color.a * GlowAlpha),
                                  BossWidth * GlowWidthFactor, segments, GlowOrder);
    glow.Node().SetLocalScale(GlowRadiusFactor);
    return ring;
}

void SetRadius(LineView* ring, float radius) {
    if (!ring) return;
    const SceneNode* parent = ring->Node().Parent();
    const float parentScale = parent ? std::fabs(parent->WorldScale().x) : 1.0f;
    ring->Node().SetLocalScale(radius / std::max(parentScale, 0.0001f));
}

}  // namespace LetterAuraRingVfx
