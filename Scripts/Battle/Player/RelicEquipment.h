// The relics that the player wears. Each letter takes a cell of capacity, and their order decides which weapons fire (see
// RelicDeliveryRules). Every change reaches the player's stats and GameManager before it is announced.
#pragma once

#include <string>
#include <vector>

#include "Core/RunRecords.h"
#include "Data/RelicCapacityProgress.h"
#include "Engine/Base/Event.h"
#include "Engine/Scene/Component.h"
#include "Word/RelicCapacityRules.h"

class PlayerStats;
class RelicBag;

class RelicEquipment : public Component {
public:
    Event<> OnEquipmentChanged;  // also when capacity was bought

    // The run begins: puts on what the loadout picked, as far as it fits.
    void ApplyStarterFromGameManager();

    // --- What is worn, from the left end of the capacity bar ---
    const std::vector<RunRelicItem>& GetEquippedItems() const { return _equipped; }
    const RunRelicItem* GetEquipped(int index) const;
    int EquippedCount() const { return static_cast<int>(_equipped.size()); }
    const std::vector<std::string>& Englishes() const { return _englishes; }

    // --- Changes; false when nothing changed. When a relic from the bag doesn't fit, a notice says so. ---
    bool TryEquipFromBag(int bagRelicIndex);
    bool TryEquipDirect(const RunRelicItem& relic);
    bool TryUnequipToBag(int equippedIndex);
    bool TryMoveEquipped(int from, int insertAt);
    bool TrySwapEquipped(int a, int b);
    bool TryAssignMainWeapon(int equippedIndex);
    bool TryAssignSecondaryWeapon(int equippedIndex);

    // --- Capacity, in cells ---
    int MissingCellsFor(const RunRelicItem& relic) const;  // beside those that the word itself brings
    bool CanEquip(const RunRelicItem& relic) const { return MissingCellsFor(relic) == 0; }
    int BaseCap() const { return _freeCap; }  // by the words mastered when the run began
    int HardCap() const { return _freeCap + RelicCapacityRules::MaxExtraCapacity; }
    int ExtraCapacity() const { return _extraCap; }  // bought in this run
    int LetterUBonus() const;                        // given by the words worn
    int CapacityLimit() const { return _freeCap + _extraCap + LetterUBonus(); }
    int UsedCapacity() const { return RelicCapacityRules::SumLetterCost(_equipped); }
    int RemainingCapacity() const;

    // --- Buying more, for run gold ---
    bool CanExpandMore() const { return _extraCap < RelicCapacityRules::MaxExtraCapacity; }
    int NextExpandTierIndex() const { return _extraCap / RelicCapacityRules::ExpandStep; }
    bool ShouldHintExpandCapacity(int runGold) const;
    bool TryExpandNextTier();  // tells the player how it went

    void OnCreate() override;

private:
    void AfterEquipChange();
    void TrimOverflowFromRight();
    void SpreadChange();
    void SyncToGameManager() const;
    void Notice(const std::string& text, float fontSize) const;

    std::vector<RunRelicItem> _equipped;
    std::vector<std::string> _englishes;  // of _equipped; kept because weapons ask for them in every frame
    int _freeCap = RelicCapacityProgress::MinFreeCap;
    int _extraCap = 0;
    Neighbour<RelicBag> _bag{*this};
    Neighbour<PlayerStats> _stats{*this};
};
