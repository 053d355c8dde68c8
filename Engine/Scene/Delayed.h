// Runs an action once, after a delay. It is dropped when the scene ends before that.
#pragma once

#include <functional>

namespace Delayed {

// No action = nothing happens; a delay of at most 0.001 s runs it inside the call.
void Run(double gameSeconds, std::function<void()> action);
void RunReal(double realSeconds, std::function<void()> action);

}  // namespace Delayed
