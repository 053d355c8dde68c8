/*
 * Replaces the global new and delete with malloc and free, and counts for each thread how often it
 * calls new.
 */
#include <cstdlib>
#include <new>

#include "Tests/Scripts/AllocationCount.h"

static thread_local int64_t s_allocations = 0;

int64_t CountAllocations() { return s_allocations; }

void* operator new(size_t size) {
    ++s_allocations;
    // malloc(0) may return null, which would pass for a lack of memory.
    if (void* memory = std::malloc(size > 0 ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
