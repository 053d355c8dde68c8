#include "Engine/Graphics/TileChunks.h"

#include <algorithm>

#include "Engine/Graphics/Painter.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float ChunkSize = 16.0f;  // world units: some dozen chunks are in view

// Neighbours must agree on their common edge to the last bit, or the background shines through between them.
constexpr float EdgeSteps = 1024.0f;  // a world unit
Vector2 OnEdge(Vector2 corner) {
    return {std::round(corner.x * EdgeSteps) / EdgeSteps, std::round(corner.y * EdgeSteps) / EdgeSteps};
}

}  // namespace

void TileChunks::Add(SpritePtr sprite, Vector3 position, Vector2 size, Color color) {
    if (!sprite) return;
    const std::pair place{Math::FloorToInt(position.x / ChunkSize), Math::FloorToInt(position.y / ChunkSize)};
    const Vector2 center = position;
    const Bounds area{OnEdge(center - size * 0.5f), OnEdge(center + size * 0.5f)};
    Chunk& chunk = _chunks[place];
    chunk.area = chunk.tiles.empty() ? area : chunk.area.Including(area);
    chunk.tiles.push_back({std::move(sprite), area, position.z, color, _count++});
}

Bounds TileChunks::WorldBounds() const {
    if (_chunks.empty()) return {Node().Position(), Node().Position()};
    Bounds all = _chunks.begin()->second.area;
    for (const auto& [place, chunk] : _chunks) all = all.Including(chunk.area);
    return Node().World().BoxAround(all);
}

void TileChunks::Draw(Painter& painter, const Affine& toScreen) {
    static std::vector<const Tile*> s_seen;
    s_seen.clear();

    const Affine pose = toScreen * Node().DrawnWorld();
    const Bounds screen = painter.VisibleArea();
    for (const auto& [place, chunk] : _chunks) {
        if (!pose.BoxAround(chunk.area).Overlaps(screen)) continue;
        for (const Tile& tile : chunk.tiles) s_seen.push_back(&tile);
    }
    // A tile may reach over the edge of its chunk, so the order counts across all of them.
    std::ranges::sort(s_seen,
                      [](const Tile* a, const Tile* b) { return a->z != b->z ? a->z > b->z : a->number < b->number; });

    for (const Tile* tile : s_seen) {
        const Look look = LookOf(tile->sprite->GetTexture().get(), tile->color);
        DrawBox(painter, pose, tile->area, tile->sprite->Uv().Min(), tile->sprite->Uv().Max(), look);
    }
}
