/*
 * Collects actions from any thread under a mutex and runs them in the order of posting.
 */
#include "Engine/Scene/MainThread.h"

#include <mutex>
#include <vector>

#include "Engine/Base/Log.h"

namespace {

std::mutex s_mutex;
std::vector<std::function<void()>> s_posted;

}  // namespace

void MainThread::Post(std::function<void()> action) {
    const std::lock_guard lock(s_mutex);
    s_posted.push_back(std::move(action));
}

void MainThread::RunPosted() {
    std::vector<std::function<void()>> posted;
    {
        const std::lock_guard lock(s_mutex);
        // Swapped out so that actions run without the lock: one that posts again doesn't deadlock,
        // and its new action waits for the next call.
        posted.swap(s_posted);
    }
    for (const auto& action : posted) {
        try {
            action();
        } catch (...) {
            Log::Caught("[Engine] a posted action failed");
        }
    }
}
