/*
 * Fires one fan of shots, with a single sound for all of them.
 */
#include "Battle/Relics/Forms/ProjectileFan.h"
#include "Battle/Relics/WeaponForm.h"

namespace {

void Fire(const WeaponShot& shot) {
    shot.PlayFireSound();
    ProjectileFan::Fire(shot);
}

}  // namespace

const WeaponForm WeaponForms::Missile = {.Fire = Fire};
