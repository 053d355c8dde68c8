#include "Engine/Scene/Routine.h"

#include <algorithm>

#include "Engine/Base/Log.h"
#include "Engine/Scene/Pending.h"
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

void End(RoutineState& state) {
    if (state.ended) return;
    state.ended = State().routineEnded = true;
    if (!state.running) Routine finished = std::move(state.routine);
}

// Runs one stretch of a routine. It may stop itself, its owner or everything meanwhile: its frame is freed only when
// it is off the call stack.
void Advance(const std::shared_ptr<RoutineState>& state, bool isFirst) {
    bool goesOn = false;  // stays false when the routine or its wait throws
    state->running = true;
    World::Guard(*state->owner, "a routine", [&] {
        goesOn = (!isFirst && !state->routine.IsReady()) || state->routine.Advance();
        if (!goesOn) state->routine.RethrowError();
    });
    state->running = false;
    if (state->ended) Routine finished = std::move(state->routine);
    if (!goesOn) End(*state);
}

}  // namespace

bool RoutineHandle::IsRunning() const { return _state && !_state->ended && !_state->owner->IsDestroyed(); }

void RoutineHandle::Stop() {
    if (_state) End(*_state);
}

RoutineHandle Component::Start(Routine routine) {
    const auto state = std::make_shared<RoutineState>(RoutineState{this, std::move(routine)});
    // Added before it runs: its own first part may call StopRoutines, which has to find it.
    _hasRoutines = true;
    State().routines.push_back({this, state});
    Advance(state, true);
    // Nothing runs on a component that is switched off or gone.
    if (!_enabled || !_node->IsActive() || IsDestroyed()) End(*state);
    return RoutineHandle(state);
}

void Component::StopRoutines() {
    if (!_hasRoutines) return;
    _hasRoutines = false;
    // Destructors of the ended routines may start new ones, which go on.
    auto& routines = State().routines;
    for (size_t i = 0, count = routines.size(); i < count; ++i) {
        if (routines[i].owner == this) End(*std::shared_ptr(routines[i].routine));
    }
}

void detail::LogFailedCleanUp() { Log::Caught("[Engine] a clean-up failed"); }

void detail::RunRoutines() {
    auto& state = State();
    const size_t count = state.routines.size();
    // A routine that waits for another one goes on in the frame in which that one ends, whichever was started first.
    do {
        state.routineEnded = false;
        for (size_t i = 0; i < count; ++i) {
            const std::shared_ptr<RoutineState> routine = state.routines[i].routine;
            if (!routine->ended && !routine->owner->IsDestroyed()) Advance(routine, false);
        }
    } while (state.routineEnded);
    std::erase_if(state.routines, [](const auto& started) { return started.routine->ended; });
}
