/*
 * Keeps a picture's pixels in memory and notes which rectangles of them changed, so that
 * TextureStore can upload little. Set, Fill, Paste and Write all reach MarkChanged, which raises
 * the version; the store compares that with the version it uploaded last. Write marks its block
 * before the caller fills it, so the span must be filled before the texture is next drawn.
 */
#include "Engine/Graphics/Texture.h"

#include <atomic>

#include "Engine/Base/Colors.h"
#include "Engine/Graphics/TextureStore.h"

namespace {

constexpr size_t MostChanges = 16;  // that are uploaded one by one

// Pictures are decoded on other threads as well.
std::atomic<uint32_t> s_lastId = 0;

}  // namespace

Pixel Pixel::From(Color color) {
    const auto byte = [](float channel) { return static_cast<uint8_t>(Colors::ToByte(channel)); };
    return {byte(color.r), byte(color.g), byte(color.b), byte(color.a)};
}

Texture::Texture(int width, int height, Filter filter, Wrap wrap)
    : _pixels(static_cast<size_t>(width) * static_cast<size_t>(height), Pixel{0, 0, 0, 0}),
      _width(width),
      _height(height),
      _id(++s_lastId),
      _filter(filter),
      _wrap(wrap),
      _changed{{0, 0, width, height}} {}

// Only queues the id under a lock, so no GL call happens here; the store frees its places in
// BeginFrame.
Texture::~Texture() { TextureStore::Forget(_id); }

TexturePtr Texture::Create(int width, int height, Filter filter, Wrap wrap) {
    return TexturePtr(new Texture(std::max(width, 1), std::max(height, 1), filter, wrap));
}

void Texture::Set(int x, int y, Pixel pixel) {
    if (x < 0 || y < 0 || x >= _width || y >= _height) return;
    _pixels[Index(x, y)] = pixel;
    MarkChanged({x, y, x + 1, y + 1});
}

void Texture::Fill(Color color) {
    const Pixel pixel = Pixel::From(color);
    std::ranges::fill(Write(), pixel);
}

void Texture::Paste(int x, int y, int width, int height, std::span<const Pixel> pixels) {
    const int left = std::max(x, 0), right = std::min(x + width, _width);
    const int bottom = std::max(y, 0), top = std::min(y + height, _height);
    if (left >= right || bottom >= top) return;
    for (int row = bottom; row < top; ++row) {
        // Skips what is cut off at the left and bottom: with x = -3 each row is read from its
        // fourth pixel.
        const Pixel* from = pixels.data() + static_cast<size_t>(row - y) * static_cast<size_t>(width) + (left - x);
        std::copy_n(from, right - left, _pixels.data() + Index(left, row));
    }
    MarkChanged({left, bottom, right, top});
}

std::span<Pixel> Texture::Write() { return Write(0, 0, _width, _height); }

std::span<Pixel> Texture::Write(int x, int y, int width, int height) {
    MarkChanged({x, y, x + width, y + height});
    return _pixels;
}

void Texture::SetFilter(Filter filter) { _filter = filter; }

Texture::Region Texture::Region::With(const Region& other) const {
    return {std::min(left, other.left), std::min(bottom, other.bottom), std::max(right, other.right),
            std::max(top, other.top)};
}

void Texture::MarkChanged(const Region& part) {
    ++_version;
    // Joins changed parts that are close together. Distant ones stay apart, or two small corners would upload
    // everything.
    for (Region& known : _changed) {
        // Two 10 × 10 blocks side by side span 200 pixels, within twice their sum of 200, and are
        // joined. In opposite corners of a 100 × 100 picture they would span 10000, so they stay
        // apart.
        const Region both = known.With(part);
        if (both.Area() > 2 * (known.Area() + part.Area())) continue;
        known = both;
        return;
    }
    if (_changed.size() < MostChanges) return _changed.push_back(part);
    // With the list full, all parts and the new one become a single rectangle around them, which
    // keeps the list short.
    for (const Region& known : _changed) _changed.front() = _changed.front().With(known);
    _changed = {_changed.front().With(part)};
}
