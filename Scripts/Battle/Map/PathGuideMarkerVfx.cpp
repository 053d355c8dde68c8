#include "Battle/Map/PathGuideMarkerVfx.h"

#include <cmath>

#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Scene/SceneNode.h"
#include "UI/UiPalette.h"

namespace {

constexpr int SortingOrder = 850;
constexpr float BlinkPeriodSeconds = 1.3f;
constexpr float ArrowWorldHeight = 1.15f;
constexpr float Dimmest = 0.55f;                   // share of the full light
constexpr float ScaleByLight = 0.12f;              // how much smaller the arrow would be without light
constexpr float DegreesToTravelDirection = 90.0f;  // the arrow is drawn pointing down

// The dots of an arrow: broad at its end, narrow at its tip.
struct Dot {
    Vector2 place;
    float size;
};
constexpr Dot Dots[] = {{{0.0f, 0.46f}, 1.05f},    {{-0.11f, 0.14f}, 0.72f}, {{0.11f, 0.14f}, 0.72f},
                        {{-0.07f, -0.02f}, 0.55f}, {{0.07f, -0.02f}, 0.55f}, {{0.0f, 0.22f}, 0.82f},
                        {{0.0f, -0.12f}, 0.48f},   {{0.0f, -0.24f}, 0.38f}};

// Softer than other dots of light, because eight of them overlap.
MaterialPtr PaintSoftDot() {
    constexpr int Side = 32;
    constexpr float Half = static_cast<float>(Side - 1) * 0.5f;
    const TexturePtr dot = Texture::Create(Side, Side);
    for (int y = 0; y < Side; ++y) {
        for (int x = 0; x < Side; ++x) {
            const Vector2 fromCenter = Vector2{static_cast<float>(x) - Half, static_cast<float>(y) - Half} / Half;
            const float light = Math::Clamp01(1.0f - fromCenter.Length());
            dot->Set(x, y, Color::White.WithAlpha(light * light * light));
        }
    }
    return Material::Alpha(dot);
}
ProcessState<MaterialPtr> s_softDot{PaintSoftDot};

Mesh DrawArrow() {
    Mesh arrow;
    for (const Dot& dot : Dots) {
        const Mesh quad = Mesh::Quad(dot.size / 2.0f, dot.size / 2.0f);
        const auto first = static_cast<uint16_t>(arrow.vertices.size());
        for (MeshVertex vertex : quad.vertices) {
            vertex.position = vertex.position + Vector3(dot.place);
            arrow.vertices.push_back(vertex);
        }
        for (const uint16_t index : quad.indices) arrow.indices.push_back(static_cast<uint16_t>(first + index));
    }
    return arrow;
}

}  // namespace

void PathGuideMarkerVfx::Init(float travelAngleDeg, float phaseOffset) {
    Node().SetRotation(travelAngleDeg + DegreesToTravelDirection);
    _phase = phaseOffset * 2.0f * Math::Pi;

    auto& dots = SceneNode::Create("ArrowParticles", &Node()).Add<MeshView>();
    dots.SetMesh(DrawArrow());
    dots.SetMaterial(*s_softDot);
    dots.SetSortingOrder(SortingOrder);
    // The turned arrow is fitted to a height, so level arrows come out longer than upright ones.
    dots.Node().SetLocalScale(ArrowWorldHeight / dots.WorldBounds().Size().y);
    _dots = dots;
    Blink();
}

void PathGuideMarkerVfx::OnFrame() {
    if (_dots) Blink();
}

void PathGuideMarkerVfx::Blink() {
    const auto turns = static_cast<float>(std::fmod(Clock::RealNow(), BlinkPeriodSeconds) / BlinkPeriodSeconds);
    const float wave = std::sin(turns * 2.0f * Math::Pi + _phase) * 0.5f + 0.5f;
    const float light = wave * (1.0f - Dimmest) + Dimmest;
    _dots->SetColor(UiPalette::Warning.WithAlpha(light));
    Node().SetLocalScale(light * ScaleByLight + (1.0f - ScaleByLight));
}
