// Turns a cluster of places into crystals that share one budget of diamonds: the better a crystal, the more it holds.
#pragma once

#include <span>
#include <vector>

class SceneNode;

namespace MiningZone {

void Fill(std::span<SceneNode* const> places, int runVocabLevel);

// Whole shares by weight, at least 1 each; together the budget, or as many as there are crystals if that is more.
std::vector<int> ShareDiamonds(const std::vector<int>& weights, int budget);

}  // namespace MiningZone
