#include "Engine/Base/Event.h"

#include <atomic>

#include "Engine/Base/Log.h"

uint64_t detail::NextSubscription() {
    static std::atomic<uint64_t> s_last = 0;
    return ++s_last;
}

void detail::LogFailedHandler() { Log::Caught("An event handler failed"); }
