// Marks its node on the minimap, once the ground there is known: shops, springs, chests, crystals and altars have one, and
// destroy it when there is nothing left to find, as in an opened chest.
#pragma once

#include "Engine/Scene/Component.h"

class MapLandmark : public Component {
public:
    enum class Kind { Shop, Spring, Chest, Crystal, Altar };

    Kind What = Kind::Shop;
};
