/*
 * Recognises the player's collider by its node's tag or by a PlayerController; null is no player.
 */
#include "Battle/Player/ProximityInteractGate.h"

#include "Battle/Player/PlayerController.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Scene/SceneNode.h"

bool ProximityInteractGate::IsPlayerCollider(const Collider* other) {
    return other && (other->Node().Tag() == "Player" || other->Get<PlayerController>());
}
