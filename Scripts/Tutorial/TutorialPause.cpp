#include "Tutorial/TutorialPause.h"

#include "Core/BattleGameplayPause.h"
#include "Engine/Base/SharedState.h"

namespace {

SceneState<int> s_holders;  // they share one reason

}  // namespace

void TutorialPause::OnEnable() {
    ++*s_holders;
    BattleGameplayPause::Push(BattleGameplayPause::TutorialCoach);
}

void TutorialPause::OnDisable() {
    if (--*s_holders == 0) BattleGameplayPause::Pop(BattleGameplayPause::TutorialCoach);
}
