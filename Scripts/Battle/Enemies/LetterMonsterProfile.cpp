/*
 * Holds one constant row of factors per letter and turns a row into the name shown over strong
 * monsters. Lookups go through Letters::Index, so the order of the rows is part of the data, and
 * compile-time checks guard that order and the use of the listed traits. The label builder
 * combines a row with the monster's tier and its melee or ranged form, taking the prefix from the
 * factors and the suffix from the trait, the special or the letter's index.
 */
#include "Battle/Enemies/LetterMonsterProfile.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <string_view>

#include "Core/Letters.h"

namespace {

using enum LetterTraitId;
using LetterMonsterProfile::Profile;
using Special = LetterMonsterSpecial;

// clang-format off
constexpr std::array<Profile, Letters::Count> Table = {{
    //    HP     move   damage attack shoot  range  tag
    {'a', 1.00f, 1.00f, 1.00f, 1.00f, 1.00f, 1.00f, "白板", Baseline},
    {'b', 2.20f, 0.80f, 0.90f, 1.05f, 1.05f, 0.95f, "壁垒", Bastion, Special::Regen},
    {'c', 0.95f, 1.05f, 1.15f, 1.00f, 1.00f, 1.00f, "爆弹", SuicideBomb},
    {'d', 0.95f, 1.08f, 1.00f, 1.00f, 1.00f, 1.00f, "闪避", Evasion},
    {'e', 0.95f, 1.15f, 1.00f, 1.00f, 1.00f, 1.05f, "闪现", Dash, Special::Dash},
    {'f', 0.92f, 1.05f, 0.95f, 0.62f, 0.62f, 1.00f, "连击", FastAttack},
    {'g', 0.95f, 1.85f, 0.95f, 1.00f, 1.00f, 1.00f, "疾行", FastMove},
    {'h', 0.72f, 1.05f, 1.75f, 0.95f, 0.95f, 1.00f, "重击", HighDamage},
    {'i', 1.05f, 1.00f, 0.95f, 1.00f, 1.00f, 1.00f, "召唤", Summon},
    {'j', 0.90f, 1.10f, 1.05f, 1.00f, 1.00f, 1.05f, "隐身", Stealth},
    {'k', 1.00f, 0.98f, 1.00f, 1.00f, 1.00f, 1.45f, "远击", LongRange},
    {'l', 0.95f, 1.00f, 0.92f, 1.05f, 1.05f, 1.05f, "扇弹", FanShot},
    {'m', 0.95f, 0.95f, 0.95f, 0.90f, 0.90f, 1.00f, "连射", BurstFire, Special::Burst},
    {'n', 1.00f, 1.00f, 1.00f, 1.00f, 1.00f, 1.00f, "法免", SpellImmune},
    {'o', 1.10f, 0.95f, 0.95f, 1.00f, 1.00f, 1.00f, "寒圈", SlowAura},
    {'p', 0.95f, 1.00f, 1.00f, 1.00f, 1.00f, 1.08f, "追弹", HomingOrDeflect},
    {'q', 1.05f, 0.95f, 0.95f, 1.00f, 1.00f, 1.00f, "战意", EmpowerAura},
    {'r', 1.05f, 1.05f, 1.10f, 1.00f, 1.00f, 1.00f, "眩击", StunOnHit},
    {'s', 1.00f, 1.00f, 0.95f, 1.00f, 1.00f, 1.00f, "迅行", SpeedAura},
    {'t', 1.10f, 0.95f, 0.90f, 1.05f, 1.05f, 1.00f, "回春", HealAura},
    {'u', 0.55f, 1.22f, 1.48f, 0.68f, 0.80f, 1.12f, "暗刃", None},
    {'v', 1.08f, 1.68f, 1.22f, 0.62f, 0.65f, 1.18f, "旋风", None, Special::Dash, 2},
    {'w', 1.88f, 0.52f, 1.28f, 0.58f, 0.62f, 0.88f, "要塞", None, Special::Regen},
    {'x', 1.42f, 1.28f, 1.65f, 0.35f, 0.45f, 1.12f, "斩杀", None, Special::Burst},
    {'y', 1.32f, 1.52f, 1.48f, 0.42f, 0.52f, 1.18f, "君王", None, Special::Burst, 1},
    {'z', 1.78f, 1.42f, 1.82f, 0.32f, 0.40f, 1.22f, "终焉", None, Special::Burst, 2},
}};
// Get indexes the table without searching, so a row out of place would give a letter another one's
// factors; this stops the build instead.
static_assert(std::ranges::all_of(Table, [](const Profile& row) { return &row == &Table[Letters::Index(row.Letter)]; }),
              "a row for each letter, from a to z");
// The list is included here with both macros turned into a check, so a trait added to it without a
// letter that carries it fails to compile.
#define NUMBERS_TRAIT(name, ...) static_assert(std::ranges::count(Table, name, &Profile::Trait) > 0, "no letter has it");
#define COMPONENT_TRAIT NUMBERS_TRAIT
#include "Battle/Enemies/LetterTraits.def"
// clang-format on

constexpr std::string_view BlankTag = "白板";  // the letter without any trait: a label doesn't mention that
constexpr const char* PlainSuffixes[] = {"·行者",   "·撕裂者", "·漫游者", "·吞噬者", "·收割者",
                                         "·惩罚者", "·潜伏者", "·掠夺者", "·支配者"};

}  // namespace

const Profile& LetterMonsterProfile::Get(char letter) { return Table[static_cast<size_t>(Letters::Index(letter))]; }

LetterTraitId LetterMonsterProfile::GetTrait(char letter) { return Get(letter).Trait; }

std::string LetterMonsterProfile::BuildFloatingLabelText(char letter, int qualityTier, const Profile& p,
                                                         bool isSwarmMinion, bool isRanged) {
    if (qualityTier < 2) return {};
    // A lowercase l stays l when ranged and becomes L in melee, so the label also tells the two
    // forms apart.
    const char shown = isRanged ? letter : Letters::Upper(letter);
    const bool isOfShots = p.Trait == FanShot || p.Trait == HomingOrDeflect;
    // Tags about shots are dropped for melee letters. A melee l of tier 2 therefore falls back to
    // its prefix and reads 凶恶的L, while the ranged one reads 扇弹·l.
    const std::string_view tag = p.MemoryTag == BlankTag || (isOfShots && !isRanged) ? "" : p.MemoryTag;
    const char* prefix = ResolvePrefix(p, isRanged);
    const char* swarm = isSwarmMinion ? " (幻影)" : "";

    if (qualityTier == 2) {
        const std::string name = tag.empty() ? fmt::format("{}{}", prefix, shown) : fmt::format("{}·{}", tag, shown);
        return fmt::format("<color=#1D9FFF>【精英】{}{}</color>", name, swarm);
    }
    // Tiers above 2 end up here. Unlike an elite, a chief shows prefix, suffix and tag together;
    // an empty tag takes its brackets with it.
    const std::string tagInBrackets = tag.empty() ? "" : fmt::format(" ({})", tag);
    return fmt::format("<color=#FFBB33>【头目】{}{}{}{}{}</color>", prefix, shown, ResolveSuffix(letter, p), swarm,
                       tagInBrackets);
}

// The first test that fits wins, so their order ranks the factors: z has 1.78 health, 1.42 speed
// and 1.82 damage but is named for its health, and x, with 1.42, 1.28 and 1.65, for its damage.
const char* LetterMonsterProfile::ResolvePrefix(const Profile& p, bool isRanged) {
    if (p.HpMul >= 1.5f) return "顽强的";
    if (p.MoveSpeedMul >= 1.3f) return "飞速的";
    if (p.DamageMul >= 1.3f) return "残暴的";
    if (p.MoveSpeedMul <= 0.8f && p.HpMul >= 1.2f) return "巨型的";
    return isRanged ? "诡秘的" : "凶恶的";
}

// The trait goes before the special: m has both BurstFire and Burst and is named for the first,
// while v has no trait and gets its suffix from Special::Dash.
const char* LetterMonsterProfile::ResolveSuffix(char letter, const Profile& p) {
    switch (p.Trait) {
        case Bastion: return "·壁垒者";
        case SuicideBomb: return "·爆裂者";
        case Evasion: return "·闪避者";
        case Dash: return "·闪掠者";
        case Summon: return "·召唤者";
        case Stealth: return "·隐匿者";
        case BurstFire: return "·连射者";
        case SpellImmune: return "·法免者";
        case SlowAura: return "·寒域者";
        case EmpowerAura: return "·战鼓者";
        case StunOnHit: return "·眩击者";
        case SpeedAura: return "·迅行者";
        case HealAura: return "·回春者";
        case Regen: return "·不朽者";
        default: break;
    }
    switch (p.Special) {
        case Special::Dash: return "·闪掠者";
        case Special::Regen: return "·不朽者";
        case Special::Burst: return "·狂击者";
        // The remaining letters share the plain suffixes by index: k is 10, and 10 % 9 = 1 picks
        // the second.
        default: return PlainSuffixes[static_cast<size_t>(Letters::Index(letter)) % std::size(PlainSuffixes)];
    }
}
