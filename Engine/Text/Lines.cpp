#include "Engine/Text/Lines.h"

namespace {

constexpr float BoldWidening = 0.03f;  // bold letters need a little more room
constexpr float Slack = 0.01f;         // × the size: a text fits the width that was measured for it
constexpr float FitStep = 0.25f;       // best fit answers in steps of this

constexpr size_t GlanceLines = 4;  // texts with longer paragraphs fill their lines (EndAtPauses)
// What makes a line end badly, next to the square of the share that it leaves empty.
constexpr float PauseCost = 0.2f, GapCost = 0.45f, TornCost = 0.5f;  // behind a comma, between words, anywhere else
constexpr float LonelyEmpty = 0.8f, LonelyCost = 0.2f;               // for a last line that is emptier than this

float EndCost(const ShapedLetter& letter) {
    if (letter.Is(ShapedLetter::Stop)) return 0.0f;
    if (letter.Is(ShapedLetter::Pause)) return PauseCost;
    return letter.Is(ShapedLetter::Space) || letter.Is(ShapedLetter::WordEnd) ? GapCost : TornCost;
}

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
    Fit(bounds, lines);
    const auto hasRoom = [&] { return bounds.y <= 0.0f || Height(lines) <= bounds.y + _size * Slack; };
    const bool hadRoom = hasRoom(), isCut = !hadRoom && _style.overflow != Overflow::Overflow;
    if (!_style.wrap || bounds.x <= 0.0f || isCut) return;

    static std::vector<TextLine> s_full;
    s_full = lines;
    EndAtPauses(bounds.x, lines);
    // A large word that moved to another line makes that one higher.
    if (hadRoom && !hasRoom()) lines = s_full;
}

void Lines::Fit(Vector2 bounds, std::vector<TextLine>& lines) {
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

// --- Where lines end best ---

// A tip, a description, a sentence of the story: a few lines that are read at a glance. They end where the reader
// pauses, not within a word, as long as that costs no further line. Texts with longer paragraphs fill their lines, as
// books do.
void Lines::EndAtPauses(float width, std::vector<TextLine>& lines) const {
    static std::vector<TextLine> s_better;
    const auto behindParagraph = [&](size_t line) {
        const auto ends = [&](const TextLine& one) {
            return one.end == one.first || _text.letters[static_cast<size_t>(one.end - 1)].Is(ShapedLetter::MustBreak);
        };
        while (line + 1 < lines.size() && !ends(lines[line])) ++line;
        return line + 1;
    };
    for (size_t first = 0; first < lines.size(); first = behindParagraph(first)) {
        if (behindParagraph(first) - first > GlanceLines) return;
    }
    for (size_t first = 0, behind = 0; first < lines.size(); first = behind) {
        behind = behindParagraph(first);
        const int count = static_cast<int>(behind - first);
        if (count == 1) continue;
        if (!BreakEvenly(lines[first].first, lines[behind - 1].end, count, width + _size * Slack, s_better)) continue;
        std::ranges::copy(s_better, lines.begin() + static_cast<std::ptrdiff_t>(first));
    }
}

TextLine Lines::LineOf(int first, int end) const {
    TextLine line{.first = first, .end = end};
    float pen = 0.0f;
    for (int i = first; i < end; ++i) {
        const ShapedLetter& letter = _text.letters[static_cast<size_t>(i)];
        pen += AdvanceOf(letter);
        if (!letter.Is(ShapedLetter::Space)) line.width = std::max(line.width, pen - Spacing(letter));
        line.size = std::max(line.size, SizeOf(letter));
    }
    return line;
}

// Of all ways to break a paragraph into so many lines the one that costs least. False when there is none.
bool Lines::BreakEvenly(int first, int end, int count, float limit, std::vector<TextLine>& lines) const {
    struct Way {
        float cost = 1e9f;
        int from = 0;  // where its last line begins
    };
    const int letters = end - first;
    static std::vector<Way> s_ways;  // by lines so far, and letters so far
    s_ways.assign(static_cast<size_t>((count + 1) * (letters + 1)), {});
    const auto way = [&](int line, int to) -> Way& { return s_ways[static_cast<size_t>(line * (letters + 1) + to)]; };
    way(0, 0).cost = 0.0f;

    for (int line = 0; line < count; ++line) {
        for (int from = 0; from < letters; ++from) {
            const float before = way(line, from).cost;
            if (before >= 1e9f) continue;
            float pen = 0.0f, width = 0.0f;
            for (int i = from; i < letters; ++i) {
                const ShapedLetter& letter = _text.letters[static_cast<size_t>(first + i)];
                pen += AdvanceOf(letter);
                if (!letter.Is(ShapedLetter::Space)) width = pen - Spacing(letter);
                if (width > limit) break;
                const bool isLast = i + 1 == letters;
                if (isLast != (line + 1 == count) || !(isLast || letter.Is(ShapedLetter::MayBreak))) continue;
                const float empty = 1.0f - width / limit;
                const float cost = isLast ? (empty > LonelyEmpty ? LonelyCost : 0.0f) : empty * empty + EndCost(letter);
                Way& best = way(line + 1, i + 1);
                if (before + cost < best.cost) best = {before + cost, from};
            }
        }
    }
    if (way(count, letters).cost >= 1e9f) return false;

    lines.resize(static_cast<size_t>(count));
    for (int line = count, to = letters; line > 0; --line) {
        const int from = way(line, to).from;
        lines[static_cast<size_t>(line - 1)] = LineOf(first + from, first + to);
        to = from;
    }
    return true;
}
