/*
 * Drives the clocks, the component callbacks and the end of nodes and components, all on the one
 * record behind State() and the clocks behind Time(). The phases of a frame walk lists of plain
 * pointers while game code adds and destroys objects. That works because destroyed objects are
 * only marked at first: FreeDestroyed runs their last callbacks, sweeps the lists and frees the
 * memory, and it is called from EndFrame, CloseScene and Reset, outside the phases. A scene change
 * comes after that, so the new scene is built when the old one is gone.
 */
#include "Engine/Scene/World.h"

#include <algorithm>

#include "Engine/Base/ClassName.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Scene/MainThread.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Scene/WorldState.h"

using detail::State;
using detail::Time;

detail::WorldState& detail::State() {
    static WorldState s_state;
    return s_state;
}

namespace {

// In seconds. It limits the real clock alone; the game clock has its own limit in maxDelta.
constexpr float LongestRealFrame = 0.25f;
constexpr int MostClosingRounds = 100;

}  // namespace

void World::LogCaught(const Component& component, const char* moment) {
    Log::Caught("[Engine] " + ClassName(typeid(component)) + " failed in " + moment);
}

// --- Phases ---

void World::BeginFrame(double realDelta) {
    auto& time = Time();
    ++time.frames;
    time.realDelta = static_cast<float>(Math::Clamp(realDelta, 0.0, static_cast<double>(LongestRealFrame)));
    time.realNow += time.realDelta;
    // The limit applies before the scale. With a real delta of 0.5, maxDelta 0.1 and scale 2, the
    // game clock moves by 0.2 and the real clock by 0.25.
    time.delta = std::min(static_cast<float>(realDelta), time.maxDelta) * time.scale;
    time.now += time.delta;
    // Comes after the clocks, so that posted work sees the time of the new frame.
    MainThread::RunPosted();
}

bool World::IsReady(Component& component) {
    if (!component._active || component.IsDestroyed()) return false;
    if (component._firstFrameDone) return true;
    // Set before the call, so that OnFirstFrame does not run again when it throws or leads back
    // here.
    component._firstFrameDone = true;
    Guard(component, "OnFirstFrame", [&component] { component.OnFirstFrame(); });
    // Asked again, because OnFirstFrame may have switched off or destroyed its own component.
    return component._active && !component.IsDestroyed();
}

void World::RunPhase(detail::Phase phase) {
    auto& state = State();
    // Each run has its own number. A component whose _activatedInRun has reached it waits for a
    // later run.
    const int64_t run = ++state.phaseRun;
    // Components may be added, removed and changed at any time: walk by index, and leave out those that were added
    // during this run.
    for (auto& [order, members] : state.phases[phase].byOrder) {
        // The count leaves out members appended to this list during the run. It does not help with
        // a new order put into the map further ahead, which the walk still reaches; there the
        // check of _activatedInRun does it.
        const size_t count = members.size();
        for (size_t i = 0; i < count; ++i) {
            Component* component = members[i];
            if (component->_activatedInRun >= run || !IsReady(*component)) continue;
            switch (phase) {
                case detail::PhaseFixed:
                    Guard(*component, "OnFixedStep", [component] { component->OnFixedStep(); });
                    break;
                case detail::PhaseFrame: Guard(*component, "OnFrame", [component] { component->OnFrame(); }); break;
                default: Guard(*component, "OnLateFrame", [component] { component->OnLateFrame(); }); break;
            }
        }
    }
}

void World::RunFixedSteps() {
    auto& time = Time();
    // Uses up game time in whole steps and leaves the rest for the next frame. If a step were
    // 0.02, with stepTime at 1.00 and now at 1.05, two steps would run up to 1.04, and
    // StepFraction would then give 0.5. As BeginFrame limits delta, a long frame cannot pile up
    // steps without bound.
    while (time.stepTime + Clock::FixedDelta <= time.now) {
        time.stepTime += Clock::FixedDelta;
        ++time.steps;
        // Stays set through the step hook, which therefore counts as part of the step.
        time.inStep = true;
        RunPhase(detail::PhaseFixed);
        if (State().stepHook) State().stepHook();
        time.inStep = false;
    }
}

void World::RunFrame() {
    RunPhase(detail::PhaseFrame);
    detail::RunRoutines();
}

void World::RunLate() { RunPhase(detail::PhaseLate); }

float World::StepFraction() {
    return Math::Clamp01(static_cast<float>((Time().now - Time().stepTime) / Clock::FixedDelta));
}

void World::SetStepHook(std::function<void()> hook) { State().stepHook = std::move(hook); }

// --- The end of a frame ---

// Runs the last callbacks of a node's components and of all nodes below it, each only once.
void World::EndFamily(SceneNode& node) {
    if (!node.IsDestroyed()) node.MarkFamilyDestroyed();  // it was put onto a destroyed node
    // Copies of both lists, because last callbacks may change the node's own while they are
    // walked.
    const std::vector<Component*> components = node._components;
    for (Component* component : components) component->EndLife();
    const std::vector<SceneNode*> children = node._children;
    for (SceneNode* child : children) {
        // A callback may have moved the child to another parent since the copy was made; then it
        // is no longer part of this family.
        if (child->_parent == &node) EndFamily(*child);
    }
}

void World::FreeDestroyed() {
    auto& state = State();
    std::vector<SceneNode*> nodes;
    std::vector<Component*> components;
    // Last callbacks may destroy more, and build on what is destroyed.
    while (!state.doomedNodes.empty() || !state.doomedComponents.empty() || state.doomedGrew) {
        // Taking the list out leaves an empty one behind, where callbacks can add more without
        // disturbing this walk. Those wait for the next round.
        const std::vector<Component*> lateComponents = std::exchange(state.doomedComponents, {});
        for (Component* component : lateComponents) component->EndLife();
        components.insert(components.end(), lateComponents.begin(), lateComponents.end());

        const std::vector<SceneNode*> lateNodes = std::exchange(state.doomedNodes, {});
        nodes.insert(nodes.end(), lateNodes.begin(), lateNodes.end());
        const bool grew = std::exchange(state.doomedGrew, false);
        // When something was put onto a destroyed node, that node may come from an earlier round,
        // so all nodes gathered so far are walked again. Otherwise the new ones are enough.
        for (SceneNode* node : grew ? nodes : lateNodes) EndFamily(*node);
    }
    if (nodes.empty() && components.empty()) return;

    // The sweeps read the mark in the object itself, so they must all be done before the first
    // delete.
    const auto destroyed = [](const Object* object) { return object->IsDestroyed(); };
    for (auto& members : state.byClass) std::erase_if(members, destroyed);
    for (auto& phase : state.phases) {
        for (auto& [order, members] : phase.byOrder) std::erase_if(members, destroyed);
    }
    std::erase_if(state.tagged, destroyed);
    std::erase_if(state.routines, [](const auto& started) { return started.owner->IsDestroyed(); });
    if (!nodes.empty()) {
        // Names are swept only when nodes go, and a name whose last node is gone leaves the map.
        for (auto entry = state.byName.begin(); entry != state.byName.end();) {
            std::erase_if(entry->second, destroyed);
            entry = entry->second.empty() ? state.byName.erase(entry) : std::next(entry);
        }
    }
    for (Component* component : components) delete component;
    for (SceneNode* node : nodes) delete node;
}

void World::CloseScene(bool keptToo) {
    auto& state = State();
    // Whatever the last callbacks create belongs to the old scene and goes with it. Two that call each other to life
    // again and again must not hold up the next scene for ever.
    const auto passing = [keptToo](const SceneNode* node) { return keptToo || !node->_kept; };
    int rounds = 0;
    // The round is counted only while a root is left to destroy. The count thus reaches 101 only
    // if one is still there after 100 full rounds, and a scene that is finished in round 100 logs
    // nothing.
    while (std::ranges::any_of(state.roots, passing) && ++rounds <= MostClosingRounds) {
        // A copy, so that the walk does not depend on what Destroy and its effects do to the list
        // of roots.
        const std::vector<SceneNode*> roots = state.roots;
        for (SceneNode* root : roots) {
            if (passing(root)) root->Destroy();
        }
        FreeDestroyed();
    }
    if (rounds > MostClosingRounds) Log::Error("[Engine] the old scene's last callbacks make new nodes without end");
    // Comes after the last callbacks, which may still use this state.
    detail::SharedStateBase::ResetAll(detail::StateLife::Scene);
}

void World::EndFrame() {
    auto& state = State();
    // By index and with the size read anew each time, because destroying a node may add entries.
    for (size_t i = 0; i < state.timed.size(); ++i) {
        if (state.timed[i].due > Clock::Now()) continue;
        if (SceneNode* node = state.timed[i].node.Get()) node->Destroy();
    }
    // Entries go by their empty Ref and not by their time, so those whose node ended earlier in
    // another way are dropped as well.
    std::erase_if(state.timed, [](const auto& timed) { return !timed.node; });
    FreeDestroyed();

    if (!state.requestedScene) return;
    // From here on IsChanging is false, unless a last callback asks for a scene again; that one
    // opens at the end of the next frame.
    const std::string next =
        *std::exchange(state.requestedScene, std::nullopt);  // last callbacks may ask for another one
    CloseScene(false);
    detail::OpenScene(next);
}

// --- The application's moments ---

template <class F>
void World::ForAll(bool detail::ComponentClass::*wanted, F call) {
    std::vector<Ref<Component>> members;
    for (const auto& ofClass : State().byClass) {
        // All members of a list have the same class, so the first one answers for the whole list.
        if (ofClass.empty() || !(ofClass.front()->_class->*wanted)) continue;
        for (Component* component : ofClass) members.emplace_back(component);
    }
    // The calls may destroy or switch off others, so each member is looked up again through its
    // Ref. IsReady is not asked, so these callbacks can come before OnFirstFrame.
    for (const Ref<Component>& member : members) {
        if (Component* component = member.Get(); component && component->_active) call(*component);
    }
}

void World::RaiseFocus(bool focused) {
    ForAll(&detail::ComponentClass::wantsApplicationEvents, [focused](Component& component) {
        Guard(component, "OnApplicationFocus", [&] { component.OnApplicationFocus(focused); });
    });
}
void World::RaisePause(bool paused) {
    ForAll(&detail::ComponentClass::wantsApplicationEvents, [paused](Component& component) {
        Guard(component, "OnApplicationPause", [&] { component.OnApplicationPause(paused); });
    });
}
void World::RaiseQuit() {
    ForAll(&detail::ComponentClass::wantsApplicationEvents,
           [](Component& component) { Guard(component, "OnApplicationQuit", [&] { component.OnApplicationQuit(); }); });
}
void World::RaiseDebugDraw() {
    ForAll(&detail::ComponentClass::drawsDebug,
           [](Component& component) { Guard(component, "OnDebugDraw", [&] { component.OnDebugDraw(); }); });
}

void World::Reset() {
    auto& state = State();
    // Runs first, so that whatever posted work creates is destroyed below with the rest.
    MainThread::RunPosted();
    FreeDestroyed();
    CloseScene(true);
    // The step hook is carried over the reset, so a system that has set it need not do so again.
    const auto stepHook = std::move(state.stepHook);
    state = {};
    state.stepHook = stepHook;
    Time() = {};
    // Drops the listeners only; the defined scenes stay.
    Scenes::Loaded().Clear();
    detail::SharedStateBase::ResetAll(detail::StateLife::Process);
}
