// A scene that shows everything that drops: gold, diamonds, items, a relic of each tier, and a hero who falls and rises.
#pragma once

void BuildLootGallery();
