// A text that hangs over a unit: the name of an elite monster or a boss, a short notice over the player.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "Engine/Base/Math.h"

class SceneNode;

namespace FloatingLabel {

struct Look {
    bool isBoss = false;
    float lifetimeSeconds = 0.0f;  // of game time; 0 = as long as the unit
    float fontSize = 0.0f;         // 0 = the usual one
    float worldOffsetY = 0.0f;     // 0 = above the body
    std::optional<Color> color;
    bool isOverPanels = true;  // a notice stands at the upper edge while a panel is open, instead of behind it
};
// Returns the text's node, for callers that remove it early; none without a target.
SceneNode* Create(const SceneNode* target, const std::string& text, const Look& look = {});

// --- Where texts stand in the world ---
std::vector<Bounds> NoticeRooms();                      // damage numbers keep off notices
std::optional<Bounds> NameRoom(const SceneNode& unit);  // none while it isn't seen
// The bosses' words, hit point bars and meanings. Learners read them in the fight, so numbers and names keep off them.
const std::vector<Bounds>& BossWordRooms();
bool CrossesBossWord(const Bounds& room);

}  // namespace FloatingLabel
