// A mine of the player: lies still, is soon hardly to be seen, and blows up under the first enemy that steps on it. One
// that nobody finds vanishes without a blast.
#pragma once

#include <span>

#include "Engine/Scene/SceneNode.h"

struct MineOrder {
    Vector2 Place;    // if another mine lies there, this one goes beside it,
    Vector2 AsideTo;  // in this direction if there is room
    int Tier = 1;
    float Scale = 0.0f;  // how much larger it is: 0.2 = by 20 %
    float LifeSeconds = 0.0f;
    float Damage = 0.0f;  // to everybody in the blast
    bool IsCritical = false;
    Ref<SceneNode> Player;
};

class RelicMineHazard : public Component {
public:
    static constexpr float BaseLifeSec = 9.0f;
    static constexpr float DamageMul = 4.0f;  // × that of a shot

    static RelicMineHazard& Bury(const MineOrder& order);
    // The nearest free place, in rings around the wanted one.
    static Vector2 ResolveBuryPosition(Vector2 desired, float visualDiameter, std::span<const Vector2> occupied,
                                       Vector2 preferDir);

    void OnFrame() override;

private:
    void Show();
    void Detonate();

    MineOrder _order;
    float _age = 0.0f;
};
