// A circle of runes on the floor that gives back health and mana while the player stands in it.
#pragma once

#include "Battle/Features/RuneSpringArt.h"

class RuneSpringZone : public Component {
public:
    // Shares of the largest health and mana that come back within a second.
    void Configure(float radius, float healMaxHpFractionPerSec, float manaMaxFractionPerSec);

    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;
    void OnFrame() override;

private:
    void ApplyRegen() const;
    void Highlight();

    float _radius = 2.2f;
    float _healMaxHpFractionPerSec = 0.1f, _manaMaxFractionPerSec = 0.08f;
    Ref<SceneNode> _guest;  // the player, while they stand in it
    float _untilTick = 0.0f;

    RuneSpringArt _art;
    float _nearHighlight01 = 0.0f;
};
