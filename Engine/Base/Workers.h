// A few threads for work that takes too long for a frame. Jobs begin in the order in which they were added. Code that
// needs a result earlier calls Finish, which runs a job that no thread has begun. A job must not throw.
#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

class Workers {
public:
    class Job {
    public:
        explicit Job(std::function<void()> work) : _work(std::move(work)), _done(_finished.get_future()) {}
        void Finish();  // runs the job here, or waits for the thread that has begun it

    private:
        friend class Workers;
        bool TryRun();

        std::function<void()> _work;
        std::atomic<bool> _taken = false;
        std::promise<void> _finished;
        std::future<void> _done;
    };
    using JobPtr = std::shared_ptr<Job>;

    explicit Workers(int threads) : _threadLimit(threads) {}
    ~Workers() { Stop(); }
    JobPtr Add(std::function<void()> work);
    bool IsBusy();
    void Stop();  // drops what hasn't begun and waits for the rest

private:
    void Work(const std::stop_token& stop);

    const int _threadLimit;
    std::mutex _mutex;
    std::deque<JobPtr> _waiting;
    int _working = 0;
    std::vector<std::jthread> _threads;
};
