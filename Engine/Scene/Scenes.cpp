/*
 * Keeps the scene builders by name and turns a load into a request in the shared world state.
 * World::EndFrame takes that request, closes the old scene and calls detail::OpenScene, which runs
 * the builder and raises the loaded event.
 */
#include "Engine/Scene/Scenes.h"

#include "Engine/Base/Log.h"
#include "Engine/Scene/WorldState.h"

using detail::State;

namespace {

// What belongs to the program and not to a scene.
struct SceneBook {
    std::unordered_map<std::string, std::function<void()>> builders;
    Event<const std::string&> loaded;
};
SceneBook& Book() {
    static SceneBook s_book;
    return s_book;
}

}  // namespace

void Scenes::Define(const std::string& name, std::function<void()> build) { Book().builders[name] = std::move(build); }

void Scenes::Load(const std::string& name) {
    if (!Book().builders.contains(name)) {
        Log::Error("[Engine] there is no scene \"" + name + "\"");
        return;
    }
    // A second request in the same frame replaces the first.
    State().requestedScene = name;
}

void detail::OpenScene(const std::string& name) {
    // Set before the builder runs, which can thus already ask for the new name.
    State().activeScene = name;
    try {
        Book().builders[name]();
    } catch (...) {
        Log::Caught("[Engine] the scene \"" + name + "\" failed while it was built");
    }
    // Raised even when the builder threw, with whatever it had built by then.
    Book().loaded(name);
}

const std::string& Scenes::ActiveName() { return State().activeScene; }
bool Scenes::IsChanging() { return State().requestedScene.has_value(); }
Event<const std::string&>& Scenes::Loaded() { return Book().loaded; }
