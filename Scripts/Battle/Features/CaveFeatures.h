// All that the player comes upon in the cave, for the map to place (see FeaturePlacer).
#pragma once

#include "Battle/Map/BattleMap.h"

namespace CaveFeatures {

MapFeatureMakers Makers();

}  // namespace CaveFeatures
