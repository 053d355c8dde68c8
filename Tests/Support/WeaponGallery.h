// What words do as weapons, against real monsters: type a letter for its weapon, a digit for the tier.
#pragma once

void BuildWeaponGallery();
