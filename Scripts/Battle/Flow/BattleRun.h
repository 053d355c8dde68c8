// One run as its rules see it: what was agreed in the loadout, and who is there now. The director owns it; each of its
// concerns (tasks, levels, boss kills, the end) is a component beside it that looks here.
#pragma once

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Enemies/LetterMonsterSpawner.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Map/BattleMap.h"
#include "Core/GameManager.h"

struct WordEntry;

struct BattleRun {
    int vocabLevel = 1;
    std::string lastWord;  // for the settlement: what it meant, if it escaped

    Ref<BattleHud> hud;
    Ref<BattleMap> map;
    Ref<SceneNode> player;
    Ref<CameraFollow> camera;
    Ref<LetterMonsterSpawner> spawner;
    Ref<WordBossBehaviour> boss;  // of the current task; it stays until its ceremony is over

    static GameManager& Game() { return GameManager::Instance(); }  // the run's words, level and counters
    bool IsLive() const { return Game().IsRunLive; }
    int TaskCount() const { return static_cast<int>(Game().RunTaskWordIds.size()); }
    bool HasTask() const { return Game().CurrentTaskIndex < TaskCount(); }
    bool IsLastTask() const { return Game().CurrentTaskIndex + 1 == TaskCount(); }
    const WordEntry* Word(int wordId) const;  // none when the book doesn't hold it
    const WordEntry* CurrentWord() const;

    template <class T>
    T* OfPlayer() const {
        return player ? player->Get<T>() : nullptr;
    }
    bool IsPlayerDown() const {  // for good, or until a potion works
        const auto* hero = OfPlayer<BattleUnit>();
        return hero && hero->IsDead();
    }
    Vector2 PlayerPosition() const { return player ? Vector2(player->Position()) : Vector2{}; }

    // Turns the camera to the player or to a place, closer than usual. A boss's death and the player's look alike.
    static constexpr float DeathOrthoMul = 0.48f, DeathZoomSpeed = 3.2f;
    void FocusOnPlayer(float orthoMul, float speed) const;
    void FocusOn(Vector2 place, float orthoMul, float speed) const;
    void EndFocus() const;
};
