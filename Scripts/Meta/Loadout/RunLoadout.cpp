/*
 * Keeps the choice of relics, skills and quick slots before a run, checks it and hands it over.
 * The constructor works out the capacity, collects and sorts the relics, and then restores an
 * earlier choice. From then on _picks holds indexes into _relics, so that vector must not be
 * changed or sorted again. Purchases are paid from the player data and noted in GameManager, where
 * the next RunLoadout finds them. TryHandOver is the way out: it asks WhatBlocks first and writes
 * to the run and the player data only if nothing does.
 */
#include "Meta/Loadout/RunLoadout.h"

#include <algorithm>
#include <array>
#include <optional>
#include <utility>

#include <fmt/format.h>

#include "Core/DebugSessionLog.h"
#include "Core/GameManager.h"
#include "Core/SkillCatalog.h"
#include "Data/IDataService.h"
#include "Data/LastClearPrepLoadoutRules.h"
#include "Data/RelicCapacityProgress.h"
#include "Data/RelicMetagameKey.h"
#include "Data/SkillUnlocks.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/DictService.h"
#include "Data/Words/TaskWordSelector.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/SharedState.h"
#include "Word/LetterPartitionService.h"
#include "Word/RelicCapacityReorder.h"
#include "Word/RelicCapacityRules.h"
#include "Word/RelicDeliveryRules.h"

namespace {

// Relics that every player has, and the book that holds the word.
struct Starter {
    int book;
    const char* english;
};
constexpr Starter Starters[] = {{1, "head"}, {2, "stick"}, {1, "cat"}, {1, "people"}, {1, "mother"}, {1, "is"},
                                {1, "mr"},   {1, "dog"},   {2, "be"},  {1, "am"},     {1, "in"}};

struct Choice {
    std::vector<std::string> words;
    std::vector<SkillId> skills;
    MetaLoadoutDraft quickSlots;
};

// Stops as soon as enough are found: the next book is only loaded for players who know most of the one before.
bool AreWordsLeft(int needed, DictService& dict, const WordIdentity::Views& mastered) {
    WordIdentity::Views left;  // a word may stand in several books
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        if (!VocabRegistry::IsPlayable(book.VocabId)) continue;
        for (const WordEntry& word : dict.GetVocabEntries(book.VocabId)) {
            if (!mastered.contains(word.Identity)) left.insert(word.Identity);
            // If 5 words are needed and only 3 are left in all playable books, the loops run out
            // and the answer is false.
            if (static_cast<int>(left.size()) >= needed) return true;
        }
    }
    return false;
}

// The first 32 bytes of a relic's sorting key: the number of letters, the word, its meaning and its book, with a zero
// after each text. Numbers are compared much faster than the texts of thousands of words.
using Start = std::array<uint64_t, 4>;
Start StartOf(const LoadoutRelic& relic) {
    const WordEntry& word = *relic.word;
    // The other bytes are zero, which gives the zeros after the texts. The letters have to fit
    // into one byte.
    std::array<char, sizeof(Start)> bytes{static_cast<char>(relic.letters)};
    size_t end = 1;
    for (const std::string* text : {&word.Identity, &word.Definition}) {
        // The 1 steps over the zero. "cat" with 3 letters fills bytes 0 to 3, and its meaning
        // begins at 5. A long text is cut at byte 32 and leaves end at 33, hence the checks before
        // each write.
        if (end < bytes.size()) end += text->copy(&bytes[end], bytes.size() - end) + 1;
    }
    if (end < bytes.size()) bytes[end] = static_cast<char>(word.VocabId);
    Start start{};
    // The first byte goes to the highest bits, so that comparing the numbers compares the bytes in
    // order. Without the cast to unsigned, a byte above 127 could turn negative and overwrite the
    // bits before it.
    for (size_t i = 0; i < bytes.size(); ++i) start[i / 8] = start[i / 8] << 8 | static_cast<unsigned char>(bytes[i]);
    return start;
}

// Short words first, then by the alphabet, then by what they mean, then by their books.
void SortRelics(std::vector<LoadoutRelic>& relics) {
    std::vector<std::pair<Start, const LoadoutRelic*>> order;
    order.reserve(relics.size());
    for (const LoadoutRelic& relic : relics) order.emplace_back(StartOf(relic), &relic);
    std::ranges::sort(order, [](const auto& a, const auto& b) {
        if (a.first != b.first) return a.first < b.first;
        // Equal starts don't mean equal relics: long texts may differ after the cut. The letters
        // needn't be compared again, as they are in the first byte.
        const auto rest = [](const WordEntry& word) { return std::tie(word.Identity, word.Definition, word.VocabId); };
        return rest(*a.second->word) < rest(*b.second->word);
    });
    // The order points into relics, so the relics are copied out before the vector is replaced.
    std::vector<LoadoutRelic> sorted;
    sorted.reserve(relics.size());
    for (const auto& [start, relic] : order) sorted.push_back(*relic);
    relics = std::move(sorted);
}

ProcessState<std::optional<Choice>> s_kept;  // by KeepForNext, for the next loadout

}  // namespace

RunLoadout::RunLoadout(IDataService& data, DictService& dict) : _data(data) {
    GameManager& game = GameManager::Instance();
    game.InitialSkillSlots = data.GetInitialSkillSlots();
    // Slots bought earlier in the session stay open: 2 initial and 3 session slots give 3. There
    // is at least one.
    _slotCount = std::clamp(std::max(game.InitialSkillSlots, game.PrepSessionSkillSlots), 1, MostSkillSlots);
    const auto records = data.QueryVocabProgress({}, VocabProgressStatus::Mastered);
    const WordIdentity::Views mastered = TaskWordSelector::CollectEnglish(records, &dict);
    const int known = RelicCapacityProgress::CountEffectiveMastered(mastered);
    _freeCapacity = RelicCapacityProgress::ComputeFreeCap(known);
    _wordsToNextCell = RelicCapacityProgress::RemainingToNextCap(known);
    // 0 when too few words are left to reach the next cell.
    if (!AreWordsLeft(_wordsToNextCell, dict, mastered)) _wordsToNextCell = 0;
    FindRelics(records, dict);
    const PlayerData& player = data.GetOrCreatePlayerData();
    // Taken out even if the next check returns, so a kept choice serves one loadout at most.
    const auto kept = std::exchange(*s_kept, std::nullopt);
    // Until a first loadout has been handed over, which sets this flag, the player starts with
    // nothing chosen.
    if (!player.LoadoutCapacityTeachCompleted) return;
    if (kept) {
        Choose(kept->words, kept->skills);
        quickSlots = kept->quickSlots;
    } else {
        Choose(LastClearPrepLoadoutRules::RememberedEnglishes(player),
               LastClearPrepLoadoutRules::RememberedSkills(player));
    }
}

// The skills are kept with their empty slots, so that Choose can restore the gaps.
void RunLoadout::KeepForNext() const { *s_kept = Choice{PickedWords(), {_skills.begin(), _skills.end()}, quickSlots}; }

// --- What there is ---

void RunLoadout::FindRelics(const std::vector<const VocabProgressRecord*>& mastered, DictService& dict) {
    _relics.reserve(std::size(Starters) + mastered.size());
    WordIdentity::Views starters;
    for (const Starter& starter : Starters) {
        const WordEntry* word = dict.FindByEnglish(starter.book, starter.english);
        if (!word) continue;
        AddRelic(*word, true);
        starters.insert(word->Identity);
    }
    for (const VocabProgressRecord* record : mastered) {
        const WordEntry* word = WordIdentity::FindWord(&dict, record->VocabId, record->WordId);
        // A mastered starter is listed once, as a starter. Other words aren't checked against each
        // other, so a word mastered in two books may be listed twice.
        if (word && !starters.contains(word->Identity)) AddRelic(*word, false);
    }
    SortRelics(_relics);
}

void RunLoadout::AddRelic(const WordEntry& word, bool isStarter) {
    // Only a pointer is kept, so the dictionary's entries have to outlive the loadout.
    _relics.push_back({.word = &word,
                       .letters = RelicCapacityRules::LetterCost(word.English),
                       .tier = _data.GetRelicMetagameTier(word.Identity),
                       .isStarter = isStarter});
}

void RunLoadout::Choose(const std::vector<std::string>& words, const std::vector<SkillId>& skills) {
    for (const std::string& english : words) {
        const std::string identity = WordIdentity::Normalize(english);
        for (int i = 0; i < static_cast<int>(_relics.size()); ++i) {
            const LoadoutRelic& relic = _relics[static_cast<size_t>(i)];
            // Skipping picked relics lets a word that was picked twice find its second relic. A
            // word that no longer exists or fits is left out, and the next ones are still tried.
            if (PlaceOf(i) >= 0 || relic.word->Identity != identity) continue;
            TogglePick(i);  // does nothing when there is no room any more
            break;
        }
    }
    int slot = 0;
    for (const SkillId skill : skills) {
        // An empty entry leaves a gap, but a skill that can't be used takes no slot. A, none, B
        // fills slots 0 and 2; if A is locked now, B lands in slot 1.
        if (skill == SkillId::None) ++slot;
        else if (slot < _slotCount && IsUnlocked(skill) && !IsEquipped(skill)) AssignSkill(slot++, skill);
    }
}

// --- Relics ---

std::vector<std::string> RunLoadout::PickedWords() const {
    std::vector<std::string> words;
    for (const int relic : _picks) words.push_back(_relics[static_cast<size_t>(relic)].word->English);
    return words;
}

int RunLoadout::PlaceOf(int relic) const {
    const auto place = std::ranges::find(_picks, relic);
    return place != _picks.end() ? static_cast<int>(place - _picks.begin()) : -1;
}

int RunLoadout::UsedCells() const {
    int cells = 0;
    for (const int relic : _picks) cells += _relics[static_cast<size_t>(relic)].letters;
    return cells;
}

bool RunLoadout::NoteFreeCapacity() {
    PlayerData& player = _data.GetOrCreatePlayerData();
    const bool isNew = !player.PrepFreeCapSeen, hasGrown = !isNew && player.LastSeenPrepFreeCap < _freeCapacity;
    // A smaller capacity is stored as well, so growing again later counts as new. Seen 20 and now
    // 23 stores 23 and returns true; the next call returns false. The first visit only stores.
    if (!isNew && player.LastSeenPrepFreeCap == _freeCapacity) return false;
    player.PrepFreeCapSeen = true;
    player.LastSeenPrepFreeCap = _freeCapacity;
    _data.UpdatePlayerData(player);
    return hasGrown;
}

int RunLoadout::CapacityLimit() const {
    int limit = _freeCapacity;
    for (const std::string& word : PickedWords()) limit += LetterPartitionService::CapacityBonusFromWord(word);
    return limit;
}

int RunLoadout::MissingCellsFor(int relic) const {
    const LoadoutRelic& wanted = _relics[static_cast<size_t>(relic)];
    // The wanted word's own bonus already counts. With limit 10, 8 cells used, 5 letters and a
    // bonus of 2, one cell is missing (8 + 5 - 12). For a relic that is already picked, this would
    // count it twice.
    const int limit = CapacityLimit() + LetterPartitionService::CapacityBonusFromWord(wanted.word->English);
    return std::max(0, UsedCells() + wanted.letters - limit);
}

bool RunLoadout::TogglePick(int relic) {
    // Removing is allowed even when the word's bonus goes with it and the rest no longer fits;
    // WhatBlocks catches that before the run.
    if (PlaceOf(relic) >= 0) {
        std::erase(_picks, relic);
        return true;
    }
    if (_relics[static_cast<size_t>(relic)].letters == 0 || MissingCellsFor(relic) > 0) return false;
    _picks.push_back(relic);
    return true;
}

// The order matters beyond the display: FillRun makes the first pick the starter relic.
bool RunLoadout::MovePick(int from, int insertAt) { return RelicCapacityReorder::TryMove(_picks, from, insertAt); }

// --- Skills ---

bool RunLoadout::IsEquipped(SkillId id) const { return std::ranges::find(_skills, id) != _skills.end(); }

bool RunLoadout::IsUnlocked(SkillId id) const {
    return SkillCatalog::CanEquipInLoadout(id, &_data, GameManager::Instance().PrepSessionUnlockedSkills);
}

void RunLoadout::AssignSkill(int slot, SkillId id) {
    // Clears the skill's old slot first, so that it never stands in two. With A and B in slots 0
    // and 1, putting A into 1 leaves slot 0 empty and drops B.
    std::ranges::replace(_skills, id, SkillId::None);
    _skills[static_cast<size_t>(slot)] = id;
}

bool RunLoadout::Pay(int diamonds) {
    PlayerData& player = _data.GetOrCreatePlayerData();
    // Takes the whole price or nothing. Callers check everything else first, because nothing here
    // pays it back.
    if (player.Diamond < diamonds) return false;
    player.Diamond -= diamonds;
    player.Unfinished.Diamonds += diamonds;
    _data.UpdatePlayerData(player);
    return true;
}

bool RunLoadout::TryBuyNextSlot() {
    // Pay comes last, so nothing is charged when all slots are open. The price is for the slot's
    // number counted from 1, as on its card.
    if (_slotCount >= MostSkillSlots || !Pay(SkillCatalog::GetRunSlotUnlockCost(_slotCount + 1))) return false;
    GameManager::Instance().PrepSessionSkillSlots = ++_slotCount;
    return true;
}

bool RunLoadout::TryBuySkill(SkillId id) {
    if (IsUnlocked(id) || !SkillCatalog::CanUnlockViaDiamond(id) || !Pay(SkillCatalog::GetRunSkillUnlockCost(id))) {
        return false;
    }
    // From here on IsUnlocked sees the skill, and FillRun passes it on to the run.
    GameManager::Instance().PrepSessionUnlockedSkills.insert(id);
    DebugSessionLog::Note("A1", "RunLoadoutOverlay.CanRunUnlockSkill", "unlock_ok",
                          fmt::format(R"({{"id":"{}","passiveAura":{}}})", EnumNames::Of(id),
                                      SkillCatalog::GetOrDefault(id).IsPassiveAura));
    return true;
}

// --- Into the run ---

std::string RunLoadout::WhatBlocks() const {
    // The checks run from the most basic on, and only the first problem is reported. An empty list
    // of relics comes before an empty choice, since the player couldn't pick anything then.
    if (std::ranges::all_of(_skills, [](SkillId id) { return id == SkillId::None; })) {
        return "请至少安装一个技能后再确认准备。";
    }
    if (_relics.empty()) return "词库未加载，无法选择出发法宝。请重新安装完整游戏。";
    if (_picks.empty()) return "请至少选择一件法宝再出发。";
    if (RelicDeliveryRules::CountDelivery(PickedWords()) == 0) {
        return fmt::format("请至少装备一件会开火的投放法宝<nobr>（词首 {}）</nobr>。",
                           fmt::join(RelicDeliveryRules::WeaponLetters(), "/"));
    }
    if (UsedCells() > CapacityLimit()) {
        return fmt::format("所选法宝超出开局容量（{}/{}）。", UsedCells(), CapacityLimit());
    }
    return quickSlots.WhatIsMissing(_data);
}

std::string RunLoadout::TryHandOver() {
    if (std::string reason = WhatBlocks(); !reason.empty()) return reason;
    _data.SaveTogether([this] {
        // Has to come before Remember, which reads the PrepSkillPicks that it fills.
        FillRun();
        quickSlots.CommitToRun(_data);
        PlayerData& player = _data.GetOrCreatePlayerData();
        player.SelectedInitialSkillId = static_cast<int>(_skills[0]);
        LastClearPrepLoadoutRules::Remember(player, PickedWords(), GameManager::Instance().PrepSkillPicks);
        player.LoadoutCapacityTeachCompleted = true;
        _data.UpdatePlayerData(player);
        TutorialConfig::ClearTeachReplayIfBothDone();
    });
    return "";
}

void RunLoadout::FillRun() const {
    GameManager& game = GameManager::Instance();
    // A copy, so that the reset can't change it before it is passed on to the run.
    const std::set<SkillId> unlocked = game.PrepSessionUnlockedSkills;
    game.ResetRunState();
    game.RunSessionUnlockedSkills = unlocked;
    for (const SkillId skill : _skills) {
        // Empty slots get an entry too, which keeps the positions, while PrepSkillPicks has no
        // gaps: A, none, B gives three entries here and two there.
        game.EquippedSkills.push_back(skill == SkillId::None ? EquippedSkillEntry() : EquippedSkillEntry(skill, 1));
        if (skill != SkillId::None) game.PrepSkillPicks.push_back(skill);
    }
    for (const int index : _picks) {
        const LoadoutRelic& relic = _relics[static_cast<size_t>(index)];
        const WordEntry& word = *relic.word;
        game.PrepRelicPicks.push_back({word.English, word.WordId, word.VocabId, relic.isStarter});
        game.EquippedRelicWordIds.push_back(word.WordId);
        game.RelicQualityByWordId[word.WordId] = relic.tier;
    }
    // Needs at least one pick, which WhatBlocks has made sure of.
    game.StarterRelicEnglish = game.PrepRelicPicks.front().English;
    game.EquippedRelicSourceVocabId = game.PrepRelicPicks.front().VocabId;
}
