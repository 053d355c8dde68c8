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

    // The few who can stop a monster, in the order in which they came: letter monsters let each other pass, and nobody
    // needs to look for the others in their crowd.
    static const std::vector<Ref<CharacterBlockerIdentity>>& StoppersOfMonsters();

    Kind BlockerKind = Kind::Player;
};
