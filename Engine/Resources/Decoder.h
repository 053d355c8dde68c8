// Decodes files on a few threads of its own. A job belongs to whoever takes it first: a thread, or the main thread when
// it needs the result before its turn has come.
#pragma once

#include <atomic>
#include <deque>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

class Decoder {
public:
    class Job {
    public:
        explicit Job(std::function<void()> work) : _work(std::move(work)), _done(_finished.get_future()) {}
        void Finish();  // does the work here, or waits for the thread that is at it

    private:
        friend class Decoder;
        bool TryRun();

        std::function<void()> _work;
        std::atomic<bool> _taken = false;
        std::promise<void> _finished;
        std::future<void> _done;
    };
    using JobPtr = std::shared_ptr<Job>;

    ~Decoder() { Stop(); }
    JobPtr Add(std::function<void()> work);
    bool IsBusy();
    void Stop();  // drops what hasn't begun and waits for the rest

private:
    void Work(const std::stop_token& stop);

    std::mutex _lock;
    std::deque<JobPtr> _waiting;
    int _working = 0;
    std::vector<std::jthread> _threads;
};
