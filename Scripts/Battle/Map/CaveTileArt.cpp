#include "Battle/Map/CaveTileArt.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <string>

#include "Engine/Base/Files.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Sprite.h"
#include "Engine/Resources/Resources.h"

namespace {

constexpr const char* Atlas = "Art/MapTiles/Cave/atlas_tiles_cave_a/";
constexpr const char* FloorFolder = "floor_16/slices_64";
constexpr const char* WallFolder = "wall_ring_20/slices_64";
constexpr float TileDensity = 64.0f;

// Where the pieces of the wall ring stand in the list, by the side on which they have floor.
const std::vector<int> WallTop = {1, 2, 3, 4};         // floor below
const std::vector<int> WallBottom = {15, 16, 17, 18};  // floor above
const std::vector<int> WallLeft = {6, 8, 10, 12};      // floor to the right
const std::vector<int> WallRight = {7, 9, 11, 13};     // floor to the left

std::vector<int> Joined(std::vector<int> a, const std::vector<int>& b) {
    a.insert(a.end(), b.begin(), b.end());
    return a;
}

// By mask. Three sides, opposite sides and none have no piece of their own and take what comes nearest.
const std::vector<int>& GroupOf(int mask) {
    static const std::array<std::vector<int>, 16> s_groups = {
        std::vector<int>{1, 4, 7, 8},  // none
        WallBottom,                    // above
        WallLeft,                      // right
        std::vector<int>{14},          // above, right
        WallTop,                       // below
        Joined(WallTop, WallBottom),   // above, below
        std::vector<int>{0},           // right, below
        WallLeft,                      // above, right, below
        WallRight,                     // left
        std::vector<int>{19},          // above, left
        Joined(WallLeft, WallRight),   // right, left
        WallBottom,                    // above, right, left
        std::vector<int>{5},           // below, left
        WallRight,                     // above, below, left
        WallTop,                       // right, below, left
        std::vector<int>{1, 4, 7, 8},  // all
    };
    return s_groups[static_cast<size_t>(mask)];
}

// 32-bit arithmetic that wraps; the magnitude of the signed result chooses.
size_t Choose(uint32_t hash, size_t count) {
    const uint32_t magnitude = hash > INT32_MAX ? 0u - hash : hash;
    return magnitude % count;
}

constexpr uint32_t HashX(int xi) { return static_cast<uint32_t>(xi) * 73856093u; }
constexpr uint32_t HashY(int yi) { return static_cast<uint32_t>(yi) * 19349663u; }
constexpr uint32_t HashMask(int mask) { return static_cast<uint32_t>(mask) * 83492791u; }

SpritePtr LoadPicture(const std::string& path) {
    const TexturePtr texture = Resources::ReadPicture(path);
    if (!texture) return nullptr;
    texture->SetFilter(Texture::Filter::Point);
    return Sprite::Create(texture, TileDensity);
}

// Pictures that were put beside the program instead of among its resources.
std::string BesideProgram(const std::string& name) { return Files::Join(Folders::ApplicationData(), Atlas + name); }

std::vector<SpritePtr> LoadList(const char* folder) {
    std::vector<SpritePtr> sprites;
    for (const Resources::NamedSprite& named : Resources::LoadAllSprites(std::string(Atlas) + folder)) {
        if (named.sprite) sprites.push_back(named.sprite);
    }
    if (!sprites.empty()) return sprites;
    std::vector<std::string> files = Files::List(BesideProgram(folder), "*.png");
    std::ranges::stable_sort(files, Text::LessIgnoringCase());
    for (const std::string& file : files) {
        if (SpritePtr sprite = LoadPicture(file)) sprites.push_back(std::move(sprite));
    }
    return sprites;
}

SpritePtr LoadCorner(const std::string& name) {
    SpritePtr sprite = Resources::LoadSprite(Atlas + name);
    return sprite ? sprite : LoadPicture(BesideProgram(name + ".png"));
}

}  // namespace

CaveTileArt CaveTileArt::Load() {
    CaveTileArt art;
    art._floors = LoadList(FloorFolder);
    art._walls = LoadList(WallFolder);
    art._concaveCorners[3] = LoadCorner("concave_64/wall_concave_sw");
    art._concaveCorners[6] = LoadCorner("concave_64/wall_concave_nw");
    art._concaveCorners[9] = LoadCorner("concave_64/wall_concave_se");
    art._concaveCorners[12] = LoadCorner("concave_64/wall_concave_ne");
    art._innerCorners[3] = LoadCorner("junction_64/wall_inner_bl");
    art._innerCorners[6] = LoadCorner("junction_64/wall_inner_tl");
    art._innerCorners[9] = LoadCorner("junction_64/wall_inner_br");
    art._innerCorners[12] = LoadCorner("junction_64/wall_inner_tr");
    return art;
}

int CaveTileArt::PickWallFromGroup(const std::vector<int>& group, int xi, int yi, int mask, int salt) {
    if (group.empty()) return 0;
    const uint32_t hash = HashX(xi) ^ HashY(yi) ^ HashMask(mask) ^ static_cast<uint32_t>(salt) * 265443576u;
    return group[Choose(hash, group.size())];
}

int CaveTileArt::PickWallSpriteIndexForMask(int mask, int spriteCount, int xi, int yi) {
    const std::vector<int>& group = GroupOf(mask);
    // A shorter list than the ring has: anything is better than a gap.
    if (std::ranges::any_of(group, [spriteCount](int index) { return index >= spriteCount; })) {
        return Random::Range(0, std::max(1, spriteCount));
    }
    return group[Choose(HashX(xi) ^ HashMask(mask) ^ HashY(yi), group.size())];
}

const SpritePtr& CaveTileArt::Wall(int index) const {
    return _walls[static_cast<size_t>(Math::Clamp(index, 0, static_cast<int>(_walls.size()) - 1))];
}

const SpritePtr& CaveTileArt::AnyFloor() const {
    return _floors[static_cast<size_t>(Random::Range(0, static_cast<int>(_floors.size())))];
}

// --- Placing ---

namespace {

constexpr Rect WholeCell{0.0f, 0.0f, 1.0f, 1.0f};

// The quarters of a cell, each with the mask of the sides that it touches and the way to its corner. The lower ones
// are taller: they hold the whole face that rock shows above a floor, and the edge over it.
constexpr float Waist = 39.0f / 64.0f;
constexpr int UpAndDown = 5, LeftAndRight = 10;
struct Quarter {
    int sides;
    int dx, dy;
    Rect part;
};
constexpr Quarter Quarters[] = {{3, 1, 1, {0.5f, Waist, 0.5f, 1.0f - Waist}},
                                {6, 1, -1, {0.5f, 0.0f, 0.5f, Waist}},
                                {12, -1, -1, {0.0f, 0.0f, 0.5f, Waist}},
                                {9, -1, 1, {0.0f, Waist, 0.5f, 1.0f - Waist}}};

SpritePtr Cut(const Sprite& sprite, const Rect& part) {
    const Rect whole = sprite.Pixels();
    const Rect pixels{whole.x + part.x * whole.width, whole.y + part.y * whole.height, part.width * whole.width,
                      part.height * whole.height};
    return Sprite::Create(sprite.GetTexture(), pixels, sprite.PixelsPerUnit());
}

}  // namespace

// Where a wall cell has floor beside it.
struct CaveTileArt::Surroundings {
    int sides = 0;             // the mask
    std::vector<int> corners;  // the quarters that have floor only across the corner, by their sides

    bool HasCorner(int quarter) const { return std::ranges::find(corners, quarter) != corners.end(); }
    bool FitOnePiece() const {
        if (sides == 0) return corners.size() == 1;
        const bool one = std::has_single_bit(static_cast<unsigned>(sides));
        return corners.empty() && (one || std::ranges::find(Quarters, sides, &Quarter::sides) != std::end(Quarters));
    }
};

void CaveTileArt::PlaceCell(const CaveGrid& grid, int column, int row, const Place& place) const {
    const auto isFloor = [&](int dx, int dy) { return grid.IsWalkable(column - 1 + dx, row - 1 + dy); };
    if (isFloor(0, 0)) return place(AnyFloor(), WholeCell, FloorDepth);

    Surroundings around;
    around.sides =
        (isFloor(0, 1) ? 1 : 0) | (isFloor(1, 0) ? 2 : 0) | (isFloor(0, -1) ? 4 : 0) | (isFloor(-1, 0) ? 8 : 0);
    for (const Quarter& quarter : Quarters) {
        if ((around.sides & quarter.sides) == 0 && isFloor(quarter.dx, quarter.dy)) {
            around.corners.push_back(quarter.sides);
        }
    }
    if (around.sides == 0 && around.corners.empty()) return;

    const bool hasCorners = std::ranges::all_of(Quarters, [this](const Quarter& quarter) {
        return _concaveCorners[static_cast<size_t>(quarter.sides)] && _innerCorners[static_cast<size_t>(quarter.sides)];
    });
    if (around.FitOnePiece() || !hasCorners) return PlaceOnePiece(around, column, row, place);
    PlaceQuarters(around, column, row, place);
}

void CaveTileArt::PlaceOnePiece(const Surroundings& around, int column, int row, const Place& place) const {
    int mask = around.sides;
    if (mask == 0) {
        // Floor only across a corner: one solid piece that carries its own bit of floor.
        mask = around.corners.front();
        if (const SpritePtr& corner = _innerCorners[static_cast<size_t>(mask)]) {
            return place(corner, WholeCell, WallDepth);
        }
    } else if (const SpritePtr& corner = _concaveCorners[static_cast<size_t>(mask)]) {
        place(AnyFloor(), WholeCell, FloorDepth);
        return place(corner, WholeCell, WallDepth);
    }

    place(AnyFloor(), WholeCell, FloorDepth);
    if (mask == 5 || mask == 10) {
        place(Wall(PickWallFromGroup(mask == 5 ? WallTop : WallLeft, column, row, mask, 0)), WholeCell, WallDepth);
        return place(Wall(PickWallFromGroup(mask == 5 ? WallBottom : WallRight, column, row, mask, 1)), WholeCell,
                     WallDepth);
    }
    place(Wall(PickWallSpriteIndexForMask(mask, static_cast<int>(_walls.size()), column, row)), WholeCell, WallDepth);
}

// No piece shows floor on opposite sides, and laid over each other they hide their faces: thin walls and the ends of
// walls are put together from the quarters of those pieces that fit there.
void CaveTileArt::PlaceQuarters(const Surroundings& around, int column, int row, const Place& place) const {
    const int sides = around.sides;
    // A piece that shows exactly these sides, if there is one, supplies all quarters that it shows rightly.
    SpritePtr common = _concaveCorners[static_cast<size_t>(sides)];
    if (sides == 0) common = _innerCorners[static_cast<size_t>(around.corners.front())];
    if (std::has_single_bit(static_cast<unsigned>(sides))) {
        common = Wall(PickWallSpriteIndexForMask(sides, static_cast<int>(_walls.size()), column, row));
    }

    const auto straight = [this](int side) { return Wall(GroupOf(side).front()); };  // the plain one: no half ornaments

    place(AnyFloor(), WholeCell, FloorDepth);
    for (const Quarter& quarter : Quarters) {
        const int own = quarter.sides, touching = sides & own;
        const int upOrDown = own ^ UpAndDown, leftOrRight = own ^ LeftAndRight;  // the quarters next to it
        SpritePtr piece = common;
        if (touching == own) {
            piece = _concaveCorners[static_cast<size_t>(own)];
        } else if (touching != 0) {
            if (!common) piece = straight(touching);
        } else if (around.HasCorner(own)) {
            piece = _innerCorners[static_cast<size_t>(own)];
        } else if (around.HasCorner(upOrDown)) {
            piece = straight(upOrDown & UpAndDown);  // the rock of the next cell goes on here
        } else if (sides == 0 && around.HasCorner(leftOrRight)) {
            piece = straight(leftOrRight & LeftAndRight);
        }
        place(Cut(*piece, quarter.part), quarter.part, WallDepth);
    }
}
