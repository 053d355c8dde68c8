// The balance's basic numbers. Resources/Config/GameConfig.json is read once and replaces the defaults that stand here;
// when it is missing or broken, the defaults stay and the log says so.
#pragma once

#include <string>

struct RelicBaseConfig {
    float baseAtk = 6.3f;
    float baseDef = 10.0f;
    float baseHp = 36.0f;
    float baseResist = 0.02f;
    float baseMoveSpeed = 0.55f;
    float baseAttackRange = 0.055f;
    float baseAttackSpeed = 0.048f;
    float baseHpRegen = 0.6f;
    float baseMpRegen = 0.0f;
    float baseCritRate = 0.036f;
    float baseCritDmg = 0.1f;
    float basePenetrate = 1.0f;
    float baseCooldown = 0.0f;
    float baseRange = 0.028f;
    float baseHarvest = 0.03f;
    float baseSkillPower = 0.0f;
    float baseEvasion = 0.025f;
    float baseExpBonus = 0.0f;
    float baseDropRate = 0.012f;
    float baseDuration = 0.07f;
    float baseSpellingChallenge = 0.04f;
    float baseGoldAttackBonus = 0.005f;
    float baseChallengeGoldBonus = 0.0f;
    float baseKillHealHp = 0.0f;
    float baseKillHealMp = 0.012f;
    float baseDiamondDropRate = 0.0f;
    float baseProjectileHomingTurnRateDegPerSec = 18.0f;
    float baseProjectileArcDps = 0.15f;

    bool operator==(const RelicBaseConfig&) const = default;
};

// What a relic gets for each part of speech of its word.
struct RelicPosConfig {
    float nounDropRatePer = 0.0f;
    float nounGoldPer = 0.018f;
    int verbExtraProjectilePer = 0;
    float verbSkillPowerPer = 0.055f;
    float adjBurdenReductionPer = 0.2f;
    float advStrengthPerExtra = 0.0f;
    int advPenetratePer = 1;
    float prepKnockbackPer = 0.05f;
    int conjRicochetPer = 0;
    int conjProjectileMulPer = 2;
    float pronSummonDamagePer = 0.1f;
    float numKillHealHpPer = 0.016f;
    float artExpPer = 0.03f;
    float intShopPriceMulPer = 0.5f;
    float posSoftTierMul = 1.1f;

    bool operator==(const RelicPosConfig&) const = default;
};

struct BossBaseConfig {
    float bossBaseHp = 200.0f;
    float bossBaseAtk = 3.0f;
    float bossBaseDef = 1.0f;
    float kHpTune = 1.5f;
    float kAtkTune = 0.8f;

    bool operator==(const BossBaseConfig&) const = default;
};

struct CombatMitigationConfig {
    float damageK = 50.0f;

    bool operator==(const CombatMitigationConfig&) const = default;
};

struct GameConfigData {
    RelicBaseConfig relicBase;
    RelicPosConfig relicPos;
    BossBaseConfig bossBase;
    CombatMitigationConfig combatMitigation;

    bool operator==(const GameConfigData&) const = default;
};

namespace GameConfig {

inline constexpr const char* ConfigPath = "Config/GameConfig";

const GameConfigData& Data();

// Members that the text doesn't have keep their defaults. Errors are logged.
GameConfigData Parse(const std::string* text);

}  // namespace GameConfig
