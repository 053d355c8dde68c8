/*
 * Turns a text, a style and a rectangle into placed glyphs. Set has the text shaped, lets Lines
 * break it, shortens what overflows if the style asks for it and then places the letters; it skips
 * all this when the shaped letters are current and no input changed. Shorten must come before
 * Place, which takes line ends and dots as final. In positions y grows upwards from 0 at the top
 * edge. Measure, CountLines and Advance need no layout, and neither fit the size nor shorten.
 */
#include "Engine/Text/TextLayout.h"

#include <algorithm>

#include "Engine/Text/Face.h"
#include "Engine/Text/GlyphField.h"
#include "Engine/Text/Lines.h"

namespace {

constexpr float Descent = 0.22f;    // of the size: from the base line to the lower edge of its line
constexpr float Boldness = 0.018f;  // how far synthetic bold moves the edge, share of the size
constexpr float Lean = 0.2126f;     // synthetic italic: tan 12°
constexpr float OutlineUnit = 5.0f / 32.0f;
constexpr float LowestEdge = 0.04f;  // an edge further out would show the border of the field

Font* FontOf(const TextStyle& style) { return style.font ? style.font.get() : Font::Default().get(); }

// The dots that stand for what was cut. They look like the letter they follow.
constexpr int Dots = 3;
float DotsWidth(const Lines& lines, const ShapedLetter& like, Font& font) {
    return static_cast<float>(Dots) * (font.Find(U'.').advance * lines.SizeOf(like) + lines.Spacing(like));
}

}  // namespace

bool TextLayout::Set(std::string_view text, const TextStyle& style, Vector2 bounds, float pixelsPerUnit) {
    Font* font = FontOf(style);
    const bool isCurrent = _shaped && _shaped->generation == Font::Generation();
    if (isCurrent && text == _text && bounds == _bounds && pixelsPerUnit == _pixelsPerUnit && style == _style) {
        return false;
    }

    // Shaped letters are measured in shares of the font size, so a new size, rectangle or
    // alignment reuses them. Only another text, font, tag setting or font generation calls for
    // shaping again.
    if (!isCurrent || text != _text || style.font != _style.font || style.tags != _style.tags) {
        _shaped = font ? Shaper::Shape(text, *font, style.tags) : nullptr;
        _text = text;
    }
    // Lines keeps a reference to this member and the steps below read the others, so they must be
    // set first.
    _style = style;
    _bounds = bounds;
    _pixelsPerUnit = pixelsPerUnit;
    _glyphs.clear();
    _lines.clear();
    _size = {};
    _fontSize = style.size;
    if (!_shaped) return true;

    Lines lines(*_shaped, _style, _style.size);
    lines.Arrange(bounds, _lines);
    _fontSize = lines.Size();
    if (style.overflow != Overflow::Overflow) Shorten(lines, bounds);
    Place(lines, bounds);
    // Letters of one page are drawn with one call. They don't overlap, so they can be drawn in any order.
    if (!std::ranges::is_sorted(_glyphs, {}, &PlacedGlyph::page)) {
        std::ranges::stable_sort(_glyphs, {}, &PlacedGlyph::page);
    }
    return true;
}

int TextLayout::CharacterCount() const { return _shaped ? _shaped->characterCount : 0; }

void TextLayout::Shorten(const Lines& lines, Vector2 bounds) {
    const float slack = _fontSize * 0.01f;
    size_t shown = _lines.size();
    if (bounds.y > 0.0f) {
        // The first line stays even when it is too high, and there must be one. With bounds 60
        // high, size 20 and lines ending at 24, 48 and 72, the limit is 60.2 and two lines are
        // shown.
        float below = lines.Below(_lines[0], 0.0f, true);
        for (shown = 1; shown < _lines.size(); ++shown) {
            below = lines.Below(_lines[shown], below, false);
            if (below > bounds.y + slack) break;
        }
    }
    const bool isCut = shown < _lines.size();
    _lines.resize(shown);
    if (_style.overflow != Overflow::Ellipsis || bounds.x <= 0.0f) return;

    for (TextLine& line : _lines) {
        // After a cut the last line left gets dots however short it is, to show that text is
        // missing; other lines get them only when too wide.
        const bool isLastOfCut = isCut && &line == &_lines.back();
        if (isLastOfCut || line.width > bounds.x + slack) EndInDots(lines, bounds.x + slack, line);
    }
}

// Letters go until the dots have room; spaces before them go too, and a letter goes with its marks.
void TextLayout::EndInDots(const Lines& lines, float room, TextLine& line) {
    if (line.first == line.end) return;
    const auto letterAt = [this](int index) -> const ShapedLetter& {
        return _shaped->letters[static_cast<size_t>(index)];
    };
    float width = 0.0f;
    for (int i = line.first; i < line.end; ++i) width += lines.AdvanceOf(letterAt(i));
    while (line.end > line.first) {
        const ShapedLetter& last = letterAt(line.end - 1);
        line.dots = DotsWidth(lines, last, *FontOf(_style));
        // The spacing behind the last dot may stick out. With room for 90, dots of 18 and ten
        // letters of 10 without spacing, 118, 108 and 98 are too wide and 88 fits, so three
        // letters go.
        const bool fits = width + line.dots - lines.Spacing(last) <= room;
        if (fits && !last.Is(ShapedLetter::Space)) break;

        bool isAttached = true;
        while (isAttached && line.end > line.first) {
            isAttached = letterAt(--line.end).Is(ShapedLetter::Attached);
            width -= lines.AdvanceOf(letterAt(line.end));
        }
    }
    line.width = width + line.dots;
}

void TextLayout::Place(const Lines& lines, Vector2 bounds) {
    float height = 0.0f;
    for (TextLine& line : _lines) {
        height = lines.Below(line, height, &line == _lines.data());
        line.baseline = -height + line.size * Descent;
        _size.x = std::max(_size.x, line.width);
    }
    _size.y = height;

    Font& font = *FontOf(_style);
    const float top = bounds.y > 0.0f ? ShareBefore(_style.alignment).y * (bounds.y - height) : 0.0f;
    const Font::Letter dot = font.Find(U'.');
    for (TextLine& line : _lines) {
        line.baseline -= top;
        // Base lines snap to whole pixels: at 2 pixels per unit, -19.6 becomes -39 / 2 = -19.5.
        if (_pixelsPerUnit > 0.0f) line.baseline = std::round(line.baseline * _pixelsPerUnit) / _pixelsPerUnit;
        line.left = ShareBefore(_style.alignment).x * ((bounds.x > 0.0f ? bounds.x : _size.x) - line.width);

        Vector2 pen{line.left, line.baseline};
        for (int i = line.first; i < line.end; ++i) {
            const ShapedLetter& letter = _shaped->letters[static_cast<size_t>(i)];
            if (letter.face && !letter.Is(ShapedLetter::Space)) PlaceLetter(lines, letter, pen);
            pen.x += lines.AdvanceOf(letter);
        }
        if (line.dots <= 0.0f) continue;
        // A copy of the last letter left lends the dots its run, and so its colour and size. When
        // all letters were cut, the line's first one serves. The index -1 marks a dot as no
        // character of the text.
        ShapedLetter after = _shaped->letters[static_cast<size_t>(std::max(line.end - 1, line.first))];
        after.face = dot.face, after.glyph = dot.glyph, after.offset = {}, after.character = -1;
        for (int i = 0; i < Dots; ++i) {
            PlaceLetter(lines, after, pen);
            pen.x += line.dots / static_cast<float>(Dots);
        }
    }
}

void TextLayout::PlaceLetter(const Lines& lines, const ShapedLetter& letter, Vector2 pen) {
    float size = lines.SizeOf(letter);
    const TextRun& run = _shaped->runs[letter.run];
    const Face::Drawing& drawing = letter.face->Draw(letter.glyph, size * _pixelsPerUnit);
    if (drawing.blank) return;
    if (drawing.devicePixels > 0.0f) size = drawing.devicePixels / _pixelsPerUnit;

    // Everything below in pixels of the field.
    const float perEm = drawing.pixelsPerEm;
    const float bolder = ((lines.IsBold(letter) ? Boldness : 0.0f) + FontOf(_style)->BoldnessFor(*letter.face)) * perEm;
    const float outline = _style.outlineWidth > 0.0f ? _style.outlineWidth * OutlineUnit * perEm : 0.0f;
    const float needed = std::ceil(bolder + outline + drawing.softPixels);
    // Margin that boldness, outline and softness don't need is trimmed, from rectangle and uv
    // alike so that the letter isn't stretched: of a margin of 8 with 3.4 needed, 4 stays and 4
    // goes.
    const float spare = std::max(drawing.margin - needed, 0.0f);

    const auto edgeAt = [&](float outwards) {
        // 0.5 is the plain edge, and lower values lie further out. The channel is added after the
        // limit, which therefore holds within each channel: 0.4 in channel 2 gives 2.4.
        return std::max(0.5f - outwards * GlyphField::PerPixel, LowestEdge) + static_cast<float>(drawing.channel);
    };
    const Rect box = drawing.box.GrownBy(Vector2{-spare, -spare} / perEm);
    const Vector2 uvPerEm{drawing.uv.width / drawing.box.width, drawing.uv.height / drawing.box.height};

    PlacedGlyph glyph;
    glyph.page = drawing.page;
    const Vector2 corner = pen + (letter.offset + box.Min()) * size;
    glyph.rect = {corner.x, corner.y, box.width * size, box.height * size};
    glyph.uv = drawing.uv.GrownBy(uvPerEm * (-spare / perEm));
    if (_style.italic || run.italic) {
        // The shift is 0 at the base line and grows with the height above it: a top edge 10 units
        // up moves by 2.126, a bottom edge 2 units below by -0.4252.
        glyph.leanBottom = (letter.offset.y + box.y) * size * Lean;
        glyph.leanTop = (letter.offset.y + box.y + box.height) * size * Lean;
    }
    glyph.isColored = run.isColored;
    glyph.color = run.color;
    glyph.edge = edgeAt(bolder);
    // Set only with an outline, because DrawLayout draws one for every value above 0.
    if (outline > 0.0f) glyph.outlineEdge = edgeAt(bolder + outline);
    glyph.character = letter.character;
    _glyphs.push_back(glyph);
}

Vector2 TextLayout::Measure(std::string_view text, const TextStyle& style, float width) {
    static std::vector<TextLine> s_lines;
    Font* font = FontOf(style);
    if (!font) return {};
    const ShapedTextPtr shaped = Shaper::Shape(text, *font, style.tags);
    const Lines lines(*shaped, style, style.size);
    lines.Break(style.wrap ? width : 0.0f, s_lines);
    float widest = 0.0f;
    for (const TextLine& line : s_lines) widest = std::max(widest, line.width);
    return {widest, lines.Height(s_lines)};
}

int TextLayout::CountLines(std::string_view text, const TextStyle& style, float width) {
    static std::vector<TextLine> s_lines;
    Font* font = FontOf(style);
    if (!font) return 1;
    const ShapedTextPtr shaped = Shaper::Shape(text, *font, style.tags);
    Lines(*shaped, style, style.size).Break(style.wrap ? width : 0.0f, s_lines);
    return static_cast<int>(s_lines.size());
}

float TextLayout::Advance(std::string_view text, const TextStyle& style) {
    Font* font = FontOf(style);
    if (!font) return 0.0f;
    const ShapedTextPtr shaped = Shaper::Shape(text, *font, style.tags);
    const Lines lines(*shaped, style, style.size);
    float advance = 0.0f;
    // No lines are broken here, so spaces at the end and the spacing behind the last letter count
    // in full.
    for (const ShapedLetter& letter : shaped->letters) advance += lines.AdvanceOf(letter);
    return advance;
}
