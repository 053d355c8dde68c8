/*
 * Loads the balance numbers from a JSON resource over the defaults built into the structs. The
 * Fields overloads tie JSON member names to struct members, and the one for GameConfigData leads
 * to the four sections. Data parses the text at first use and hands out the shared result; Parse
 * can also be called alone with any text.
 */
#include "Data/GameConfig.h"

#include "Engine/Base/Json.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Resources/Resources.h"

// The overload is chosen by the type of the config. A member added to the struct must be listed
// here too, or the JSON can't change it and its default stays.
template <class Visitor>
void Fields(Visitor& visit, RelicBaseConfig& config) {
    // The text is the member's name in the JSON file. When one is renamed on one side only, the
    // file's value no longer reaches the member.
    visit("baseAtk", config.baseAtk);
    visit("baseDef", config.baseDef);
    visit("baseHp", config.baseHp);
    visit("baseResist", config.baseResist);
    visit("baseMoveSpeed", config.baseMoveSpeed);
    visit("baseAttackRange", config.baseAttackRange);
    visit("baseAttackSpeed", config.baseAttackSpeed);
    visit("baseHpRegen", config.baseHpRegen);
    visit("baseMpRegen", config.baseMpRegen);
    visit("baseCritRate", config.baseCritRate);
    visit("baseCritDmg", config.baseCritDmg);
    visit("basePenetrate", config.basePenetrate);
    visit("baseCooldown", config.baseCooldown);
    visit("baseRange", config.baseRange);
    visit("baseHarvest", config.baseHarvest);
    visit("baseSkillPower", config.baseSkillPower);
    visit("baseEvasion", config.baseEvasion);
    visit("baseExpBonus", config.baseExpBonus);
    visit("baseDropRate", config.baseDropRate);
    visit("baseDuration", config.baseDuration);
    visit("baseSpellingChallenge", config.baseSpellingChallenge);
    visit("baseGoldAttackBonus", config.baseGoldAttackBonus);
    visit("baseChallengeGoldBonus", config.baseChallengeGoldBonus);
    visit("baseKillHealHp", config.baseKillHealHp);
    visit("baseKillHealMp", config.baseKillHealMp);
    visit("baseDiamondDropRate", config.baseDiamondDropRate);
    visit("baseProjectileHomingTurnRateDegPerSec", config.baseProjectileHomingTurnRateDegPerSec);
    visit("baseProjectileArcDps", config.baseProjectileArcDps);
}
// Some of these members are int and others float, so the visitor has to accept both.
template <class Visitor>
void Fields(Visitor& visit, RelicPosConfig& config) {
    visit("nounDropRatePer", config.nounDropRatePer);
    visit("nounGoldPer", config.nounGoldPer);
    visit("verbExtraProjectilePer", config.verbExtraProjectilePer);
    visit("verbSkillPowerPer", config.verbSkillPowerPer);
    visit("adjBurdenReductionPer", config.adjBurdenReductionPer);
    visit("advStrengthPerExtra", config.advStrengthPerExtra);
    visit("advPenetratePer", config.advPenetratePer);
    visit("prepKnockbackPer", config.prepKnockbackPer);
    visit("conjRicochetPer", config.conjRicochetPer);
    visit("conjProjectileMulPer", config.conjProjectileMulPer);
    visit("pronSummonDamagePer", config.pronSummonDamagePer);
    visit("numKillHealHpPer", config.numKillHealHpPer);
    visit("artExpPer", config.artExpPer);
    visit("intShopPriceMulPer", config.intShopPriceMulPer);
    visit("posSoftTierMul", config.posSoftTierMul);
}
template <class Visitor>
void Fields(Visitor& visit, BossBaseConfig& config) {
    visit("bossBaseHp", config.bossBaseHp);
    visit("bossBaseAtk", config.bossBaseAtk);
    visit("bossBaseDef", config.bossBaseDef);
    visit("kHpTune", config.kHpTune);
    visit("kAtkTune", config.kAtkTune);
}
template <class Visitor>
void Fields(Visitor& visit, CombatMitigationConfig& config) {
    visit("damageK", config.damageK);
}
// These names are the sections at the top level of the file. A section that is left out keeps all
// of its defaults.
template <class Visitor>
void Fields(Visitor& visit, GameConfigData& config) {
    visit("relicBase", config.relicBase);
    visit("relicPos", config.relicPos);
    visit("bossBase", config.bossBase);
    visit("combatMitigation", config.combatMitigation);
}

// Never fails: the caller gets either the defaults with the file's values laid over them, or the
// plain defaults.
GameConfigData GameConfig::Parse(const std::string* text) {
    GameConfigData config;
    // Null stands for a missing resource and is treated like an empty text.
    if (!text || text->empty()) {
        Log::Warning("[GameConfig] File not found or empty: {}, using defaults.", ConfigPath);
        return config;
    }
    std::string error;
    if (!Json::Read(*text, config, &error)) {
        Log::Warning("[GameConfig] Parse error: {}, using defaults.", error);
        // Returns a fresh object rather than `config`, which may already hold values read before
        // the error. A broken file thus never gives a mix of its own numbers and defaults.
        return {};
    }
    return config;
}

const GameConfigData& GameConfig::Data() {
    // The state takes a function instead of a value, which leaves loading and parsing to it. The
    // returned reference is to this shared object, so callers needn't copy it.
    static ProcessState<GameConfigData> s_data{[] { return Parse(Resources::LoadText(ConfigPath)); }};
    return *s_data;
}
