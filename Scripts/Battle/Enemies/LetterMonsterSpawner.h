// Fills the cave with letter monsters: at the start of every task all packs, more and better ones where the map is more
// dangerous, none near the player. Also rings the word boss with guards and answers traits that call for help.
#pragma once

#include <string>
#include <vector>

#include "Battle/Enemies/MonsterProgressionHelper.h"
#include "Battle/Units/BattleUnit.h"

class BattleMap;
class LetterMonster;

class LetterMonsterSpawner : public Component {
public:
    static LetterMonsterSpawner* Instance();  // of this battle, while it is switched on

    // --- By the run's course and cheats, in Flow/ ---
    void Init(int vocabLevel, int vocabId, SceneNode& player);  // once; places no monsters yet
    void SetTaskDifficultyIndex(int currentTaskIndex);          // a task begins: the map is filled anew
    int SpawnBossGuards(Vector2 bossPos);                       // returns how many found room
    static void AlertBossEscort(Vector2 bossPos, Vector2 playerPos);
    bool IsSpawningEnabled() const { return _isSpawningEnabled; }
    void SetMonsterSpawningEnabled(bool enabled);  // switching it on fills the map
    void ClearAllSpawnedMonsters();
    void RefreshUnlockProgress(int vocabId);

    // --- By traits; none when there is no room ---
    BattleUnit* SpawnTraitSummon(char letter, Vector2 position, bool isRanged, int qualityTier, float hpShare,
                                 float damageShare);
    BattleUnit* SpawnRunMonsterNear(Vector2 position);

    int ActiveCount() const;

    void OnEnable() override;
    void OnFrame() override;

private:
    void SpawnAllPacksOnce();
    void SpawnDuePacks();
    void SpawnPack(Vector2 center, size_t cap);
    std::vector<Vector2> BuildEvenPackCenters(int targetCount) const;
    std::vector<Vector2> GridPlaces() const;
    Vector2 GetPackCenterPosition(const std::vector<Vector2>& existing) const;
    bool IsOutsideSpawnSafeZone(Vector2 place) const;
    LetterMonster& SpawnLetterInstance(char letter, Vector2 position, bool isRanged, int rolledQuality,
                                       bool isSwarmMinion);
    LetterMonster& SpawnForm(const MonsterProgressionHelper::MonsterForm& form, Vector2 position);
    MonsterProgressionHelper::MonsterForm PickForm() const;
    Vector2 ScatterAround(Vector2 center, float radius) const;

    float PackSpacing() const;
    float SafeRadius() const;
    int MostMonsters() const;
    float RiskAt(Vector2 place) const;

    int _vocabLevel = 1;
    int _taskIndex = 0;
    std::vector<MonsterProgressionHelper::MonsterForm> _runForms;
    std::string _frontierLetters = "a";
    Ref<SceneNode> _player;
    Ref<BattleMap> _map;
    Vector2 _playerSpawnPos;
    std::vector<Ref<LetterMonster>> _active;
    std::vector<Vector2> _duePacks;  // the next one last
    size_t _cap = 0;                 // of monsters, for these packs
    bool _isSpawningEnabled = true;
};
