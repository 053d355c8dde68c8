// A small black hole: flies out, stays where its way ends, and pulls in and hurts everybody around it until it collapses.
#pragma once

#include <unordered_set>

#include "Battle/Relics/RelicOrbitFlight.h"
#include "Battle/Relics/WeaponHits.h"
#include "Battle/Relics/WeaponLoopSound.h"

class PhysicsBody;

struct BlackHoleOrder {
    Ref<SceneNode> Player;
    Vector2 From, Direction;  // its way is measured from there
    float Ahead = 0.35f;      // it appears this far along its way
    float Radius = 0.0f;
    float LifeSeconds = 0.0f;  // runs down once it has stopped
    float MaxTravel = 0.0f;
    float Damage = 0.0f;  // of one tick
    bool IsCritical = false;
    int Tier = 1;
    bool TrimsCooldowns = false;
    float HomingDegPerSec = 0.0f;
    int Splits = 0;  // black holes that it sends out when an enemy reaches its centre
    int OrbitLaps = 0;
    float OrbitRadius = 0.0f;
};

class RelicBlackHoleField : public Component {
public:
    static constexpr int Order = 250;  // after monsters have moved and consumed their pull

    static constexpr float BaseRadius = 2.255f;
    static constexpr float BaseLingerSec = 1.55f;
    static constexpr float DamageAtkMul = 0.6f;  // × that of a shot
    static float MaxTravelDistance(float totalAttackRange, float scalePercent);

    static RelicBlackHoleField& Spawn(const BlackHoleOrder& order);
    // How far all black holes together pull this body in this physics step. Zero if called again in the same step.
    static Vector2 ConsumeDisplacement(PhysicsBody& body);

    void OnFrame() override;
    void OnFixedStep() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void Fly(float delta);
    void TickField(float delta);
    void Strike(BattleUnit& enemy, CombatImpactContactKind contact);
    Vector2 DisplacementToward(Vector2 place, bool isBoss) const;
    static Vector2 CombinedDisplacement(Vector2 place, bool isBoss);
    void TrySplitAtCore(BattleUnit& arrived);
    void Collapse();

    BlackHoleOrder _order;  // its counters run down
    RelicOrbitFlightState _orbit;
    float _flown = 0.0f;  // units, since its laps
    bool _lingers = false;
    float _untilTick = 0.0f;
    std::unordered_set<uint32_t> _inWell;  // ids of the units that the last tick hit
    FirstHitCooldownTrim _cooldownTrim;
    WeaponLoopSound _loop{"e"};
};
