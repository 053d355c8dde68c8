// The pictures of letters: capitals fight hand to hand, small letters shoot, and a boss is a word of small ones. Better
// monsters are tinted.
#pragma once

#include <string_view>

#include "Engine/Base/Math.h"
#include "Engine/Resources/Assets.h"

class SceneNode;
class WorldView;

namespace LetterMonsterArt {

// What the body hangs on: walking, flinching and jittering move this node, never the unit itself.
SceneNode& CreateBodyVisual(SceneNode& parent);

SpritePtr LoadLetterSprite(char letter, bool useUppercaseSprite);  // none for what is no letter
Color GetQualityTint(int tier, bool isRanged);
Color GetQualityTintMesh(int tier, bool isRanged);  // for bodies without a picture
void ApplyBodyRendererSorting(WorldView& body);

// Lines a word up in letters, centred on the parent. A space leaves the gap of a letter; other characters that are no
// letters are left out. None without any letter.
SceneNode* BuildWordComposite(SceneNode& parent, std::string_view word, Color tint, bool useLowercaseSprites);
float EstimateBossWordWidth(std::string_view word);

}  // namespace LetterMonsterArt
