/*
 * Drafts a random cave as a list of overlapping rectangles. The stages build on each other: the
 * course sets the start, direction and target height, the main chain sets the corridor width and
 * the hall centres, and the branches grow from those centres. Halls and corridors alike end in
 * AddFloor, and places after the start are first held within bounds by Inside. Lengths and sizes
 * grow with the map, sizes more slowly.
 */
#include "Battle/Map/CaveLayout.h"

#include <algorithm>
#include <cmath>

#include "Engine/Base/Random.h"

namespace {

// No hall or corridor comes nearer to the border than this share of the map leaves.
constexpr float HorizontalReach = 0.42f;
constexpr float VerticalReach = 0.38f;
constexpr float SmallestFloor = 0.5f;

float Between(Vector2 range) { return Random::Range(range.x, range.y); }

// Good for one plan: Draw moves the result out. It keeps a reference to the settings, which must
// outlive it.
class CaveDrafter {
public:
    // The default map gives 566.67 / 170 = 3.33 for distances and its root, 1.83, for sizes. Maps
    // below 170 by 130 shorten distances but leave sizes as they are. The second scale reads the
    // first, so the members must stay declared in this order.
    explicit CaveDrafter(const CaveSettings& settings)
        : _settings(settings),
          _distanceScale(std::max(settings.mapWidth / 170.0f, settings.mapHeight / 130.0f)),
          _sizeScale(std::sqrt(std::max(1.0f, _distanceScale))) {}

    CavePlan Draw() {
        ChooseCourse();
        DrawMainChain();
        DrawBranches();
        return std::move(_plan);
    }

private:
    // The start lies near the left or right border; the chain crosses the map from there, rising, falling or both.
    void ChooseCourse() {
        // 1 starts on the left and heads right, -1 the reverse; multiplying by it mirrors every
        // step along the map.
        _side = Random::Value() < 0.5f ? 1.0f : -1.0f;
        const float bias = _settings.mapHeight * _settings.startVerticalBiasFrac;
        float startY = 0.0f;
        // On the default map the first case falls from 138.7 to -130 and the last climbs the same
        // way. The middle one starts within 52 of the centre line and aims for the mirrored
        // height.
        switch (Random::RangeInclusive(0, 2)) {
            case 0:
                startY = bias;
                _targetY = -0.3f * _settings.mapHeight;
                break;
            case 1:
                startY = Random::Range(-0.12f * _settings.mapHeight, 0.12f * _settings.mapHeight);
                _targetY = -startY;
                break;
            default:
                startY = -bias;
                _targetY = 0.3f * _settings.mapHeight;
                break;
        }
        _plan.start = {-HorizontalReach * _settings.mapWidth * _side, startY};
    }

    void DrawMainChain() {
        // Drawn once, so all corridors of a cave match; branches take 0.95 and 0.9 of it.
        _corridorWidth = _sizeScale * Between(_settings.narrowCorridorWidth);
        const int halls = std::max(5, _settings.combatHallCount);
        AddToChain(_plan.start, DrawHallSize());

        // The even share of the climb for each hall: from 138.7 to -130 over ten halls it is about
        // -26.9, to which each step adds its own jitter.
        const float drift = (_targetY - _plan.start.y) / static_cast<float>(halls);
        Vector2 current = _plan.start;
        for (int i = 0; i < halls; ++i) {
            const Vector2 size = DrawHallSize();
            const float dx = Random::Range(14.0f, 22.0f);
            const float dy = Random::Range(-5.0f, 5.0f);
            // By default a step is 47 to 73 long, so ten cover at least 467 of the 476 between the
            // bounds. Longer draws run into the far bound, where the last halls differ only in
            // height.
            const Vector2 next = Inside({current.x + _distanceScale * dx * _side, current.y + drift + _sizeScale * dy});
            StampCorridorPath(current, next, _corridorWidth);
            AddToChain(next, size);
            current = next;
        }
    }

    Vector2 DrawHallSize() const {
        const float width = Between(_settings.combatHallWidth);
        const float height = Between(_settings.combatHallHeight);
        return Vector2{width, height} * _sizeScale;
    }

    void AddToChain(Vector2 centre, Vector2 size) {
        StampCombatHall(centre, size);
        _plan.hallCentres.push_back(centre);
    }

    void DrawBranches() {
        const int limit = std::max(0, _settings.branchPathCount);
        int made = 0;
        // From 1, so the start hall gets no branch. Halls early in the chain can use up the limit
        // before later ones have their turn.
        for (size_t i = 1; i < _plan.hallCentres.size() && made < limit; ++i) {
            if (Random::Value() > 0.55f) continue;
            // The second term keeps the total exact: with 7 of 8 made, a draw of 2 becomes 1.
            const int here = std::min(Random::RangeInclusive(1, 2), limit - made);
            for (int j = 0; j < here; ++j) DrawBranch(_plan.hallCentres[i]);
            made += here;
        }
    }

    void DrawBranch(Vector2 hall) {
        const float up = Random::Value() < 0.5f ? -1.0f : 1.0f;
        const float distance = _distanceScale * Random::Range(10.0f, 16.0f);
        const float width = Random::Range(0.55f * _settings.combatHallWidth.x, 0.85f * _settings.combatHallWidth.x);
        const float height = Random::Range(0.55f * _settings.combatHallHeight.x, 0.85f * _settings.combatHallHeight.y);
        const float sideways = Random::Range(-4.0f, 8.0f);
        // The range leans onward: on the default map the end lies between 4 behind the hall and 8
        // ahead of it.
        const Vector2 end = Inside({hall.x + _distanceScale * sideways * _side * 0.3f, hall.y + up * distance});
        StampCorridorPath(hall, end, _corridorWidth * 0.95f);
        StampCombatHall(end, Vector2{width, height} * _sizeScale);
        // Each branch records exactly one dead end: this hall's centre in 55 of 100 cases,
        // otherwise the tip beyond it.
        if (Random::Value() >= 0.45f) return _plan.deadEnds.push_back(end);

        // Some go on a little further.
        const float onward = Random::Range(4.0f, 9.0f);
        const float upward = Random::Range(5.0f, 10.0f);
        const Vector2 tip = Inside({end.x + _distanceScale * onward * _side, end.y + _sizeScale * up * upward});
        StampCorridorPath(end, tip, _corridorWidth * 0.9f);
        _plan.deadEnds.push_back(tip);
    }

    // Bounds the centre only, by default to 238 sideways and 164.7 up or down; half of a floor's
    // size can reach past that.
    Vector2 Inside(Vector2 point) const {
        const float x = HorizontalReach * _settings.mapWidth, y = VerticalReach * _settings.mapHeight;
        return {Math::Clamp(point.x, -x, x), Math::Clamp(point.y, -y, y)};
    }

    void StampCombatHall(Vector2 centre, Vector2 size) {
        const float smallest = 2.0f * _settings.tileWorldSize;
        AddFloor(centre, {std::max(size.x, smallest), std::max(size.y, smallest)});
        // Relies on AddFloor having just added the hall. The lower limit of two tiles sees to that
        // as long as a tile measures at least 0.25.
        _plan.halls.push_back(_plan.floors.back());
    }

    // Two straight legs with one bend.
    void StampCorridorPath(Vector2 from, Vector2 to, float width) {
        if (SqrDistance(from, to) < 0.0001f) return AddFloor(from, {width, width});
        // When the points share a row or column, one leg has no length and adds a single square.
        const Vector2 corner = Random::Value() < 0.5f ? Vector2{to.x, from.y} : Vector2{from.x, to.y};
        StampAxisCorridorSegment(from, corner, width);
        StampAxisCorridorSegment(corner, to, width);
    }

    void StampAxisCorridorSegment(Vector2 from, Vector2 to, float width) {
        const float length = std::fabs(to.x - from.x) + std::fabs(to.y - from.y);
        if (length < 0.01f) return AddFloor(from, {width, width});
        // Rounded up so that the spacing never exceeds the step: a leg of 47 with a step of 2
        // gives 24 gaps of 1.96, hence 25 squares. Both ends are included, which closes the bend.
        // The squares join into a floor only while the width is at least the spacing.
        const int count = std::max(2, Math::CeilToInt(length / std::max(0.75f, _settings.corridorStampStep)));
        for (int i = 0; i <= count; ++i) {
            AddFloor(from + (to - from) * (static_cast<float>(i) / static_cast<float>(count)), {width, width});
        }
    }

    void AddFloor(Vector2 centre, Vector2 size) {
        if (size.x < SmallestFloor || size.y < SmallestFloor) return;
        _plan.floors.push_back({centre.x - size.x / 2.0f, centre.y - size.y / 2.0f, size.x, size.y});
    }

    const CaveSettings& _settings;
    const float _distanceScale;  // steps along the map
    const float _sizeScale;      // halls and corridors
    CavePlan _plan;
    float _side = 1.0f, _targetY = 0.0f, _corridorWidth = 0.0f;
};

}  // namespace

CavePlan DrawCavePlan(const CaveSettings& settings) { return CaveDrafter(settings).Draw(); }
