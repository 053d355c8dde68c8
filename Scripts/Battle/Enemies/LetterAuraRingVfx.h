// Rings on the ground that show how far something reaches: auras, blasts, the ends of a boss's dash. A boss's ring is
// wider and glows.
#pragma once

#include "Engine/Base/Math.h"

class RingView;
class SceneNode;

namespace LetterAuraRingVfx {

// The colours of auras, around monsters and around bosses.
struct AuraColors {
    Color monster, boss;
};
inline constexpr AuraColors Slow = {{0.35f, 0.75f, 1.0f, 0.55f}, {0.35f, 0.72f, 1.0f, 0.85f}};
inline constexpr AuraColors Empower = {{1.0f, 0.55f, 0.2f, 0.55f}, {1.0f, 0.48f, 0.12f, 0.85f}};
inline constexpr AuraColors Speed = {{0.25f, 0.95f, 0.55f, 0.55f}, {0.15f, 0.95f, 0.92f, 0.85f}};
inline constexpr AuraColors Heal = {{0.35f, 0.95f, 0.4f, 0.5f}, {0.35f, 1.0f, 0.42f, 0.82f}};

// The ring of a unit's aura.
SceneNode& CreateAura(SceneNode& unit, const AuraColors& colors, float radius, bool bossPresentation);
// Any other ring. Without a parent it lies at the world's centre.
RingView& CreateRing(SceneNode* parent, Color color, float radius);

}  // namespace LetterAuraRingVfx
