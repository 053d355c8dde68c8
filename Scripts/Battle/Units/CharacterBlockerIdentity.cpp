/*
 * Labels a node with its kind of blocker and keeps the scene's list of those that can stop
 * monsters.
 */
#include "Battle/Units/CharacterBlockerIdentity.h"

#include <algorithm>

#include "Engine/Base/SharedState.h"

namespace {

using Kind = CharacterBlockerIdentity::Kind;

SceneState<std::vector<Ref<CharacterBlockerIdentity>>> s_stoppers;

// Has to name each kind that can block a monster or boss; they would walk through one left out.
bool StopsMonsters(Kind kind) { return kind == Kind::Player || kind == Kind::Turret || kind == Kind::Boss; }

}  // namespace

CharacterBlockerIdentity* CharacterBlockerIdentity::Ensure(SceneNode* object, Kind kind) {
    if (!object) return nullptr;
    auto& identity = object->GetOrAdd<CharacterBlockerIdentity>();
    identity.BlockerKind = kind;
    // Taken out first, so a repeated call doesn't list it twice and a changed kind can take it off
    // the list.
    std::erase_if(*s_stoppers, [&](const auto& other) { return !other || other.Get() == &identity; });
    if (StopsMonsters(kind)) s_stoppers->emplace_back(identity);
    return &identity;
}

const std::vector<Ref<CharacterBlockerIdentity>>& CharacterBlockerIdentity::StoppersOfMonsters() { return *s_stoppers; }
