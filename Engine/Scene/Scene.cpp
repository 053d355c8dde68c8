// Looking for nodes and components anywhere in the scene.
#include <algorithm>

#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/WorldState.h"

using detail::State;

namespace {

// Null loses to any node, so a search can start from null; otherwise the lower id wins.
SceneNode* Older(SceneNode* a, SceneNode* b) { return !a || (b && b->Id() < a->Id()) ? b : a; }

// Nodes of one name are kept oldest first.
SceneNode* FirstActive(const std::vector<SceneNode*>& nodes) {
    // IsActive is false for destroyed nodes, so those still listed are passed over. An empty list,
    // as SetName can leave behind, gives null.
    const auto found = std::ranges::find_if(nodes, &SceneNode::IsActive);
    return found == nodes.end() ? nullptr : *found;
}

}  // namespace

SceneNode* Scene::FindNode(std::string_view name) {
    const auto found = State().byName.find(name);
    return found == State().byName.end() ? nullptr : FirstActive(found->second);
}

SceneNode* Scene::FindNodeContaining(std::string_view part) {
    SceneNode* best = nullptr;
    for (const auto& [name, nodes] : State().byName) {
        // The oldest active node of each matching name is enough, since the others of that name
        // are younger. An empty part matches every name.
        if (name.find(part) != std::string::npos) best = Older(best, FirstActive(nodes));
    }
    return best;
}

SceneNode* Scene::FindByTag(std::string_view tag) {
    SceneNode* best = nullptr;
    // This list runs in the order of tagging, not of age, so it has to be walked to the end.
    for (SceneNode* node : State().tagged) {
        if (node->Tag() == tag && node->IsActive()) best = Older(best, node);
    }
    return best;
}

const std::vector<SceneNode*>& Scene::TaggedNodes() { return State().tagged; }

std::vector<SceneNode*> Scene::RootNodes() { return State().roots; }

void* detail::FindAnywhere(const Query& query) {
    const Component* best = nullptr;
    void* found = nullptr;
    for (const auto& members : State().byClass) {
        for (Component* component : members) {
            // Relies on rising ids within a class: once past the best so far, nothing older can
            // follow.
            if (best && component->Id() > best->Id()) break;
            void* part = Cast(component, query);
            if (!part) break;  // all of a class answer alike
            if (component->IsDestroyed() || !component->Node().IsActive()) continue;
            best = component;
            found = part;
            break;
        }
    }
    return found;
}

std::vector<void*> detail::FindAllAnywhere(const Query& query) {
    std::vector<std::pair<uint32_t, void*>> parts;
    for (const auto& members : State().byClass) {
        for (Component* component : members) {
            void* part = Cast(component, query);
            if (!part) break;
            if (!component->IsDestroyed() && component->Node().IsActive()) parts.emplace_back(component->Id(), part);
        }
    }
    // Sorting by id merges the classes by age: ids 3 and 9 of one class and 5 of another come out
    // as 3, 5, 9.
    std::ranges::sort(parts);
    std::vector<void*> found;
    for (const auto& part : parts) found.push_back(part.second);
    return found;
}
