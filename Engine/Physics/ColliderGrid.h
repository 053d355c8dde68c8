// Where all switched-on colliders are, for the queries. Each lies in the one cell that holds its centre, so a search
// also looks into the cells around its area. Moves are only noted, and applied by the next query: thousands of queries
// see every position of the same frame and pay for each change once. Private to Engine/Physics.
#pragma once

#include <vector>

#include "Engine/Physics/Collider.h"

class ColliderGrid {
public:
    static ColliderGrid& Instance();

    int Add(Collider& collider);  // returns its slot
    void Remove(int slot);
    void HasMoved(int slot);  // or changed its size

    // Calls visit(collider, shape) for all that may lie in the area, and some others; for a wide area oldest first. The
    // visit must not change the scene.
    template <class Visit>
    void Near(const Bounds& area, Visit visit);
    // Calls visit for all fixed colliders: a cave has dozens, so a search for walls needn't go through all monsters.
    template <class Visit>
    void Fixed(Visit visit);

private:
    struct Entry {
        Shape shape;
        Collider* collider = nullptr;  // none: the slot is free
        uint32_t age = 0;              // the collider's id
        int cell = -1;
        int next = -1, previous = -1;  // in the same cell
        bool moved = false;
        bool fixed = false;
    };

    // The cells repeat over the plane, so that the world may be of any size; what a search finds that way from far
    // off fails the exact test like any other neighbour.
    static constexpr int Columns = 64;
    static constexpr float CellSize = 4.0f;
    static constexpr float LargestReach = 4.0f;  // larger ones lie in a list of their own
    static constexpr int LargeOnes = Columns * Columns;

    // Coordinates far outside of any world are clamped, or a loop over the columns would never end.
    static int Column(float coordinate) {
        return Math::FloorToInt(Math::Clamp(coordinate * (1.0f / CellSize), -1e9f, 1e9f));
    }
    static int CellOf(int column, int row) { return (column & (Columns - 1)) + (row & (Columns - 1)) * Columns; }
    void Refresh();
    void SortByAge();
    void Link(int slot, int cell);
    void Unlink(int slot);
    void SetFixed(int slot, bool fixed);
    template <class Visit>
    void VisitCell(int cell, Visit& visit) {
        for (int slot = _firsts[static_cast<size_t>(cell)]; slot >= 0;) {
            const Entry& entry = _entries[static_cast<size_t>(slot)];
            slot = entry.next;
            // A destroyed collider stays here until the end of the frame.
            if (!entry.collider->IsDestroyed()) visit(*entry.collider, entry.shape);
        }
    }

    std::vector<Entry> _entries;
    std::vector<int> _free;
    std::vector<int> _moved;
    std::vector<int> _fixed;
    // All slots, oldest collider first. Those whose age has changed since are out of date.
    struct Aged {
        uint32_t age;
        int slot;
    };
    std::vector<Aged> _byAge;
    bool _isSorted = true;
    std::vector<int> _firsts = std::vector<int>(LargeOnes + 1, -1);
};

template <class Visit>
void ColliderGrid::Fixed(Visit visit) {
    Refresh();
    for (const int slot : _fixed) {
        const Entry& entry = _entries[static_cast<size_t>(slot)];
        if (!entry.collider->IsDestroyed()) visit(*entry.collider, entry.shape);
    }
}

template <class Visit>
void ColliderGrid::Near(const Bounds& area, Visit visit) {
    Refresh();
    const Vector2 size = area.Size();
    const auto cellsAcross = [](float length) { return (length + 2.0f * LargestReach) / CellSize + 2.0f; };
    const bool wide = !(cellsAcross(size.x) < Columns && cellsAcross(size.y) < Columns &&
                        cellsAcross(size.x) * cellsAcross(size.y) < static_cast<float>(_entries.size()));
    if (wide) {
        if (!_isSorted) SortByAge();
        for (const Aged& aged : _byAge) {
            const Entry& entry = _entries[static_cast<size_t>(aged.slot)];
            if (entry.age == aged.age && !entry.collider->IsDestroyed()) visit(*entry.collider, entry.shape);
        }
        return;
    }
    VisitCell(LargeOnes, visit);
    const int left = Column(area.min.x - LargestReach), right = Column(area.max.x + LargestReach);
    const int bottom = Column(area.min.y - LargestReach), top = Column(area.max.y + LargestReach);
    for (int row = bottom; row <= top; ++row) {
        for (int column = left; column <= right; ++column) VisitCell(CellOf(column, row), visit);
    }
}
