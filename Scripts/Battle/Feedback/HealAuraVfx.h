// Green motes that rise around a unit as long as an area heals it: the player in a rune spring, monsters near a healer.
// Areas may overlap; the last one that the unit leaves takes the motes away.
#pragma once

#include "Engine/Scene/SceneNode.h"

class ParticleSystem;

class HealAuraVfx : public Component {
public:
    static void RegisterOn(SceneNode* unit);    // an area begins to heal it
    static void UnregisterOn(SceneNode* unit);  // and ends

private:
    ParticleSystem& Motes();

    Ref<ParticleSystem> _motes;  // made at the first healing
    int _activeSources = 0;
};
