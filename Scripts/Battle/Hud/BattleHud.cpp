#include "Battle/Hud/BattleHud.h"

#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Canvas.h"
#include "UI/CanvasOrders.h"

void BattleHud::OnEnable() { s_instance = this; }

void BattleHud::OnDisable() {
    if (s_instance == this) s_instance = nullptr;
}

void BattleHud::EnsureCanvas() {
    if (_canvasGo) return;
    _canvasGo = Canvas::Create("BattleCanvas", CanvasOrders::BattleHud).Node();
    CreateVirtualJoystick();
    ApplyResolutionLayoutTuning();
}

void BattleHud::RegisterPlayer(SceneNode& player) { _player = player; }

void BattleHud::BindTask(const HudTask&) { EnsureCanvas(); }

void BattleHud::SetTimeRemaining(float) {}

void BattleHud::OnAllTasksProcessed() {}

bool BattleHud::IsUpgradePanelVisible() const { return false; }

void BattleHud::ShowUpgradePanel(int) {}

void BattleHud::CancelUpgradePanel() {}

void BattleHud::ShowSettlement(RunSettlement settlement) {
    settlement.onCommitLeave();
    Scenes::Load("MainMenu");
}

void BattleHud::ApplyCombatPauseFromUi(bool levelUpCeremony, bool bossKillCinematic) {
    using namespace BattleGameplayPause;
    Set(Reason::SpellingChallenge, SpellingChallengeOverlay::IsBlockingGameHotkeys());
    Set(Reason::LevelUpCeremony, levelUpCeremony);
    Set(Reason::BossKillCinematic, bossKillCinematic);
}
