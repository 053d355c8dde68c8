// A picture in memory, written pixel by pixel or decoded from a PNG, and uploaded when it is next drawn. The pixels
// stay readable for ever. Row 0 is the bottom one.
#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "Engine/Base/Math.h"
#include "Engine/Resources/Assets.h"

struct Pixel {
    uint8_t r = 255, g = 255, b = 255, a = 255;

    static Pixel From(Color color);  // clamped, then rounded
    Color ToColor() const { return Color::FromBytes(r, g, b, a); }
    bool operator==(const Pixel&) const = default;
};

class Texture {
public:
    enum class Filter : uint8_t { Smooth, Point };
    enum class Wrap : uint8_t { Clamp, Repeat };

    // Transparent black until written.
    static TexturePtr Create(int width, int height, Filter filter = Filter::Smooth, Wrap wrap = Wrap::Clamp);
    static TexturePtr FromPng(std::span<const uint8_t> file);  // none for anything that isn't a sound PNG
    bool SavePng(const std::string& path) const;
    ~Texture();

    uint32_t Id() const { return _id; }  // positive, unique while the process runs
    int Width() const { return _width; }
    int Height() const { return _height; }

    Pixel Get(int x, int y) const { return _pixels[Index(x, y)]; }  // coordinates are clamped to the picture
    void Set(int x, int y, Color color) { Set(x, y, Pixel::From(color)); }
    void Set(int x, int y, Pixel pixel);
    void Fill(Color color);
    // Copies a block in, bottom row first; what lies outside is cut off. Only changed parts are uploaded, so adding a
    // little to a large picture is cheap.
    void Paste(int x, int y, int width, int height, std::span<const Pixel> pixels);
    std::span<const Pixel> Pixels() const { return _pixels; }
    std::span<Pixel> Write();  // all pixels, bottom row first; marks the whole picture as changed
    std::span<Pixel> Write(int x, int y, int width, int height);  // the same, when only this block will change
    void SetFilter(Filter filter);
    Filter GetFilter() const { return _filter; }

private:
    friend class TextureStore;
    struct Region {
        int left = 0, bottom = 0, right = 0, top = 0;  // the upper edges don't belong to it

        int Area() const { return (right - left) * (top - bottom); }
        Region With(const Region& other) const;
    };

    Texture(int width, int height, Filter filter, Wrap wrap);
    void MarkChanged(const Region& part);
    size_t Index(int x, int y) const {
        return static_cast<size_t>(Math::Clamp(y, 0, _height - 1)) * static_cast<size_t>(_width) +
               static_cast<size_t>(Math::Clamp(x, 0, _width - 1));
    }

    std::vector<Pixel> _pixels;
    int _width, _height;
    uint32_t _id;
    Filter _filter;
    Wrap _wrap;
    uint32_t _version = 1;                 // rises with every change; the renderer compares it with what it uploaded
    mutable std::vector<Region> _changed;  // parts changed since the last upload; neighbouring ones are joined
    mutable uint32_t _changedSince = 0;    // the version before the first of these changes
};
