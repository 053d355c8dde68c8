/*
 * Joins the projectiles of one volley by arcs of lightning that hurt what they cross. A Volley
 * stays open while the weapon fires; TryAttach stamps each projectile with the volley's number and
 * its place in it, and Register hands it to the one link object, created when first needed. In
 * each late frame the link drops projectiles that are gone, makes segments from the rest, redraws
 * the arcs and, at fixed intervals, deals damage along the same segments.
 */
#include "Battle/Relics/RelicProjectileArcLink.h"

#include <algorithm>

#include "Battle/Feedback/CombatSoftParticle.h"
#include "Battle/Units/BattleTargets.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Word/RelicProjectileArcRules.h"

namespace {

using namespace RelicProjectileArcRules;

constexpr int GlowOrder = 76, CoreOrder = 78, SparkOrder = 79;
constexpr float GlowWidth = 0.22f, CoreWidth = 0.09f;
constexpr Color GlowColor{0.38f, 0.94f, 1.0f, 0.85f}, CoreColor{0.97f, 1.0f, 1.0f};
constexpr float PointSpacing = 0.42f;
constexpr int FewestPoints = 3, MostPoints = 18;
constexpr float Jitter = 0.18f;

constexpr Color SparkColor{0.62f, 0.96f, 1.0f, 0.9f};
constexpr int SparksPerFrame = 2, MostSparks = 48;
constexpr float SparkSeconds = 0.12f, SparkSize = 0.16f, FastestSpark = 1.2f;

struct Arcs {
    int lastVolley = 0;
    RelicProjectileArcLink::Anchor next;  // in the open volley; none is open while its DpsPercent is 0
    Ref<RelicProjectileArcLink> link;
};
SceneState<Arcs> s_arcs;

}  // namespace

// --- The volley that is being fired ---

RelicProjectileArcHub::Volley::Volley(float weaponDamage, int projectiles, float dpsPercent) {
    // A single projectile has nobody to be joined to, so no volley is opened for it.
    if (projectiles < 2 || weaponDamage <= 0.0f || dpsPercent <= LeastDpsPercent) return;
    s_arcs->next = {.VolleyId = AllocPersistentVolley(), .WeaponDamage = weaponDamage, .DpsPercent = dpsPercent};
}

// The object must live through the firing and no longer, or what is attached later would be joined
// too. Volleys can't be nested, as the end of the inner one closes the outer.
RelicProjectileArcHub::Volley::~Volley() { s_arcs->next = {}; }

void RelicProjectileArcHub::TryAttach(SceneNode& projectile) {
    if (s_arcs->next.DpsPercent <= LeastDpsPercent) return;
    s_arcs->next.Node = projectile;
    // Register stores a copy, so raising the index afterwards touches only the projectile that
    // comes next.
    RelicProjectileArcLink::Register(s_arcs->next);
    ++s_arcs->next.SpawnIndex;
}

int RelicProjectileArcHub::AllocPersistentVolley() { return ++s_arcs->lastVolley; }

// --- The arcs ---

void RelicProjectileArcLink::Register(const Anchor& anchor) {
    if (!anchor.Node || anchor.DpsPercent <= LeastDpsPercent) return;
    if (!s_arcs->link) s_arcs->link = SceneNode::Create("RelicProjectileArcLink").Add<RelicProjectileArcLink>();
    s_arcs->link->_anchors.push_back(anchor);
}

void RelicProjectileArcLink::Unregister(const SceneNode& node) {
    if (!s_arcs->link) return;
    std::erase_if(s_arcs->link->_anchors, [&node](const Anchor& anchor) { return anchor.Node == &node; });
}

void RelicProjectileArcLink::OnLateFrame() {
    const std::vector<Segment> segments = FindSegments();
    // Runs to the end of the longer list: missing arcs are created, and surplus ones are hidden
    // and kept for later frames.
    for (size_t i = 0; i < std::max(segments.size(), _arcs.size()); ++i) {
        const bool isShown = i < segments.size();
        const Arc& arc = ArcAt(i);
        arc.glow->SetVisible(isShown);
        arc.core->SetVisible(isShown);
        if (isShown) Draw(segments[i], i);
    }
    _tickRemain -= Clock::Delta();
    // The second test keeps a leftover tick from striking during a pause. However long a frame is,
    // it deals one tick; the others follow in the next frames.
    if (_tickRemain > 0.0f || Clock::Delta() <= 0.0f) return;
    _tickRemain += TickInterval;  // keeps the overshoot: as many ticks at every frame rate
    Hurt(segments);
}

// From each projectile to the next remaining one of its volley. Three or more shields also join the last to the first.
std::vector<RelicProjectileArcLink::Segment> RelicProjectileArcLink::FindSegments() {
    std::erase_if(_anchors, [](const Anchor& anchor) { return !anchor.Node; });
    // Brings each volley together and into firing order; the grouping below relies on both.
    std::ranges::stable_sort(_anchors, {},
                             [](const Anchor& anchor) { return std::pair(anchor.VolleyId, anchor.SpawnIndex); });
    std::vector<Segment> segments;
    const auto link = [&segments](const Anchor& a, const Anchor& b) {
        const Vector2 from = a.Node->Position(), to = b.Node->Position();
        if (Distance(from, to) < MinLinkDistance) return;
        // The higher value of the two ends counts, for the damage and the percentage separately.
        segments.push_back({from, to, std::max(a.WeaponDamage, b.WeaponDamage), std::max(a.DpsPercent, b.DpsPercent)});
    };
    for (auto first = _anchors.begin(); first != _anchors.end();) {
        const auto end = std::find_if(first, _anchors.end(),
                                      [first](const Anchor& anchor) { return anchor.VolleyId != first->VolleyId; });
        for (auto next = first + 1; next != end; ++next) link(*(next - 1), *next);
        // With two shields the closing arc would lie on the first one. Four in a ring give up to
        // four segments, in an open volley up to three.
        if (first->ClosedRing && end - first >= 3) link(*(end - 1), *first);
        first = end;
    }
    return segments;
}

void RelicProjectileArcLink::Hurt(const std::vector<Segment>& segments) {
    std::unordered_set<uint32_t> hurt;  // several arcs may cross one unit
    for (const Segment& segment : segments) {
        const float damage = TickDamage(segment.damage, segment.dpsPercent, TickInterval);
        for (BattleUnit* unit : BattleTargets::AlongSweep(segment.from, segment.to, BeamRadius, Spare::Nobody)) {
            // The first hit counts: a unit crossed by two arcs takes the damage of the earlier
            // segment, even if the later one is stronger.
            if (!unit->IsDead() && hurt.insert(unit->Id()).second) {
                unit->TakeDamage(damage, DamageType::Physical, false);
            }
        }
    }
}

// --- Their look ---

RelicProjectileArcLink::Arc& RelicProjectileArcLink::ArcAt(size_t index) {
    const auto addLine = [this](const char* name, float width, Color color, int order) {
        auto& line = SceneNode::Create(name, &Node()).Add<LineView>();
        line.SetWidth(width, width);
        line.SetColors(color, color);
        line.SetRoundness(2, 2);
        line.SetMaterial(CombatSoftParticle::AdditiveMaterial());
        line.SetSortingOrder(order);
        return &line;
    };
    while (_arcs.size() <= index) {
        _arcs.push_back({.glow = addLine("ArcGlow", GlowWidth, GlowColor, GlowOrder),
                         .core = addLine("ArcCore", CoreWidth, CoreColor, CoreOrder)});
    }
    return _arcs[index];
}

// They flicker on real time, also in a pause.
void RelicProjectileArcLink::Draw(const Segment& segment, size_t index) {
    const Vector2 way = segment.to - segment.from;
    const Vector2 aside = way.NormalizedOr({1.0f, 0.0f}).Perpendicular();
    // A length of 2 gives 5 + 1 = 6 points. Beyond 6.72 the count stays at 18, and the points move
    // further apart.
    const int count = Math::Clamp(Math::CeilToInt(way.Length() / PointSpacing) + 1, FewestPoints, MostPoints);
    const auto time = static_cast<float>(Clock::RealNow());
    std::vector<Vector3> points;
    for (int i = 0; i < count; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(count - 1);
        // The index shifts the noise, so that the arcs don't all flicker alike.
        const float noise = Math::Noise(static_cast<float>(index) * 1.7f + t * 6.0f, time * 11.0f);
        // The sine is 0 at both ends, which ties the arc to its projectiles. In the middle a noise
        // of 0.75 pushes it 0.09 aside.
        const float offset = std::sin(Math::Pi * t) * (noise * 2.0f - 1.0f) * Jitter;
        points.emplace_back(segment.from + way * t + aside * offset);
    }
    const Arc& arc = _arcs[index];
    arc.glow->SetPoints(points);
    arc.core->SetPoints(points);

    // Shared by both sparks of this frame, which therefore leave the middle of the arc together.
    const Vector2 velocity = Random::InsideUnitCircle() * FastestSpark;
    for (int i = 0; i < SparksPerFrame; ++i) {
        Sparks().Emit({.position = segment.from + way * 0.5f,
                       .velocity = velocity,
                       .color = SparkColor,
                       .size = SparkSize,
                       .lifetime = SparkSeconds});
    }
}

ParticleSystem& RelicProjectileArcLink::Sparks() {
    if (_sparks) return *_sparks;
    auto& sparks = SceneNode::Create("ArcSparks", &Node()).Add<ParticleSystem>();
    sparks.worldSpace = true;
    // Nothing is emitted by itself; Draw adds the sparks one by one.
    sparks.rate = 0.0f;
    sparks.maxParticles = MostSparks;
    sparks.SetMaterial(CombatSoftParticle::AdditiveMaterial());
    sparks.SetSortingOrder(SparkOrder);
    _sparks = sparks;
    return sparks;
}
