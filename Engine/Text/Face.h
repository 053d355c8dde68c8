// The glyphs of one font file: which characters have one, how wide they are, and where each is drawn in the GlyphAtlas.
// All Fonts made from the same file share one Face.
#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "Engine/Text/Font.h"

class Face {
public:
    static std::shared_ptr<Face> Load(const std::string& path, FontOptions options);
    ~Face();
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    uint16_t GlyphOf(char32_t character) const;     // 0 = none
    float Advance(uint16_t glyph) const;            // share of the font size, like all lengths here
    float StemWidth() const { return _stemWidth; }  // of a capital I, as a measure of boldness; 0 = unknown
    // Kerned, marks placed.
    void Shape(std::u32string_view word, std::vector<Font::Letter>& letters);

    struct Drawing {
        Rect box;                   // from the letter's origin; holds the whole field
        float devicePixels = 0.0f;  // the font size it is drawn for; 0 = any
        float pixelsPerEm = 0.0f;   // of the field
        float softPixels = 0.0f;    // of the field, that the soft edge needs around the letter
        float margin = 0.0f;        // pixels of the field between the letter and the field's border
        Rect uv;
        int page = 0;  // of the GlyphAtlas
        int channel = 0;
        bool blank = true;
        bool done = false;
    };
    // Draws the glyph on the first call. With a size in device pixels, small letters are drawn for that size alone,
    // with their strokes hinted to whole rows of pixels; 0 = one drawing for all sizes.
    const Drawing& Draw(uint16_t glyph, float devicePixels = 0.0f);

private:
    struct Library;
    Face() = default;
    void DrawForAnySize(uint16_t glyph, Drawing& drawing);
    void DrawForSize(uint16_t glyph, int steps, Drawing& drawing);
    // Draws the outline that FreeType has loaded. Scale: field pixels per unit of it.
    void Trace(float scale, int reach, Drawing& drawing);

    std::string _path;
    std::unique_ptr<Library> _library;              // FreeType's and HarfBuzz's handles
    std::vector<Drawing> _drawings;                 // for any size, by glyph
    std::unordered_map<uint32_t, Drawing> _fitted;  // for one size, by glyph and size
    FontOptions _options;
    float _unitsPerEm = 1.0f;
    float _stemWidth = 0.0f;
};
