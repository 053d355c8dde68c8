/*
 * Gives each delayed action a scene node of its own, whose component compares the chosen clock
 * with the due time every frame. The node's life bounds the wait, and it goes once the action is
 * due.
 */
#include "Engine/Scene/Delayed.h"

#include "Engine/Scene/SceneNode.h"

namespace {

constexpr double AtOnce = 0.001;

class DelayedAction : public Component {
public:
    void Configure(double seconds, bool realTime, std::function<void()> action) {
        _realTime = realTime;
        // Now() depends on _realTime, which therefore has to be set first.
        _due = Now() + seconds;
        _action = std::move(action);
    }

    void OnFrame() override {
        if (Now() < _due) return;
        // Comes before the action, so that one that throws can't leave the node behind to run it
        // again.
        Node().Destroy();
        _action();
    }

private:
    double Now() const { return _realTime ? Clock::RealNow() : Clock::Now(); }

    std::function<void()> _action;
    double _due = 0.0;
    bool _realTime = false;
};

void Run(double seconds, bool realTime, std::function<void()> action) {
    if (!action) return;
    if (seconds <= AtOnce) return action();
    SceneNode::Create("DelayedAction").Add<DelayedAction>().Configure(seconds, realTime, std::move(action));
}

}  // namespace

void Delayed::Run(double gameSeconds, std::function<void()> action) { ::Run(gameSeconds, false, std::move(action)); }
void Delayed::RunReal(double realSeconds, std::function<void()> action) { ::Run(realSeconds, true, std::move(action)); }
