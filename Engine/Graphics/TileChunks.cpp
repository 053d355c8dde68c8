#include "Engine/Graphics/TileChunks.h"

#include <algorithm>

#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Painter.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float ChunkSize = 16.0f;  // world units: some dozen chunks are in view

// Neighbours must agree on their common edge to the last bit, or the background shines through between them.
constexpr float EdgeSteps = 1024.0f;  // a world unit
Vector2 OnEdge(Vector2 corner) {
    return {std::round(corner.x * EdgeSteps) / EdgeSteps, std::round(corner.y * EdgeSteps) / EdgeSteps};
}

Bounds Union(const Bounds& a, const Bounds& b) {
    return {{std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y)},
            {std::max(a.max.x, b.max.x), std::max(a.max.y, b.max.y)}};
}

Bounds Moved(const Bounds& area, const Affine& pose) {
    const Vector2 a = pose.Apply(area.min), b = pose.Apply(area.max);
    const Vector2 c = pose.Apply({area.min.x, area.max.y}), d = pose.Apply({area.max.x, area.min.y});
    return Union(Union({a, a}, {b, b}), Union({c, c}, {d, d}));
}

}  // namespace

void TileChunks::Add(SpritePtr sprite, Vector3 position, Vector2 size, Color color) {
    if (!sprite) return;
    const std::pair place{Math::FloorToInt(position.x / ChunkSize), Math::FloorToInt(position.y / ChunkSize)};
    const Vector2 center = position;
    const Bounds area{OnEdge(center - size * 0.5f), OnEdge(center + size * 0.5f)};
    Chunk& chunk = _chunks[place];
    chunk.area = chunk.tiles.empty() ? area : Union(chunk.area, area);
    chunk.sorted = false;
    chunk.tiles.push_back({std::move(sprite), area, position.z, color});
}

int TileChunks::Count() const {
    size_t count = 0;
    for (const auto& [place, chunk] : _chunks) count += chunk.tiles.size();
    return static_cast<int>(count);
}

Bounds TileChunks::WorldBounds() const {
    if (_chunks.empty()) return {Node().Position(), Node().Position()};
    Bounds all = _chunks.begin()->second.area;
    for (const auto& [place, chunk] : _chunks) all = Union(all, chunk.area);
    return Moved(all, Node().World());
}

void TileChunks::Draw(Painter& painter, const Affine& toScreen) {
    static std::vector<const Tile*>& s_seen = *new std::vector<const Tile*>();
    s_seen.clear();

    const Affine pose = toScreen * Node().DrawnWorld();
    const Bounds screen = painter.VisibleArea();
    for (auto& [place, chunk] : _chunks) {
        if (!Moved(chunk.area, pose).Overlaps(screen)) continue;
        if (!chunk.sorted) std::ranges::stable_sort(chunk.tiles, std::greater{}, &Tile::z);
        chunk.sorted = true;
        for (const Tile& tile : chunk.tiles) s_seen.push_back(&tile);
    }
    // A tile may reach over the edge of its chunk, so depth counts across all of them.
    std::ranges::stable_sort(s_seen, std::greater{}, [](const Tile* tile) { return tile->z; });

    for (const Tile* tile : s_seen) {
        const Look look = LookOf(tile->sprite->GetTexture().get(), tile->color);
        const Vector2 uvMin = tile->sprite->Uv().Min(), uvMax = tile->sprite->Uv().Max();
        const auto corner = [&](Vector2 position, Vector2 uv) {
            return Vertex{.position = pose.Apply(position), .uv = uv, .color = look.color, .additive = look.additive};
        };
        const auto& [min, max] = tile->area;
        painter.Quad({corner(min, uvMin), corner({max.x, min.y}, {uvMax.x, uvMin.y}), corner(max, uvMax),
                      corner({min.x, max.y}, {uvMin.x, uvMax.y})},
                     look.texture);
    }
}
