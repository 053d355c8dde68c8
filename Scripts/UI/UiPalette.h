// The colours of the whole interface: 36 base colours, and names for the roles in which they are used.
#pragma once

#include "Engine/Base/Colors.h"

namespace UiPalette {

// Takes red, green and blue as two hex digits each: 0xFF3D67 has red FF, green 3D and blue 67.
constexpr Color Hex(uint32_t rgb) { return Colors::FromRgb(rgb); }

// P01 to P06 run from dark to lighter blue and serve as the surface colours below. Base names are
// also used directly: UiArt paints fallbacks with P07, P11 and P24, and the weapon badge falls
// back to P05. Changing a value therefore reaches further than the roles listed here.
inline constexpr Color P01 = Hex(0x121829);
inline constexpr Color P02 = Hex(0x182238);
inline constexpr Color P03 = Hex(0x202E4C);
inline constexpr Color P04 = Hex(0x283D63);
inline constexpr Color P05 = Hex(0x38517D);
inline constexpr Color P06 = Hex(0x3E547D);
// Darker than P01, so it stands outside the rising order of its neighbours.
inline constexpr Color P07 = Hex(0x040811);
inline constexpr Color P08 = Hex(0xCDD1DB);
inline constexpr Color P09 = Hex(0x9FACD0);
inline constexpr Color P10 = Hex(0x42568D);
inline constexpr Color P11 = Hex(0x334676);
inline constexpr Color P12 = Hex(0x7688BC);
// From here to P20, and again from P25 to P36, the accents come in pairs, a bright tone followed
// by its darker one. The Pressed roles rely on that order: Cta is P13 and CtaPressed is P14.
inline constexpr Color P13 = Hex(0x1D9FFF);
inline constexpr Color P14 = Hex(0x0073D2);
inline constexpr Color P15 = Hex(0x18B56F);
inline constexpr Color P16 = Hex(0x129B5F);
inline constexpr Color P17 = Hex(0xFFBB33);
inline constexpr Color P18 = Hex(0xE48700);
inline constexpr Color P19 = Hex(0xFF3D67);
inline constexpr Color P20 = Hex(0xB82247);
// P21 to P24 go from white to a greyish blue, and the text roles take them in that order, from
// primary to disabled.
inline constexpr Color P21 = Hex(0xFFFFFF);
inline constexpr Color P22 = Hex(0xF2F6FF);
inline constexpr Color P23 = Hex(0xD7E3FF);
inline constexpr Color P24 = Hex(0x8AA0CC);
inline constexpr Color P25 = Hex(0x8A5BFF);
inline constexpr Color P26 = Hex(0x6C3DE1);
inline constexpr Color P27 = Hex(0xFF8A3D);
inline constexpr Color P28 = Hex(0xD9681F);
inline constexpr Color P29 = Hex(0xC7FF4D);
inline constexpr Color P30 = Hex(0x8BCF1F);
inline constexpr Color P31 = Hex(0x62F0FF);
inline constexpr Color P32 = Hex(0x2CB6D1);
inline constexpr Color P33 = Hex(0xFF66C4);
inline constexpr Color P34 = Hex(0xC93E95);
inline constexpr Color P35 = Hex(0xFFE9A3);
inline constexpr Color P36 = Hex(0xC7A85B);

inline constexpr Color SurfaceDeep = P01;
inline constexpr Color SurfaceMain = P02;
inline constexpr Color SurfacePanel = P03;
inline constexpr Color SurfaceCard = P04;
inline constexpr Color SurfaceHover = P05;
inline constexpr Color SurfaceSelected = P06;
inline constexpr Color BorderStrong = P07;
inline constexpr Color BorderHighlight = P08;
inline constexpr Color BorderSoft = P11;
inline constexpr Color TextPrimary = P21;
inline constexpr Color TextSecondary = P22;
inline constexpr Color TextWeak = P23;
inline constexpr Color TextDisabled = P24;
inline constexpr Color Cta = P13;
inline constexpr Color CtaPressed = P14;
inline constexpr Color Success = P15;
inline constexpr Color SuccessPressed = P16;
inline constexpr Color Warning = P17;
inline constexpr Color WarningPressed = P18;
inline constexpr Color Danger = P19;
inline constexpr Color DangerPressed = P20;
inline constexpr Color Arcane = P25;
inline constexpr Color ArcanePressed = P26;
inline constexpr Color ElementFire = P27;
inline constexpr Color ElementFirePressed = P28;
inline constexpr Color ElementToxic = P29;
inline constexpr Color ElementToxicPressed = P30;
inline constexpr Color ElementIce = P31;
inline constexpr Color ElementIcePressed = P32;
inline constexpr Color Mystic = P33;
inline constexpr Color MysticPressed = P34;
inline constexpr Color Relic = P35;
inline constexpr Color RelicPressed = P36;
// The same base colour as TextPrimary, so tinting P21 to soften the texts would also change what
// is meant to be pure white.
inline constexpr Color White = P21;
inline constexpr Color Transparent = Color::Clear;
// These share base colours with other roles: SkillAoe is ElementFire's P27, SkillSingleTarget is
// Danger's P19. To recolour one skill category alone, point its name at another colour and leave
// the base value as it is.
inline constexpr Color SkillMobility = P31;
inline constexpr Color SkillSingleTarget = P19;
inline constexpr Color SkillAoe = P27;
inline constexpr Color SkillControl = P25;
inline constexpr Color SkillSummon = P29;
inline constexpr Color SkillAura = P35;
inline constexpr Color SkillOther = P24;

// The plates have values of their own, so edits to the base colours don't reach them. There is
// none for SkillOther; code that picks a plate by category needs its own choice there.
inline constexpr Color SkillPlateMobility = Hex(0x2A84D2);
inline constexpr Color SkillPlateSingleTarget = Hex(0xC84844);
inline constexpr Color SkillPlateAoe = Hex(0xE47626);
inline constexpr Color SkillPlateControl = Hex(0x7656C4);
inline constexpr Color SkillPlateSummon = Hex(0x34A89C);
inline constexpr Color SkillPlateAura = Hex(0xF5E28A);

}  // namespace UiPalette
