#include "Engine/Graphics/TextureStore.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <mutex>

namespace {

constexpr int PageSize = 1024;              // two hold all that a fight shows; larger ones take several frames to open
constexpr int LargestShared = 512;          // pixels on the longer side
constexpr int Margin = 1;                   // edge pixels are repeated around a picture on a shared page
constexpr int WhiteSize = 4;                // of the spot in every shared page's corner
constexpr int CornerSize = 9;               // that spot and the clear pixels beside it: see Speck
constexpr size_t ScratchKept = 512 * 1024;  // pixels; few pictures are larger
constexpr int PixelsAtOnce = 64 * 1024;     // large pictures are uploaded in blocks that fit into the processor's cache
constexpr int RewritesBeforeAlone = 3;      // then a texture gets its own page: its changes delay all others there

// Never destroyed: static objects of other files may hold textures, which are destroyed later.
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

// c × a ÷ 255, rounded, without a division: whole pictures go through here in the middle of the game.
constexpr uint8_t Weigh(uint32_t channel, uint32_t alpha) {
    const uint32_t product = channel * alpha + 128;
    return static_cast<uint8_t>((product + (product >> 8)) >> 8);
}

// Most pixels of large pictures are opaque: they stay as they are.
void Premultiply(const Pixel* from, int count, Pixel* to) {
    std::copy_n(from, count, to);
    for (const Pixel* end = to + count; to != end; ++to) {
        if (to->a != 255) *to = {Weigh(to->r, to->a), Weigh(to->g, to->a), Weigh(to->b, to->a), to->a};
    }
}

// Averages of blocks of `side` × `side` pixels, every pixel counting by its alpha. The last block of a row may be cut.
void Shrink(const Pixel* rows, int width, int height, int stride, int side, Pixel* to) {
    for (int left = 0; left < width; left += side) {
        const int columns = std::min(side, width - left);
        uint32_t r = 0, g = 0, b = 0, a = 0;
        for (int y = 0; y < height; ++y) {
            const Pixel* pixel = rows + static_cast<std::ptrdiff_t>(y) * stride + left;
            for (const Pixel* end = pixel + columns; pixel != end; ++pixel) {
                const uint32_t alpha = pixel->a;
                r += pixel->r * alpha, g += pixel->g * alpha, b += pixel->b * alpha, a += alpha;
            }
        }
        const uint32_t count = static_cast<uint32_t>(columns * height), whole = count * 255;
        const auto average = [](uint32_t sum, uint32_t of) { return static_cast<uint8_t>((sum + of / 2) / of); };
        *to++ = {average(r, whole), average(g, whole), average(b, whole), average(a, count)};
    }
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
    std::array<Pixel, CornerSize * CornerSize> corner;
    corner.fill({0, 0, 0, 0});
    for (int y = 0; y < WhiteSize; ++y) std::fill_n(corner.begin() + y * CornerSize, WhiteSize, Pixel{});
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, CornerSize, CornerSize, GL_RGBA, GL_UNSIGNED_BYTE, corner.data());
}

bool TextureStore::OpenAhead(int pages) {
    if (SparePages() >= pages) return false;
    AddPage();
    return true;
}

int TextureStore::PagesInUse() const {
    return static_cast<int>(std::ranges::count_if(_pages, [](const Page& page) { return page.inUse > 0; }));
}

TextureStore::Place TextureStore::White() const {
    constexpr float middle = 0.5f * WhiteSize / PageSize;
    return {.page = _pages.front().name, .scale = {}, .offset = {middle, middle}, .shared = true};
}

TextureStore::Place TextureStore::Speck() const {
    constexpr float size = static_cast<float>(WhiteSize) / PageSize;
    return {.page = _pages.front().name, .scale = {size, size}, .offset = {}, .shared = true};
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
    _hasNewPixels = false;
    if (_scratch.pixels.capacity() > ScratchKept) _scratch.pixels = {};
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
        entry.slot = {};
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
    // Textures that come and go have few different sizes, so a freed slot mostly fits the next one.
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
    const int y = page.rows.empty() ? CornerSize : page.rows.back().y + page.rows.back().height;
    if (y + height > PageSize) return false;
    page.rows.push_back({y, height, 0});
    return take(page.rows.back());
}

// Fills the scratch image with the form's pixels and a margin of repeated edge pixels.
void TextureStore::Prepare(const Texture& texture, Form form, int margin) {
    const int halvings = HalvingsOf(form), side = 1 << halvings;
    const int width = Halved(texture._width, halvings), height = Halved(texture._height, halvings);
    const int stride = width + 2 * margin;
    _scratch.width = stride;
    _scratch.height = height + 2 * margin;
    _scratch.pixels.resize(static_cast<size_t>(_scratch.width) * static_cast<size_t>(_scratch.height));

    const auto rowAt = [&](int y) { return _scratch.pixels.data() + static_cast<std::ptrdiff_t>(y + margin) * stride; };
    for (int y = 0; y < height; ++y) {
        const Pixel* from = texture._pixels.data() + static_cast<std::ptrdiff_t>(y * side) * texture._width;
        Pixel* row = rowAt(y);
        if (halvings == 0) {
            Premultiply(from, width, row + margin);
        } else {
            Shrink(from, texture._width, std::min(side, texture._height - y * side), texture._width, side,
                   row + margin);
        }
        std::fill_n(row, margin, row[margin]);
        std::fill_n(row + margin + width, margin, row[margin + width - 1]);
    }
    for (int y = 1; y <= margin; ++y) {
        std::copy_n(rowAt(0), stride, rowAt(-y));
        std::copy_n(rowAt(height - 1), stride, rowAt(height - 1 + y));
    }
}

void TextureStore::Upload(const Texture& texture, Form form, const Entry& entry) {
    _hasNewPixels = true;
    if (!entry.place.shared && HalvingsOf(form) == 0) {
        UploadPart(texture, form, entry, {0, 0, texture._width, texture._height});
        return NoteUpload(texture);
    }

    Prepare(texture, form, entry.place.shared ? Margin : 0);
    glBindTexture(GL_TEXTURE_2D, entry.place.page);
    glTexSubImage2D(GL_TEXTURE_2D, 0, entry.slot.x, entry.slot.y, _scratch.width, _scratch.height, GL_RGBA,
                    GL_UNSIGNED_BYTE, _scratch.pixels.data());
}

void TextureStore::UploadChanges(const Texture& texture, Form form, const Entry& entry) {
    const bool coversAll = entry.version >= texture._changedSince;  // another form may have been uploaded in between
    const bool isWhole = entry.place.shared || HalvingsOf(form) > 0 || !coversAll;
    if (isWhole) return Upload(texture, form, entry);
    for (const Texture::Region& part : texture._changed) UploadPart(texture, form, entry, part);
    NoteUpload(texture);
}

void TextureStore::NoteUpload(const Texture& texture) {
    texture._changed.clear();
    texture._changedSince = texture._version;
}

// Of a texture that has a page of its own.
void TextureStore::UploadPart(const Texture& texture, Form form, const Entry& entry, Texture::Region part) {
    _hasNewPixels = true;
    const int width = part.right - part.left, height = part.top - part.bottom;
    const Pixel* from = texture._pixels.data() + texture.Index(part.left, part.bottom);
    glBindTexture(GL_TEXTURE_2D, entry.place.page);
    if (form == Form::Glyphs) {
        glPixelStorei(GL_UNPACK_ROW_LENGTH, texture._width);
        glTexSubImage2D(GL_TEXTURE_2D, 0, part.left, part.bottom, width, height, GL_RGBA, GL_UNSIGNED_BYTE, from);
        glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    } else {
        const int rowsAtOnce = std::max(PixelsAtOnce / width, 1);
        for (int row = 0; row < height; row += rowsAtOnce) {
            const int rows = std::min(rowsAtOnce, height - row);
            _scratch.pixels.resize(static_cast<size_t>(width) * static_cast<size_t>(rows));
            for (int y = 0; y < rows; ++y) {
                Premultiply(from + static_cast<std::ptrdiff_t>(row + y) * texture._width, width,
                            _scratch.pixels.data() + static_cast<std::ptrdiff_t>(y) * width);
            }
            glTexSubImage2D(GL_TEXTURE_2D, 0, part.left, part.bottom + row, width, rows, GL_RGBA, GL_UNSIGNED_BYTE,
                            _scratch.pixels.data());
        }
    }
}
