/*
 * Lays one layer of floor tiles around the origin and returns the camera that looks at it. The
 * tiles are drawn from the shared Random, so a seed set before the call settles the pattern.
 */
#include "Tests/Support/CaveFloor.h"

#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/TileChunks.h"
#include "Engine/Resources/Resources.h"

Camera& BuildCaveFloor() {
    SceneNode& eye = SceneNode::Create("Camera");
    eye.SetPosition(Vector3{0.0f, 0.0f, -10.0f});
    Camera& camera = eye.Add<Camera>();
    TileChunks& floor = SceneNode::Create("Floor").Add<TileChunks>();
    floor.SetSortingOrder(-10);
    const auto& tiles = Resources::LoadAllSprites("Art/MapTiles/Cave/atlas_tiles_cave_a/floor_16/slices_64");
    // 17 by 9 tiles of 4 units each cover 68 by 36 units.
    for (int y = -4; y <= 4; ++y) {
        for (int x = -8; x <= 8; ++x) {
            const size_t tile = static_cast<size_t>(Random::Range(0, static_cast<int>(tiles.size())));
            floor.Add(tiles[tile].sprite, Vector2{static_cast<float>(x), static_cast<float>(y)} * 4.0f, {4.0f, 4.0f});
        }
    }
    return camera;
}
