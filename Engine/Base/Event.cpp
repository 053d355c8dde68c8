#include "Engine/Base/Event.h"

#include <atomic>

#include "Engine/Base/Log.h"

namespace EventDetail {

uint64_t NextId() {
    static std::atomic<uint64_t> last = 0;
    return ++last;
}

void LogFailure(const std::exception* failure) {
    Log::Error("An event handler failed: {}", failure ? failure->what() : "unknown reason");
}

}  // namespace EventDetail
