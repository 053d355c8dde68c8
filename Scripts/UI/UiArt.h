// One sprite for each common piece of the interface. An artist may supply a picture under "Art/UI/"; what isn't there
// is painted in code.
#pragma once

#include "Engine/Resources/Assets.h"

enum class SkillId;

struct UiArtCatalog {
    SpritePtr verticalBarTrack, hpFillStrip, hpFillStripAlt, mpFillStrip;
    SpritePtr expBarTrack, expBarFill;
    SpritePtr panelPrimarySliced, panelSecondarySliced, panelDarkFlat;
    SpritePtr buttonNeutral, buttonPrimary, buttonSkill, buttonDanger, buttonMuted, slotFrame;
    SpritePtr taskCardHeader, chipCurrency, joystickRing, joystickKnob;
    SpritePtr spellingCellEmpty, spellingCellLetter;
};

namespace UiArt {

const UiArtCatalog& Current();

}  // namespace UiArt

namespace GameSkillIconSprite {

SpritePtr CreateSkillIcon(SkillId id);  // none, with one warning, when there is no picture

}  // namespace GameSkillIconSprite
