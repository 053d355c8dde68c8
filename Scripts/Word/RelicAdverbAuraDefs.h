// The radius and strength of auras around the player. No word gives one yet, but the radius of a shot's laps is a share
// of theirs.
#pragma once

#include <string>

#include "Engine/Base/EnumNames.h"
#include "Word/WordRelicCalculator.h"

namespace RelicAdverbAuraDefs {

inline constexpr float BaseRadius = 5.5f;           // world units
inline constexpr float BaseEffectFraction = 0.12f;  // per point of an aura's strength

inline std::string FormatTypeLabel(AuraEffectType type) {
    switch (type) {
        case AuraEffectType::Slow: return "减速";
        case AuraEffectType::ArmorDown: return "减防";
        case AuraEffectType::SpeedUp: return "加速";
        default: return EnumNames::Of(type);
    }
}

}  // namespace RelicAdverbAuraDefs
