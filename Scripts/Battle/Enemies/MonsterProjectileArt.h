// The pictures of monsters' shots: small letters for monsters, and for bosses larger ones that point where they fly and
// grow with the boss's word.
#pragma once

#include <string_view>

#include "Engine/Base/Math.h"

class SceneNode;

namespace MonsterProjectileArt {

inline constexpr float DefaultWorldWidth = 0.48f;

// Both give the node a sprite, or a coloured square for what has none.
void ApplyVisual(SceneNode& shot, char letter, float worldWidth);
void ApplyBossVisual(SceneNode& shot, char letter, Vector2 flightDir, std::string_view bossWord);

char ResolveFirstLetter(std::string_view word);  // lower case; a without any
float ResolveBossProjectileWidth(std::string_view word);
Color ResolveBossProjectileTint(char letter);  // every letter has a hue of its own

}  // namespace MonsterProjectileArt
