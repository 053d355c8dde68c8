// A unit for tests: of any kind, with a box that can be hit, that counts what happens to it.
#pragma once

#include "Battle/Units/BattleEnemyRegistry.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"

// Stands in for a unit of a chosen kind and records the hits, recoil and alerts it gets, so a test
// can read them from its public fields. Create builds the node with its collider and body; Enemy
// also enters the unit in BattleEnemyRegistry. Losing all hp makes IsDead true but removes
// nothing, so further hits still count.
class TestUnit : public BattleUnit {
public:
    static TestUnit& Create(Kind kind, Vector2 position, float hp = 100.0f) {
        SceneNode& node = SceneNode::Create("TestUnit");
        node.SetPosition(position);
        node.Add<BoxCollider>();
        node.Add<PhysicsBody>();
        node.Add<MonsterCombatState>();
        auto& unit = node.Add<TestUnit>();
        unit.kind = kind;
        // Both are set, so HpNormalized starts at 1.
        unit.hp = unit.maxHp = hp;
        return unit;
    }
    // In the registry, as real enemies are.
    static TestUnit& Enemy(Vector2 position, float hp = 100.0f, Kind kind = Kind::MeleeMonster) {
        TestUnit& unit = Create(kind, position, hp);
        BattleEnemyRegistry::Register(&unit);
        return unit;
    }

    Kind UnitKind() const override { return kind; }
    void TakeDamage(float amount, DamageType type, bool isCritical) override {
        hp -= amount;
        ++hits;
        lastType = type;
        lastWasCritical = isCritical;
        // Last, so that the callback already sees the new hp and hits.
        if (onHit) onHit();
    }
    bool IsDead() const override { return hp <= 0.0f; }
    void ApplyRecoil(Vector2 direction, float force) override { recoil = direction * force; }
    bool IsHiddenFromAim() const override { return isCloaked; }
    bool IsPassedByProjectiles() const override { return isCloaked; }
    bool HasHpBar() const override { return kind != Kind::Crystal; }
    // hp may fall below zero: -20 of 100 still gives 0.
    float HpNormalized() const override { return std::max(hp, 0.0f) / maxHp; }
    void AlertFromAlly(Vector2) override { ++alerts; }

    Kind kind = Kind::MeleeMonster;
    float hp = 100.0f, maxHp = 100.0f;
    bool isCloaked = false;
    int hits = 0, alerts = 0;
    DamageType lastType = DamageType::Physical;
    bool lastWasCritical = false;
    Vector2 recoil;
    std::function<void()> onHit;
};
