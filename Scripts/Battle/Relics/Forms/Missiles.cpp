#include "Battle/Relics/Forms/ProjectileFan.h"
#include "Battle/Relics/WeaponForm.h"

void WeaponForms::FireMissiles(const WeaponShot& shot) {
    shot.PlayFireSound();
    ProjectileFan::Fire(shot);
}
