// The lasting sound of a weapon, heard as long as one of these lives: a member of everything that hums on its way.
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
