/*
 * Moves a node at constant speed from one point to another, then destroys it and calls onArrived,
 * which must not be empty.
 */
#include "Battle/Skills/SkillFlight.h"

namespace {

constexpr float Depth = -0.02f;

}  // namespace

SceneNode& SkillFlight::Launch(const char* name, Vector2 from, Vector2 to, float seconds,
                               std::function<void()> onArrived) {
    SceneNode& node = SceneNode::Create(name);
    node.SetPosition(Vector3{from, Depth});
    auto& flight = node.Add<SkillFlight>();
    flight._from = from;
    flight._to = to;
    flight._seconds = seconds;
    flight._onArrived = std::move(onArrived);
    return node;
}

void SkillFlight::OnFrame() {
    _elapsed += Clock::Delta();
    // Clamped, so a late frame doesn't overshoot: 0.55 s into a flight of 0.5 s still gives 1.
    const float t = Math::Clamp01(_elapsed / _seconds);
    Node().SetPosition(Vector3{Math::Lerp(_from, _to, t), Depth});
    if (t < 1.0f) return;
    Node().Destroy();
    _onArrived();
}
