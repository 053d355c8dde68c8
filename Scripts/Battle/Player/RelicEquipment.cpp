/*
 * Keeps the worn relics within the capacity and passes each change on. A change to the worn list
 * ends in AfterEquipChange, which sends overflow to the bag, renews the cached words, GameManager
 * and the stats, and then raises the events. The start of a run takes only the middle part of that
 * path, SpreadChange. Buying capacity leaves the worn list alone and raises just the events.
 */
#include "Battle/Player/RelicEquipment.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/RelicMetagameKey.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Text.h"
#include "Engine/Scene/SceneNode.h"
#include "Word/LetterPartitionService.h"
#include "Word/RelicCapacityReorder.h"
#include "Word/RelicWeaponSlotAssign.h"

namespace {

constexpr float NoticeSeconds = 1.5f;
constexpr float BagNoticeSize = 16.0f, ExpandNoticeSize = 18.0f;

int BonusOf(const RunRelicItem& relic) { return LetterPartitionService::CapacityBonusFromWord(relic.English); }

// --- What the run begins with ---

int PermanentTier(const std::string& key) {
    // Without a data service or a key, a relic has tier 1.
    IDataService* data = DataServiceLocator::Data();
    return data && !key.empty() ? data->GetRelicMetagameTier(key) : 1;
}

std::vector<RunRelicItem> RelicsOfPicks(const std::vector<PrepRelicPick>& picks) {
    std::vector<RunRelicItem> relics;
    for (const PrepRelicPick& pick : picks) {
        if (Text::IsBlank(pick.English)) continue;
        const int tier = PermanentTier(RelicMetagameKey::ForEnglish(pick.English));
        relics.push_back(RunRelicItem::Create(pick.WordId, pick.English, tier, true, pick.VocabId));
    }
    return relics;
}

// Looks up all ids in one book. Ids that it lacks are logged and skipped, so the result may be
// shorter than the list.
std::vector<RunRelicItem> RelicsOfWordIds(const std::vector<int>& wordIds) {
    const GameManager& game = GameManager::Instance();
    const int book = game.ResolveEquippedRelicLookupVocabId();
    DictService* dict = DataServiceLocator::Dict();
    std::vector<RunRelicItem> relics;
    for (const int id : wordIds) {
        const WordEntry* word = dict ? dict->GetWord(book, id) : nullptr;
        if (!word) {
            Log::Warning("[RelicEquipment] no word {} in book {}: its relic is left out", id, book);
            continue;
        }
        // A tier that SyncToGameManager noted for this word goes before the permanent one.
        const auto known = game.RelicQualityByWordId.find(id);
        const int tier = known != game.RelicQualityByWordId.end() ? known->second
                                                                  : PermanentTier(RelicMetagameKey::ForWord(book, id));
        relics.push_back(RunRelicItem::Create(id, word->English, tier, true, book));
    }
    return relics;
}

// The first source that has something wins: the picks, then the single starter word, then the word
// ids.
std::vector<RunRelicItem> StarterRelics() {
    const GameManager& game = GameManager::Instance();
    if (!game.PrepRelicPicks.empty()) return RelicsOfPicks(game.PrepRelicPicks);
    const std::string& english = game.StarterRelicEnglish;
    if (english.empty()) return RelicsOfWordIds(game.EquippedRelicWordIds);
    // The id -1 marks a relic without a word id, which SyncToGameManager remembers by its English
    // word.
    return {RunRelicItem::Create(-1, english, PermanentTier(RelicMetagameKey::ForEnglish(english)), true, 0)};
}

}  // namespace

// The methods below use _bag without checking it, so it has to exist from the beginning.
void RelicEquipment::OnCreate() { Node().GetOrAdd<RelicBag>(); }

// The capacity is set before the relics are tried, since CanEquip depends on it. Each one is
// measured against those already on: one that is too long is left out, while a shorter one after
// it may still fit.
void RelicEquipment::ApplyStarterFromGameManager() {
    _freeCap = RelicCapacityProgress::ComputeFreeCap(DataServiceLocator::Data(), DataServiceLocator::Dict());
    _extraCap = 0;
    _equipped.clear();
    for (RunRelicItem& relic : StarterRelics()) {
        if (CanEquip(relic)) _equipped.push_back(std::move(relic));
    }
    SpreadChange();
}

// --- What is worn ---

const RunRelicItem* RelicEquipment::GetEquipped(int index) const {
    return index >= 0 && index < EquippedCount() ? &_equipped[static_cast<size_t>(index)] : nullptr;
}

// --- Changes ---

bool RelicEquipment::TryEquipFromBag(int bagRelicIndex) {
    const RunRelicItem* relic = _bag->At(bagRelicIndex);
    if (!relic) return false;
    if (!CanEquip(*relic)) {
        Notice(fmt::format("容量不足 · 差 {}", MissingCellsFor(*relic)), BagNoticeSize);
        return false;
    }
    // From here on, the pointer from At is no longer valid, as Take removes the relic from the
    // bag.
    _equipped.push_back(*_bag->Take(bagRelicIndex));
    AfterEquipChange();
    return true;
}

// For a relic that isn't in the bag. When it doesn't fit, no notice appears and the caller has to
// decide what becomes of it.
bool RelicEquipment::TryEquipDirect(const RunRelicItem& relic) {
    if (!CanEquip(relic)) return false;
    _equipped.push_back(relic);
    AfterEquipChange();
    BattleNotices::RelicFound(relic, true);
    return true;
}

bool RelicEquipment::TryUnequipToBag(int equippedIndex) {
    const RunRelicItem* relic = GetEquipped(equippedIndex);
    if (!relic) return false;
    // Copied into the bag before the erase, which would invalidate the pointer.
    _bag->Put(*relic);
    _equipped.erase(_equipped.begin() + equippedIndex);
    AfterEquipChange();
    return true;
}

bool RelicEquipment::TryMoveEquipped(int from, int insertAt) {
    if (!RelicCapacityReorder::TryMove(_equipped, from, insertAt)) return false;
    AfterEquipChange();
    return true;
}

bool RelicEquipment::TrySwapEquipped(int a, int b) {
    if (!RelicWeaponSlotAssign::TrySwap(_equipped, a, b)) return false;
    AfterEquipChange();
    return true;
}

// The helper names the index of the relic to change places with; without one, nothing happens.
// TrySwapEquipped then takes care of everything that follows a change.
bool RelicEquipment::TryAssignMainWeapon(int equippedIndex) {
    const auto holder = RelicWeaponSlotAssign::TryResolveSetAsMain(Englishes(), equippedIndex);
    return holder && TrySwapEquipped(equippedIndex, *holder);
}

bool RelicEquipment::TryAssignSecondaryWeapon(int equippedIndex) {
    const auto holder = RelicWeaponSlotAssign::TryResolveSetAsSecondary(Englishes(), equippedIndex);
    return holder && TrySwapEquipped(equippedIndex, *holder);
}

void RelicEquipment::AfterEquipChange() {
    // Trimming comes first, so that stats and listeners don't get to see a list above the limit.
    // The bag's listeners are told after the stats are up to date.
    TrimOverflowFromRight();
    SpreadChange();
    _bag->TellIfChanged();
    // A copy, because a listener that changes the equipment would rewrite GameManager's list
    // during the loop. The event goes out for each worn word, not just for a new one.
    const std::vector<int> worn = GameManager::Instance().EquippedRelicWordIds;
    for (const int wordId : worn) GameEvents::RaiseRelicEquipped(wordId);
}

// Some words with accents bring more cells than they take: once one is taken off, others may not fit any longer.
void RelicEquipment::TrimOverflowFromRight() {
    // Both sides are computed anew each time, since a relic that leaves takes its bonus along.
    // Example: 12 cells used of 10 + 2. Taking off a relic of one cell that brought 2 leaves 11
    // used of 10, so the last relic goes to the bag.
    while (!_equipped.empty() && UsedCapacity() > CapacityLimit()) {
        _bag->Put(std::move(_equipped.back()));
        _equipped.pop_back();
    }
}

// The order matters: a listener of OnEquipmentChanged finds the words, GameManager and the stats
// already renewed.
void RelicEquipment::SpreadChange() {
    _englishes = RelicCapacityReorder::EnglishesOf(_equipped);
    SyncToGameManager();
    if (_stats) _stats->RebuildFromEquippedRelics(_equipped, GameManager::Instance().CurrentVocabId);
    OnEquipmentChanged();
}

// Menus and the next run know a relic by its word's id. Of those without an id they remember one, by its English word.
void RelicEquipment::SyncToGameManager() const {
    GameManager& game = GameManager::Instance();
    const RunRelicItem* wordless = nullptr;
    game.EquippedRelicWordIds.clear();
    for (const RunRelicItem& relic : _equipped) {
        if (relic.WordId >= 0) {
            game.EquippedRelicWordIds.push_back(relic.WordId);
            // Entries are added or overwritten but not removed here, so a relic that was taken off
            // keeps its tier on record.
            game.RelicQualityByWordId[relic.WordId] = relic.QualityTier;
        } else if (relic.IsStarter || !wordless) {
            // A starter replaces whatever was chosen before it; another relic is taken only while
            // there is none.
            wordless = &relic;
        }
    }
    game.StarterRelicEnglish = wordless ? wordless->English : "";
}

// --- Capacity ---

int RelicEquipment::MissingCellsFor(const RunRelicItem& relic) const {
    // With 8 of 10 cells used, a relic of 5 cells that brings 1 lacks 13 - 10 - 1 = 2.
    const int needed = UsedCapacity() + RelicCapacityRules::LetterCost(relic.English);
    return std::max(0, needed - CapacityLimit() - BonusOf(relic));
}

int RelicEquipment::LetterUBonus() const {
    int cells = 0;
    for (const RunRelicItem& relic : _equipped) cells += BonusOf(relic);
    return cells;
}

int RelicEquipment::RemainingCapacity() const { return std::max(0, CapacityLimit() - UsedCapacity()); }

bool RelicEquipment::ShouldHintExpandCapacity(int runGold) const {
    return RelicCapacityRules::CanAffordExpand(NextExpandTierIndex(), runGold);
}

// At the highest capacity it returns false without a notice; only a lack of gold is shown to the
// player.
bool RelicEquipment::TryExpandNextTier() {
    if (!CanExpandMore()) return false;
    GameManager& game = GameManager::Instance();
    if (!ShouldHintExpandCapacity(game.RunGold)) {
        Notice("金币不足", ExpandNoticeSize);
        return false;
    }
    // The price must be read before _extraCap grows, because the tier index is derived from it.
    game.RunGold -= RelicCapacityRules::GetExpandCostForTier(NextExpandTierIndex());
    _extraCap += RelicCapacityRules::ExpandStep;
    GameEvents::RaiseRunResourcesChanged();
    // The worn relics are the same, so the stats need no rebuild, but displays of the capacity do
    // have to hear of it.
    OnEquipmentChanged();
    Notice(fmt::format("装配容量 → {}", CapacityLimit()), ExpandNoticeSize);
    return true;
}

void RelicEquipment::Notice(const std::string& text, float fontSize) const {
    FloatingLabel::Create(&Node(), text, {.lifetimeSeconds = NoticeSeconds, .fontSize = fontSize});
}
