// One thread for things that take too long for a frame: does its jobs one after the other, in the order in which they
// came. It starts with the first job. When the worker goes, the job at hand is finished and the rest is dropped.
#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

class Worker {
public:
    ~Worker();
    void Do(std::function<void()> job);  // the job must not throw

private:
    void Run(std::stop_token stop);

    std::mutex _mutex;
    std::condition_variable_any _more;
    std::deque<std::function<void()>> _jobs;
    std::jthread _thread;
};
