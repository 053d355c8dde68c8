// The numbers of GameConfig under the names that the balance's formulas use.
#pragma once

#include "Data/GameConfig.h"

namespace BaseValuesConfig {

// These are functions, not constants, so each use reads GameConfig again. A formula that keeps the
// result in a static variable would hold on to the number it read first.
inline float BASE_ATK() { return GameConfig::Data().relicBase.baseAtk; }
inline float BASE_DEF() { return GameConfig::Data().relicBase.baseDef; }
inline float BASE_HP() { return GameConfig::Data().relicBase.baseHp; }
// The Chinese characters are part of the function's name, so this header and the files that call
// it must be saved in an encoding that the compiler reads the same way, or the names won't match.
inline float BASE_抗性() { return GameConfig::Data().relicBase.baseResist; }
inline float BASE_移速() { return GameConfig::Data().relicBase.baseMoveSpeed; }
inline float BASE_普攻射程() { return GameConfig::Data().relicBase.baseAttackRange; }
// Reads the same field as BASE_攻速 below. A change to baseAttackSpeed moves both, and a formula
// that used both would count it twice.
inline float BASE_投放频率() { return GameConfig::Data().relicBase.baseAttackSpeed; }
inline float BASE_攻速() { return GameConfig::Data().relicBase.baseAttackSpeed; }
inline float BASE_生命恢复() { return GameConfig::Data().relicBase.baseHpRegen; }
inline float BASE_魔力恢复() { return GameConfig::Data().relicBase.baseMpRegen; }
inline float BASE_暴击率() { return GameConfig::Data().relicBase.baseCritRate; }
inline float BASE_暴击伤害() { return GameConfig::Data().relicBase.baseCritDmg; }
inline float BASE_穿透() { return GameConfig::Data().relicBase.basePenetrate; }
inline float BASE_冷却() { return GameConfig::Data().relicBase.baseCooldown; }
inline float BASE_范围() { return GameConfig::Data().relicBase.baseRange; }
inline float BASE_收割() { return GameConfig::Data().relicBase.baseHarvest; }
inline float BASE_技能强度() { return GameConfig::Data().relicBase.baseSkillPower; }
inline float BASE_闪避() { return GameConfig::Data().relicBase.baseEvasion; }
inline float BASE_经验() { return GameConfig::Data().relicBase.baseExpBonus; }
inline float BASE_掉落() { return GameConfig::Data().relicBase.baseDropRate; }
inline float BASE_持续() { return GameConfig::Data().relicBase.baseDuration; }
inline float BASE_拼写挑战() { return GameConfig::Data().relicBase.baseSpellingChallenge; }
// Easily confused with BASE_挑战金币 below, which reads a different field, baseChallengeGoldBonus.
inline float BASE_金币攻击加成() { return GameConfig::Data().relicBase.baseGoldAttackBonus; }
inline float BASE_挑战金币() { return GameConfig::Data().relicBase.baseChallengeGoldBonus; }
inline float BASE_击杀回血() { return GameConfig::Data().relicBase.baseKillHealHp; }
inline float BASE_击杀回蓝() { return GameConfig::Data().relicBase.baseKillHealMp; }
inline float BASE_钻石掉率() { return GameConfig::Data().relicBase.baseDiamondDropRate; }
// The unit is missing from this name; the field's name gives it as degrees per second.
inline float BASE_发射物追踪角速度() { return GameConfig::Data().relicBase.baseProjectileHomingTurnRateDegPerSec; }
inline float BASE_弹道电弧秒伤() { return GameConfig::Data().relicBase.baseProjectileArcDps; }
// From here on the values come from bossBase, so changes to relicBase leave them as they are.
inline float BOSS_BASE_HP() { return GameConfig::Data().bossBase.bossBaseHp; }
inline float BOSS_BASE_ATK() { return GameConfig::Data().bossBase.bossBaseAtk; }
inline float BOSS_BASE_DEF() { return GameConfig::Data().bossBase.bossBaseDef; }
inline float K_HP_tune() { return GameConfig::Data().bossBase.kHpTune; }
inline float K_ATK_tune() { return GameConfig::Data().bossBase.kAtkTune; }

}  // namespace BaseValuesConfig
