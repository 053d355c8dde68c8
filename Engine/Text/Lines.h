// Breaks a shaped text into lines at a given size, and finds the size at which it fits.
#pragma once

#include <vector>

#include "Engine/Text/Shaper.h"
#include "Engine/Text/TextLayout.h"

class Lines {
public:
    Lines(const ShapedText& text, const TextStyle& style, float size) : _text(text), _style(style) { SetSize(size); }

    float Size() const { return _size; }
    void SetSize(float size);
    // Breaks the text for a rectangle, at the largest size that fits if the style asks for it.
    void Arrange(Vector2 bounds, std::vector<TextLine>& lines);
    // 0 or less = unbounded. True when no word had to be torn apart.
    bool Break(float width, std::vector<TextLine>& lines) const;
    // The height of the text up to the end of this line, when the lines before it are `above` high.
    float Below(const TextLine& line, float above, bool isFirst) const;
    float Height(const std::vector<TextLine>& lines) const;

    float SizeOf(const ShapedLetter& letter) const { return _runs[letter.run].size; }
    bool IsBold(const ShapedLetter& letter) const { return _runs[letter.run].bold > 0.0f; }
    float AdvanceOf(const ShapedLetter& letter) const {
        if (letter.advance <= 0.0f) return 0.0f;
        const Run& run = _runs[letter.run];
        return letter.advance * run.size + run.spacing + (letter.Is(ShapedLetter::Wide) ? 0.0f : run.bold);
    }
    float Spacing(const ShapedLetter& letter) const { return _runs[letter.run].spacing; }

private:
    struct Run {
        float size, spacing;  // spacing follows each letter
        float bold;           // how much wider bold letters are; 0 = not bold
    };
    bool BreakToFit(Vector2 bounds, std::vector<TextLine>& lines) const;  // false when it doesn't fit
    void Fit(Vector2 bounds, std::vector<TextLine>& lines);
    void EndAtPauses(float width, std::vector<TextLine>& lines) const;
    bool BreakEvenly(int first, int end, int count, float limit, std::vector<TextLine>& lines) const;
    TextLine LineOf(int first, int end) const;

    const ShapedText& _text;
    const TextStyle& _style;
    std::vector<Run> _runs;
    float _size = 0.0f;
};
