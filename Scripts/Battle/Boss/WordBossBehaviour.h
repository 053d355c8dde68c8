// A task's word as a boss: its letters move as one body, hunt the player and fight with the traits of all letters. The
// director makes it, and removes it when its ceremony or its time is over.
//
// Each way of moving and striking is a class of its own (BossLunge, BossBreakout, BossDash, BossShooter); this one decides
// which of them has the step.
#pragma once

#include "Battle/Boss/BossBreakout.h"
#include "Battle/Boss/BossDash.h"
#include "Battle/Boss/BossLetterTraitKit.h"
#include "Battle/Boss/BossLunge.h"
#include "Battle/Boss/BossShooter.h"
#include "Battle/Enemies/BossLetterTraitScaled.h"
#include "Battle/Units/EnemyCombatBrain.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Physics/PhysicsBody.h"

class BoxCollider;
class LetterTrait;

class WordBossBehaviour : public BattleUnit {
public:
    static WordBossBehaviour& Create(const WordEntry& word, int vocabId, Vector2 position);

    const WordEntry& Entry() const { return _entry; }
    bool IsRangedBoss() const { return _isRanged; }
    bool IsAggro() const { return _isAggro; }
    std::string ThreatBannerLine() const {
        return _kit.FormatThreatLine(BossLetterTraitKit::MaxThreatLabels, _isRanged);
    }
    float MaxHp() const { return _maxHp; }

    // --- As a unit ---
    Kind UnitKind() const override { return Kind::Boss; }
    void TakeDamage(float amount, DamageType damageType, bool isCritical) override;
    bool IsDead() const override { return _isDead; }
    void ApplyRecoil(Vector2 direction, float force) override;
    bool RecoilsFromOwnBlow() const override { return !_isRanged; }
    bool HasHpBar() const override { return true; }
    float HpNormalized() const override { return _maxHp > 0.0f ? Math::Clamp01(_hp / _maxHp) : 0.0f; }
    float HealByMaxHpFraction(float share) override;
    bool IsHiddenFromAim() const override;
    float ContactDamage() const override { return _atk; }
    void AlertFromAlly(Vector2 threat) override;  // also when the player first sees it

    void OnFirstFrame() override;
    void OnFixedStep() override;
    void OnDestroy() override;

    // --- For its ways of fighting ---
    const BossLetterTraitKit& Kit() const { return _kit; }
    const BossLetterTraitScaled& Signature() const { return _sig; }
    const BattleMap* Map() const { return _map.Get(); }
    PhysicsBody& Body() const { return *_body; }
    SceneNode& VisualRoot() const { return *_visualRoot; }
    Vector2 Place() const { return Node().Position(); }
    float ExtentTowards(Vector2 direction) const;  // from its middle to its edge
    float MoveSpeed() const { return _moveSpeed; }
    float GroundSpeedMul() const;
    float MeleeCooldown() const { return _meleeCooldown; }
    bool IsBusyMoving() const { return _lunge.IsRunning() || _breakout.IsCharging(); }
    bool IsHeldByTrait() const;            // it neither walks, dashes nor breaks out
    void StrikeMelee(BattleUnit& target);  // one blow with all that comes with it
    float OutgoingDamage(float base) const;
    float TakeStunSeconds();  // of the next hit; 0 without the trait or too soon after the last
    void Reveal();            // ends its stealth: it attacks or dies
    void ForgetRecoil() { _recoilVelocity = {}; }
    void ResetNavigation() { _locomotion.ResetNavigation(); }
    void CutOffLunge() { _lunge.CutOff(); }
    bool Walk(const EnemyAiIntent& intent, float speedMul);  // whether it got anywhere
    bool IsTouching(const BattleUnit& target) const;

private:
    void Setup(const WordEntry& word, int vocabId);
    void SetUpStats(int vocabLevel);
    void BuildBody();
    void Die();

    BattleUnit* FindTarget();  // none while nobody is in range
    void Fight(BattleUnit& target);
    void FightHandToHand(BattleUnit& target, float distance);
    void FightFromAfar(BattleUnit& target, float distance);
    void DriftWithRecoil(Vector2 toward);

    WordEntry _entry;
    BossLetterTraitKit _kit;
    BossLetterTraitScaled _sig = BossLetterTraitScaled::Resolve(1);
    bool _isRanged = false, _isDead = false, _isAggro = false;
    float _hp = 0.0f, _maxHp = 0.0f;
    float _atk = 0.0f, _def = 0.0f, _resist = 0.0f;
    float _regenShare = 0.0f;  // of the full hit points, a second
    float _moveSpeed = 0.0f;
    float _meleeCooldown = 0.6f, _meleeRange = 1.85f;
    float _preferredDist = 13.0f;
    float _stunCooldown = 0.0f;
    Vector2 _recoilVelocity;
    double _pushedAt = -1.0;  // game clock

    EnemyCombatBrain _brain;
    EnemyLocomotion _locomotion;
    BossLunge _lunge{*this};
    BossBreakout _breakout{*this};
    BossDash _dash{*this};
    BossShooter _shooter{*this};

    Neighbour<PhysicsBody> _body{*this};
    Ref<BoxCollider> _hitbox;
    Ref<SceneNode> _visualRoot;
    Ref<BattleUnit> _player;
    Ref<BattleMap> _map;
    std::vector<Ref<LetterTrait>> _traits;
};
