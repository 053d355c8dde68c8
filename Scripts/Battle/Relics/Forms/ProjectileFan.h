// What missiles and barrage shots have in common: a fan of flying shots with flashes at the muzzle, joined by arcs.
#pragma once

struct WeaponShot;

namespace ProjectileFan {

void Fire(const WeaponShot& shot);

}  // namespace ProjectileFan
