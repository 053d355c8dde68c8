// Phonetic transcriptions as the vocabulary books have them, made ready to be shown.
#pragma once

#include <string>
#include <string_view>

#include "Engine/Base/Text.h"

namespace PhoneticTextHelper {

inline std::string ToDisplaySafe(std::string_view phonetic) { return Text::Trim(phonetic); }

}  // namespace PhoneticTextHelper
