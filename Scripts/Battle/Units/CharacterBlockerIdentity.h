// Says what kind of character a unit is, so that others know whether it stands in their way. Every moving unit carries
// one on its topmost node.
#pragma once

#include <vector>

#include "Engine/Scene/SceneNode.h"

class CharacterBlockerIdentity : public Component {
public:
    enum class Kind { Player = 0, MeleeMonster = 1, RangedMonster = 2, Boss = 3, Turret = 4, Companion = 5 };

    // Marks an object, or changes what it is marked as. Nothing for a missing one.
    static CharacterBlockerIdentity* Ensure(SceneNode* object, Kind kind);

    // The few units that can block a monster, in the order in which they came. Letter monsters don't block each other,
    // so that a search among all of them isn't needed.
    static const std::vector<Ref<CharacterBlockerIdentity>>& StoppersOfMonsters();

    Kind BlockerKind = Kind::Player;
};
