/*
 * Moves a node from start to end along LerpFly's path and adds a half sine wave as height until
 * its time is up.
 */
#include "Battle/Loot/ChestLootScatterMotion.h"

#include <algorithm>
#include <cmath>

#include "Battle/Loot/LootVacuumMotion.h"
#include "Engine/Base/Random.h"

namespace {

constexpr float ShortestFlight = 0.12f;
constexpr float LowestArc = 0.42f, HighestArc = 0.88f;

}  // namespace

void ChestLootScatterMotion::Launch(SceneNode& loot, Vector2 start, Vector2 end, float duration) {
    auto& motion = loot.Add<ChestLootScatterMotion>();
    motion._start = start;
    motion._end = end;
    // The lower limit also keeps OnFrame from dividing by zero.
    motion._duration = std::max(ShortestFlight, duration);
    motion._arcHeight = Random::Range(LowestArc, HighestArc);
    loot.SetPosition(start);
}

void ChestLootScatterMotion::OnFrame() {
    if (IsLanded()) return;
    _elapsed += Clock::Delta();
    const float t = Math::Clamp01(_elapsed / _duration);
    // Set to zero on landing, because the sine of a rounded pi isn't exactly zero.
    const float height = IsLanded() ? 0.0f : _arcHeight * std::sin(Math::Pi * t);
    Node().SetPosition(LootVacuumMotion::LerpFly(_start, _end, t) + Vector2{0.0f, height});
}
