// The letters of one font file: which there are, how wide, and their drawings on the pages. Shared by all Fonts made
// from the file.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Engine/Text/Font.h"

class Face {
public:
    static std::shared_ptr<Face> Load(const std::string& path, FontOptions options);
    ~Face();
    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    const std::string& Path() const { return _path; }
    uint16_t GlyphOf(char32_t character) const;      // 0 = none
    float Advance(uint16_t glyph) const;             // share of the font size, like all lengths here
    float StemWidth() const { return _stemWidth; }   // of a capital I: how heavy the letters are; 0 = unknown
    // Kerned, marks placed.
    void Shape(std::u32string_view word, std::vector<Font::Letter>& letters);

    struct Drawing {
        Rect box;              // from the letter's origin; holds the whole field
        Rect uv;
        int page = 0;          // of the GlyphAtlas
        int channel = 0;
        bool blank = true;
        bool done = false;
    };
    const Drawing& Draw(uint16_t glyph);             // the first call draws it
    float PixelsPerEm() const;                       // of the drawings

private:
    struct Library;
    Face() = default;
    void Trace(uint16_t glyph, Drawing& drawing);

    std::string _path;
    std::unique_ptr<Library> _library;               // FreeType's and HarfBuzz's handles
    std::vector<Drawing> _drawings;
    FontOptions _options;
    float _unitsPerEm = 1.0f;
    float _stemWidth = 0.0f;
};
