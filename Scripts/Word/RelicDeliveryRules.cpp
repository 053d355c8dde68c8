/*
 * Classifies words by their first letter and derives each equipped word's role from its place
 * among the weapons. A word goes through FirstLetter and FormOf to a row of Forms; RoleAt combines
 * that with the order of the list, and the firing check, the danger marks and the player's texts
 * build on the role. The two constant tables are the only data, and the compile-time checks guard
 * what the lookups assume about them.
 */
#include "Word/RelicDeliveryRules.h"

#include <algorithm>
#include <array>

#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Text.h"

namespace {

using enum RelicDeliveryForm;
using enum RelicEquipRole;

struct Form {
    RelicDeliveryForm form;
    char letter;
    std::string_view slug;
    const char* name;
    DamageType damage;
    const char* blurb;
};
// The enum and this table include the same list, and None comes first in both, so a form's value
// is also its row number. RowOf depends on that.
constexpr Form Forms[] = {
    {None, 0, "", "零件", DamageType::Physical, "无法攻击。零件词条只强化主武器，对副武器无效"},
#define WEAPON_FORM(name, letter, slug, shownName, damage, blurb) \
    {name, letter, slug, shownName, DamageType::damage, blurb},
#include "Word/RelicDeliveryForms.def"
};

// Each row's value must occur exactly once, by itself. With a duplicate, FindForm would only ever
// reach the first of the two rows.
constexpr bool AreAllDifferent(auto Form::*fact) {
    return std::ranges::all_of(Forms,
                               [fact](const Form& form) { return std::ranges::count(Forms, form.*fact, fact) == 1; });
}
static_assert(AreAllDifferent(&Form::letter) && AreAllDifferent(&Form::slug), "no two forms share a letter or a slug");
// FirstLetter returns upper case, so a form with a small letter could never be found.
static_assert(std::ranges::none_of(Forms, [](const Form& form) { return form.letter >= 'a'; }), "letters are capitals");

// Sorted at compile time into static storage, which is why WeaponLetters can hand out a view of
// it. The first row is skipped, so None must stay there.
constexpr auto SortedLetters = [] {
    std::array<char, std::size(Forms) - 1> letters{};  // parts have none
    std::ranges::transform(std::begin(Forms) + 1, std::end(Forms), letters.begin(), &Form::letter);
    std::ranges::sort(letters);
    return letters;
}();

struct Role {
    RelicEquipRole role;
    const char* tag;
    const char* blurb;
    bool isDanger;
};
constexpr Role Roles[] = {
    {Unknown, "", "", false},
    {MainWeapon, "<主武器>", "装在容量条最左边的武器。零件只强化这把", false},
    {SecondaryWeapon, "<副武器>", "离主武器最近、也能开火，但零件强化不到它", false},
    {DisabledWeapon, "<失效武器>", "同时只能有两把武器开火，第三件打不出去，词条仍然生效", true},
    {Part, "<零件>", "用来强化主武器", false},
    {DisabledPart, "<失效零件>", "还没装会开火的武器，零件暂时不起作用", true},
};
static_assert(EnumNames::HasEachRow(Roles, &Role::role), "a row for each RelicEquipRole, in their order");

// A key outside the table falls back to row 0, which is None for forms and Unknown for roles, so
// callers needn't check.
template <class Row, size_t Count, class Key>
const Row& RowOf(const Row (&rows)[Count], Key key) {
    const auto index = static_cast<size_t>(key);
    return rows[index < Count ? index : 0];
}

template <class Fits>
RelicDeliveryForm FindForm(Fits fits) {
    const auto found = std::ranges::find_if(Forms, fits);
    return found != std::end(Forms) ? found->form : None;
}

}  // namespace

namespace RelicDeliveryRules {

// --- One word ---

char FirstLetter(std::string_view english) {
    for (const char32_t character : Text::Characters(english)) {
        if (!Text::IsLetter(character)) continue;
        const char32_t upper = Text::Upper(character);
        // The '?' isn't zero, so a word that begins with a letter such as é still has a first
        // letter and counts as a part.
        return upper < 128 ? static_cast<char>(upper) : '?';  // a letter that no weapon has
    }
    return '\0';
}

RelicDeliveryForm FormOf(std::string_view english) {
    // A word without letters yields 0, which matches the row of None. FormOf therefore can't tell
    // it from a part; IsPartWord asks FirstLetter as well.
    return FindForm([letter = FirstLetter(english)](const Form& form) { return form.letter == letter; });
}

bool IsDeliveryWord(std::string_view english) { return FormOf(english) != None; }
bool IsPartWord(std::string_view english) { return FirstLetter(english) && !IsDeliveryWord(english); }

// --- One form ---

std::string SlugOf(RelicDeliveryForm form) { return std::string(RowOf(Forms, form).slug); }
RelicDeliveryForm FormFromSetSlug(std::string_view setSlugLower) {
    return FindForm([setSlugLower](const Form& form) { return form.slug == setSlugLower; });
}
std::string DisplayName(RelicDeliveryForm form) { return RowOf(Forms, form).name; }
std::string FormTypeBlurb(RelicDeliveryForm form) { return RowOf(Forms, form).blurb; }
DamageType FormDamageType(RelicDeliveryForm form) { return RowOf(Forms, form).damage; }
std::string_view WeaponLetters() { return {SortedLetters.data(), SortedLetters.size()}; }

// --- Among the equipped words ---

RelicEquipRole RoleAt(int equippedIndex, const Words& englishes) {
    if (equippedIndex < 0 || equippedIndex >= static_cast<int>(englishes.size())) return Unknown;
    const std::string& english = englishes[static_cast<size_t>(equippedIndex)];
    // One weapon anywhere in the list is enough, even to the right of the part. With part, weapon,
    // weapon, weapon the roles are Part, MainWeapon, SecondaryWeapon, DisabledWeapon.
    if (IsPartWord(english)) return CountDelivery(englishes) > 0 ? Part : DisabledPart;
    if (!IsDeliveryWord(english)) return Unknown;
    if (equippedIndex == IndexOfNthDelivery(englishes, 1)) return MainWeapon;
    return equippedIndex == IndexOfNthDelivery(englishes, 2) ? SecondaryWeapon : DisabledWeapon;
}

int CountDelivery(const Words& englishes) {
    return static_cast<int>(std::ranges::count_if(englishes, [](const auto& word) { return IsDeliveryWord(word); }));
}

int IndexOfNthDelivery(const Words& englishes, int n) {
    if (n <= 0) return -1;
    for (size_t i = 0; i < englishes.size(); ++i) {
        // The count goes down only at weapons, because && stops before --n at other words. Parts
        // in between don't use up a number.
        if (IsDeliveryWord(englishes[i]) && --n == 0) return static_cast<int>(i);
    }
    return -1;
}

bool CanFireAt(int equippedIndex, const Words& englishes) {
    // Asks for the role instead of counting again, so that what fires agrees with what the labels
    // say.
    const RelicEquipRole role = RoleAt(equippedIndex, englishes);
    return role == MainWeapon || role == SecondaryWeapon;
}

bool ShouldMarkCapacityDanger(int equippedIndex, const Words& allEquipped) {
    return EffectivenessIsDanger(RoleAt(equippedIndex, allEquipped));
}

// --- What the player reads about a role ---

std::string EffectivenessTag(RelicEquipRole role) { return RowOf(Roles, role).tag; }
std::string EffectivenessBlurb(RelicEquipRole role) { return RowOf(Roles, role).blurb; }
bool EffectivenessIsDanger(RelicEquipRole role) { return RowOf(Roles, role).isDanger; }

std::string FormatCapacityBarLabel(std::string_view english, RelicEquipRole role, int maxChars) {
    // This text replaces the word altogether, so maxChars has no effect here.
    if (role == DisabledWeapon) return "<nobr> (武器功能</nobr><nobr>失效)</nobr>";
    const char* mark = role == MainWeapon ? "(主)" : role == SecondaryWeapon ? "(副)" : "";
    // The limit applies to the word alone; the mark is added on top of it.
    return TruncateEnglish(english, maxChars) + mark;
}

// Narrower than EffectivenessIsDanger, which is also true for a part without a weapon.
bool CapacityBarLabelIsDanger(RelicEquipRole role) { return role == DisabledWeapon; }

std::string TruncateEnglish(std::string_view english, int maxChars) {
    // Negative limits become 0 before the cast, which would otherwise turn them into a huge
    // length.
    return Text::Cut16(english, static_cast<size_t>(std::max(0, maxChars)));
}

std::string FormatHudListRoleMark(RelicEquipRole role) {
    return role == MainWeapon ? " [主]" : role == SecondaryWeapon ? " [副]" : "";
}

}  // namespace RelicDeliveryRules
