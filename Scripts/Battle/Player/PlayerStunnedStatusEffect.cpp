#include "Battle/Player/PlayerStunnedStatusEffect.h"

void PlayerStunnedStatusEffect::ApplyOrRefresh(SceneNode*, float) {}
