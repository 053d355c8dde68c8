// Routines: functions that run over several frames.
//
//     Routine Door::CoOpen(float seconds) {
//         for (float t = 0.0f; t < seconds; t += Clock::Delta()) {
//             SetGap(t / seconds);
//             co_await NextFrame();
//         }
//         co_await Seconds(2.0f);
//         SetGap(0.0f);
//     }
//     ...
//     _opening = Start(CoOpen(0.5f));     // runs up to the first wait inside this call
//
// A routine belongs to the component that started it and ends with it, also when that component is switched off.
// Its locals are destroyed then, so cleaning up belongs into destructors (see ScopeExit).
// Write routines as plain functions or member functions that take their arguments BY VALUE; no lambdas with
// captures, no references to temporaries: the frame outlives the call. And never write a lambda that captures objects
// inside a co_await expression: g++ 12 destroys its captures twice. Give it a name first, then pass the name.
#pragma once

#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <memory>
#include <utility>

#include "Engine/Scene/Clock.h"

template <class T>
class Pending;

namespace detail {

struct RoutineState;
void LogFailedCleanUp();  // inside a catch block

// What a suspended routine waits for.
struct Wait {
    enum class Kind : uint8_t { Frame, GameTime, RealTime, Condition };
    Kind kind = Kind::Frame;
    double until = 0.0;
    std::function<bool()> done;  // Condition only
    int64_t frame = 0;           // in which the wait began; every wait lasts at least to the next one

    bool IsOver() const;
};

}  // namespace detail

class Routine {
public:
    struct promise_type {
        detail::Wait wait;
        std::coroutine_handle<promise_type> inner;  // a routine that this one awaits directly
        std::exception_ptr error;

        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };

    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine() {
        if (_handle) _handle.destroy();
    }

    // Advances to the next wait; false once it has ended. An exception is kept for RethrowError.
    bool Advance() { return Advance(_handle); }
    bool IsReady() const { return IsReady(_handle); }  // the wait is over
    void RethrowError() const {
        if (_handle.promise().error) std::rethrow_exception(_handle.promise().error);
    }

    // `co_await CoOther();` runs the other routine as a part of this one; what it throws arrives here.
    struct InnerAwaiter;
    InnerAwaiter operator co_await() &&;

private:
    explicit Routine(std::coroutine_handle<promise_type> handle) : _handle(handle) {}
    static bool Advance(std::coroutine_handle<promise_type> routine);
    static bool IsReady(std::coroutine_handle<promise_type> routine);

    std::coroutine_handle<promise_type> _handle;
};

struct Routine::InnerAwaiter {
    Routine inner;
    bool await_ready() { return !inner.Advance(); }
    void await_suspend(std::coroutine_handle<promise_type> outer) { outer.promise().inner = inner._handle; }
    void await_resume() { inner.RethrowError(); }
};
inline Routine::InnerAwaiter Routine::operator co_await() && { return InnerAwaiter{std::move(*this)}; }

// A started routine, as its starter remembers it. Copies mean the same routine; an ended one reads as not running.
class RoutineHandle {
public:
    RoutineHandle() = default;
    bool IsRunning() const;
    void Stop();

private:
    friend class Component;
    explicit RoutineHandle(std::shared_ptr<detail::RoutineState> state) : _state(std::move(state)) {}
    std::shared_ptr<detail::RoutineState> _state;
};

namespace detail {

struct WaitAwaiter {
    Wait wait;
    bool await_ready() const { return wait.kind == Wait::Kind::Condition && wait.done(); }
    void await_suspend(std::coroutine_handle<Routine::promise_type> routine) {
        routine.promise().wait = std::move(wait);
    }
    void await_resume() const {}
};

}  // namespace detail

// Waits for `co_await` inside routines. Each ends in the first frame at or after its time.
detail::WaitAwaiter NextFrame();
detail::WaitAwaiter Seconds(double seconds);  // game time: never ends while the game is paused
detail::WaitAwaiter RealSeconds(double seconds);
detail::WaitAwaiter Until(std::function<bool()> done);  // asked at once, then once per frame
detail::WaitAwaiter Until(RoutineHandle routine);       // another routine's end
template <class T>
detail::WaitAwaiter Until(Pending<T> pending) {
    return Until([pending] { return pending.IsDone(); });
}
// No longer than so many real seconds: look afterwards whether it is done.
template <class T>
detail::WaitAwaiter Until(Pending<T> pending, double longest) {
    const double end = Clock::RealNow() + longest;
    return Until([pending, end] { return pending.IsDone() || Clock::RealNow() >= end; });
}

// Runs its action when it goes out of scope, in whatever way.
template <class F>
class ScopeExit {
public:
    explicit ScopeExit(F action) : _action(std::move(action)) {}
    ~ScopeExit() {
        try {
            _action();
        } catch (...) {
            detail::LogFailedCleanUp();  // an exception that leaves a destructor would end the program
        }
    }
    ScopeExit(const ScopeExit&) = delete;
    ScopeExit& operator=(const ScopeExit&) = delete;

private:
    F _action;
};
