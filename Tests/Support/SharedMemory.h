// What a process shares with those it forks. It outlives whichever of them is killed.
#pragma once

#include <sys/mman.h>

#include <new>

template <class Record>
Record& MakeShared() {
    return *new (mmap(nullptr, sizeof(Record), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Record();
}
