/*
 * Compares two words by turning each into one agreed spelling and checking whether the results are
 * equal. Whole words are looked up in a table of pairs first, then the "is" to "iz" change is
 * tried against a fixed list.
 */
#include "Data/Words/SpellingVariants.h"

#include <algorithm>
#include <string>

#include "Engine/Base/Text.h"

namespace {

// The second spelling is replaced by the first, so "kerb" becomes "curb". Entries must be in lower
// case, and a first spelling must not also stand as a second one, because a word is replaced once.
constexpr std::string_view Pairs[][2] = {
    {"analyse", "analyze"}, {"barbecue", "barbeque"},   {"centimetre", "centimeter"},
    {"centre", "center"},   {"cosy", "cozy"},           {"curb", "kerb"},
    {"defence", "defense"}, {"disk", "disc"},           {"enquire", "inquire"},
    {"enquiry", "inquiry"}, {"fibre", "fiber"},         {"gaol", "jail"},
    {"grey", "gray"},       {"kilometre", "kilometer"}, {"license", "licence"},
    {"litre", "liter"},     {"metre", "meter"},         {"millimetre", "millimeter"},
    {"mom", "mum"},         {"mommy", "mummy"},         {"offence", "offense"},
    {"pajamas", "pyjamas"}, {"practise", "practice"},   {"sceptical", "skeptical"},
    {"swap", "swop"},       {"theatre", "theater"},     {"tyre", "tire"},
};

// Words whose last "z" may also be written as an "s".
constexpr std::string_view WithZ[] = {
    "apologize",       "characterize",  "civilization",   "civilize",    "civilized",     "criticize",   "emphasize",
    "fantasize",       "fertilizer",    "generalization", "hospitalize", "industrialize", "marginalize", "memorize",
    "minimize",        "modernization", "organization",   "organize",    "organizer",     "popularize",  "publicize",
    "personalization", "realize",       "recognize",      "socialize",   "specialize",    "specialized", "standardize",
    "subsidize",       "summarize",     "symbolize",      "sympathize",  "urbanization",  "utilize",     "victimize",
};

// Of two spellings of a word always the same one, in lower case.
std::string Common(std::string_view word) {
    std::string common = Text::Lower(word);
    for (const auto& [first, second] : Pairs) {
        if (common == second) return std::string(first);
    }
    // Only the last "is" is tried: "organisation" becomes "organization", which is listed.
    const size_t s = common.rfind("is");
    if (s == common.npos) return common;
    std::string withZ = common;
    withZ[s + 1] = 'z';
    // The list keeps other words apart: "promise" would give "promize", which isn't listed, so it
    // stays as it is. Inflected forms need their own entry, as "civilized" has.
    return std::ranges::find(WithZ, withZ) == std::end(WithZ) ? common : withZ;
}

}  // namespace

bool SpellingVariants::AreSameWord(std::string_view a, std::string_view b) { return Common(a) == Common(b); }
