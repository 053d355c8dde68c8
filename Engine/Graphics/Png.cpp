// Textures as PNG files, both ways. libpng's simple interface turns every kind of PNG into plain RGBA.
#include <png.h>

#include "Engine/Base/Files.h"
#include "Engine/Graphics/Texture.h"

namespace {

// Larger pictures can't be drawn by phones, and a forged size must not exhaust the memory.
constexpr png_uint_32 LargestSide = 8192;

}  // namespace

TexturePtr Texture::FromPng(std::span<const uint8_t> file) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&image, file.data(), file.size())) return nullptr;
    if (image.width > LargestSide || image.height > LargestSide) {
        png_image_free(&image);
        return nullptr;
    }

    image.format = PNG_FORMAT_RGBA;
    TexturePtr texture = Create(static_cast<int>(image.width), static_cast<int>(image.height));
    // A negative stride puts the file's first row on top of ours.
    const png_int_32 stride = -static_cast<png_int_32>(image.width * 4);
    if (!png_image_finish_read(&image, nullptr, texture->_pixels.data(), stride, nullptr)) return nullptr;
    return texture;
}

bool Texture::SavePng(const std::string& path) const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = static_cast<png_uint_32>(_width);
    image.height = static_cast<png_uint_32>(_height);
    image.format = PNG_FORMAT_RGBA;
    const png_int_32 stride = -_width * 4;

    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    Bytes file(size, '\0');
    if (!png_image_write_to_memory(&image, file.data(), &size, 0, _pixels.data(), stride, nullptr)) return false;
    file.resize(size);
    return Files::Write(path, file);
}
