// Walks the player across the map, by stick or keys, and plays out knockbacks.
#pragma once

#include "Engine/Scene/Component.h"

class BattleMap;
class Collider;
class PhysicsBody;
class PlayerCombatBuffs;
class PlayerCombatState;
class PlayerHealth;

class PlayerController : public Component {
public:
    Vector2 LastFacingDirection{0.0f, -1.0f};  // where the player last moved or aimed

    void SetMoveSpeed(float speed) { _moveSpeed = speed; }  // units a second, before multipliers
    void SetFlyCheat(bool enabled);                         // three times as fast, through rock
    bool IsFlyCheatEnabled() const { return _flying; }

    Vector2 GetInputDirection() const;  // not normalised
    bool HasMoveInput() const { return GetInputDirection().SqrLength() > 0.01f; }

    // Replaces a knockback in progress. While one lasts, input doesn't move the player.
    void ApplyKnockback(Vector2 direction, float force, bool ignoreCharacterBlockers);
    void FaceToward(Vector2 worldDirection);

    void OnCreate() override;
    void OnFixedStep() override;

private:
    void Walk(Vector2 input);
    void PlayKnockback();
    void MoveBy(Vector2 delta, bool throughCharacters);
    void ClampToMap();
    Vector2 ResolveWalkable(Vector2 current, Vector2 delta) const;
    Vector2 ClampToMapPos(Vector2 pos) const;

    Ref<BattleMap> _map;
    Neighbour<PhysicsBody> _body{*this};
    Neighbour<Collider> _bodyCol{*this};
    Neighbour<PlayerHealth> _health{*this};
    Neighbour<PlayerCombatBuffs> _buffs{*this};
    Neighbour<PlayerCombatState> _combatState{*this};
    Vector2 _knockbackVelocity;
    float _moveSpeed = 5.0f;
    bool _knockbackIgnoresCharacters = false;
    bool _flying = false;
};
