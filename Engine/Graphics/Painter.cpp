#include "Engine/Graphics/Painter.h"

#include <algorithm>
#include <cstring>
#include <type_traits>
#include <utility>

#include "Engine/Graphics/TextureStore.h"

namespace {

// How many earlier batches are asked whether something new may join them.
constexpr size_t BatchesLookedAt = 12;
// A picture drawn at less than this share of its size is taken from a halved copy, else it would flicker.
constexpr float SmallestShrink = 0.6f;
constexpr float UvTolerance = 0.001f;
// More vertices than the heaviest fight has. Growing in the middle of one would copy them all, which takes longer than the
// frame; memory that nobody writes to costs nothing.
constexpr size_t VerticesReserved = 1 << 18;
// Areas of plain colour that are larger than this (square pixels) get their own draw call, which reads no texture.
constexpr float LargestWhite = 128.0f * 128.0f;
// So sharp that no pixel at a speck's edge is partly covered, as with a square of two triangles.
constexpr float SpeckSharpness = 1e4f;

using Form = TextureStore::Form;

// Screen pixels per pixel of the texture: an average over some of the triangles, weighted by area. It has to be right
// for the large ones, and the oldest of many particles are often tiny.
float ScaleOf(std::span<const Vertex> vertices, std::span<const uint16_t> indices, const Texture& texture) {
    constexpr size_t TrianglesAsked = 32;
    const size_t step = (indices.size() / 3 + TrianglesAsked - 1) / TrianglesAsked * 3;
    const float pixels = static_cast<float>(texture.Width()) * static_cast<float>(texture.Height());
    float covered = 0.0f, weighed = 0.0f;
    for (size_t i = 0; i + 2 < indices.size(); i += step) {
        const Vertex &a = vertices[indices[i]], &b = vertices[indices[i + 1]], &c = vertices[indices[i + 2]];
        const float drawn = std::fabs(Cross(b.position - a.position, c.position - a.position));
        const float taken = std::fabs(Cross(b.uv - a.uv, c.uv - a.uv)) * pixels;
        if (taken <= 0.0f) continue;
        covered += drawn;
        weighed += drawn * drawn / taken;
    }
    return covered > 0.0f ? std::sqrt(weighed / covered) : 1.0f;
}

struct Source {
    Form form = Form::Full;
    float sharpness = 1.0f;  // above 1: pixels keep hard edges, one screen pixel soft
};

Source SourceFor(std::span<const Vertex> vertices, std::span<const uint16_t> indices, const Texture& texture) {
    if (vertices[0].glyphEdge > 0.0f) return {Form::Glyphs};

    Bounds uv{vertices[0].uv, vertices[0].uv};
    for (const Vertex& vertex : vertices) uv = uv.Including(vertex.uv);
    const bool inside = uv.min.x >= -UvTolerance && uv.min.y >= -UvTolerance && uv.max.x <= 1.0f + UvTolerance &&
                        uv.max.y <= 1.0f + UvTolerance;

    const float scale = ScaleOf(vertices, indices, texture);
    if (texture.GetFilter() == Texture::Filter::Point && scale > 1.0f)
        return {inside ? Form::Full : Form::Alone, scale};
    if (!inside) return {Form::Alone};

    int form = static_cast<int>(Form::Full);
    for (float s = scale; s < SmallestShrink && form < static_cast<int>(Form::Sixteenth); s *= 2.0f) ++form;
    return {static_cast<Form>(form)};
}

}  // namespace

Painter::Painter(TextureStore& store) : _store(store) {
    _vertices.reserve(VerticesReserved);
    _lastVertices.reserve(VerticesReserved);
}

void Painter::Begin(Vector2 size) {
    _screen = {{}, size};
    std::swap(_vertices, _lastVertices);
    std::swap(_batches, _lastBatches);
    _lastBatchCount = std::exchange(_batchCount, 0);
    _vertices.clear();
    _clipped = false;
}

bool Painter::Batch::LooksLike(const Batch& other) const {
    return kind == other.kind && page == other.page && hasHardPixels == other.hasHardPixels &&
           clipped == other.clipped && (!clipped || clip == other.clip) && indices == other.indices;
}

bool Painter::IsAsBefore() const {
    if (_batchCount != _lastBatchCount || _vertices.size() != _lastVertices.size()) return false;
    // By their bytes: a vertex holds nothing but numbers.
    static_assert(std::is_trivially_copyable_v<Vertex> && sizeof(Vertex) == 12 * sizeof(float));
    if (std::memcmp(_vertices.data(), _lastVertices.data(), _vertices.size() * sizeof(Vertex)) != 0) return false;
    return std::equal(_batches.begin(), _batches.begin() + static_cast<std::ptrdiff_t>(_batchCount),
                      _lastBatches.begin(), [](const Batch& a, const Batch& b) { return a.LooksLike(b); });
}

void Painter::SetClip(const Rect& pixels) {
    _clip = pixels;
    _clipped = true;
}

void Painter::ClearClip() { _clipped = false; }

void Painter::Quad(const Vertex (&corners)[4], const Texture* texture) { Triangles(corners, QuadIndices, texture); }

std::optional<Bounds> Painter::AreaOf(std::span<const Vertex> vertices) const {
    if (vertices.empty()) return {};
    Bounds area{vertices[0].position, vertices[0].position};
    float strongest = 0.0f;
    for (const Vertex& vertex : vertices) {
        area = area.Including(vertex.position);
        strongest = std::max(strongest, vertex.color.a);
    }
    if (strongest < FaintestAlpha || !area.Overlaps(VisibleArea())) return {};
    return area;
}

void Painter::Triangles(std::span<const Vertex> vertices, std::span<const uint16_t> indices, const Texture* texture) {
    const std::optional<Bounds> area = AreaOf(vertices);
    if (!area || indices.empty()) return;

    Batch wanted{.clipped = _clipped, .clip = _clip, .area = area->CutTo(VisibleArea()), .indices = {}};
    TextureStore::Place place = _store.White();
    Source source;
    if (texture) {
        source = SourceFor(vertices, indices, *texture);
        place = _store.Find(*texture, source.form);
        if (source.form == Form::Glyphs) wanted.kind = Kind::Glyphs;
    } else if (vertices[0].glyphEdge > 0.0f) {
        wanted.kind = Kind::Rings;
        place = {.page = 0, .scale = {1.0f, 1.0f}, .offset = {}};
    } else if (area->Size().x * area->Size().y > LargestWhite) {
        wanted.kind = Kind::Plain;
        place.page = 0;
    }
    wanted.page = place.page;
    wanted.sharedPage = place.shared;
    Batch& batch = BatchFor(wanted, !texture && wanted.kind == Kind::Pictures);

    batch.hasHardPixels |= source.sharpness > 1.0f;
    const uint32_t first = static_cast<uint32_t>(_vertices.size());
    for (const Vertex& vertex : vertices) {
        _vertices.push_back(vertex);
        _vertices.back().uv = vertex.uv * place.scale + place.offset;
        // Pictures have no slope: the shader reads their sharpness there.
        if (wanted.kind == Kind::Pictures) _vertices.back().glyphSlope = source.sharpness;
    }
    for (const uint16_t index : indices) batch.indices.push_back(first + index);
}

void Painter::Specks(std::span<const Vertex> vertices) {
    const std::optional<Bounds> area = AreaOf(vertices);
    if (!area) return;

    const TextureStore::Place place = _store.Speck();
    Batch& batch = BatchFor({.page = place.page,
                             .sharedPage = true,
                             .clipped = _clipped,
                             .clip = _clip,
                             .area = area->CutTo(VisibleArea()),
                             .indices = {}},
                            true);
    batch.hasHardPixels = true;
    constexpr Vector2 Corners[] = {{0.0f, 0.0f}, {2.0f, 0.0f}, {0.0f, 2.0f}};
    for (size_t i = 0; i < vertices.size(); ++i) {
        batch.indices.push_back(static_cast<uint32_t>(_vertices.size()));
        _vertices.push_back(vertices[i]);
        _vertices.back().uv = Corners[i % 3] * place.scale + place.offset;
        _vertices.back().glyphSlope = SpeckSharpness;
    }
}

// The latest batch of this kind, if nothing that came after it would be covered wrongly; else a new one.
Painter::Batch& Painter::BatchFor(const Batch& wanted, bool anySharedPage) {
    for (size_t back = 1; back <= std::min(_batchCount, BatchesLookedAt); ++back) {
        Batch& batch = _batches[_batchCount - back];
        const bool samePage = anySharedPage ? batch.sharedPage : batch.page == wanted.page;
        const bool sameClip = batch.clipped == wanted.clipped && (!wanted.clipped || batch.clip == wanted.clip);
        if (samePage && sameClip && batch.kind == wanted.kind) {
            batch.area = batch.area.Including(wanted.area);
            return batch;
        }
        if (batch.area.Overlaps(wanted.area)) break;
    }

    if (_batchCount == _batches.size()) _batches.emplace_back();
    Batch& batch = _batches[_batchCount++];
    std::vector<uint32_t> indices = std::move(batch.indices);  // their memory is used again
    indices.clear();
    batch = wanted;
    batch.indices = std::move(indices);
    return batch;
}
