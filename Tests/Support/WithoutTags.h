// A text as it is read on the screen: without the tags that colour and size it.
#pragma once

#include <regex>
#include <string>

inline std::string WithoutTags(const std::string& text) { return std::regex_replace(text, std::regex("<[^>]*>"), ""); }
