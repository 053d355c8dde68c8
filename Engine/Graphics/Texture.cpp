#include "Engine/Graphics/Texture.h"

#include <atomic>

#include "Engine/Base/Colors.h"
#include "Engine/Graphics/TextureStore.h"

namespace {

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
      _changed{0, 0, width, height} {}

Texture::~Texture() { TextureStore::Forget(_id); }

TexturePtr Texture::Create(int width, int height, Filter filter, Wrap wrap) {
    return TexturePtr(new Texture(std::max(width, 1), std::max(height, 1), filter, wrap));
}

void Texture::Set(int x, int y, Pixel pixel) {
    if (x < 0 || y < 0 || x >= _width || y >= _height) return;
    _pixels[Index(x, y)] = pixel;
    MarkChanged(x, y, x + 1, y + 1);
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
        const Pixel* from = pixels.data() + static_cast<size_t>(row - y) * static_cast<size_t>(width) + (left - x);
        std::copy_n(from, right - left, _pixels.data() + Index(left, row));
    }
    MarkChanged(left, bottom, right, top);
}

std::span<Pixel> Texture::Write() {
    MarkChanged(0, 0, _width, _height);
    return _pixels;
}

void Texture::SetFilter(Filter filter) { _filter = filter; }

void Texture::MarkChanged(int left, int bottom, int right, int top) {
    ++_version;
    if (_changed.left >= _changed.right) {
        _changed = {left, bottom, right, top};
        return;
    }
    _changed = {std::min(_changed.left, left), std::min(_changed.bottom, bottom), std::max(_changed.right, right),
                std::max(_changed.top, top)};
}
