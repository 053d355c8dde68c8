// What a process shares with those it forks. It outlives whichever of them is killed.
#pragma once

#include <sys/mman.h>

#include <algorithm>
#include <new>
#include <span>

inline void* MapShared(size_t size) {
    return mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
}

template <class Record>
Record& MakeShared() {
    return *new (MapShared(sizeof(Record))) Record();
}

// Numbers, all 0.
template <class Number>
std::span<Number> MakeSharedList(size_t count) {
    return {static_cast<Number*>(MapShared(std::max<size_t>(count, 1) * sizeof(Number))), count};
}
