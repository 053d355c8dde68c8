// Rings on the ground that show how far something reaches: auras, blasts, the ends of a boss's dash. A boss's ring is
// wider and glows.
#pragma once

#include "Engine/Base/Math.h"

class LineView;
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

// The ring of a unit's aura, with its true radius however large the unit is.
LineView& CreateAura(SceneNode& unit, const AuraColors& colors, float radius, bool bossPresentation);

// Rings of radius 1. Without a parent they lie at the world's centre.
LineView& CreateRing(SceneNode* parent, Color color, float width, int segments);
LineView& CreateBossRing(SceneNode* parent, Color color, int segments);
void SetRadius(LineView* ring, float radius);  // in the world, whatever the scale of its parents

}  // namespace LetterAuraRingVfx
