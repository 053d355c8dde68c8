// How strong a letter monster is: its hit points, attack, defence and resist grow with the letter's place in the
// alphabet, the book's level and the monster's quality tier (0 ordinary, 1 tinted, 2 elite, 3 chief), and every letter
// adds a bonus stat of its own. Melee and ranged monsters and the codex read these.
#pragma once

struct LetterMonsterCoreStats {
    float Hp = 0.0f, Atk = 0.0f, Def = 0.0f, Res = 0.0f;
};

namespace LetterMonsterStatFormula {

float GRank(char letter);  // 1 for a, 2.5 for z
float QualityMult(int qualityTier);
LetterMonsterCoreStats ComputeMelee(char letter, int vocabLevel, int qualityTier);
LetterMonsterCoreStats ComputeRanged(char letter, int vocabLevel, int qualityTier);

}  // namespace LetterMonsterStatFormula

// The bonus of one letter; everything that it doesn't grant stays neutral.
struct LetterMonsterCombatStats {
    float BonusAtk = 0.0f, BonusDef = 0.0f, BonusHp = 0.0f;
    float SpellResist = 0.0f;     // share of spell damage that is removed
    float BonusMoveSpeed = 0.0f;  // units a second
    float AttackSpeedPct = 0.0f;
    float HpRegenPerSec = 0.0f;
    float CritRate = 0.0f, CritDmgMul = 1.0f;
    float AttackRangePct = 0.0f;
    float HomingDegPerSec = 0.0f;
    float Evasion = 0.0f;

    LetterMonsterCombatStats(char letter, int letterTier);  // letter tiers run from 1 to 8
    static LetterMonsterCombatStats Resolve(char letter, int monsterQualityTier);
    static int MonsterTierToLetterTier(int monsterQualityTier);
    static float LetterTierMultiplier(int letterTier);

    float RollAttackDamage(float baseDamage) const;  // with a critical hit now and then
};
