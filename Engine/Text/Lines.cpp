#include "Engine/Text/Lines.h"

namespace {

constexpr float BoldWidening = 0.03f;  // bold letters need a little more room
constexpr float Slack = 0.01f;         // × the size: a text fits the width that was measured for it
constexpr float FitStep = 0.25f;       // best fit answers in steps of this

}  // namespace

void Lines::SetSize(float size) {
    _size = size;
    _runs.clear();
    for (const TextRun& run : _text.runs) {
        // While a text is being fitted, fixed sizes in it shrink along.
        const float shrunk = _style.largestFit > 0.0f ? size / _style.largestFit : 1.0f;
        const float own = run.fixedSize > 0.0f ? run.fixedSize * shrunk : run.sizeFactor * size;
        _runs.push_back({.size = own,
                         .spacing = own * _style.characterSpacing * 0.01f,
                         .bold = run.bold || _style.bold ? own * BoldWidening : 0.0f});
    }
}

bool Lines::Break(float width, std::vector<TextLine>& lines) const {
    lines.clear();
    const std::vector<ShapedLetter>& letters = _text.letters;
    const int count = static_cast<int>(letters.size());
    const float limit = width > 0.0f ? width + _size * Slack : 1e9f;
    bool whole = true;

    TextLine line, upToBreak;  // the line so far, and up to the last place where it may end
    float pen = 0.0f;
    const auto end = [&](TextLine finished) {
        if (finished.size <= 0.0f) finished.size = _size;
        lines.push_back(finished);
        line = {.first = finished.end, .end = finished.end};
        upToBreak = line;
        pen = 0.0f;
    };
    for (int i = 0; i < count; ++i) {
        const ShapedLetter& letter = letters[static_cast<size_t>(i)];
        const float advance = AdvanceOf(letter);
        if (!letter.Is(ShapedLetter::Space)) {
            const float reach = pen + advance - Spacing(letter);
            if (reach > limit && i > line.first && !letter.Is(ShapedLetter::Attached)) {
                const bool torn = upToBreak.end == line.first;
                whole = whole && !torn;
                end(torn ? line : upToBreak);
                i = line.first - 1;
                continue;
            }
            line.width = std::max(line.width, reach);
        }
        pen += advance;
        line.size = std::max(line.size, SizeOf(letter));
        line.end = i + 1;
        if (letter.Is(ShapedLetter::MustBreak)) {
            end(line);
        } else if (letter.Is(ShapedLetter::MayBreak)) {
            upToBreak = line;
        }
    }
    // After a final line feed there is one more line, an empty one.
    const bool isOpen = line.end > line.first || lines.empty() || letters.back().Is(ShapedLetter::MustBreak);
    if (isOpen) end(line);
    return whole;
}

float Lines::Below(const TextLine& line, float above, bool isFirst) const {
    const float height = line.size * TextLayout::LineHeight;
    if (isFirst) return above + height;
    return above + height * _style.lineSpacing + _size * _style.extraLineSpacing * 0.01f;
}

float Lines::Height(const std::vector<TextLine>& lines) const {
    float height = 0.0f;
    for (const TextLine& line : lines) height = Below(line, height, &line == lines.data());
    return height;
}

bool Lines::BreakToFit(Vector2 bounds, std::vector<TextLine>& lines) const {
    const bool whole = Break(_style.wrap ? bounds.x : 0.0f, lines);
    if (!whole) return false;
    const float slack = _size * Slack;
    if (bounds.y > 0.0f && Height(lines) > bounds.y + slack) return false;
    return bounds.x <= 0.0f ||
           std::ranges::all_of(lines, [&](const TextLine& line) { return line.width <= bounds.x + slack; });
}

void Lines::Arrange(Vector2 bounds, std::vector<TextLine>& lines) {
    if (_style.largestFit > 0.0f) SetSize(_style.largestFit);
    if (BreakToFit(bounds, lines) || _style.largestFit <= 0.0f) return;

    const float smallest = std::min(_style.smallestFit, _style.largestFit);
    int low = 0, high = Math::CeilToInt((_style.largestFit - smallest) / FitStep);  // low fits or is the last resort
    while (high - low > 1) {
        const int middle = (low + high) / 2;
        SetSize(smallest + static_cast<float>(middle) * FitStep);
        (BreakToFit(bounds, lines) ? low : high) = middle;
    }
    SetSize(smallest + static_cast<float>(low) * FitStep);
    BreakToFit(bounds, lines);
}
