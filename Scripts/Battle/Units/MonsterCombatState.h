// What skills, relics and auras have done to an enemy. Nothing does anything to one yet.
#pragma once

class SceneNode;

class MonsterCombatState {
public:
    static bool IsCharmAlly(const SceneNode& /*unitRoot*/) { return false; }  // charmed: fights for the player
};
