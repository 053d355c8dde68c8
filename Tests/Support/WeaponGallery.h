// What words do as weapons, against real monsters: "type tree 5" arms the hero with a word of tier 5.
#pragma once

void BuildWeaponGallery();
