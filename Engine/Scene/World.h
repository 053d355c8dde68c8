// The machinery beneath the scene: owns all nodes and runs the phases of a frame. Used by the application's loop and
// by the engine's own systems; game code works with SceneNode, Scene, Scenes and Clock.
#pragma once

#include <functional>
#include <vector>

#include "Engine/Scene/SceneNode.h"

class World {
public:
    // One frame: posted results, fixed steps, per-frame callbacks, routines, late callbacks. Drawing follows, then
    // EndFrame.
    static void BeginFrame(double realDelta);  // advances the clocks
    static void RunFixedSteps();
    static void RunFrame();  // per-frame callbacks, then routines
    static void RunLate();
    static void EndFrame();  // destructions, then a requested scene change

    static void RaiseFocus(bool focused);
    static void RaisePause(bool paused);
    static void RaiseQuit();
    static void RaiseDebugDraw();

    // How far drawing is between the last two steps, 0..1.
    static float StepFraction();

    // Called once per fixed step after the callbacks; the physics part moves bodies and reports contacts here.
    static void SetStepHook(std::function<void()> hook);

    // Whether a component can take a callback now. Runs OnFirstFrame when that is still due.
    static bool IsReady(Component& component);

    // Calls into game code and turns what it throws into a log entry, so that one broken component stops nobody.
    template <class F>
    static void Guard(const Component& component, const char* moment, F&& call) {
        try {
            call();
        } catch (...) {
            LogCaught(component, moment);
        }
    }

    // Destroys everything, sets all clocks to zero and lets all shared state (SharedState.h) begin anew, so that tests
    // start clean.
    static void Reset();

private:
    static void LogCaught(const Component& component, const char* moment);
    static void RunPhase(detail::Phase phase);
    static void EndFamily(SceneNode& node);  // last callbacks, parents first
    static void FreeDestroyed();
    static void CloseScene(bool keptToo);
    template <class F>
    static void ForAll(bool detail::ComponentClass::*wanted, F call);
};
