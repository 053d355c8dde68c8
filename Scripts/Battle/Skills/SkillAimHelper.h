// Which skills are aimed before they are cast, and how: along a direction or at a place on the ground.
#pragma once

#include "Core/SkillId.h"
#include "Engine/Base/Math.h"

// What the aim indicator shows. The skill itself may hit a smaller area.
struct SkillAimState {
    SkillId Skill = SkillId::None;
    Vector2 Origin;                        // the player
    Vector2 Direction;                     // of length 1
    float Range = 0.0f, HalfWidth = 0.0f;  // of skills with a direction
    Vector2 GroundPoint;                   // of the others
    float Radius = 0.0f;

    bool IsValid() const { return Skill != SkillId::None; }
};

namespace SkillAimHelper {

// A press that lasts this long (a key's on the game clock, a finger's in real time) or a finger that moves this far becomes
// an aim; shorter ones cast at once.
inline constexpr float HoldAimThresholdSec = 0.22f;
inline constexpr float TapDragThresholdPx = 28.0f;
inline constexpr float MaxDragPx = 200.0f;  // a finger this far off aims at the full range

struct DirectionAim {
    SkillId id;
    float range, halfWidth;  // at level 1
    float growth;            // of both, each level
    Color fill, edge, core;
};
struct GroundAim {
    SkillId id;
    float castRange;                                  // at level 1, for fingers; a mouse pointer reaches any place
    float (*radius)(int level, float relicRangeMul);  // of its effect
    Color fill, ring;
};
const DirectionAim* DirectionAimOf(SkillId id);  // none when it isn't aimed that way
const GroundAim* GroundAimOf(SkillId id);

inline bool IsDirectionAim(SkillId id) { return DirectionAimOf(id) != nullptr; }
inline bool IsGroundAim(SkillId id) { return GroundAimOf(id) != nullptr; }
inline bool RequiresHoldAim(SkillId id) { return IsDirectionAim(id) || IsGroundAim(id); }

}  // namespace SkillAimHelper
