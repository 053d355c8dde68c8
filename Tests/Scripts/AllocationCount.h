// How often the calling thread has asked for memory. Counted in the benchmarks alone.
#pragma once

#include <cstdint>

int64_t CountAllocations();
