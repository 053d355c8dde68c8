// Drops words of the run's book on the ground as relics: one from a monster now and then, three from an altar, and the
// word of each boss. BattleController owns it; monsters find it by searching the scene.
#pragma once

#include <optional>

#include "Engine/Scene/SceneNode.h"

struct RunRelicItem;

class TempRelicDrops : public Component {
public:
    // All are false when nothing dropped.
    bool TrySpawnForMonster(Vector2 position, int qualityTier);
    bool TrySpawnAltarRewards(Vector2 altar);
    bool SpawnWord(int wordId, int sourceVocabId, Vector2 position);  // book 0 = the run's

    // Makes the relic without dropping it; none when the book doesn't have the word.
    static std::optional<RunRelicItem> MakeRelic(int wordId, int sourceVocabId);
};
