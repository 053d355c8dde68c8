// How some enemies bend the player's shots aside. A shot keeps one of these and tells it where it flies:
//
//     _direction = _deflection.Bend(_direction, position, flownInThisFrame);
#pragma once

#include "Battle/Units/BattleUnit.h"

class ShotDeflection {
public:
    struct Deflector {
        Ref<BattleUnit> unit;  // one that is charmed bends nothing
        float radius = 0.0f;
        float maxDegrees = 0.0f;
    };
    static void Add(const Deflector* deflector);
    static void Remove(const Deflector* deflector);

    ShotDeflection();

    // The same at any frame rate: it acts once for each short stretch flown.
    Vector2 Bend(Vector2 direction, Vector2 position, float distanceFlown);

private:
    Vector2 BendOnce(Vector2 direction, Vector2 position) const;

    float _strength;      // 0..1, drawn once: at full strength no shot would ever hit an elite
    float _flown = 0.0f;  // since it last acted
};
