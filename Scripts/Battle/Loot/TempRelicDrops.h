// Drops words of the run's book on the ground as relics: one from a monster now and then, three from an altar, and the
// word of each boss. The director owns it and tells it the run; monsters find it by searching the scene.
#pragma once

#include <optional>

#include "Engine/Scene/SceneNode.h"

struct RunRelicItem;
struct RunState;

class TempRelicDrops : public Component {
public:
    void SetRun(const RunState* run) { _run = run; }  // which lives as long as this

    // All are false when nothing dropped.
    bool TrySpawnForMonster(Vector2 position, int qualityTier);
    bool TrySpawnAltarRewards(Vector2 altar);
    bool SpawnWord(int wordId, int sourceVocabId, Vector2 position);  // book 0 = the run's
    bool GiveWord(int wordId, int sourceVocabId);                     // straight into the bag

private:
    bool IsRunning() const;
    std::optional<RunRelicItem> MakeRelic(int wordId, int sourceVocabId) const;

    const RunState* _run = nullptr;
};
