// Words of the books that have two spellings of the same length: grey and gray, organise and organize. A spelling
// challenge accepts both.
#pragma once

#include <string_view>

namespace SpellingVariants {

bool AreSameWord(std::string_view a, std::string_view b);  // capitals don't count

}  // namespace SpellingVariants
