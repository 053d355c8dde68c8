// Turns a text into letters that are ready to be placed at any size: tags read, fonts chosen, words kerned, places
// for line breaks found. What was shaped is remembered, because the same texts are laid out over and over.
#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "Engine/Text/Font.h"

// What tags say about a stretch of text.
struct TextRun {
    Color color;
    bool isColored = false;  // else it has its element's colour
    bool bold = false, italic = false;
    int unbroken = 0;         // no line ends within a stretch of the same number; 0 = it may
    float sizeFactor = 1.0f;  // × the text's size …
    float fixedSize = 0.0f;   // … unless this is above 0

    bool operator==(const TextRun&) const = default;
};

struct ShapedLetter {
    enum Flag : uint8_t {
        MayBreak = 1,   // a line may end behind it
        MustBreak = 2,  // a line ends with it
        Space = 4,      // takes no room at the end of a line
        Wide = 8,       // fills a square: stays so when bold
        Attached = 16,  // belongs to the letter before it
        Pause = 32,     // a comma: readers pause behind it, so a line ends well there
        Stop = 64,      // a full stop: it ends even better
        WordEnd = 128,  // no word goes on behind it
    };
    Face* face;  // none = nothing to draw
    uint16_t glyph;
    uint16_t run;
    uint8_t flags;
    float advance;  // shares of the font size
    Vector2 offset;
    int character;  // index in the shown text, code points

    bool Is(Flag flag) const { return (flags & flag) != 0; }
};

struct ShapedText {
    std::vector<ShapedLetter> letters;
    std::vector<TextRun> runs;
    int characterCount = 0;
    uint32_t generation = 0;  // of the fonts
};
using ShapedTextPtr = std::shared_ptr<const ShapedText>;

namespace Shaper {

ShapedTextPtr Shape(std::string_view text, Font& font, bool tags);

}  // namespace Shaper
