// A flying shot: every missile and barrage shot is one, and so is what the skills Acid Venom and Ball Lightning shoot. It
// may circle the shooter first, turns to enemies when it homes, passes through some, sends copies on, and ends at walls.
// Missiles burst and hit all around. It deals no damage itself: it calls OnHit for each enemy that it hits.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "Battle/Feedback/FramePlayer.h"
#include "Battle/Relics/LiveShot.h"
#include "Battle/Relics/RelicOrbitFlight.h"
#include "Battle/Relics/RelicProjectileArt.h"
#include "Battle/Units/ShotDeflection.h"

struct AttackProjectileOrder {
    Ref<SceneNode> Shooter;
    Vector2 From, Direction;
    // What it looks like, how fast and far it flies, whether it bursts.
    const RelicProjectileSet* Set = nullptr;
    int Tier = 1;
    // `impactDir` is the direction of the flight, or away from the centre of a blast. Called once for each enemy.
    std::function<void(BattleUnit& target, Vector2 impactDir)> OnHit;
    bool IsCritical = false;

    std::optional<float> AttackRange;  // else the player's
    float DurationMul = 1.0f;          // on the time of flight
    float HomingDegPerSec = 0.0f;
    int Penetration = 0;  // enemies that it passes through
    int Ricochets = 0;    // copies that it may send on, from enemy to enemy
    int Splits = 0;       // above 0: divides once
    int OrbitLaps = 0;
    float OrbitRadius = RelicOrbitFlight::ResolveRadius(0.0f);
    float BlastScale = 1.0f;
    bool TrimsCooldowns = false;
    bool IsCopy = false;  // copies don't circle, divide or spark
};

class AttackProjectile : public Component {
public:
    static AttackProjectile& Create(AttackProjectileOrder order);

    void OnFrame() override;

private:
    void Begin();
    void Show();

    // These return false once the flight has ended.
    bool Circle(float delta);
    bool FlyStraight(float delta);
    bool MoveTo(Vector2 next);
    bool Meet(BattleUnit& enemy);

    void Home(float delta);
    const BattleUnit* NearestEnemy() const;
    void ShowFlight(float delta);

    bool Bursts() const { return _order.Set->UsesExplosionAreaDamage(); }
    bool HasHit(const BattleUnit& enemy) const;
    void Burst(Vector2 center);
    void Strike(BattleUnit& enemy);
    void ShowHit(Vector2 at);

    void SendCopy(Vector2 from, Vector2 direction, BattleUnit* spared);
    void Ricochet(BattleUnit& enemy);
    void DivideAtEnd();

    AttackProjectileOrder _order;  // its counters run down
    Vector2 _direction;
    float _speed = 0.0f;
    float _flightSecondsLeft = 0.0f;  // straight on; laps don't count
    float _restsFor = 0.0f;           // a missile stands for a moment where it burst
    std::vector<Ref<BattleUnit>> _hit;
    RelicOrbitFlightState _orbit;
    ShotDeflection _deflection;
    const RelicProjectileArt::Frames* _pictures = nullptr;  // of the flight
    FramePlayer _flightPlayer{14.0f};
    LiveShot _live;
};
