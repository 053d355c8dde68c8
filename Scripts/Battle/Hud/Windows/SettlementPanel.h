// Closes every run: which words were learned and which were missed, what the run pays, and where to go from here.
#pragma once

#include "Battle/Hud/BattleHud.h"

class ListTakeover;

class SettlementPanel : public HudWindow {
public:
    BattleGameplayPause::Reason PauseReason() const override { return BattleGameplayPause::Settlement; }

    void ShowRun(RunSettlement run);

protected:
    Image& MakeWindow() override;

private:
    void FillList();
    void AddWords(const std::vector<int>& ids, bool isWrong, const char* whenNone);
    void AddFragments();
    Routine ScrollThrough();

    void GoOn();  // the second button
    void ContinueExploring();
    void Restart();
    void Leave();

    Ref<UiText> _title, _lastWord;
    Ref<UiRect> _frame;  // of the list
    Ref<ScrollView> _list;
    Ref<ListTakeover> _takeover;
    Ref<Button> _goOn;
    RoutineHandle _scrolling;
    RunSettlement _run;
};
