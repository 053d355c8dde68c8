// A crystal full of diamonds in the mining zone. Weapons and skills take it for a monster; it breaks after so many hits,
// however hard they are.
#pragma once

#include "Battle/Units/BattleUnit.h"

class CrystalNode : public BattleUnit {
public:
    enum class CrystalTier { Basic = 0, Secondary = 1, Rare = 2, Flawless = 3 };

    // --- For the map, which places them ---
    struct DiamondRange {
        int min, max;
    };
    static DiamondRange GetMiningZoneDiamondRange(int vocabLevel);  // in all crystals of a zone together
    static int GetMiningBudgetWeight(CrystalTier tier);             // a crystal's share of them
    static CrystalTier RollTierForVocabLevel(int vocabLevel);
    void Configure(CrystalTier tier, int diamondDrop);

    Kind UnitKind() const override { return Kind::Crystal; }
    void TakeDamage(float amount, DamageType damageType, bool isCritical) override;
    bool IsDead() const override { return _dead; }

    void OnCreate() override;
    void OnFrame() override;

private:
    void Break();
    void Tint(Color color);

    int _hitsRequired = 22, _hitsTaken = 0;
    int _diamonds = 1;
    bool _dead = false;
    float _shimmerPhase = 0.0f;
    float _hitFlashRemaining = 0.0f;
};
