// A spinning blade of ice: flies out on a wide arc, cuts everybody that it passes again and again, and comes back to the
// player's hand. It may circle the player first, drift to enemies, and send copies on or home.
#pragma once

#include <optional>
#include <unordered_map>

#include "Battle/Relics/LiveShot.h"
#include "Battle/Relics/RelicOrbitFlight.h"
#include "Battle/Relics/WeaponHits.h"
#include "Battle/Relics/WeaponLoopSound.h"

struct BoomerangOrder {
    Ref<SceneNode> Player;
    Vector2 From, Direction;  // its way begins there and bends to the left
    float Ahead = 0.4f;       // it appears this far along its way
    float AttackRange = 0.0f;
    float LifeSeconds = 0.0f;
    float Damage = 0.0f;  // of one cut
    bool IsCritical = false;
    int Tier = 1;
    float Scale = 0.0f;  // how much larger it is: 0.2 = by 20 %
    bool TrimsCooldowns = false;
    float HomingDegPerSec = 0.0f;
    int Ricochets = 0;  // copies that it throws at others, one for each new enemy
    int Splits = 0;     // copies that fly home after its first cut
    int OrbitLaps = 0;
    float OrbitRadius = 0.0f;
    bool FliesHome = false;
};

class RelicBoomerangProjectile : public Component {
public:
    static RelicBoomerangProjectile& Spawn(const BoomerangOrder& order);

    static float ResolveLifetime(float durationMul);
    // The direction to throw in, so that the arc passes through `target`: to the right of it.
    static Vector2 DirectionToHit(Vector2 from, Vector2 target, float attackRange);

    void OnFrame() override;

private:
    void Begin();
    void BeginArc(Vector2 from);
    void BuildVisual();
    void SetFrozenFor(float seconds);

    void Circle(float delta);
    void FlyArc(float delta);
    void DriftToEnemy(float delta);
    void FlyHome(float delta);
    void MoveTo(Vector2 next);

    void TickCut();
    void Cut(BattleUnit& enemy);
    void SendHome();
    void Ricochet(BattleUnit& enemy);
    float CutRadius() const;

    BoomerangOrder _order;  // its counters run down
    RelicOrbitFlightState _orbit;
    Vector2 _arcCenter, _homeCenter;
    float _arcRadius = 0.0f, _arcAngle = 0.0f;
    float _arcLeft = 0.0f;                            // degrees to fly before it turns home
    std::unordered_map<uint32_t, double> _nextCutAt;  // by the id of the unit; game clock
    float _frozenFor = 0.0f;
    FirstHitCooldownTrim _cooldownTrim;
    LiveShot _live;
    WeaponLoopSound _loop{"f"};
};
