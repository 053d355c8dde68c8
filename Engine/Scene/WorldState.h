// What the scene machinery remembers, in one record, so that it can be reset as a whole. Private to Engine/Scene.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "Engine/Base/Text.h"
#include "Engine/Scene/SceneNode.h"

namespace detail {

struct RoutineState {
    Component* owner;
    Routine routine;
    bool running = false;  // on the call stack right now
    bool ended = false;
};

// Components of one phase. Members are appended as they are created, so each list is in creation order; destroyed
// ones are skipped and swept out at the end of the frame.
struct PhaseList {
    std::map<int, std::vector<Component*>> byOrder;
};

struct WorldState {
    std::vector<SceneNode*> roots;
    std::unordered_map<std::string, std::vector<SceneNode*>, Text::Hash, std::equal_to<>> byName;
    std::vector<SceneNode*> tagged;
    std::vector<std::vector<Component*>> byClass;  // indexed by ComponentClass::index, oldest first
    PhaseList phases[PhaseCount];
    int64_t phaseRun = 0;  // counts every run of a phase

    struct Started {
        Component* owner;  // beside the routine, because all of them are searched when an owner is switched off
        std::shared_ptr<RoutineState> routine;
    };
    std::vector<Started> routines;
    bool routineEnded = false;  // since the others were last asked what they wait for

    // Destroyed in this frame; their last callbacks and their memory wait for its end.
    std::vector<SceneNode*> doomedNodes;       // tops of destroyed families
    std::vector<Component*> doomedComponents;  // removed alone
    bool doomedGrew = false;                   // something was put onto a destroyed node

    struct Timed {
        double due;
        Ref<SceneNode> node;
    };
    std::vector<Timed> timed;

    std::string activeScene;
    std::optional<std::string> requestedScene;
    std::function<void()> stepHook;
};

WorldState& State();

struct ClockState {
    double now = 0.0, realNow = 0.0, stepTime = 0.0;
    float delta = 0.0f, realDelta = 0.0f, scale = 1.0f, maxDelta = 0.1f;
    int64_t frames = 0, steps = 0;
    bool inStep = false;
};
ClockState& Time();

void RunRoutines();                       // each one up to its next co_await
void OpenScene(const std::string& name);  // once the old one is closed

}  // namespace detail
