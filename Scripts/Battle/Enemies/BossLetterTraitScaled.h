// The numbers of every trait that a word boss can have, for one level of books. They grow with the level up to a cap,
// or shrink down to a floor.
#pragma once

#include <algorithm>

#include "Core/VocabEconomyProfile.h"
#include "Engine/Base/Math.h"

// What is the same at every level.
namespace BossLetterTraitTuning {

// Each level above the first adds 3 percent, so level 9 has a multiplier of 1.24.
inline constexpr float SignatureDiffStep = 0.03f;
inline constexpr float BaseHpMul = 0.92f, BaseAtkMul = 0.9f, BaseDefMul = 0.92f, BaseResMul = 0.92f;
inline constexpr float MinMeleeDamageCooldown = 0.45f, MinProjCooldown = 0.55f;  // seconds

inline constexpr int FanCount = 3;
inline constexpr float FanSpreadDeg = 18.0f;
inline constexpr int BurstCount = 3;
inline constexpr float BurstGapSec = 0.11f;

}  // namespace BossLetterTraitTuning

// The order of the fields matters: they are initialised from top to bottom, and the numbers below
// need the level and its multiplier to be set already.
struct BossLetterTraitScaled {
    static BossLetterTraitScaled Resolve(int difficultyLevel) { return BossLetterTraitScaled(difficultyLevel); }

    int DiffLevel;  // 1 to 9
    float DiffMul = 1.0f + BossLetterTraitTuning::SignatureDiffStep * static_cast<float>(DiffLevel - 1);

    // Level 5 gives 1.12 times 1.12, about 1.25; level 6 would give 1.288 and is held at 1.28.
    float BastionHpMul = Grown(1.12f, 1.28f);
    float BastionDefMul = Grown(1.3f, 1.5f);
    // A share of the full hit points: at level 1 a boss with 200 regains 1.1 a second.
    float BastionRegenFracPerSec = Grown(0.0055f, 0.009f);

    float BlastTriggerRadius = Grown(14.0f, 17.0f);
    float BlastRadius = Grown(6.2f, 8.0f);
    // Shrinks by division: level 9 gives about 0.85, still above the floor.
    float BlastFuseSec = Shrunk(1.05f, 0.75f);
    float BlastDamageAtkMul = Grown(1.75f, 2.2f);
    float BlastCooldownSec = Shrunk(5.5f, 3.8f);

    float EvasionChance = Grown(0.33f, 0.48f);

    float DashCooldownSec = Shrunk(1.7f, 1.15f);
    float DashDistance = Grown(7.8f, 10.5f);
    // Plain numbers like this one are the same at every level.
    float DashMinDist = 0.8f;
    float DashMaxDist = Grown(26.0f, 30.0f);
    float DashMinEffective = 2.4f;

    float FastAttackCdMul = Shrunk(0.82f, 0.7f);
    float FastMoveMul = Grown(1.18f, 1.35f);
    float HighDamageAtkMul = Grown(1.25f, 1.45f);
    float HighDamageHpMul = Shrunk(0.9f, 0.82f);

    float SummonIntervalSec = Shrunk(5.0f, 3.5f);
    // Rounded to whole numbers after growing: 6 up to level 3, where it is 6.36, and 7 from level
    // 4, where it is 6.54.
    int SummonCap = Math::RoundToInt(Grown(6.0f, 9.0f));
    int SummonPerPulse = 3;

    float StealthMinAlpha = Shrunk(0.3f, 0.22f);
    float StealthFadeSec = Shrunk(0.7f, 0.45f);
    float StealthHiddenSec = Grown(3.5f, 5.0f);
    float StealthCooldownSec = Shrunk(9.5f, 6.5f);

    float LongRangeShootMul = Grown(1.38f, 1.6f);
    float LongRangeMeleeReachMul = Grown(1.12f, 1.28f);

    float FanPelletDamageMul = Grown(0.58f, 0.72f);
    float BurstPelletDamageMul = Grown(0.62f, 0.78f);

    float SpellResist = Grown(0.6f, 0.75f);

    float SlowAuraRadius = Grown(8.0f, 10.5f);
    float SlowAuraPenalty = Grown(0.2f, 0.3f);

    float HomingDegPerSec = Grown(55.0f, 72.0f);
    float DeflectRadius = Grown(1.7f, 2.3f);
    float DeflectMaxDeg = Grown(12.0f, 18.0f);

    float EmpowerAuraRadius = Grown(6.2f, 8.2f);
    float EmpowerAuraAllyBonus = Grown(0.14f, 0.22f);
    float EmpowerAuraSelfBonus = Grown(0.07f, 0.12f);

    float StunOnHitSec = Grown(0.5f, 0.75f);
    // Falls while the stun itself grows, so higher levels stun both longer and more often.
    float StunIcdSec = Shrunk(2.0f, 1.35f);  // between two stuns

    float SpeedAuraRadius = Grown(5.4f, 7.2f);
    float SpeedAuraBonus = Grown(0.14f, 0.22f);

    float HealAuraRadius = Grown(7.2f, 9.5f);
    float HealAuraFracPerSec = Grown(0.012f, 0.018f);
    float HealAuraSelfMul = 0.5f;

    // A limit that grows itself: 1.35 at level 1 and 1.5 from level 5.
    float MoveSpeedMulCap = Grown(1.35f, 1.5f);

private:
    // The level is clamped before the multiplier is worked out, so levels out of range can't push
    // it outside 1 to 1.24.
    explicit BossLetterTraitScaled(int level) : DiffLevel(VocabEconomyProfile::ClampLevel(level)) {}
    // The base must be positive and not above the cap, or the number would not grow with the
    // level.
    float Grown(float base, float cap) const { return std::min(base * DiffMul, cap); }
    float Shrunk(float base, float floor) const { return std::max(base / DiffMul, floor); }
};
