// The player's mana: extra projectiles and skills spend it, time brings it back. Every change is announced.
#pragma once

#include "Engine/Scene/Component.h"

class PlayerStats;

class PlayerMana : public Component {
public:
    float Mana() const { return _mana; }
    float MaxMana() const { return _maxMana; }
    float ManaNormalized() const { return _maxMana > 0.0f ? Math::Clamp01(_mana / _maxMana) : 0.0f; }

    bool TryConsume(float amount);  // all of it or nothing
    void Restore(float amount);
    void RestorePercent(float ratio);  // of the largest amount
    void SetMaxMana(float newMax, bool refill);

    void OnFrame() override;

private:
    void Set(float mana);

    float _maxMana = 100.0f, _mana = 100.0f;
    Neighbour<PlayerStats> _stats{*this};
};
