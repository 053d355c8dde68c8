// The base of allies that the player summons: they follow in formation, go for the enemy that is nearest to the player,
// and strike. MinionUnit and PetUnit say how.
#pragma once

#include "Battle/Feedback/MonsterHpBar.h"
#include "Battle/Summons/SummonBody.h"
#include "Battle/Units/BattleUnit.h"
#include "Battle/Units/CompanionLocomotion.h"

class PlayerStats;

// The enemies on the screen that allies may attack. Found once a frame for all allies.
struct SummonSight {
    int threats = 0;          // near the player
    Ref<BattleUnit> nearest;  // to the player, among those that allies may attack
    static const SummonSight& Now(const SceneNode& player);
    static bool IsTarget(const BattleUnit& unit, const SceneNode& player);
};

class AllySummonUnit : public BattleUnit {
public:
    float CurrentAtk() const { return _atk; }

    // --- As a unit ---
    Kind UnitKind() const override { return Kind::Minion; }
    void TakeDamage(float amount, DamageType damageType, bool isCritical) override;
    bool IsDead() const override { return _hp <= 0.0f; }
    bool HasHpBar() const override { return true; }
    bool AlwaysShowsHpBar() const override { return true; }
    float HpNormalized() const override { return Math::Clamp01(_hp / _maxHp); }
    void ApplyAuraSlow(float penalty, float refreshSec) override;
    void OnOwnerStatsChanged() override;

    void OnFrame() override;
    void OnFixedStep() override;

protected:
    enum class Phase { Follow, Pursue, Engage };

    struct Build {
        const char* bodyName;
        const SummonBody::Look& look;
        MonsterHpBar::Look hpBar;
        float attackShare;  // of the player's
        float maxHp;
    };
    static SceneNode& MakeNode(const char* name, Vector2 place, const PlayerStats& owner);  // on walkable ground
    void Begin(PlayerStats& owner, const Build& build);

    virtual Phase Decide(const BattleUnit& target, float distance) = 0;  // every frame, while there is a target
    virtual float AttackInterval() const = 0;
    virtual void Attack(BattleUnit& target, Vector2 direction) = 0;
    virtual BattleUnit* FindTarget() { return Sight().nearest.Get(); }
    virtual bool StandsStill() const { return _phase == Phase::Engage; }
    virtual Vector2 PursueGoal(const BattleUnit& target) const = 0;
    virtual float PursueSpeedMul() const = 0;

    const SummonSight& Sight() const { return SummonSight::Now(Owner()); }
    SceneNode& Owner() const;
    Vector2 Place() const { return Node().Position(); }
    float GapTo(const BattleUnit& target) const;  // between the bodies
    Vector2 Beside(Vector2 place) const;          // this ally's own place next to one that all allies choose
    void Strike(BattleUnit& target, Vector2 direction) const;
    void Note(const char* family, const char* what) const;  // in the session's log, with its state

    Ref<PlayerStats> _owner;
    float _hp = 1.0f, _maxHp = 1.0f;
    float _untilAttack = 0.0f;  // game seconds; runs only while it fights
    Phase _phase = Phase::Follow;
    Ref<BattleUnit> _target;
    Ref<SummonBody> _body;
    int _slot = 0, _slots = 1;  // in the formation
    float _aside = 0.0f;        // how far Beside moves it around the player, in units

private:
    void ChoosePhase();
    void Walk();
    float OwnerSpeed() const;
    float SlowReduced() const { return Clock::Now() < _slowUntil ? _slow : 0.0f; }

    float _atk = 0.0f, _attackShare = 0.0f;
    float _slow = 0.0f;  // by letters' auras, 0..1
    double _slowUntil = 0.0;
    Vector2 _facing{1.0f, 0.0f};
    bool _isMoving = false;
    bool _hasStrayed = false;
    CompanionLocomotion _locomotion;
};
