// State that many share and no scene object holds: who is alive, which panel is open, what was read from a file. Kept in
// a static variable of the source file that owns it, it begins anew by itself. Nobody writes a Reset, and neither the
// last scene nor the last test leaves anything behind.
//
//     struct Roster {
//         std::vector<Ref<Enemy>> enemies;
//         int defeated = 0;
//     };
//     SceneState<Roster> s_roster;                                  // anew in every scene
//     ProcessState<Prices> s_prices{[] { return ReadPrices(); }};   // once for the program, anew for every test
//
//     ++s_roster->defeated;
//
// Each is made when it is first used, and on the main thread only.
#pragma once

namespace detail {

enum class StateLife { Scene, Process, Count };

class SharedStateBase {
public:
    static void ResetAll(StateLife life);

protected:
    constexpr SharedStateBase() = default;
    ~SharedStateBase() = default;  // trivial: values that still exist when the process ends are not destroyed
    SharedStateBase(const SharedStateBase&) = delete;
    SharedStateBase& operator=(const SharedStateBase&) = delete;

    void Register(StateLife life);
    virtual void Discard() = 0;

private:
    SharedStateBase* _next = nullptr;  // links all states that were ever used, the latest first
    bool _registered = false;
};

template <class T, StateLife Life>
class SharedState final : SharedStateBase {
public:
    constexpr SharedState() : SharedState([] { return T{}; }) {}
    constexpr explicit SharedState(T (*make)()) : _make(make) {}

    T& operator*() {
        if (!_value) {
            Register(Life);
            _value = new T(_make());
        }
        return *_value;
    }
    T* operator->() { return &**this; }
    void Reset() { Discard(); }  // before the scene or the program ends

private:
    void Discard() override {
        T* old = _value;
        _value = nullptr;
        delete old;
    }

    T (*_make)();
    T* _value = nullptr;
};

}  // namespace detail

// Ends with its scene, after the last callbacks; nodes that outlive the scene find it empty.
template <class T>
using SceneState = detail::SharedState<T, detail::StateLife::Scene>;

// Ends with the program, or when a test resets the world.
template <class T>
using ProcessState = detail::SharedState<T, detail::StateLife::Process>;
