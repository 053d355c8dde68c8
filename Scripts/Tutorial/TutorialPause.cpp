#include "Tutorial/TutorialPause.h"

#include "Core/BattleGameplayPause.h"
#include "Engine/Base/SharedState.h"

namespace {

SceneState<int> s_holders;  // components that hold the pause, which is one reason for all of them

}  // namespace

void TutorialPause::OnEnable() {
    ++*s_holders;
    BattleGameplayPause::Push(BattleGameplayPause::TutorialCoach);
}

void TutorialPause::OnDisable() {
    if (--*s_holders == 0) BattleGameplayPause::Pop(BattleGameplayPause::TutorialCoach);
}
