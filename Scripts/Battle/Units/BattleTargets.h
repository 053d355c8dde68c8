// Finds the units that an area of the player's weapons and skills touches. Each weapon names the kinds of units that it
// spares:
//
//     for (BattleUnit* unit : BattleTargets::InCircle(centre, radius, Spare::Charmed | Spare::Summons)) …
//
// Answers hold living units only, each once, the oldest first; never the player. They stay valid for the frame: test
// IsDead again after each blow, for one may kill another.
#pragma once

#include <span>
#include <vector>

#include "Battle/Units/BattleUnit.h"
#include "Engine/Physics/Physics.h"

enum class Spare : uint8_t {
    Nobody = 0,
    Charmed = 1,  // monsters that fight for the player
    Hidden = 2,   // cloaked ones, which projectiles pass through
    Summons = 4,  // the player's turrets, minions and pet
    Crystals = 8,
};
constexpr Spare operator|(Spare a, Spare b) {
    return static_cast<Spare>(static_cast<uint8_t>(a) | static_cast<uint8_t>(b));
}
constexpr bool operator&(Spare a, Spare b) { return (static_cast<uint8_t>(a) & static_cast<uint8_t>(b)) != 0; }

namespace BattleTargets {

bool IsSpared(const BattleUnit& unit, Spare spare);  // the dead and the player always are

// By their solid colliders; touching counts.
std::vector<BattleUnit*> InCircle(Vector2 center, float radius, Spare spare);
std::vector<BattleUnit*> InBox(Vector2 center, Vector2 size, float degrees, Spare spare);
std::vector<BattleUnit*> AlongLine(Vector2 from, Vector2 to, Spare spare);  // the nearest first
// All that a circle touches on its way.
std::vector<BattleUnit*> AlongSweep(Vector2 from, Vector2 to, float radius, Spare spare);

// The units behind the colliders that some other query found.
std::vector<BattleUnit*> Among(std::span<Collider* const> colliders, Spare spare);

}  // namespace BattleTargets
