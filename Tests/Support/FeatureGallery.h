// What stands in the cave and offers itself to the player, with names, buttons and the trail to a boss.
#pragma once

void BuildFeatureGallery();
