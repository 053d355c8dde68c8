// Buying more capacity for relics during a run: asks first, and tells the reason when it isn't possible.
#pragma once

#include <string>

#include "Battle/Hud/BattleHud.h"

class RelicEquipment;

class CapacityExpansion {
public:
    void Begin(BattleHud& hud) { _hud = &hud; }
    void Offer(const std::string& preface = "");
    void OfferFor(const RunRelicItem& relic);  // after this relic didn't fit
    bool Close();                              // its dialog; false when none is open

private:
    void Ask(const std::string& preface);
    void TellTooLittleGold(int cost);
    void Buy(int tier);
    Image& MakeCard(const char* name, const Ui::Place& place, const char* title, const std::string& message);
    RelicEquipment& Worn() const;
    void Notice(const std::string& text, float seconds) const;

    BattleHud* _hud = nullptr;
    Ref<SceneNode> _dialog;
};
