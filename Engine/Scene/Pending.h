// A result that isn't there yet. The code that produces it completes it once, from any thread; later completions are
// ignored. The main thread polls it or waits in a routine: co_await Until(pending).
#pragma once

#include <memory>
#include <mutex>
#include <optional>
#include <utility>

template <class T>
class Pending {
public:
    Pending() : _state(std::make_shared<State>()) {}
    static Pending Completed(T value) {
        Pending pending;
        pending.Complete(std::move(value));
        return pending;
    }

    // False when it was complete already.
    bool Complete(T value) const {
        const std::lock_guard lock(_state->mutex);
        if (_state->value) return false;
        _state->value.emplace(std::move(value));
        return true;
    }
    bool IsDone() const {
        const std::lock_guard lock(_state->mutex);
        return _state->value.has_value();
    }
    // Only once it is done. The value never changes afterwards.
    const T& Result() const { return *_state->value; }

private:
    struct State {
        std::mutex mutex;
        std::optional<T> value;
    };
    std::shared_ptr<State> _state;
};
