// A mortar that the player puts on the ground: it can't move, lobs shells at the nearest enemy, and holds out for a while.
#pragma once

#include "Battle/Units/BattleUnit.h"

class BattleMap;
class PlayerStats;

class SummonTurretUnit : public BattleUnit {
public:
    // --- Where one can stand: on the way from the player to the aimed place, not too near to the player ---
    static constexpr float PlacementPreviewRadius = 1.43f;
    static Vector2 ResolvePlacementPoint(Vector2 aimPoint, Vector2 playerPos, const BattleMap* map);
    static bool CanPlaceAt(Vector2 point, Vector2 playerPos, const BattleMap* map);

    static void PlayDeployPop(Vector2 place, std::function<void()> onComplete);  // it rises from the ground
    static SummonTurretUnit& Create(Vector2 place, PlayerStats& owner, int level);

    // --- As a unit ---
    Kind UnitKind() const override { return Kind::Turret; }
    void TakeDamage(float amount, DamageType damageType, bool isCritical) override;
    bool IsDead() const override { return _hp <= 0.0f; }
    bool HasHpBar() const override { return true; }
    float HpNormalized() const override { return Math::Clamp01(_hp / _maxHp); }
    void OnOwnerStatsChanged() override;

    void OnFrame() override;
    void OnFixedStep() override;

private:
    void Build();
    BattleUnit* FindNearestHostile() const;
    void Shoot(const BattleUnit& target);
    float StrongestContact() const;  // the damage of the strongest enemy that presses against it
    void Fall();

    Ref<PlayerStats> _owner;
    int _level = 1;
    float _hp = 1.0f, _maxHp = 1.0f;
    float _def = 0.0f, _resist = 0.0f;
    float _atk = 0.0f;  // follows the owner's
    float _lifeRemaining = 0.0f;
    float _untilShot = 0.0f, _untilContact = 0.0f;  // game seconds
    Ref<SceneNode> _picture;
};
