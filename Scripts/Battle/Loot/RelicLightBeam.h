// The column of light over a relic on the ground: the better its tier, the taller and brighter.
#pragma once

class SceneNode;

namespace RelicLightBeam {

float ScaleForTier(int tier);
void Build(SceneNode& relic, int tier);

}  // namespace RelicLightBeam
