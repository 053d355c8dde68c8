// Words of the books that are written in two ways with equally many letters: grey and gray, organise and organize.
// Whoever fills in the missing letters of one may know the other.
#pragma once

#include <string_view>

namespace SpellingVariants {

bool AreSameWord(std::string_view a, std::string_view b);  // capitals don't count

}  // namespace SpellingVariants
