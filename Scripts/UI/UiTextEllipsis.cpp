/*
 * Shortens a text to a number of lines by measuring candidates. ApplyTo prepares the element's
 * style and width, FitToLines searches for the longest prefix that fits together with the dots,
 * and TruncatePreservingTags makes each prefix, with CloseOpenRichTags repairing its tags.
 * Measuring and display must agree on style, or the result could take more lines than were
 * counted.
 */
#include "UI/UiTextEllipsis.h"

#include <algorithm>
#include <iterator>
#include <vector>

#include "Engine/Base/Text.h"
#include "Engine/UI/UiText.h"

namespace {

constexpr const char* Ellipsis = "...";
constexpr const char* TrackedTags[] = {"color", "b", "i", "size", "nobr"};
constexpr float NarrowestLaidOut = 8.0f;

// Keeps a stack of open tags and closes what remains from the innermost outwards. A cut inside
// bold text within a colour gets the bold closed first, then the colour. Tags not in TrackedTags
// are left alone.
std::string CloseOpenRichTags(std::string cut) {
    std::vector<std::string> open;
    for (size_t start = cut.find('<'); start != cut.npos;) {
        const size_t end = cut.find('>', start);
        if (end == cut.npos) break;
        const std::string_view inside = std::string_view(cut).substr(start + 1, end - start - 1);
        start = cut.find('<', end);

        if (inside.starts_with('/')) {
            // A closing tag counts only if it matches the innermost open one; others leave the
            // stack unchanged.
            if (!open.empty() && open.back() == Text::Lower(Text::Trim(inside.substr(1)))) open.pop_back();
        } else if (!inside.ends_with('/')) {
            size_t nameEnd = inside.find_first_of(" =");
            if (nameEnd == 0) nameEnd = inside.npos;
            std::string name = Text::Lower(Text::Trim(inside.substr(0, nameEnd)));
            if (std::ranges::find(TrackedTags, name) != std::end(TrackedTags)) open.push_back(std::move(name));
        }
    }
    for (; !open.empty(); open.pop_back()) cut += "</" + open.back() + ">";
    return cut;
}

}  // namespace

void UiTextEllipsis::ApplyTo(UiText* element, const std::string& fullText, int maxLines, bool richText) {
    if (!element) return;
    TextStyle style = element->Style();
    style.tags = richText;
    const float width = element->Node().Rect()->Width();
    if (width < NarrowestLaidOut) {
        element->SetStyle(std::move(style));
        element->SetText(fullText);
        return;
    }
    style.wrap = true;
    style.overflow = Overflow::Truncate;
    TextStyle smallest = style;
    // Measures with the smallest letters allowed, so text is cut only when even those don't fit.
    if (style.largestFit > 0.0f) smallest.size = style.smallestFit;
    element->SetText(FitToLines(fullText, smallest, width, maxLines));
    element->SetStyle(std::move(style));
}

std::string UiTextEllipsis::FitToLines(const std::string& text, const TextStyle& style, float width, int maxLines) {
    const auto fits = [&](const std::string& candidate) {
        return TextLayout::CountLines(candidate, style, width) <= maxLines;
    };
    if (text.empty() || maxLines <= 0 || width < 1.0f || fits(text)) return text;

    // Remains the answer if no candidate fits, not even the dots alone.
    std::string best = Ellipsis;
    // A binary search over the prefix length, which relies on longer prefixes not taking fewer
    // lines. For 100 units it tries 50 first, then 75 if that fits or 24 if not.
    for (int low = 0, high = static_cast<int>(Text::Length16(text)); low <= high;) {
        const int middle = (low + high) / 2;
        std::string candidate = TruncatePreservingTags(text, middle, style.tags) + Ellipsis;
        if (fits(candidate)) {
            best = std::move(candidate);
            low = middle + 1;
        } else {
            high = middle - 1;
        }
    }
    return best;
}

std::string UiTextEllipsis::TruncatePreservingTags(std::string_view text, int length, bool richText) {
    if (length <= 0) return "";
    std::string cut = Text::Cut16(text, static_cast<size_t>(length));
    if (!richText || cut.size() == text.size()) return cut;
    const size_t lastOpen = cut.rfind('<'), lastClose = cut.rfind('>');
    // The cut fell inside a tag if the last opening bracket has no closing one after it; the
    // fragment is dropped before the open tags are closed.
    if (lastOpen != cut.npos && (lastClose == cut.npos || lastClose < lastOpen)) cut.resize(lastOpen);
    return CloseOpenRichTags(std::move(cut));
}
