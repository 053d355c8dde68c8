// What melee and ranged letter monsters share: how a letter becomes a body with hit points, how it is hurt, wakes, calls
// its neighbours, heals, fights for the player while charmed, and dies with a reward. The spawner makes them.
#pragma once

#include "Battle/Enemies/LetterMonsterProfile.h"
#include "Battle/Enemies/LetterMonsterStats.h"
#include "Battle/Units/EnemyCombatBrain.h"
#include "Engine/UI/Pointer.h"

class BoxCollider;
class LetterTrait;
class MonsterMoveSquashVisual;

// What kind of monster Setup makes.
struct LetterMonsterOrder {
    char letter = 'a';
    int vocabLevel = 1;
    int qualityTier = 0;           // 0..3
    int moveSpeedQualityTier = 0;  // the first run's monsters are weak, but not slow
    bool isSwarmMinion = false;    // a weak copy in a pack, or one that a trait called
};

class LetterMonster : public BattleUnit, public IWorldTap {
public:
    void Setup(const LetterMonsterOrder& order);

    char Letter() const { return _order.letter; }
    int QualityTier() const { return _order.qualityTier; }
    bool IsSwarmMinion() const { return _order.isSwarmMinion; }
    float MaxHp() const { return _maxHp; }
    float MoveSpeed() const { return _moveSpeed; }  // units a second, before statuses

    // --- As a unit ---
    void TakeDamage(float amount, DamageType damageType, bool isCritical) override;
    bool IsDead() const override { return _maxHp > 0.0f && _hp <= 0.0f; }
    void ApplyRecoil(Vector2 direction, float force) override { _recoilVelocity = direction.Normalized() * force; }
    float HealByMaxHpFraction(float share) override;
    bool HasHpBar() const override { return true; }
    float HpNormalized() const override { return _maxHp > 0.0f ? Math::Clamp01(_hp / _maxHp) : 0.0f; }
    bool IsHiddenFromAim() const override;
    bool IsPassedByProjectiles() const override;
    bool IsInvisible() const override { return IsHiddenFromAim(); }
    float ContactDamage() const override { return _damage; }
    void AlertFromAlly(Vector2 threat) override;

    // --- By traits and the spawner ---
    void DieFromTraitSuicide();
    void ConfigureAsBossEscort(float distToBoss);
    // Gives a summoned copy these shares of a full monster's hit points and damage, instead of a swarm copy's.
    void ScaleAsTraitSummon(float hpShare, float damageShare);

    void OnFirstFrame() override;
    void OnFixedStep() override;
    void OnDestroy() override;
    void OnWorldTap(PointerEvent&) override;

protected:
    // The numbers in which melee and ranged monsters differ.
    struct Build {
        float hitboxSize;
        float swarmHp, swarmDamage, swarmSpeed, swarmBodyScale;
        float gaitAmplitude, gaitTilt;
        float firstDashMin, firstDashMax;  // seconds
        float escortSpeedMul, escortChaseRange;
        int expOffset, goldOffset;  // from the letter's character code
    };
    virtual const Build& GetBuild() const = 0;
    virtual bool IsRanged() const = 0;
    virtual LetterMonsterCoreStats CoreStats() const = 0;
    virtual void SetUpReach(const LetterMonsterProfile::Profile& profile) = 0;  // speed, ranges, cooldowns
    virtual void MakeBodyWithoutPicture(SceneNode& visual) = 0;
    virtual void Act(BattleUnit& target) = 0;  // one step with a target in range
    virtual void ActCharmed() = 0;

    // --- For the steps of both kinds ---
    float DistanceTo(const BattleUnit& target) const;
    bool IsMeleeContact(const BattleUnit& target, float slack) const;
    void Regenerate();
    EnemyLocomotion::MoveResult PlanWalk(const EnemyAiIntent& intent);
    void Commit(EnemyLocomotion::MoveResult move, Vector2 extra, Vector2 toward);  // adds the recoil
    void DriftWithRecoil(Vector2 toward);
    BattleUnit* NearestThreatWithin(float range) const;
    float RollDamage() const;  // of one blow, with its critical chance and what auras add

    LetterMonsterOrder _order;
    LetterMonsterSpecial _special = LetterMonsterSpecial::None;
    LetterTraitId _trait = LetterTraitId::None;
    LetterMonsterCombatStats _letterStats{'a', 1};
    float _hp = 0.0f, _maxHp = 0.0f;
    float _damage = 0.0f;  // of one blow or shot
    float _def = 0.0f, _resist = 0.0f;
    float _moveSpeed = 0.0f, _chaseRange = 0.0f;
    float _dashTimer = 0.0f;

    EnemyCombatBrain _brain;
    EnemyLocomotion _locomotion;
    Neighbour<PhysicsBody> _body{*this};
    Neighbour<LetterTrait> _traitPart{*this};
    Ref<BoxCollider> _hitbox;
    Ref<BattleUnit> _player;
    Ref<BattleMap> _map;

private:
    void ApplyTierAndTrait();
    void ApplySwarm();
    void BuildBody(const LetterMonsterProfile::Profile& profile);
    bool IsAsleep() const;
    void WakeNeighbours();
    void Die();
    void PayReward();

    Vector2 _recoilVelocity;
    float _rewardMul = 1.0f;
};
