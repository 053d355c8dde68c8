/*
 * Draws a distance field in two independent parts that meet in the last loop of Draw.
 * NoteCrossings records where each segment passes the pixel rows, from which a running sum tells
 * inside from outside. ApproachRow lowers the distances of the pixels near a segment, starting
 * from the cap that `reach` sets. The last loop joins sign and distance into one byte per pixel.
 * The work tables belong to the thread and are refilled by each call.
 */
#include "Engine/Text/GlyphField.h"

#include <cstring>

namespace {

// Four neighbouring pixels of a row at once; the compiler turns this into the machine's own vector instructions.
using Four = float __attribute__((vector_size(16)));
constexpr int Lanes = 4;
constexpr Four LaneOffsets = {0.0f, 1.0f, 2.0f, 3.0f};

Four Least(Four a, Four b) { return a < b ? a : b; }
Four Most(Four a, Four b) { return a > b ? a : b; }
Four Magnitude(Four a) { return Most(a, -a); }

// Lowers the distances (squared unless the corners are square) of a row's pixels to that of a segment.
template <bool Square>
void ApproachRow(float* row, int from, int to, float y, const GlyphField::Segment& segment) {
    const Vector2 along = segment.b - segment.a;
    // A segment without length gets share 0, so t stays 0 and the distance is that to its point a.
    const float share = along.SqrLength() > 0.0f ? 1.0f / along.SqrLength() : 0.0f;
    const float up = y - segment.a.y;
    Four right = static_cast<float>(from) + 0.5f - segment.a.x + LaneOffsets;
    for (int x = from; x < to; x += Lanes, right += static_cast<float>(Lanes)) {
        // The nearest point of the segment as a share of its length, held between 0 and 1 so that
        // it can't lie beyond the ends.
        const Four t = Least(Most((right * along.x + up * along.y) * share, Four{}), Four{} + 1.0f);
        const Four dx = right - t * along.x, dy = up - t * along.y;
        const Four distance = Square ? Most(Magnitude(dx), Magnitude(dy)) : dx * dx + dy * dy;
        Four known;
        // Copied rather than cast, as `from` can be any column and the address needn't be aligned
        // for a vector.
        std::memcpy(&known, row + x, sizeof known);
        known = Least(known, distance);
        std::memcpy(row + x, &known, sizeof known);
    }
}

// Notes for every row where the segment crosses the middles of its pixels, upwards or downwards.
void NoteCrossings(const GlyphField::Segment& segment, int width, int height, std::vector<int>& turns) {
    const bool upwards = segment.b.y > segment.a.y;
    const Vector2 low = upwards ? segment.a : segment.b, high = upwards ? segment.b : segment.a;
    // A row counts if its middle is at or above the low end and below the high one: from 1.2 to
    // 3.5 that is rows 1 and 2. A point shared by two segments thus isn't counted twice, and level
    // segments have no rows, so the division below never meets zero.
    const int first = std::max(Math::CeilToInt(low.y - 0.5f), 0);
    const int end = std::min(Math::CeilToInt(high.y - 0.5f), height);
    for (int row = first; row < end; ++row) {
        const float share = (static_cast<float>(row) + 0.5f - low.y) / (high.y - low.y);
        const float x = low.x + (high.x - low.x) * share;
        // The first pixel whose middle is not left of the crossing. Crossings left of the picture
        // count from column 0; those to the right land in the extra column, which the sum in Draw
        // doesn't read.
        const int column = Math::Clamp(Math::CeilToInt(x - 0.5f), 0, width);
        turns[static_cast<size_t>(row * (width + 1) + column)] += upwards ? 1 : -1;
    }
}

}  // namespace

void GlyphField::Draw(std::span<const Segment> outline, int width, int height, Corners corners,
                      std::vector<uint8_t>& pixels, int reach) {
    const float far = static_cast<float>(reach);
    const bool square = corners == Corners::Square;
    // Steps of four start at any column and may write up to three floats behind the width. The
    // spare lanes keep them out of the next row: width 10 gives 16.
    const int stride = (width + Lanes - 1) / Lanes * Lanes + Lanes;
    thread_local std::vector<float> t_distances;
    thread_local std::vector<int> t_turns;
    t_distances.assign(static_cast<size_t>(stride * height), square ? far : far * far);
    t_turns.assign(static_cast<size_t>((width + 1) * height), 0);

    for (const Segment& segment : outline) {
        NoteCrossings(segment, width, height, t_turns);
        const auto [left, right] = std::minmax(segment.a.x, segment.b.x);
        const auto [bottom, top] = std::minmax(segment.a.y, segment.b.y);
        const int firstRow = std::max(Math::FloorToInt(bottom - far), 0);
        const int endRow = std::min(Math::CeilToInt(top + far), height);
        for (int row = firstRow; row < endRow; ++row) {
            const float y = static_cast<float>(row) + 0.5f;
            float* const distances = &t_distances[static_cast<size_t>(row * stride)];
            // A little more than what can be near: the exact ends would take longer to find than some pixels.
            const float away = std::max({bottom - y, y - top, 0.0f});
            // Never less than the exact half-width of the circle: with far 6 and away 3 it gives
            // 5.25, where the root would give 5.196.
            const float sideways = square ? far : far - away * away * (0.5f / far);
            const int from = static_cast<int>(std::max(left - sideways, 0.0f));
            const int to = std::min(static_cast<int>(right + sideways) + 1, width);
            square ? ApproachRow<true>(distances, from, to, y, segment)
                   : ApproachRow<false>(distances, from, to, y, segment);
        }
    }

    pixels.resize(static_cast<size_t>(width * height));
    for (int row = 0; row < height; ++row) {
        int around = 0;
        for (int x = 0; x < width; ++x) {
            around += t_turns[static_cast<size_t>(row * (width + 1) + x)];
            const float known = t_distances[static_cast<size_t>(row * stride + x)];
            uint8_t& pixel = pixels[static_cast<size_t>(row * width + x)];
            // Still at the cap, so no segment is within reach and the side alone decides.
            if (known >= (square ? far : far * far)) {
                pixel = around != 0 ? 255 : 0;
                continue;
            }
            const float distance = square ? known : std::sqrt(known);
            // With a reach of at most Reach this stays between 0 and 1, as the byte needs. Three
            // pixels inside give 0.75, stored as 191; three outside give 0.25, stored as 64.
            const float field = 0.5f + (around != 0 ? distance : -distance) * PerPixel;
            pixel = static_cast<uint8_t>(field * 255.0f + 0.5f);
        }
    }
}
