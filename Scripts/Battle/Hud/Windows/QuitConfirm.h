// Asks whether the run shall end. Leaving a run that is still going on counts as a defeat.
#pragma once

#include "Battle/Hud/HudPanel.h"

class QuitConfirm : public HudWindow {
public:
    BattleGameplayPause::Reason PauseReason() const override { return BattleGameplayPause::QuitConfirm; }

protected:
    Image& MakeWindow() override;

private:
    void Quit();
};
