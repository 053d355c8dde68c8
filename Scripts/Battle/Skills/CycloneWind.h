// The wind around the player while the cyclone's burst of speed lasts: under the feet, on the body, and behind a
// running player. It goes by itself.
#pragma once

#include "Engine/Scene/SceneNode.h"

class PhysicsBody;
class PlayerCombatBuffs;
class SpriteView;

class CycloneWind : public Component {
public:
    static constexpr int Order = 250;  // before PlayerBattleVisual, whose flashes lie over it

    void OnCreate() override;
    void OnLateFrame() override;
    void OnDestroy() override;

private:
    void Streak(Vector2 velocity, float pulse);

    Ref<SpriteView> _feet, _aura;
    float _sinceStreak = 0.0f;
    Neighbour<PlayerCombatBuffs> _buffs{*this};
    Neighbour<PhysicsBody> _body{*this};
};
