#include "Engine/Graphics/TextureStore.h"

#include <GLES3/gl3.h>

#include <array>
#include <mutex>

namespace {

constexpr int PageSize = 2048;
constexpr int LargestShared = 512;      // pixels on the longer side
constexpr int Margin = 1;               // edge pixels are repeated around a picture on a shared page
constexpr int WhiteSize = 4;            // of the spot in every shared page's corner
constexpr int RewritesBeforeAlone = 3;  // a picture that goes on changing would hold up everything on its page

// Never destroyed: textures held by other statics go after everything here.
struct Gone {
    std::mutex lock;
    std::vector<uint32_t> textures;
};
Gone& GoneTextures() {
    static Gone& s_gone = *new Gone();
    return s_gone;
}

using Form = TextureStore::Form;

int HalvingsOf(Form form) { return form <= Form::Sixteenth ? static_cast<int>(form) : 0; }
bool IsAlone(Form form) { return form >= Form::Alone; }
uint64_t KeyOf(uint32_t texture, Form form) { return uint64_t{texture} * 16 + static_cast<uint64_t>(form); }
int Halved(int size, int times) { return std::max((size + (1 << times) - 1) >> times, 1); }

Pixel Premultiplied(Pixel pixel) {
    const auto weigh = [a = pixel.a](uint8_t channel) { return static_cast<uint8_t>((channel * a + 127) / 255); };
    return {weigh(pixel.r), weigh(pixel.g), weigh(pixel.b), pixel.a};
}

// The average of a block, every pixel counting by its alpha.
Pixel BlockAverage(const Texture& texture, int left, int bottom, int size) {
    const int right = std::min(left + size, texture.Width()), top = std::min(bottom + size, texture.Height());
    int r = 0, g = 0, b = 0, a = 0;
    for (int y = bottom; y < top; ++y) {
        for (int x = left; x < right; ++x) {
            const Pixel pixel = Premultiplied(texture.Get(x, y));
            r += pixel.r, g += pixel.g, b += pixel.b, a += pixel.a;
        }
    }
    const int count = (right - left) * (top - bottom);
    const auto average = [count](int sum) { return static_cast<uint8_t>((sum + count / 2) / count); };
    return {average(r), average(g), average(b), average(a)};
}

GLuint CreateGlTexture(int width, int height, bool repeat) {
    GLuint name = 0;
    glGenTextures(1, &name);
    glBindTexture(GL_TEXTURE_2D, name);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    const GLint wrap = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    return name;
}

}  // namespace

void TextureStore::Start() { AddPage(); }

void TextureStore::AddPage() {
    _pages.push_back({.name = CreateGlTexture(PageSize, PageSize, false), .inUse = 0, .rows = {}});
    static constexpr std::array<Pixel, WhiteSize * WhiteSize> s_white;
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, WhiteSize, WhiteSize, GL_RGBA, GL_UNSIGNED_BYTE, s_white.data());
}

TextureStore::Place TextureStore::White() const {
    constexpr float middle = 0.5f * WhiteSize / PageSize;
    return {.page = _pages.front().name, .scale = {}, .offset = {middle, middle}, .shared = true};
}

void TextureStore::Stop() {
    for (auto& [key, entry] : _entries) {
        if (!entry.place.shared) glDeleteTextures(1, &entry.place.page);
    }
    for (const Page& page : _pages) glDeleteTextures(1, &page.name);
    *this = {};
}

void TextureStore::Forget(uint32_t textureId) {
    Gone& gone = GoneTextures();
    const std::lock_guard lock(gone.lock);
    gone.textures.push_back(textureId);
}

void TextureStore::BeginFrame() {
    {
        Gone& gone = GoneTextures();
        const std::lock_guard lock(gone.lock);
        _forgotten.swap(gone.textures);
    }
    for (const uint32_t texture : _forgotten) {
        for (int form = 0; form < static_cast<int>(Form::Count); ++form) {
            const auto found = _entries.find(KeyOf(texture, static_cast<Form>(form)));
            if (found == _entries.end()) continue;
            Release(found->second);
            _entries.erase(found);
        }
    }
    _forgotten.clear();
}

TextureStore::Place TextureStore::Find(const Texture& texture, Form form) {
    if (texture._wrap == Texture::Wrap::Repeat && !IsAlone(form)) form = Form::Alone;

    const auto [found, isNew] = _entries.try_emplace(KeyOf(texture._id, form));
    Entry& entry = found->second;
    if (entry.version == texture._version) return entry.place;

    if (isNew) {
        Settle(texture, form, entry);
        Upload(texture, form, entry);
    } else if (entry.place.shared && ++entry.rewrites >= RewritesBeforeAlone) {
        Release(entry);
        entry.place.shared = false;
        Settle(texture, form, entry);
        Upload(texture, form, entry);
    } else {
        UploadChanges(texture, form, entry);
    }
    entry.version = texture._version;
    return entry.place;
}

// Finds room for a form: on a shared page if it is small and not changing all the time.
void TextureStore::Settle(const Texture& texture, Form form, Entry& entry) {
    const int halvings = HalvingsOf(form);
    const int width = Halved(texture._width, halvings), height = Halved(texture._height, halvings);
    // An odd size doesn't halve exactly: the last column then holds less than a whole pixel of the picture.
    const Vector2 used = Vector2{static_cast<float>(texture._width), static_cast<float>(texture._height)} /
                         static_cast<float>(1 << halvings);

    entry.place.shared =
        !IsAlone(form) && entry.rewrites < RewritesBeforeAlone && std::max(width, height) <= LargestShared;
    if (!entry.place.shared) {
        entry.place.page = CreateGlTexture(width, height, texture._wrap == Texture::Wrap::Repeat);
        entry.place.scale = {used.x / static_cast<float>(width), used.y / static_cast<float>(height)};
        entry.place.offset = {};
        return;
    }
    entry.slot = Reserve(width + 2 * Margin, height + 2 * Margin);
    entry.place.page = _pages[static_cast<size_t>(entry.slot.page)].name;
    entry.place.scale = used / PageSize;
    entry.place.offset =
        Vector2{static_cast<float>(entry.slot.x + Margin), static_cast<float>(entry.slot.y + Margin)} / PageSize;
}

void TextureStore::Release(Entry& entry) {
    if (!entry.place.shared) {
        glDeleteTextures(1, &entry.place.page);
        return;
    }
    Page& page = _pages[static_cast<size_t>(entry.slot.page)];
    if (--page.inUse > 0) {
        _freeSlots.push_back(entry.slot);
        return;
    }
    // An empty page starts anew.
    page.rows.clear();
    std::erase_if(_freeSlots, [&](const Slot& slot) { return slot.page == entry.slot.page; });
}

TextureStore::Slot TextureStore::Reserve(int width, int height) {
    // Pictures that come and go have few different sizes: a place that was left mostly fits the next one.
    for (size_t i = 0; i < _freeSlots.size(); ++i) {
        const Slot slot = _freeSlots[i];
        const bool fits =
            slot.width >= width && slot.height >= height && slot.width * slot.height <= 2 * width * height;
        if (!fits) continue;
        _freeSlots[i] = _freeSlots.back();
        _freeSlots.pop_back();
        ++_pages[static_cast<size_t>(slot.page)].inUse;
        return slot;
    }

    Slot slot;
    for (size_t i = 0; i < _pages.size(); ++i) {
        if (ReserveOn(static_cast<int>(i), width, height, slot)) return slot;
    }
    AddPage();
    ReserveOn(static_cast<int>(_pages.size()) - 1, width, height, slot);
    return slot;
}

bool TextureStore::ReserveOn(int pageIndex, int width, int height, Slot& slot) {
    Page& page = _pages[static_cast<size_t>(pageIndex)];
    const auto take = [&](Page::Row& row) {
        slot = {pageIndex, row.used, row.y, width, row.height};
        row.used += width;
        ++page.inUse;
        return true;
    };
    // A row may be a quarter too high: otherwise every odd size would open its own.
    for (Page::Row& row : page.rows) {
        if (row.height >= height && row.height * 4 <= height * 5 && row.used + width <= PageSize) return take(row);
    }
    const int y = page.rows.empty() ? WhiteSize : page.rows.back().y + page.rows.back().height;
    if (y + height > PageSize) return false;
    page.rows.push_back({y, height, 0});
    return take(page.rows.back());
}

// Fills the scratch image with the form's pixels and a margin of repeated edge pixels.
void TextureStore::Prepare(const Texture& texture, Form form, int margin) {
    const int halvings = HalvingsOf(form), block = 1 << halvings;
    const int width = Halved(texture._width, halvings), height = Halved(texture._height, halvings);
    _scratch.width = width + 2 * margin;
    _scratch.height = height + 2 * margin;
    _scratch.pixels.resize(static_cast<size_t>(_scratch.width) * static_cast<size_t>(_scratch.height));

    Pixel* to = _scratch.pixels.data();
    for (int row = -margin; row < height + margin; ++row) {
        const int y = Math::Clamp(row, 0, height - 1);
        for (int column = -margin; column < width + margin; ++column) {
            const int x = Math::Clamp(column, 0, width - 1);
            if (halvings > 0) *to++ = BlockAverage(texture, x * block, y * block, block);
            else *to++ = form == Form::Glyphs ? texture.Get(x, y) : Premultiplied(texture.Get(x, y));
        }
    }
}

void TextureStore::Upload(const Texture& texture, Form form, const Entry& entry) {
    Prepare(texture, form, entry.place.shared ? Margin : 0);
    glBindTexture(GL_TEXTURE_2D, entry.place.page);
    glTexSubImage2D(GL_TEXTURE_2D, 0, entry.place.shared ? entry.slot.x : 0, entry.place.shared ? entry.slot.y : 0,
                    _scratch.width, _scratch.height, GL_RGBA, GL_UNSIGNED_BYTE, _scratch.pixels.data());
    if (entry.place.shared) return;
    texture._changed = {};
    texture._changedSince = texture._version;
}

void TextureStore::UploadChanges(const Texture& texture, Form form, const Entry& entry) {
    const Texture::Region changed = texture._changed;
    const bool coversAll = entry.version >= texture._changedSince;  // another form may have been uploaded in between
    if (entry.place.shared || HalvingsOf(form) > 0 || !coversAll) return Upload(texture, form, entry);

    const int width = changed.right - changed.left, height = changed.top - changed.bottom;
    _scratch.pixels.resize(static_cast<size_t>(width) * static_cast<size_t>(height));
    Pixel* to = _scratch.pixels.data();
    for (int y = changed.bottom; y < changed.top; ++y) {
        for (int x = changed.left; x < changed.right; ++x) {
            *to++ = form == Form::Glyphs ? texture.Get(x, y) : Premultiplied(texture.Get(x, y));
        }
    }
    glBindTexture(GL_TEXTURE_2D, entry.place.page);
    glTexSubImage2D(GL_TEXTURE_2D, 0, changed.left, changed.bottom, width, height, GL_RGBA, GL_UNSIGNED_BYTE,
                    _scratch.pixels.data());
    texture._changed = {};
    texture._changedSince = texture._version;
}
