// The looping sound of a weapon, which plays as long as one of these objects exists. Flying blades, beams and black
// holes have one as a member.
#pragma once

#include "Audio/GameAudio.h"

class WeaponLoopSound {
public:
    explicit WeaponLoopSound(const char* set) : _set(set) {
        if (GameAudio* audio = GameAudio::Instance()) audio->StartWeaponLoop(_set);
    }
    ~WeaponLoopSound() {
        if (GameAudio* audio = GameAudio::Instance()) audio->StopWeaponLoop(_set);
    }
    WeaponLoopSound(const WeaponLoopSound&) = delete;
    WeaponLoopSound& operator=(const WeaponLoopSound&) = delete;

private:
    const char* _set;
};
