// What skills do to real monsters: "type Fireball 6" casts one at a level, again and again.
#pragma once

void BuildSkillGallery();
