// A relic word's first letter decides how it fights: eight letters give weapons, all others parts that strengthen one.
// Its place among the equipped words decides what it is good for there: the first weapon from the left is the main one,
// the second fires along, later ones don't fire.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Core/DamageType.h"

enum class RelicDeliveryForm {
    None,  // a part
#define WEAPON_FORM(name, ...) name,
#include "Word/RelicDeliveryForms.def"
};

enum class RelicEquipRole {
    Unknown = 0,  // a word without letters
    MainWeapon = 1,
    SecondaryWeapon = 2,
    DisabledWeapon = 3,
    Part = 4,
    DisabledPart = 5,  // there is no weapon to strengthen
};

// Lists hold the equipped words in their order, from the left end of the capacity bar.
namespace RelicDeliveryRules {

using Words = std::vector<std::string>;

// --- One word ---
char FirstLetter(std::string_view english);  // upper case; 0 for a word without letters
RelicDeliveryForm FormOf(std::string_view english);
bool IsDeliveryWord(std::string_view english);  // a weapon
bool IsPartWord(std::string_view english);      // both are false for a word without letters

// --- One form ---
std::string SlugOf(RelicDeliveryForm form);  // names its pictures and sounds: "r1", "m3" …; empty for parts
RelicDeliveryForm FormFromSetSlug(std::string_view setSlugLower);
std::string DisplayName(RelicDeliveryForm form);  // "零件" for parts
std::string FormTypeBlurb(RelicDeliveryForm form);
DamageType FormDamageType(RelicDeliveryForm form);
std::string_view WeaponLetters();  // the first letters of all weapons, by the alphabet

// --- Among the equipped words ---
RelicEquipRole RoleAt(int equippedIndex, const Words& englishes);
int CountDelivery(const Words& englishes);
int IndexOfNthDelivery(const Words& englishes, int n);  // n counts from 1; -1 when there are fewer
bool CanFireAt(int equippedIndex, const Words& englishes);
bool ShouldMarkCapacityDanger(int equippedIndex, const Words& allEquipped);  // doesn't fire, or has no weapon

// --- What the player reads about a role ---
std::string EffectivenessTag(RelicEquipRole role);  // "<主武器>"; empty for Unknown
std::string EffectivenessBlurb(RelicEquipRole role);
bool EffectivenessIsDanger(RelicEquipRole role);
std::string FormatCapacityBarLabel(std::string_view english, RelicEquipRole role, int maxChars);
bool CapacityBarLabelIsDanger(RelicEquipRole role);
std::string TruncateEnglish(std::string_view english, int maxChars);
std::string FormatHudListRoleMark(RelicEquipRole role);  // " [主]", " [副]" or nothing

}  // namespace RelicDeliveryRules
