/*
 * Keeps colliders in reusable slots, chained into one list per cell. HasMoved notes a slot, and
 * Refresh, run at the start of each query, reads its shape again and relinks it if its cell
 * changed. Beside the cells there is a list of fixed colliders and one by age, which is sorted
 * again only when a wide query needs it.
 */
#include "Engine/Physics/ColliderGrid.h"

#include <algorithm>

ColliderGrid& ColliderGrid::Instance() {
    static ColliderGrid s_grid;
    return s_grid;
}

int ColliderGrid::Add(Collider& collider) {
    int slot = static_cast<int>(_entries.size());
    if (_free.empty()) {
        _entries.emplace_back();
    } else {
        slot = _free.back();
        _free.pop_back();
    }
    Entry& entry = _entries[static_cast<size_t>(slot)];
    entry.collider = &collider;
    entry.age = collider.Id();
    // New colliders are the youngest; one that was switched on again has an older place.
    _isSorted &= _byAge.empty() || _byAge.back().age < entry.age;
    // Removed colliders leave their place in the age list behind. To bound that, a list twice as
    // long as the entries is marked for rebuilding: with 100 entries, the 201st place is no longer
    // appended.
    _isSorted &= _byAge.size() < 2 * _entries.size();
    if (_isSorted) _byAge.push_back({entry.age, slot});
    entry.shape = collider.WorldShape();
    // A provisional place: Refresh and Remove both unlink the slot, so it must be in some list
    // from the start.
    Link(slot, LargeOnes);
    HasMoved(slot);  // finds its cell with the next query
    return slot;
}

void ColliderGrid::Remove(int slot) {
    Unlink(slot);
    SetFixed(slot, false);
    _entries[static_cast<size_t>(slot)].collider = nullptr;
    // The changed age makes wide queries pass over the place left in _byAge before they reach the
    // null collider.
    _entries[static_cast<size_t>(slot)].age = 0;
    _free.push_back(slot);
}

void ColliderGrid::HasMoved(int slot) {
    Entry& entry = _entries[static_cast<size_t>(slot)];
    // The flag outlives Remove, so a slot that is freed and reused between two queries is still
    // noted once.
    if (entry.moved) return;
    entry.moved = true;
    _moved.push_back(slot);
}

void ColliderGrid::Refresh() {
    for (const int slot : _moved) {
        Entry& entry = _entries[static_cast<size_t>(slot)];
        entry.moved = false;
        if (!entry.collider) continue;
        entry.shape = entry.collider->WorldShape();
        SetFixed(slot, entry.collider->IsFixed());
        const Vector2 reach = entry.shape.Reach();
        const bool large = !(std::max(reach.x, reach.y) <= LargestReach);
        // A centre at (10, -3) is in column 2 and row -1, which wraps to 63, so its cell is 2 + 63
        // * 64 = 4034.
        const int cell = large ? LargeOnes : CellOf(Column(entry.shape.center.x), Column(entry.shape.center.y));
        if (cell == entry.cell) continue;
        Unlink(slot);
        Link(slot, cell);
    }
    _moved.clear();
}

void ColliderGrid::SetFixed(int slot, bool fixed) {
    if (std::exchange(_entries[static_cast<size_t>(slot)].fixed, fixed) == fixed) return;
    if (fixed) _fixed.push_back(slot);
    else std::erase(_fixed, slot);
}

void ColliderGrid::SortByAge() {
    _byAge.clear();
    for (size_t slot = 0; slot < _entries.size(); ++slot) {
        if (_entries[slot].collider) _byAge.push_back({_entries[slot].age, static_cast<int>(slot)});
    }
    std::ranges::sort(_byAge, {}, &Aged::age);
    _isSorted = true;
}

void ColliderGrid::Link(int slot, int cell) {
    Entry& entry = _entries[static_cast<size_t>(slot)];
    int& first = _firsts[static_cast<size_t>(cell)];
    entry.cell = cell;
    entry.previous = -1;
    entry.next = first;
    if (first >= 0) _entries[static_cast<size_t>(first)].previous = slot;
    first = slot;
}

void ColliderGrid::Unlink(int slot) {
    const Entry& entry = _entries[static_cast<size_t>(slot)];
    if (entry.next >= 0) _entries[static_cast<size_t>(entry.next)].previous = entry.previous;
    // What points to this entry is either its predecessor or the head of the cell's list.
    int& link = entry.previous >= 0 ? _entries[static_cast<size_t>(entry.previous)].next
                                    : _firsts[static_cast<size_t>(entry.cell)];
    link = entry.next;
}
