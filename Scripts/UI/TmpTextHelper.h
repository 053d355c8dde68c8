// Replaces characters that a plain Latin font can't draw by ASCII ones that look like them. Chinese stays as it is.
#pragma once

#include <string>
#include <string_view>

namespace TmpTextHelper {

std::string NormalizeForLatinFont(std::string_view text);  // keeps the number of characters
char32_t ReplaceChar(char32_t character);

}  // namespace TmpTextHelper
