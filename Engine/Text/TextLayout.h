// Turns a text with tags into placed glyphs: line breaks, alignment, fitting. Knows nothing of scenes.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Graphics/Texture.h"
#include "Engine/Text/Font.h"

enum class Alignment : uint8_t {
    TopLeft, TopCenter, TopRight, MiddleLeft, MiddleCenter, MiddleRight, BottomLeft, BottomCenter, BottomRight,
};

enum class Overflow : uint8_t {
    Overflow,    // drawn outside of the rectangle
    Truncate,    // lines that don't fit are left out
    Ellipsis,    // ends in "..."
};

struct TextStyle {
    FontPtr font;                  // none = the default font
    float size = 14.0f;
    bool bold = false, italic = false;
    Alignment alignment = Alignment::TopLeft;
    bool wrap = true;
    Overflow overflow = Overflow::Overflow;
    bool tags = true;
    float lineSpacing = 1.0f;      // × the line height of 1.2 × size
    float extraLineSpacing = 0.0f; // added, in 1/100 of the size
    float characterSpacing = 0.0f; // in 1/100 of the size
    float smallestFit = 0.0f, largestFit = 0.0f;    // best fit when the largest is above 0
    float outlineWidth = 0.0f;     // share of 5/32 of the size
    Color outlineColor = Color::Black;

    bool operator==(const TextStyle&) const = default;
};

struct PlacedGlyph {
    TexturePtr page;               // the font's atlas page; none for blanks
    Rect rect;                     // around the layout's top left corner, y up: lines run to negative y
    Rect uv;
    Color color;                   // from tags, else white
    float slant = 0.0f;            // italic: how far the top is moved to the right
    float softness = 0.0f;         // units of the field per canvas unit, for crisp edges at every scale
    float boldness = 0.0f;         // how far the edge is moved outwards in the field
    int character = 0;             // index in the shown text, code points
};

class TextLayout {
public:
    // A width or height of 0 or less means unbounded. Equal arguments as last time cost nothing.
    void Set(std::string_view text, const TextStyle& style, Vector2 bounds);

    const std::vector<PlacedGlyph>& Glyphs() const { return _glyphs; }
    Vector2 Size() const { return _size; }            // of the placed lines
    int LineCount() const { return _lineCount; }
    int CharacterCount() const { return _characterCount; }
    float FontSize() const { return _fontSize; }      // after best fit

    // Without placing anything.
    static Vector2 Measure(std::string_view text, const TextStyle& style, float width = 0.0f);
    static int CountLines(std::string_view text, const TextStyle& style, float width);

private:
    std::vector<PlacedGlyph> _glyphs;
    std::string _text;
    TextStyle _style;
    Vector2 _bounds, _size;
    float _fontSize = 0.0f;
    int _lineCount = 0, _characterCount = 0;
};
