/*
 * Turns a path into a row of arrow markers that vanish together. LayOut walks the path and spaces
 * places and angles along it, and Init builds one marker for each of them under a common guide
 * node. That node carries the BossPathGuideLifetime, which counts down frame by frame and destroys
 * the node at zero.
 */
#include "Battle/Boss/BossHintArrow.h"

#include <algorithm>
#include <optional>
#include <span>

#include "Battle/Map/PathGuideMarkerVfx.h"

namespace {

constexpr float MarkerSpacing = 1.6f;
constexpr float FirstMarker = 0.8f;    // from the start of the way
constexpr float CornerMargin = 0.05f;  // an arrow due so near to a corner stands behind it
constexpr float MarkerDepth = -0.05f;
constexpr float ShortestDuration = 0.05f;  // seconds

struct Arrow {
    Vector2 place;
    float angle = 0.0f;  // degrees
};

// The distance to the next arrow runs on over corners instead of starting anew. For (0,0), (2,0),
// (2,2), arrows fall due at 0.8 and 2.4, so they stand at (0.8, 0) and (2, 0.4).
std::vector<Arrow> LayOut(std::span<const Vector2> way) {
    std::vector<Arrow> arrows;
    std::optional<Arrow> middle;  // of the last stretch: a short way gets this one alone
    float walked = 0.0f, next = FirstMarker;
    for (size_t i = 1; i < way.size(); ++i) {
        const Vector2 stretch = way[i] - way[i - 1];
        const float length = stretch.Length();
        // Repeated points have no direction, and their length would be a divisor near zero below.
        if (length < 0.0001f) continue;
        const float angle = Math::AngleOf(stretch);
        middle = {way[i - 1] + stretch * 0.5f, angle};
        // An arrow due in the last 0.05 before a corner is left to the next stretch. It is then
        // due at less than walked, so max puts it on the corner itself.
        for (; next < walked + length - CornerMargin; next += MarkerSpacing) {
            arrows.push_back({way[i - 1] + stretch * (std::max(next - walked, 0.0f) / length), angle});
        }
        walked += length;
    }
    if (arrows.empty() && middle) arrows.push_back(*middle);
    return arrows;
}

// Neighbours blink out of step.
float BlinkPhase(Vector2 place) { return Math::Repeat(0.17f * place.x + 0.23f * place.y, 1.0f); }

}  // namespace

void BossHintArrow::Init(float durationSeconds, const std::vector<Vector2>& waypoints, Vector2 from, Vector2 to) {
    SceneNode& guide = SceneNode::Create("BossPathGuide");
    guide.Add<BossPathGuideLifetime>().Remain = std::max(durationSeconds, ShortestDuration);
    const Vector2 straight[] = {from, to};
    for (const Arrow& arrow : LayOut(waypoints.size() > 1 ? std::span<const Vector2>(waypoints) : straight)) {
        SceneNode& marker = SceneNode::Create("PathGuideMarker", &guide);
        marker.SetPosition(Vector3{arrow.place, MarkerDepth});
        marker.Add<PathGuideMarkerVfx>().Init(arrow.angle, BlinkPhase(arrow.place));
    }
}

void BossPathGuideLifetime::OnFrame() {
    Remain -= Clock::RealDelta();
    if (Remain <= 0.0f) Node().Destroy();
}
