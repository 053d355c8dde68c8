// Which pictures stand on which cell of the cave: floor tiles on walkable cells, wall pieces on the rock around them.
// The wall pieces follow from the neighbours alone, a hash of the place choosing among equal ones.
#pragma once

#include <array>
#include <functional>
#include <vector>

#include "Battle/Map/CaveGrid.h"
#include "Engine/Resources/Assets.h"

class CaveTileArt {
public:
    static constexpr float FloorDepth = 0.46f;
    static constexpr float WallDepth = 0.4f;

    // From the resources, else from picture files beside the program. Without floor or wall tiles IsComplete is false.
    static CaveTileArt Load();
    bool IsComplete() const { return !_floors.empty() && !_walls.empty(); }

    // Columns and rows are those of the grid with one more cell on every side: 0 is the first outside. A picture
    // covers a part of the cell, which is given in fractions.
    using Place = std::function<void(const SpritePtr& sprite, const Rect& part, float depth)>;
    void PlaceCell(const CaveGrid& grid, int column, int row, const Place& place) const;

    // The choice of wall pieces, as indices into the ring of 20. `mask`: 1 = floor above, 2 right, 4 below, 8 left.
    static int PickWallFromGroup(const std::vector<int>& group, int xi, int yi, int mask, int salt);
    static int PickWallSpriteIndexForMask(int mask, int spriteCount, int xi, int yi);

private:
    struct Surroundings;
    void PlaceOnePiece(const Surroundings& around, int column, int row, const Place& place) const;
    void PlaceQuarters(const Surroundings& around, int column, int row, const Place& place) const;
    const SpritePtr& Wall(int index) const;
    const SpritePtr& AnyFloor() const;

    std::vector<SpritePtr> _floors, _walls;
    // By mask: 3, 6, 9 and 12 have one.
    std::array<SpritePtr, 16> _concaveCorners, _innerCorners;
};
