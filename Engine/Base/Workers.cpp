/*
 * Add queues a job and starts threads up to the limit; each runs Work until the queue is empty.
 * Finish claims a job or waits for its end.
 */
#include "Engine/Base/Workers.h"

#include "Engine/Base/Threads.h"

bool Workers::Job::TryRun() {
    // Only the first caller gets through, so a thread skips a queued job that Finish has already
    // run.
    if (_taken.exchange(true)) return false;
    _work();
    _finished.set_value();
    return true;
}

void Workers::Job::Finish() {
    if (!TryRun()) _done.wait();
}

Workers::JobPtr Workers::Add(std::function<void()> work) {
    JobPtr job = std::make_shared<Job>(std::move(work));
    bool isAlone = false;
    {
        const std::lock_guard lock(_mutex);
        _waiting.push_back(job);
        // Threads end when nothing is left, so that none idles through the game.
        if (_working == 0) _threads.clear();
        if (_working < _threadLimit) {
            std::jthread thread;
            if (Threads::TryStart(thread, [this](const std::stop_token& stop) { Work(stop); })) {
                ++_working;
                _threads.push_back(std::move(thread));
            }
        }
        // Without a thread nobody would take the job, so the caller runs it, after the lock is
        // released.
        isAlone = _working == 0;
        if (isAlone) _waiting.pop_back();
    }
    if (isAlone) job->TryRun();
    return job;
}

void Workers::Work(const std::stop_token& stop) {
    for (;;) {
        JobPtr job;
        {
            const std::lock_guard lock(_mutex);
            if (_waiting.empty() || stop.stop_requested()) {
                // The thread never locks again after this, so Add can join it while holding the
                // mutex.
                --_working;
                return;
            }
            job = std::move(_waiting.front());
            _waiting.pop_front();
        }
        job->TryRun();
    }
}

bool Workers::IsBusy() {
    const std::lock_guard lock(_mutex);
    return _working > 0;
}

void Workers::Stop() {
    {
        const std::lock_guard lock(_mutex);
        _waiting.clear();
    }
    // Joins outside the lock, since the threads need the mutex to leave Work.
    _threads.clear();
}
