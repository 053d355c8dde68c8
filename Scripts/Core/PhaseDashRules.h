// Phase Dash at its levels: how far it goes, how long it passes through monsters, what it costs.
#pragma once

#include <algorithm>

namespace PhaseDashRules {

inline constexpr float BaseDashPixels = 220.0f;  // of art
inline constexpr float WorldPixelsPerUnit = 64.0f;
inline constexpr float BaseGhostSec = 0.25f;
inline constexpr float InvulnGraceSec = 0.15f;  // after the pass-through time
inline constexpr float RangeLevelMulPerRank = 0.1f;
inline constexpr float MpCdMulPerRank = 0.92f;

inline float GetRangeLevelMul(int level) {
    return 1.0f + RangeLevelMulPerRank * static_cast<float>(std::max(level - 1, 0));
}
inline float ResolveDashDistanceUnits(int level, float relicRangeMul) {
    return std::max(relicRangeMul, 0.01f) * GetRangeLevelMul(level) * (BaseDashPixels / WorldPixelsPerUnit);
}
inline float ResolveGhostSec(int level, float relicRangeMul) {
    return std::max(relicRangeMul, 0.01f) * GetRangeLevelMul(level) * BaseGhostSec;
}
inline float GetMpAtLevel(float baseMp, int level) {
    for (; level > 1; --level) baseMp *= MpCdMulPerRank;
    return baseMp;
}

}  // namespace PhaseDashRules
