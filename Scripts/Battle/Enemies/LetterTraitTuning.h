// Every number of the letter monsters' traits and of what better monsters are better at, by quality tier. Word bosses
// have numbers of their own: BossLetterTraitScaled.
#pragma once

#include "Battle/Enemies/LetterMonsterProfile.h"

namespace LetterTraitTuning {

// One value for each of the tiers 1 to 3 (tinted, elite, chief); any other tier counts as ordinary.
template <class T>
struct ByTier {
    T tinted, elite, chief, ordinary;

    constexpr T operator()(int tier) const {
        switch (tier) {
            case 1: return tinted;
            case 2: return elite;
            case 3: return chief;
            default: return ordinary;
        }
    }
};
using Floats = ByTier<float>;
using Counts = ByTier<int>;

// --- What every letter gains with its tier ---
inline constexpr Floats TrackA_HpMul = {1.12f, 1.24f, 1.42f, 1.0f};
inline constexpr Floats TrackA_MoveMul = {1.06f, 1.12f, 1.2f, 1.0f};
inline constexpr Floats TrackA_DefMul = {1.1f, 1.2f, 1.35f, 1.0f};
inline constexpr Floats TrackA_DamageMul = {1.1f, 1.2f, 1.35f, 1.0f};
inline constexpr Floats TrackA_AtkCdMul = {0.94f, 0.88f, 0.8f, 1.0f};             // between shots
inline constexpr Floats TrackA_MeleeHitInterval = {0.564f, 0.528f, 0.48f, 0.6f};  // seconds between strikes

// --- Auras: radius in units; slow, damage and speed as shares; healing as a share of the full hit points a second ---
inline constexpr Floats SlowAuraRadius = {3.5f, 4.4f, 5.6f, 2.6f};
inline constexpr Floats SlowAuraPenalty = {0.33f, 0.42f, 0.52f, 0.25f};
inline constexpr Floats EmpowerAuraRadius = {3.7f, 4.6f, 5.8f, 2.8f};
inline constexpr Floats EmpowerAuraBonus = {0.33f, 0.46f, 0.62f, 0.2f};
inline constexpr Floats SpeedAuraRadius = {3.6f, 4.5f, 5.7f, 2.7f};
inline constexpr Floats SpeedAuraBonus = {0.31f, 0.42f, 0.55f, 0.2f};
inline constexpr Floats HealAuraRadius = {3.6f, 4.5f, 5.7f, 2.7f};
inline constexpr Floats HealAuraFracPerSec = {0.022f, 0.03f, 0.042f, 0.015f};

// --- Stealth, seconds ---
inline constexpr Floats StealthDurationSec = {5.8f, 7.0f, 8.5f, 5.0f};  // hidden
inline constexpr Floats StealthCooldownSec = {6.0f, 4.8f, 3.6f, 7.0f};  // until it fades again
inline constexpr float StealthFadeSec = 1.0f;
inline constexpr float StealthRevealSec = 0.6f;

// --- Strikes and shots ---
inline constexpr Floats StunOnHitSec = {0.32f, 0.44f, 0.55f, 0.2f};
inline constexpr Floats EvasionChance = {0.48f, 0.62f, 0.78f, 0.33f};  // against physical hits
inline constexpr Floats HomingDegPerSec = {70.0f, 100.0f, 140.0f, 40.0f};
inline constexpr Floats DeflectRadius = {2.6f, 3.3f, 4.1f, 2.0f};
inline constexpr Floats DeflectMaxDeg = {26.0f, 36.0f, 50.0f, 16.0f};
inline constexpr Counts FanProjectileCount = {3, 4, 5, 2};
inline constexpr Floats FanSpreadDeg = {26.0f, 34.0f, 42.0f, 16.0f};  // from the first to the last
inline constexpr Counts BurstShotCount = {3, 4, 5, 2};
inline constexpr Floats BurstShotGap = {0.09f, 0.07f, 0.05f, 0.11f};  // seconds
inline constexpr Floats LongRangeMeleeReachMul = {2.05f, 2.35f, 2.7f, 1.8f};
inline constexpr Floats LongRangeShootMul = {1.42f, 1.58f, 1.8f, 1.3f};
inline constexpr Floats LongRangeChaseMul = {1.18f, 1.28f, 1.4f, 1.12f};

// --- The suicide bomb ---
inline constexpr Floats SuicideArmRadius = {6.5f, 7.8f, 9.5f, 5.06f};  // how near the player sets it off
inline constexpr Floats SuicideBlastRadius = {8.5f, 10.4f, 13.0f, 6.67f};
inline constexpr Floats SuicideFuseSec = {0.85f, 0.68f, 0.52f, 1.08f};
inline constexpr Floats SuicideDamageMul = {2.7f, 3.4f, 4.4f, 2.0f};  // × the monster's attack
inline constexpr float SuicideScalePeak = 1.85f;

// --- The special behaviours ---
inline constexpr Floats DashCooldown = {1.65f, 1.25f, 0.95f, 2.15f};
inline constexpr Floats DashDistance = {3.8f, 4.5f, 5.4f, 3.2f};
inline constexpr Floats RegenHpFracPerSec = {0.01f, 0.013f, 0.018f, 0.007f};

// --- Calling others: their hit points and damage are shares of a full monster's ---
inline constexpr Floats SummonInterval = {1.85f, 1.65f, 1.45f, 2.0f};
inline constexpr Counts SummonCap = {3, 3, 4, 2};  // alive at once
inline constexpr Floats SummonMinionHpMul = {0.48f, 0.58f, 0.7f, 0.38f};
inline constexpr Floats SummonMinionDmgMul = {0.62f, 0.75f, 0.9f, 0.5f};
constexpr int SummonMinionQuality(int hostTier) { return hostTier >= 2 ? 1 : 0; }

// --- The body ---
constexpr float DefMulForTrait(LetterTraitId id) {
    return id == LetterTraitId::Bastion || id == LetterTraitId::HighDef ? 1.85f : 1.0f;
}
constexpr float BodyScaleForTrait(LetterTraitId id) {
    return id == LetterTraitId::Bastion || id == LetterTraitId::Tanky ? 1.35f : 1.0f;
}

}  // namespace LetterTraitTuning
