// Thousands of pictures that never move, shown as one view: the floor and the walls of a cave. They need no nodes of
// their own, and what the camera doesn't see costs next to nothing.
//
//     TileChunks& cave = map.Add<TileChunks>();
//     cave.SetSortingOrder(-10);
//     cave.Add(floor, {x, y, 0.46f}, {4, 4}, tint);      // for every tile, in any order
//
// Among each other they are drawn like views of their own: larger z first, then in the order of adding.
#pragma once

#include <map>
#include <vector>

#include "Engine/Graphics/Sprite.h"
#include "Engine/Graphics/WorldView.h"

class TileChunks : public WorldView {
public:
    // The whole picture, stretched over a rectangle around the position, in the node's space.
    void Add(SpritePtr sprite, Vector3 position, Vector2 size, Color color = Color::White);

    Bounds WorldBounds() const override;
    void Draw(Painter& painter, const Affine& toScreen) override;

private:
    struct Tile {
        SpritePtr sprite;
        Bounds area;
        float z;
        Color color;
        int number;  // in the order of adding
    };
    struct Chunk {
        std::vector<Tile> tiles;
        Bounds area;
    };

    std::map<std::pair<int, int>, Chunk> _chunks;  // by column and row
    int _count = 0;                                // of all tiles
};
