// What a frame costs, for benchmarks that look for the worst one. Only the work of its thread counts: a frame during which
// the machine was busy with something else is no slow frame.
#pragma once

#include <ctime>

#include "Tests/Support/GameDriver.h"

template <class Work>
double MillisecondsOf(const Work& work) {
    const auto now = [] {
        timespec spent{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &spent);
        return static_cast<double>(spent.tv_sec) * 1e3 + static_cast<double>(spent.tv_nsec) * 1e-6;
    };
    const double begin = now();
    work();
    return now() - begin;
}

inline double StepMilliseconds(GameDriver& game) {
    return MillisecondsOf([&] { game.Step(); });
}
