#include "Engine/Scene/Routine.h"

#include <algorithm>

#include "Engine/Scene/World.h"
#include "Engine/Scene/WorldState.h"

using detail::RoutineState;
using detail::State;
using detail::Wait;

bool Wait::IsOver() const {
    if (Clock::FrameCount() <= frame) return false;
    switch (kind) {
        case Kind::Frame: return true;
        case Kind::GameTime: return Clock::Now() >= until;
        case Kind::RealTime: return Clock::RealNow() >= until;
        case Kind::Condition: return done();
    }
    return true;
}

detail::WaitAwaiter NextFrame() { return {{.frame = Clock::FrameCount()}}; }
detail::WaitAwaiter Seconds(double seconds) {
    return {{.kind = Wait::Kind::GameTime, .until = Clock::Now() + seconds, .frame = Clock::FrameCount()}};
}
detail::WaitAwaiter RealSeconds(double seconds) {
    return {{.kind = Wait::Kind::RealTime, .until = Clock::RealNow() + seconds, .frame = Clock::FrameCount()}};
}
detail::WaitAwaiter Until(std::function<bool()> done) {
    return {{.kind = Wait::Kind::Condition, .done = std::move(done), .frame = Clock::FrameCount()}};
}
detail::WaitAwaiter Until(RoutineHandle routine) {
    return Until([routine] { return !routine.IsRunning(); });
}

bool Routine::IsReady(std::coroutine_handle<promise_type> routine) {
    const promise_type& promise = routine.promise();
    return promise.inner ? IsReady(promise.inner) : promise.wait.IsOver();
}

bool Routine::Advance(std::coroutine_handle<promise_type> routine) {
    promise_type& promise = routine.promise();
    if (promise.inner) {
        if (Advance(promise.inner)) return true;
        promise.inner = {};
    }
    routine.resume();
    return !routine.done();
}

namespace {

// Runs one stretch of a routine. A routine may stop itself, its owner or everything meanwhile: its frame is freed
// only when it is off the call stack.
void AdvanceGuarded(const std::shared_ptr<RoutineState>& state) {
    state->running = true;
    World::Guard(*state->owner, "a routine", [&] {
        if (!state->routine.Advance()) {
            state->ended = true;
            state->routine.RethrowError();
        }
    });
    state->running = false;
    if (state->ended) Routine finished = std::move(state->routine);
}

void End(RoutineState& state) {
    if (state.ended) return;
    state.ended = true;
    if (!state.running) Routine finished = std::move(state.routine);
}

}  // namespace

bool RoutineHandle::IsRunning() const { return _state && !_state->ended; }

void RoutineHandle::Stop() {
    if (_state) End(*_state);
}

RoutineHandle Component::Start(Routine routine) {
    auto state = std::make_shared<RoutineState>(RoutineState{this, std::move(routine)});
    AdvanceGuarded(state);
    if (!state->ended) {
        if (_active) {
            _hasRoutines = true;
            State().routines.push_back(state);
        } else if (_created) {
            End(*state);    // nothing runs on a component that is switched off
        } else {
            _hasRoutines = true;
            State().routines.push_back(state);
        }
    }
    return RoutineHandle(std::move(state));
}

void Component::StopRoutines() {
    if (!_hasRoutines) return;
    _hasRoutines = false;
    // Clean-up code may start or stop others: walk by index over shared handles.
    auto& routines = State().routines;
    for (size_t i = 0; i < routines.size(); ++i) {
        const std::shared_ptr<RoutineState> state = routines[i];
        if (state->owner == this) End(*state);
    }
}

namespace detail {

void RunRoutines() {
    auto& routines = State().routines;
    const size_t count = routines.size();
    for (size_t i = 0; i < count; ++i) {
        const std::shared_ptr<RoutineState> state = routines[i];
        if (state->ended || state->owner->IsDestroyed()) continue;
        bool ready = false;
        World::Guard(*state->owner, "a routine's wait", [&] { ready = state->routine.IsReady(); });
        if (ready) AdvanceGuarded(state);
    }
    std::erase_if(routines, [](const auto& state) { return state->ended; });
}

}  // namespace detail
