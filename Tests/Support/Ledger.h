// A player's own account of what they earned, spent and used up, kept by what the screens say. The save has to agree.
//
//     ledger.Open();                          // with what is there
//     ledger.NotePurchase(product);           // the button was pressed: its price is read off the card
//     ledger.NoteSettlement();                // it is on the screen
//     std::string wrong = ledger.Audit();     // "" when the save holds exactly that
#pragma once

#include "Tests/Support/Belongings.h"

class SceneNode;

class Ledger {
public:
    void Open();
    bool IsOpen() const { return _isOpen; }
    void Close() { _isOpen = false; }  // something was pressed that the ledger doesn't know

    void NotePurchase(const SceneNode& product);  // in the shop
    void NoteUpgrade(const SceneNode& relic);     // in the cabinet; call it before the press, which changes the row
    void NoteDeparture();                         // with what was packed
    void NoteSettlement();

    std::string Audit() const;

private:
    Belongings _owned;
    bool _isOpen = false;
};
