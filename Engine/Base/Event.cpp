/*
 * Numbers the subscriptions and logs the handlers that throw, on behalf of all instances of the
 * Event template.
 */
#include "Engine/Base/Event.h"

#include <atomic>

#include "Engine/Base/ClassName.h"
#include "Engine/Base/Log.h"

uint64_t detail::NextSubscription() {
    static std::atomic<uint64_t> s_last = 0;
    // Begins with 1, so a default Subscription with id 0 matches no handler.
    return ++s_last;
}

void detail::LogFailedHandler(const std::type_info* ownerClass) {
    Log::Caught("An event handler" + (ownerClass ? " of " + ClassName(*ownerClass) : "") + " failed");
}
