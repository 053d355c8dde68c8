// The golden light that rises through a fallen player and blooms over the head. On real time.
#pragma once

class SceneNode;

namespace PlayerRevivalBeamVfx {

inline constexpr float ReachBodySeconds = 0.43076923f;  // from its beginning until it has filled the body

void Play(SceneNode& player, float seconds);

}  // namespace PlayerRevivalBeamVfx
