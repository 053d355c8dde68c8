/*
 * Runs jobs on one thread: Do queues them under the mutex and wakes Run, which takes them from the
 * front.
 */
#include "Engine/Base/Worker.h"

#include <utility>

Worker::~Worker() {
    _thread.request_stop();
    if (_thread.joinable()) _thread.join();
}

void Worker::Do(std::function<void()> job) {
    const std::lock_guard lock(_mutex);
    _jobs.push_back(std::move(job));
    if (!_thread.joinable()) _thread = std::jthread([this](std::stop_token stop) { Run(stop); });
    _more.notify_one();
}

void Worker::Run(std::stop_token stop) {
    while (!stop.stop_requested()) {
        std::function<void()> job;
        {
            std::unique_lock lock(_mutex);
            if (!_more.wait(lock, stop, [this] { return !_jobs.empty(); })) return;
            job = std::move(_jobs.front());
            _jobs.pop_front();
        }
        // Runs without the lock, so that Do needn't wait for a job and a job can call Do.
        job();
    }
}
