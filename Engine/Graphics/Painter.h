// Takes triangles from everything that is seen (world views, interface, texts) and turns them into few draw calls.
// There is one blend mode for all of it, and small textures share pages, so that only a change of page or clip ends a
// batch. What doesn't overlap anything drawn since may still join an earlier batch: a list of rows with icons and texts
// takes two.
#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "Engine/Graphics/Vertex.h"

class Texture;
class TextureStore;

class Painter {
public:
    // Anything fainter than half a step of a colour channel isn't drawn: backdrops that only catch taps cost nothing.
    static constexpr float FaintestAlpha = 0.5f / 255.0f;

    // Vertices refer to one texture (none = white) and are glyphs or rings either all or not at all. Indices come in
    // threes.
    void Triangles(std::span<const Vertex> vertices, std::span<const uint16_t> indices, const Texture* texture);
    void Quad(const Vertex (&corners)[4], const Texture* texture);
    // Small squares of plain colour, each as one triangle: vertices come in threes, a corner and from there the ends of
    // both sides at twice their length. Of the triangle only the square is seen.
    void Specks(std::span<const Vertex> vertices);

    // Everything after this is cut to the rectangle (device pixels). Nested: push what is already intersected.
    void SetClip(const Rect& pixels);
    void ClearClip();
    const Rect* Clip() const { return _clipped ? &_clip : nullptr; }
    // The part of the screen that can be drawn on now. Triangles outside of it can be left out.
    Bounds VisibleArea() const { return _clipped ? Bounds{_clip.Min(), _clip.Max()} : _screen; }

private:
    friend class Renderer;

    // Triangles that one call can draw: the same page of pixels, the same clip.
    enum class Kind : uint8_t { Pictures, Glyphs, Rings, Plain };  // Plain: large areas of colour, which need no page
    struct Batch {
        Kind kind = Kind::Pictures;
        uint32_t page = 0;
        bool sharedPage = false;     // many textures lie on it, and a white spot
        bool hasHardPixels = false;  // point-filtered pictures among others
        bool clipped = false;
        Rect clip;
        Bounds area;  // around all of it, device pixels
        std::vector<uint32_t> indices;

        bool LooksLike(const Batch& other) const;
    };

    explicit Painter(TextureStore& store);
    void Begin(Vector2 size);
    bool IsAsBefore() const;  // the same triangles as in the last frame
    std::optional<Bounds> AreaOf(std::span<const Vertex> vertices) const;  // none when nothing of them would be seen
    Batch& BatchFor(const Batch& wanted, bool anySharedPage);

    TextureStore& _store;
    std::vector<Vertex> _vertices;
    std::vector<Batch> _batches;  // the first _batchCount are in use; the others keep their memory
    size_t _batchCount = 0;
    std::vector<Vertex> _lastVertices;  // of the frame before
    std::vector<Batch> _lastBatches;
    size_t _lastBatchCount = 0;
    Bounds _screen;
    Rect _clip;
    bool _clipped = false;
};
