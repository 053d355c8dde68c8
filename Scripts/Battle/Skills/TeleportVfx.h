// How it looks when the player is suddenly somewhere else: a flash and a fading image where the player was, a line of
// light, another flash, and the hero popping in. The caller moves the player between the two.
#pragma once

#include "Battle/Feedback/SkillPhase.h"

struct TeleportVfx {
    SkillPhase vanish, arrive;
    Color lineStart, lineEnd;
    Color ghost;  // what the image left behind is blended towards

    void PlayVanish(const SceneNode& player, Vector2 from, Vector2 to) const;
    void PlayArrive(SceneNode& player, Vector2 to, float tintSeconds) const;
};
