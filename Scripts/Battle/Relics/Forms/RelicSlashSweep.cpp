#include "Battle/Relics/Forms/RelicSlashSweep.h"

#include <algorithm>

#include "Battle/Relics/RelicProjectileArt.h"
#include "Engine/Graphics/MeshView.h"

namespace {

constexpr float SweepSeconds = 0.16f, FadeSeconds = 0.12f;
constexpr float SweepDegrees = 360.0f, LongestTrail = 200.0f;
constexpr float DegreesBetweenPoints = 8.0f;
constexpr float BodyRadius = 0.8f;   // of the hero: a blade's reach begins there
constexpr float WidestAt = 0.86f;    // of the trail, from its tail on
constexpr float WidthShare = 0.3f;   // of the radius
constexpr float Brightness = 0.75f;  // at the outer edge; the inner one fades into the floor
constexpr int SortingOrder = 46;     // below the hero

}  // namespace

void RelicSlashSweep::Spawn(SceneNode& hero, Vector2 aim, float reach, int tier) {
    SceneNode& node = SceneNode::Create("SlashSweep");
    auto& light = node.Add<MeshView>();
    light.SetMaterial(Material::Additive());
    light.SetSortingOrder(SortingOrder);
    auto& sweep = node.Add<RelicSlashSweep>();
    sweep._hero = hero;
    sweep._light = light;
    sweep._color = RelicProjectileArt::TierLight(tier);
    sweep._firstDegrees = Math::AngleOf(aim) - SweepDegrees / 2.0f;
    sweep._radius = BodyRadius + reach;
}

// The blade goes around once and draws a trail, whose tail reaches it at the end.
void RelicSlashSweep::OnLateFrame() {
    _age += Clock::Delta();
    if (!_hero || _age >= SweepSeconds + FadeSeconds) return Node().Destroy();
    Node().SetPosition(_hero->DrawnPosition());
    const float left = 1.0f - Math::Clamp01((_age - SweepSeconds) / FadeSeconds);
    const float head = SweepDegrees * Math::Clamp01(_age / SweepSeconds);
    const float trail = std::min(head, LongestTrail * left);

    Mesh& mesh = _light->Edit();
    mesh.Clear();
    const int steps = std::max(8, Math::CeilToInt(trail / DegreesBetweenPoints));
    for (int i = 0; i <= steps; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(steps);
        const Vector2 way = Math::DirectionOf(_firstDegrees + head - trail * (1.0f - t));
        const float width = WidthShare * std::min(t / WidestAt, (1.0f - t) / (1.0f - WidestAt));
        mesh.vertices.push_back({way * _radius, {}, _color.WithAlpha(Brightness * t * left)});
        mesh.vertices.push_back({way * (_radius * (1.0f - width)), {}, _color.WithAlpha(0.0f)});
        if (i == 0) continue;
        const auto last = static_cast<uint16_t>(2 * i);
        for (const int corner : {-2, -1, 0, -1, 0, 1}) mesh.indices.push_back(static_cast<uint16_t>(last + corner));
    }
}
