/*
 * Samples a sprite into small blocks of averaged colour and lays them over the bounds of the view
 * as squares. Blocks are stored as fractions of the picture, so one cached reading serves views of
 * different size, tint and flip, which are applied on each call. If there are more blocks than
 * wanted, they are skipped at a regular interval. The fallback grid needs only bounds and a
 * colour.
 */
#include "Battle/Enemies/BodyPixelChunks.h"

#include <map>
#include <optional>

#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/SpriteView.h"

namespace {

constexpr int BlockEdge = 2;  // pixels that become one chunk
constexpr float AlphaThreshold = 0.18f;
constexpr int PixelReadMaxDim = 96;  // of larger pictures only every so many pixels are read
constexpr float Overlap = 1.15f;     // chunks leave no gaps
constexpr float SmallestChunk = 0.08f;
constexpr int FallbackSide = 5;  // chunks along each side
constexpr float SmallestFallback = 0.05f;

// A sprite's pixels, thinned out when there are too many.
struct Reduced {
    // Only a reference: the sprite must outlive this object.
    const Texture& texture;
    int left, bottom, width, height, stride = 1;

    explicit Reduced(const Sprite& sprite)
        : texture(*sprite.GetTexture()),
          left(Math::RoundToInt(sprite.Pixels().x)),
          bottom(Math::RoundToInt(sprite.Pixels().y)),
          width(std::max(Math::RoundToInt(sprite.Pixels().width), 1)),
          height(std::max(Math::RoundToInt(sprite.Pixels().height), 1)) {
        // Rounds up, so the longer side never exceeds the limit: 96 pixels give a stride of 1, 97
        // give 2, and 200 give 3 with 66 samples.
        stride = (std::max(width, height) + PixelReadMaxDim - 1) / PixelReadMaxDim;
        // Rounds down, so no sample lies beyond the sprite's edge; a remainder narrower than the
        // stride is left out.
        width = std::max(width / stride, 1);
        height = std::max(height / stride, 1);
    }
    Color At(int x, int y) const { return texture.Get(left + x * stride, bottom + y * stride).ToColor(); }
};

struct PixelBlock {
    ::Color color;
    Vector2 place;  // fractions of the picture
};

// What can be seen of a block, averaged.
std::optional<PixelBlock> BlockAverage(const Reduced& picture, int x0, int y0) {
    Color sum = Color::Clear;
    Vector2 center;
    float count = 0.0f;
    // The limits cut off blocks at the upper and right edge when the size is odd.
    for (int y = y0; y < std::min(y0 + BlockEdge, picture.height); ++y) {
        for (int x = x0; x < std::min(x0 + BlockEdge, picture.width); ++x) {
            const Color color = picture.At(x, y);
            // Faint pixels count for neither colour nor place, so a block at an outline sits on
            // its visible part.
            if (color.a < AlphaThreshold) continue;
            sum = sum + color;
            center += {static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
            ++count;
        }
    }
    // A block without visible pixels yields nothing, which also avoids dividing by zero.
    if (count == 0.0f) return {};
    center /= count;
    return PixelBlock{sum * (1.0f / count),
                      {center.x / static_cast<float>(picture.width), center.y / static_cast<float>(picture.height)}};
}

struct BlockPicture {
    std::vector<PixelBlock> blocks;  // row by row, the lowest first
    Vector2 blockSize;               // fractions of the picture
};

BlockPicture ReadBlocks(const Sprite& sprite) {
    const Reduced picture(sprite);
    BlockPicture read{.blocks = {},
                      .blockSize = {static_cast<float>(BlockEdge) / static_cast<float>(picture.width),
                                    static_cast<float>(BlockEdge) / static_cast<float>(picture.height)}};
    for (int y = 0; y < picture.height; y += BlockEdge) {
        for (int x = 0; x < picture.width; x += BlockEdge) {
            if (const auto block = BlockAverage(picture, x, y)) read.blocks.push_back(*block);
        }
    }
    return read;
}

// Letters die by the dozen: each picture is read once.
ProcessState<std::map<SpritePtr, BlockPicture>> s_pictures;

// The returned reference stays valid when more pictures are added, because a map doesn't move its
// entries.
const BlockPicture& BlocksOf(const SpritePtr& sprite) {
    const auto known = s_pictures->find(sprite);
    return known != s_pictures->end() ? known->second : s_pictures->emplace(sprite, ReadBlocks(*sprite)).first->second;
}

}  // namespace

std::vector<ShatterChunk> BodyPixelChunks::BuildFromSprite(const SpriteView& view, int maxChunks) {
    std::vector<ShatterChunk> chunks;
    if (!view.GetSprite()) return chunks;
    const BlockPicture& picture = BlocksOf(view.GetSprite());
    const Bounds bounds = view.WorldBounds();
    const Vector2 size = bounds.Size(), blockSize = size * picture.blockSize;
    // Chunks are square, so the longer side of a block decides.
    const float edge = std::max(std::max(blockSize.x, blockSize.y) * Overlap, SmallestChunk);

    const size_t most = static_cast<size_t>(std::max(maxChunks, 1));
    // Rounds up to stay within the limit: 250 blocks with at most 100 wanted give a stride of 3
    // and 84 chunks. A limit below 1 counts as 1.
    const size_t stride = std::max<size_t>((picture.blocks.size() + most - 1) / most, 1);
    for (size_t i = 0; i < picture.blocks.size(); i += stride) {
        const auto& [color, place] = picture.blocks[i];
        // Mirrors the place inside the picture: 0.25 becomes 0.75.
        const Vector2 shown{view.FlipX() ? 1.0f - place.x : place.x, view.FlipY() ? 1.0f - place.y : place.y};
        // Opaque even if the view was fading or translucent.
        chunks.push_back({bounds.min + size * shown, (color * view.GetColor()).WithAlpha(1.0f), edge});
    }
    return chunks;
}

std::vector<ShatterChunk> BodyPixelChunks::BuildBoundsFallback(const Bounds& bounds, Color tint) {
    std::vector<ShatterChunk> chunks;
    const Vector2 step = bounds.Size() / static_cast<float>(FallbackSide);
    // The shorter side decides here: bounds of 4 by 2 have cells of 0.8 by 0.4 and chunks of 0.4,
    // with gaps along the longer side.
    const float edge = std::max(std::min(step.x, step.y), SmallestFallback);
    for (int y = 0; y < FallbackSide; ++y) {
        for (int x = 0; x < FallbackSide; ++x) {
            // The half puts each chunk in the middle of its cell.
            const Vector2 cell{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f};
            chunks.push_back({bounds.min + step * cell, tint.WithAlpha(1.0f), edge});
        }
    }
    return chunks;
}
