// What words do as weapons, against real monsters: "type tree 5" arms the hero with a word of tier 5.
// "type calm" leaves a few quiet targets.
#pragma once

void BuildWeaponGallery();
