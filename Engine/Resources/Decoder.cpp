#include "Engine/Resources/Decoder.h"

namespace {

constexpr int Threads = 3;  // the game needs a core for itself, and phones have few fast ones

}  // namespace

bool Decoder::Job::TryRun() {
    if (_taken.exchange(true)) return false;
    _work();
    _finished.set_value();
    return true;
}

void Decoder::Job::Finish() {
    if (!TryRun()) _done.wait();
}

Decoder::JobPtr Decoder::Add(std::function<void()> work) {
    JobPtr job = std::make_shared<Job>(std::move(work));
    const std::lock_guard lock(_lock);
    _waiting.push_back(job);
    // Threads end when nothing is left, so that none idles through the game.
    if (_working == 0) _threads.clear();
    if (_working < Threads) {
        ++_working;
        _threads.emplace_back([this](const std::stop_token& stop) { Work(stop); });
    }
    return job;
}

void Decoder::Work(const std::stop_token& stop) {
    for (;;) {
        JobPtr job;
        {
            const std::lock_guard lock(_lock);
            if (_waiting.empty() || stop.stop_requested()) {
                --_working;
                return;
            }
            job = std::move(_waiting.front());
            _waiting.pop_front();
        }
        job->TryRun();
    }
}

bool Decoder::IsBusy() {
    const std::lock_guard lock(_lock);
    return _working > 0;
}

void Decoder::Stop() {
    {
        const std::lock_guard lock(_lock);
        _waiting.clear();
    }
    _threads.clear();
}
