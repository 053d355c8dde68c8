// Events by which battle features hear of each other without including each other. Handlers run inside the Raise call,
// in the order in which they were added. A handler that is added later doesn't get earlier events.
#pragma once

#include "Engine/Base/Event.h"
#include "Engine/Base/Math.h"

struct LetterMonsterKill {
    char Letter = 'a';
    int QualityTier = 0;  // 0..3
    bool IsRanged = false;
    int Exp = 0;
    int Gold = 0;
    Vector2 WorldDropPosition;
};

namespace GameEvents {

inline Event<int> OnBossKilled;     // word id
inline Event<int> OnTaskCompleted;  // word id
inline Event<int> OnTaskFailed;     // word id
inline Event<int> OnRelicEquipped;  // word id
inline Event<bool> OnRunEnded;      // victory
inline Event<> OnPlayerDefeatPending;
inline Event<const LetterMonsterKill&> OnLetterMonsterKilled;
inline Event<> OnRunResourcesChanged;
inline Event<float, float> OnPlayerDamaged;      // current and largest hit points
inline Event<float, float> OnPlayerManaChanged;  // current and largest mana
inline Event<> OnAuraPulseCooldownReset;
inline Event<> OnSpellingChallengeOpened;  // one that a lesson may explain

inline void RaiseBossKilled(int wordId) { OnBossKilled(wordId); }
inline void RaiseTaskCompleted(int wordId) { OnTaskCompleted(wordId); }
inline void RaiseTaskFailed(int wordId) { OnTaskFailed(wordId); }
inline void RaiseRelicEquipped(int wordId) { OnRelicEquipped(wordId); }
inline void RaiseRunEnded(bool victory) { OnRunEnded(victory); }
inline void RaisePlayerDefeatPending() { OnPlayerDefeatPending(); }
inline void RaiseLetterMonsterKilled(const LetterMonsterKill& kill) { OnLetterMonsterKilled(kill); }
inline void RaiseRunResourcesChanged() { OnRunResourcesChanged(); }
inline void RaisePlayerDamaged(float currentHp, float maxHp) { OnPlayerDamaged(currentHp, maxHp); }
inline void RaisePlayerManaChanged(float currentMana, float maxMana) { OnPlayerManaChanged(currentMana, maxMana); }
inline void RaiseAuraPulseCooldownReset() { OnAuraPulseCooldownReset(); }
inline void RaiseSpellingChallengeOpened() { OnSpellingChallengeOpened(); }

}  // namespace GameEvents
