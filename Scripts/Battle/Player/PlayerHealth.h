// The player's hit points: takes every hit, grows them back, and at none hands over to a revival potion or declares the
// defeat.
#pragma once

#include "Battle/Units/BattleUnit.h"

class PlayerBattleVisual;
class PlayerCombatBuffs;
class PlayerController;
class PlayerStats;

// A component beside PlayerHealth that may bring a dead player back to life.
class IPlayerReviver {
public:
    virtual ~IPlayerReviver() = default;
    virtual bool TryBeginRevivalSequence() = 0;  // true while one runs, too
};

class PlayerHealth : public BattleUnit {
public:
    Kind UnitKind() const override { return Kind::Player; }

    float Hp() const { return _hp; }
    float MaxHp() const { return _maxHp; }
    float HpNormalized() const override { return _maxHp > 0.0f ? Math::Clamp01(_hp / _maxHp) : 0.0f; }
    bool IsDead() const override { return _hp < 1.0f; }

    void TakeDamage(float amount, DamageType damageType, bool isCritical) override;
    bool TakeThreatDamage(float amount, DamageType damageType, DamageElement element, SceneNode* attacker) override;

    // Brings a dead player back to life. Springs and kills must not do that, so they call HealLiving.
    void Heal(float amount, bool silent);
    void HealLiving(float amount, bool silent) {
        if (!IsDead()) Heal(amount, silent);
    }
    void SetMaxHp(float newMax);  // keeps the share of hit points, but at least 1 of a living player

    void OnFrame() override;

private:
    void ApplyHitFeedback(SceneNode* attacker, DamageType damageType);
    void Fall();

    float _maxHp = 60.0f, _hp = 60.0f;
    double _nextPushAt = 0.0;  // game clock

    Neighbour<PlayerStats> _stats{*this};
    Neighbour<PlayerCombatBuffs> _combatBuffs{*this};
    Neighbour<PlayerController> _controller{*this};
    Neighbour<PlayerBattleVisual> _visual{*this};
    Neighbour<IPlayerReviver> _reviver{*this};
};
