// The letters of one font file: which there are, how wide, and their drawings on the pages. Shared by all Fonts made
// from the file.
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
    float StemWidth() const { return _stemWidth; }  // of a capital I: how heavy the letters are; 0 = unknown
    // Kerned, marks placed.
    void Shape(std::u32string_view word, std::vector<Font::Letter>& letters);

    struct Drawing {
        Rect box;                   // from the letter's origin; holds the whole field
        float devicePixels = 0.0f;  // the font size it is drawn for; 0 = any
        float pixelsPerEm = 0.0f;   // of the field
        float softPixels = 0.0f;    // of the field: what an edge needs around it …
        float margin = 0.0f;        // … and what there is
        Rect uv;
        int page = 0;  // of the GlyphAtlas
        int channel = 0;
        bool blank = true;
        bool done = false;
    };
    // The first call draws it. With a size in device pixels small letters are drawn for just that size, their strokes
    // fitted to rows of pixels; 0 = for any size.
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
