// The fonts of the interface. One line may mix Chinese, English and phonetic transcriptions; the phonetic font is the
// first fallback of all others, so that all letters of a transcription come from the same font.
#pragma once

#include "Engine/Resources/Assets.h"

class UiText;
class WorldText;

namespace BattleHudFontProvider {

FontPtr Get();                  // Chinese first; serves every text
FontPtr GetLatin();             // plain Latin letters; see TmpTextHelper
FontPtr GetForDamageNumbers();  // made of pixels: digits, "+" and capitals

// Phonetic symbols and the sharpness of battle texts, for a label that has its font already.
void ApplyTextStyle(UiText* label);
void ApplyTextStyle(WorldText* label);

}  // namespace BattleHudFontProvider
