// Shortens a text until it fits into a number of lines. It ends in "..." then, and all its tags are closed.
#pragma once

#include <string>
#include <string_view>

class UiText;
struct TextStyle;

namespace UiTextEllipsis {

// Only once the element has its width: before that the whole text is shown. An element that may use smaller letters does
// so before anything is left out.
void ApplyTo(UiText* element, const std::string& fullText, int maxLines, bool richText);
std::string FitToLines(const std::string& text, const TextStyle& style, float width, int maxLines);

// The first `length` UTF-16 units. With tags: without half a tag at the end, and with those closed that are open there.
std::string TruncatePreservingTags(std::string_view text, int length, bool richText);

}  // namespace UiTextEllipsis
