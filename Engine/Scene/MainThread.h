// The way back from other threads: scenes, drawing and sounds belong to the main one.
#pragma once

#include <functional>

namespace MainThread {

// Runs the action at the start of the next frame. May be called from any thread.
void Post(std::function<void()> action);
void RunPosted();  // by the application's loop

}  // namespace MainThread
