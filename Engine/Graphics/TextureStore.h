// Where textures lie on the graphics card. Small ones share large pages, so that pictures of many textures are drawn
// in one call; large ones and those that change all the time have a page of their own. Pixels are uploaded when they
// are first drawn and again after a change. A part of the renderer.
#pragma once

#include <cstdint>
#include <unordered_map>
#include <vector>

#include "Engine/Graphics/Texture.h"

class TextureStore {
public:
    // A texture can be there in several forms, each made when it is first asked for.
    enum class Form : uint8_t {
        Full,  // as it is; the next ones are halved again and again, for pictures drawn small
        Half,
        Quarter,
        Eighth,
        Sixteenth,
        Alone,   // with a page of its own, so that texture coordinates may leave it
        Glyphs,  // the channels as they stand, without the alpha multiplied in
        Count,
    };
    struct Place {
        uint32_t page = 0;      // the graphics API's name of the page
        Vector2 scale, offset;  // coordinates on the page = coordinates in the texture × scale + offset
        bool shared = false;
    };

    void Start();
    void Stop();
    void BeginFrame();                                   // frees the room of destroyed textures
    bool HasNewPixels() const { return _hasNewPixels; }  // since BeginFrame
    // Opens one spare page, which can take as long as a frame: done behind a load screen, it disturbs nobody. False
    // when there are that many to spare.
    bool OpenAhead(int pages);
    int PagesInUse() const;
    int SparePages() const { return static_cast<int>(_pages.size()) - PagesInUse(); }

    Place Find(const Texture& texture, Form form);
    // A white spot. All shared pages have one, at the same coordinates.
    Place White() const;
    // The same spot with its edges: coordinates from 0 to 1 are white, from there to 2 there is nothing.
    Place Speck() const;

    static void Forget(uint32_t textureId);  // from any thread

private:
    struct Slot {  // room on a shared page, margin included
        int page = 0, x = 0, y = 0, width = 0, height = 0;
    };
    struct Page {  // filled in rows from the bottom
        struct Row {
            int y, height, used;
        };
        uint32_t name = 0;
        int inUse = 0;  // slots
        std::vector<Row> rows;
    };
    struct Entry {
        Place place;
        Slot slot;
        uint32_t version = 0;
        int rewrites = 0;
    };
    struct Image {  // a form's pixels, ready for upload
        std::vector<Pixel> pixels;
        int width = 0, height = 0;
    };

    void Settle(const Texture& texture, Form form, Entry& entry);
    void Upload(const Texture& texture, Form form, const Entry& entry);
    void UploadChanges(const Texture& texture, Form form, const Entry& entry);
    static void NoteUpload(const Texture& texture);
    void UploadPart(const Texture& texture, Form form, const Entry& entry, Texture::Region part);
    void Release(Entry& entry);
    Slot Reserve(int width, int height);
    bool ReserveOn(int page, int width, int height, Slot& slot);
    void AddPage();
    void Prepare(const Texture& texture, Form form, int margin);

    std::unordered_map<uint64_t, Entry> _entries;  // by texture and form
    std::vector<Page> _pages;
    std::vector<Slot> _freeSlots;
    std::vector<uint32_t> _forgotten;
    Image _scratch;
    bool _hasNewPixels = false;
};
