// Turns a text with tags into placed letters: line breaks, alignment, fitting. Knows nothing of scenes.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Resources/Assets.h"
#include "Engine/Text/Alignment.h"

class Lines;
struct ShapedLetter;
struct ShapedText;

enum class Overflow : uint8_t {
    Overflow,  // drawn outside of the rectangle
    Truncate,  // lines that don't fit are left out; the first one always stays
    Ellipsis,  // the same, and what was cut ends in "..."
};

struct TextStyle {
    FontPtr font;  // none = the default font
    float size = 14.0f;
    bool bold = false, italic = false;
    Alignment alignment = Alignment::TopLeft;
    bool wrap = true;
    Overflow overflow = Overflow::Overflow;
    bool tags = true;
    float lineSpacing = 1.0f;                     // × the line height
    float extraLineSpacing = 0.0f;                // added, in 1/100 of the size
    float characterSpacing = 0.0f;                // in 1/100 of the size
    float smallestFit = 0.0f, largestFit = 0.0f;  // best fit when the largest is above 0
    float outlineWidth = 0.0f;                    // share of 5/32 of the size
    Color outlineColor = Color::Black;
    // Without effect: edges are one screen pixel soft at every size. Styles carry them for code that reads them.
    float sharpness = 0.0f, softness = 0.0f;

    bool operator==(const TextStyle&) const = default;
};

struct PlacedGlyph {
    int page = 0;  // of the GlyphAtlas
    Rect rect;     // around the layout's top left corner, y up: lines run to negative y
    Rect uv;
    float leanBottom = 0.0f, leanTop = 0.0f;  // italic: how far the lower and upper edge are moved to the right
    Color color;                              // from tags, when it has one of its own
    bool isColored = false;
    float edge = 0.5f;         // Vertex::glyphEdge
    float outlineEdge = 0.0f;  // the same for the outline behind the letter; 0 = none
    int character = 0;         // index in the shown text, code points; −1 for the dots of an ellipsis
};

struct TextLine {
    int first = 0, end = 0;  // letters
    float width = 0.0f;      // without spaces at its end
    float size = 0.0f;       // the largest font size on it
    float dots = 0.0f;       // the width of the "..." that follows the last letter; 0 = none
    float baseline = 0.0f;   // below the top of the text, negative
    float left = 0.0f;
};

class TextLayout {
public:
    static constexpr float LineHeight = 1.2f;  // × the size, for every font

    // A width or height of 0 or less means unbounded. Equal arguments as last time cost nothing; returns whether
    // anything was done. With a scale (device pixels per unit) small letters are fitted to the pixels: they are sharper
    // then, if the upper edge comes to lie between two rows of pixels and nothing is scaled further. 0 = for any scale.
    bool Set(std::string_view text, const TextStyle& style, Vector2 bounds, float pixelsPerUnit = 0.0f);

    const std::vector<PlacedGlyph>& Glyphs() const { return _glyphs; }
    Vector2 Size() const { return _size; }  // of the placed lines
    int LineCount() const { return static_cast<int>(_lines.size()); }
    int CharacterCount() const;
    float FontSize() const { return _fontSize; }  // after best fit

    // Without placing anything.
    static Vector2 Measure(std::string_view text, const TextStyle& style, float width = 0.0f);
    static int CountLines(std::string_view text, const TextStyle& style, float width);
    // How far a text in one line moves the caret: spaces at its end count, other than in Measure.
    static float Advance(std::string_view text, const TextStyle& style);

private:
    void Shorten(const Lines& lines, Vector2 bounds);
    void EndInDots(const Lines& lines, float room, TextLine& line);
    void Place(const Lines& lines, Vector2 bounds);
    void PlaceLetter(const Lines& lines, const ShapedLetter& letter, Vector2 pen);

    std::vector<PlacedGlyph> _glyphs;
    std::vector<TextLine> _lines;
    std::shared_ptr<const ShapedText> _shaped;
    std::string _text;
    TextStyle _style;
    Vector2 _bounds, _size;
    float _fontSize = 0.0f;
    float _pixelsPerUnit = 0.0f;
};
