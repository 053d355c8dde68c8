// The letters o, q, s and t: each works on everybody in a circle around it, itself included, and shows the circle. An
// effect lasts a moment and is renewed in every step, so it ends by itself when somebody leaves or the letter dies.
#pragma once

#include <vector>

#include "Battle/Enemies/LetterAuraRingVfx.h"
#include "Battle/Enemies/LetterTrait.h"

class LetterTraitAura : public LetterTrait {
protected:
    static constexpr float RefreshSeconds = 0.15f;

    // Once, after which the aura works. Bosses show theirs larger.
    void Begin(float radius, const LetterAuraRingVfx::AuraColors& colors, bool bossPresentation);
    void Step() final;
    void Rest() override;
    virtual void Apply() = 0;

    bool IsInside(const BattleUnit& unit) const;
    template <class Action>
    void ForEachEnemyInside(Action action) const;

private:
    float _radius = 0.0f;
    float _farSleepTimer = 0.0f;
    Ref<SceneNode> _ring;
};

// o: slows the player, the summons, and monsters that fight for the player.
class LetterTraitSlowAura : public LetterTraitAura {
public:
    void Init(int qualityTier);
    void InitCustom(float radius, float penalty, bool bossPresentation);

protected:
    void Apply() override;

private:
    float _penalty = 0.0f;
};

// q: makes enemies hit harder.
class LetterTraitEmpowerAura : public LetterTraitAura {
public:
    void Init(int qualityTier);
    void InitCustom(float radius, float allyBonus, float selfBonus, bool bossPresentation);

protected:
    void Apply() override;

private:
    float _allyBonus = 0.0f, _selfBonus = 0.0f;
};

// s: makes enemies faster.
class LetterTraitSpeedAura : public LetterTraitAura {
public:
    void Init(int qualityTier);
    void InitCustom(float radius, float bonus, bool bossPresentation);

protected:
    void Apply() override;

private:
    float _bonus = 0.0f;
};

// t: heals enemies.
class LetterTraitHealAura : public LetterTraitAura {
public:
    void Init(int qualityTier);
    void InitCustom(float radius, float healFracPerSec, float selfHealMul, bool bossPresentation);

    void OnDestroy() override { LetEverybodyGo(); }

protected:
    void Apply() override;
    void Rest() override;

private:
    // Somebody inside, and what was healed since a number last told it.
    struct Guest {
        uint32_t id = 0;  // the unit's
        Ref<BattleUnit> unit;
        float pendingHeal = 0.0f;
        bool isInside = true;
    };
    static void ShowHealed(Guest& guest);
    static void Leave(Guest& guest);
    void LetEverybodyGo();

    float _healFracPerSec = 0.0f, _selfHealMul = 1.0f;
    float _numberTimer = 0.0f;
    std::vector<Guest> _guests;  // the oldest first
};
