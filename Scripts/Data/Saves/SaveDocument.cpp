/*
 * Translates between the text of a save, a SaveDto and the PlayerProgress that the game works
 * with. The Fields overloads name the members of each type once, for reading and writing alike.
 * Parse fills a SaveDto without judging its values; Apply then drops or corrects what is out of
 * range while it builds the progress. Write goes the other way: Describe fills a SaveDto with
 * everything but the words, and DocumentWriter adds these from the progress itself.
 */
#include "Data/Saves/SaveDocument.h"

#include <algorithm>
#include <iterator>

#include "Core/RelicUpgradeEconomy.h"
#include "Core/SkillCatalog.h"
#include "Data/Codex/MonsterCodexId.h"
#include "Data/Codex/MonsterCodexProgress.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/Text.h"

// --- The members, in the order in which they are written ---

template <class Visitor>
void Fields(Visitor& visit, ProgressEntry& entry) {
    // These strings are the keys in saves that players already have. If one is renamed, its value
    // in an older save is no longer found.
    visit("wordId", entry.WordId);
    visit("vocabId", entry.VocabId);
    visit("english", entry.English);
    visit("status", entry.Status);
    visit("firstSeen", entry.FirstSeen);
    visit("lastSeen", entry.LastSeen);
    visit("correctCount", entry.CorrectCount);
    visit("wrongCount", entry.WrongCount);
}
template <class Visitor>
void Fields(Visitor& visit, WrongEntry& entry) {
    visit("wordId", entry.WordId);
    visit("vocabId", entry.VocabId);
    visit("english", entry.English);
    visit("wrongCount", entry.WrongCount);
    visit("lastWrongAt", entry.LastWrongAt);
}
template <class Visitor>
void Fields(Visitor& visit, RelicMetagameTierEntry& entry) {
    visit("key", entry.Key);
    visit("tier", entry.Tier);
}
template <class Visitor>
void Fields(Visitor& visit, RelicFragmentRecord& entry) {
    visit("key", entry.Key);
    visit("count", entry.Count);
}
template <class Visitor>
void Fields(Visitor& visit, MetaInventoryRecord& entry) {
    visit("itemId", entry.ItemId);
    visit("quantity", entry.Quantity);
}
template <class Visitor>
void Fields(Visitor& visit, DiamondLedgerEntry& entry) {
    visit("device", entry.Device);
    visit("earned", entry.Earned);
    visit("spent", entry.Spent);
}
template <class Visitor>
void Fields(Visitor& visit, UnfinishedRun& run) {
    visit("diamonds", run.Diamonds);
    visit("items", run.Items);
    visit("fragments", run.Fragments);
    visit("hasEnded", run.HasEnded);
}
template <class Visitor>
void Fields(Visitor& visit, PlayerData& player) {
    // The keys of the player begin with capitals, unlike those of the other types, and have to
    // stay so for existing saves.
    visit("Id", player.Id);
    visit("Diamond", player.Diamond);
    visit("TotalRuns", player.TotalRuns);
    visit("BestRunScore", player.BestRunScore);
    visit("SelectedInitialSkillId", player.SelectedInitialSkillId);
    visit("LastClearPrepRelicEnglishes", player.LastClearPrepRelicEnglishes);
    visit("LastClearPrepSkillIds", player.LastClearPrepSkillIds);
    visit("InitialSkillSlots", player.InitialSkillSlots);
    visit("MetaShopHintScrolls", player.MetaShopHintScrolls);
    visit("MetaShopSmallPotions", player.MetaShopSmallPotions);

    // A quick bar of another length than today's is read as an empty one.
    auto& slots = player.MetaQuickBarSlots;
    // The slots have a fixed number, but a list in a document can have any length. It goes through
    // a vector, and the check of the size below keeps the move from running past the last slot.
    // When writing, the same values just move back.
    std::vector<std::string> quickBar(slots.begin(), slots.end());
    visit("MetaQuickBarSlots", quickBar);
    if (quickBar.size() == slots.size()) std::ranges::move(quickBar, slots.begin());
    else slots = {};

    visit("ReviewPrompt12Shown", player.ReviewPrompt12Shown);
    visit("ReviewPrompt30Shown", player.ReviewPrompt30Shown);
    visit("ReviewPrompt72Shown", player.ReviewPrompt72Shown);
    visit("TutorialCompleted", player.TutorialCompleted);
    visit("LoadoutCapacityTeachCompleted", player.LoadoutCapacityTeachCompleted);
    visit("InRunTeachCompleted", player.InRunTeachCompleted);
    visit("TeachReplayPending", player.TeachReplayPending);
    visit("TeachCurriculumVersion", player.TeachCurriculumVersion);
    visit("TutorialCompletedAt", player.TutorialCompletedAt);
    visit("StarterDiamondGiftGranted", player.StarterDiamondGiftGranted);
    visit("LastSeenPrepFreeCap", player.LastSeenPrepFreeCap);
    visit("PrepFreeCapSeen", player.PrepFreeCapSeen);
    visit("UnfinishedRun", player.Unfinished);
    visit("CreatedAt", player.CreatedAt);
    visit("UpdatedAt", player.UpdatedAt);
}
template <class Visitor>
void Fields(Visitor& visit, SaveDto& save) {
    visit("saveVersion", save.SaveVersion);
    visit("saveRevision", save.SaveRevision);
    visit("ownerOpenId", save.OwnerOpenId);
    visit("player", save.Player);
    // The diamonds and the skill slots stand here and in the player as well. If the two differ,
    // Apply takes the larger number of diamonds, and the slots from here.
    visit("diamond", save.Diamond);
    visit("initialSkillSlots", save.InitialSkillSlots);
    visit("metaHintScrolls", save.MetaHintScrolls);
    visit("metaSmallPotions", save.MetaSmallPotions);
    visit("metaInventory", save.MetaInventory);
    visit("progress", save.Progress);
    visit("wrongs", save.Wrongs);
    visit("unlockedVocabIds", save.UnlockedVocabIds);
    visit("unlockedSkills", save.UnlockedSkills);
    visit("relicMetagameTiers", save.RelicMetagameTiers);
    visit("relicFragments", save.RelicFragments);
    visit("redeemedGiftCodes", save.RedeemedGiftCodes);
    visit("monsterCodexLit", save.MonsterCodexLit);
    visit("monsterCodexClaimed", save.MonsterCodexClaimed);
    visit("monsterCodexClaimTracked", save.MonsterCodexClaimTracked);
    visit("lastResetAt", save.LastResetAt);
    visit("diamondLedger", save.DiamondLedger);
    visit("wrongsRemovedAt", save.WrongsRemovedAt);
    visit("erased", save.Erased);
}

namespace SaveDocument {

namespace {

// Writes the members of a SaveDto, but takes the words directly from the progress. Their records keep the JSON of the
// last save, so that only changed ones have to be written anew.
class DocumentWriter {
public:
    DocumentWriter(JsonWriter& out, PlayerProgress& progress, DictService* dict)
        : _out(out), _progress(progress), _dict(dict) {}

    // Takes the members that have no overload of their own, and writes them as they stand in the
    // SaveDto.
    template <class T>
    void operator()(std::string_view name, const T& member) {
        _out.Member(name, member);
    }
    // Preferred to the template for exactly this type. The list passed in is ignored, as Describe
    // leaves it empty. If the type of the member changed and this overload didn't, the template
    // would take over and write the empty list, and the save would lose its words.
    void operator()(std::string_view name, const std::vector<ProgressEntry>&) {
        WriteWords(name, _progress.Words, [](const VocabProgressRecord& word) {
            // English stays empty here, because WriteWords fills it in. A time that isn't known is
            // written as 0, and ToRecord turns values below 1 back into none.
            return ProgressEntry{.WordId = word.WordId,
                                 .VocabId = word.VocabId,
                                 .Status = static_cast<int>(word.Status),
                                 .FirstSeen = word.FirstSeen.value_or(0),
                                 .LastSeen = word.LastSeen.value_or(0),
                                 .CorrectCount = word.CorrectCount,
                                 .WrongCount = word.WrongCount};
        });
    }
    void operator()(std::string_view name, const std::vector<WrongEntry>&) {
        WriteWords(name, _progress.WrongWords, [](const WrongWordRecord& word) {
            return WrongEntry{.WordId = word.WordId,
                              .VocabId = word.VocabId,
                              .WrongCount = word.WrongCount,
                              .LastWrongAt = word.LastWrongAt};
        });
    }

private:
    template <class Record, class ToEntry>
    void WriteWords(std::string_view name, WordRecords<Record>& records, ToEntry toEntry) {
        _out.Key(name).BeginArray();
        // The record goes to the writer passed to the lambda, not to _out, so that WriteTo can
        // keep its JSON for the next save. The lambda must write exactly one value for each
        // record.
        records.WriteTo(_out, [&](JsonWriter& piece, const Record& record) {
            auto entry = toEntry(record);
            entry.English = WordIdentity::Resolve(record.VocabId, record.WordId, record.English, _dict);
            piece.Value(entry);
        });
        _out.EndArray();
    }

    JsonWriter& _out;
    PlayerProgress& _progress;
    DictService* _dict;
};

// All members but the words, which DocumentWriter takes from the progress.
SaveDto Describe(const PlayerProgress& progress, const PlayerData& player, const Stamp& stamp) {
    SaveDto save;
    save.SaveVersion = SaveDto::CurrentVersion;
    save.SaveRevision = stamp.Revision;
    save.OwnerOpenId = stamp.OwnerOpenId;
    save.Player = player;
    save.Diamond = std::max(player.Diamond, 0);
    save.InitialSkillSlots =
        Math::Clamp(player.InitialSkillSlots, PlayerData::MinSkillSlots, PlayerData::MaxSkillSlots);
    save.MetaHintScrolls = progress.Inventory.Get("HintScroll");
    save.MetaSmallPotions = progress.Inventory.Get("SmallHpPotion");
    for (const auto& [itemId, quantity] : progress.Inventory) save.MetaInventory.push_back({itemId, quantity});
    save.UnlockedVocabIds.assign(progress.UnlockedVocabs.begin(), progress.UnlockedVocabs.end());
    save.UnlockedSkills.assign(progress.PurchasedSkills.begin(), progress.PurchasedSkills.end());
    for (const auto& [key, tier] : progress.RelicTiers) save.RelicMetagameTiers.push_back({key, tier});
    for (const auto& [key, count] : progress.RelicFragments) save.RelicFragments.push_back({key, count});
    save.RedeemedGiftCodes.assign(progress.RedeemedGiftCodes.begin(), progress.RedeemedGiftCodes.end());
    save.MonsterCodexLit.assign(progress.CodexLit.begin(), progress.CodexLit.end());
    save.MonsterCodexClaimed.assign(progress.CodexClaimed.begin(), progress.CodexClaimed.end());
    // Always true in what is written here. On loading, ResolveClaimedOnLoad can thus tell this
    // list of claims from one in a document without the mark.
    save.MonsterCodexClaimTracked = true;
    save.LastResetAt = progress.LastResetAt;
    for (const auto& [device, totals] : progress.Diamonds.Devices()) {
        save.DiamondLedger.push_back({device, totals.Earned, totals.Spent});
    }
    save.WrongsRemovedAt = progress.WrongsRemovedAt;
    if (const PlayerProgress* past = progress.Erased.get()) {
        // The erased progress becomes a save within the save, with an empty stamp, since revision
        // and owner belong to the outer one. It may have no player, and then gets a default one.
        // The recursion ends at a progress that has nothing erased.
        save.Erased = std::make_shared<SaveDto>(Describe(*past, past->Player.value_or(PlayerData{}), {}));
    }
    save.UnknownMembers = progress.UnknownMembers;
    return save;
}

// --- Entries of a document as records; none for an entry without a valid word ---

template <class Record, class Entry>
std::optional<Record> ToWord(const Entry& entry) {
    Record record;
    record.WordId = entry.WordId;
    record.VocabId = entry.VocabId;
    record.English = WordIdentity::Normalize(entry.English);
    // A word needs a vocabulary from 1 on, and an id or an English text. With VocabId 1 and WordId
    // -1, "cat" is kept by its text, but an entry with no text is dropped.
    const bool namesWord = entry.VocabId >= 1 && (entry.WordId >= 0 || !record.English.empty());
    return namesWord ? std::optional(std::move(record)) : std::nullopt;
}

std::optional<VocabProgressRecord> ToRecord(const ProgressEntry& entry) {
    auto record = ToWord<VocabProgressRecord>(entry);
    if (!record) return record;
    const auto status = static_cast<VocabProgressStatus>(entry.Status);
    // The number may come from any document. One that names no status is passed over, and the
    // record keeps its default status instead of an invalid one.
    if (EnumNames::IsMember(status)) record->Status = status;
    if (entry.FirstSeen >= 1) record->FirstSeen = entry.FirstSeen;
    if (entry.LastSeen >= 1) record->LastSeen = entry.LastSeen;
    record->CorrectCount = std::max(entry.CorrectCount, 0);
    record->WrongCount = std::max(entry.WrongCount, 0);
    return record;
}

std::optional<WrongWordRecord> ToRecord(const WrongEntry& entry) {
    auto record = ToWord<WrongWordRecord>(entry);
    if (!record) return record;
    record->WrongCount = std::max(entry.WrongCount, 0);
    record->LastWrongAt = entry.LastWrongAt;
    return record;
}

// Names that aren't known here fail, and so do skills which everyone has from the start: those
// need no record of a purchase.
bool IsPurchasableSkill(const std::string& name) {
    const std::optional<SkillId> skill = EnumNames::Parse<SkillId>(name);
    return skill && !SkillCatalog::IsDefaultUnlocked(*skill);
}

bool HasSkillSlots(const SaveDto& document) {
    return document.InitialSkillSlots >= PlayerData::MinSkillSlots &&
           document.InitialSkillSlots <= PlayerData::MaxSkillSlots;
}

// The set also drops ids that are listed twice.
std::set<int> Revealable(const std::vector<int>& codexIds) {
    std::set<int> ids;
    std::ranges::copy_if(codexIds, std::inserter(ids, ids.end()), MonsterCodexId::IsRevealable);
    return ids;
}

// Follows the rule that Apply uses for the balance: with 80 in the player and 120 beside it, the
// document has 120.
int DiamondsOf(const SaveDto& document) {
    return document.Player ? std::max(document.Player->Diamond, document.Diamond) : document.Diamond;
}
DiamondLedger LedgerOf(const SaveDto& document) {
    DiamondLedger ledger;
    for (const DiamondLedgerEntry& entry : document.DiamondLedger) {
        // Raise starts from 0 and keeps the larger totals. So a negative total becomes 0, and if a
        // device is listed twice, earned and spent each take their larger value.
        ledger.Raise(entry.Device, {entry.Earned, entry.Spent});
    }
    return ledger;
}

void AddGiftCodes(const std::vector<std::string>& codes, PlayerProgress& progress) {
    for (const std::string& code : codes) {
        // Codes are trimmed before they go into the set, so " A1 " and "A1" count as one redeemed
        // code.
        if (!Text::IsBlank(code)) progress.RedeemedGiftCodes.insert(Text::Trim(code));
    }
}

template <class Value>
void Raise(Value& value, const Value& other) {
    value = std::max(value, other);
}

}  // namespace

// Checks just that the text is JSON with an object at its root. Counts may still be negative and
// ids unknown in the result, so code that uses a SaveDto without Apply has to expect that. The
// error is set for both kinds of failure, if the caller wants it.
std::optional<SaveDto> Parse(std::string_view json, std::string* error) {
    const JsonDocument document = JsonDocument::Parse(json, error);
    if (!document) return std::nullopt;
    if (!document.Root().IsObject()) {
        if (error) *error = "The text holds no save.";
        return std::nullopt;
    }
    SaveDto save;
    JsonFieldReader::Read(document.Root(), save);
    return save;
}

std::string Write(PlayerProgress& progress, const Stamp& stamp, DictService* dict) {
    // An estimate of the length, so that the writer gets its size in advance: 1,000 records give
    // 1,000 × 170 + 4,096 = 174,096 bytes. It limits nothing.
    constexpr size_t BytesPerWord = 170, BytesElsewhere = 4096;
    const size_t words = progress.Words.Count() + progress.WrongWords.Count();
    // Has to come before Describe, which copies the ledger's entries. Otherwise the text could
    // hold a balance that its ledger doesn't explain yet, and a later merge relies on the ledger.
    // This is one reason why the progress isn't const.
    progress.BookDiamonds();
    SaveDto save = Describe(progress, *progress.Player, stamp);
    JsonWriter out(words * BytesPerWord + BytesElsewhere);
    DocumentWriter members(out, progress, dict);
    out.BeginObject();
    Fields(members, save);
    // Members that this version doesn't know are carried from the document through the progress
    // and back into the text, so saving doesn't lose them. They belong inside the same object,
    // before its end.
    out.Members(save.UnknownMembers);
    out.EndObject();
    return out.Take();
}

// Replaces the whole progress; nothing from before is merged in. The reference to the player stays
// valid to the end because Player isn't set again below.
void Apply(const SaveDto& document, PlayerProgress& progress) {
    progress = {};
    PlayerData& player = progress.Player.emplace(document.Player.value_or(PlayerData{}));

    for (const ProgressEntry& entry : document.Progress) {
        if (auto record = ToRecord(entry)) progress.Words.Add(std::move(*record));
    }
    for (const WrongEntry& entry : document.Wrongs) {
        if (auto record = ToRecord(entry)) progress.WrongWords.Add(std::move(*record));
    }
    progress.WrongsRemovedAt = document.WrongsRemovedAt;
    // An empty list leaves the vocabularies that a new PlayerProgress has.
    if (!document.UnlockedVocabIds.empty()) {
        progress.UnlockedVocabs = {document.UnlockedVocabIds.begin(), document.UnlockedVocabIds.end()};
    }

    // Purchased skills count from version 3 on. A document of version 2 loses them here, and the
    // loss is logged if there were any.
    if (document.SaveVersion > 2) {
        std::ranges::copy_if(document.UnlockedSkills,
                             std::inserter(progress.PurchasedSkills, progress.PurchasedSkills.end()),
                             IsPurchasableSkill);
    } else if (!document.UnlockedSkills.empty()) {
        Log::Info("[JsonFileDataService] 技能解锁策略已更新：清除旧档中非默认免费的技能解锁记录。");
    }

    for (const auto& [key, tier] : document.RelicMetagameTiers) {
        if (!key.empty()) progress.RelicTiers.Set(key, RelicUpgradeEconomy::ClampTier(tier));
    }
    for (const auto& [key, count] : document.RelicFragments) {
        if (!key.empty() && count > 0) progress.RelicFragments.Set(key, count);
    }

    // A value outside the range gives the smallest number of slots, not the nearest bound: one
    // more than MaxSkillSlots still becomes MinSkillSlots. Describe, in contrast, clamps when it
    // writes.
    player.InitialSkillSlots = HasSkillSlots(document) ? document.InitialSkillSlots : PlayerData::MinSkillSlots;
    Raise(player.Diamond, document.Diamond);
    progress.Diamonds = LedgerOf(document);

    for (const auto& [itemId, quantity] : document.MetaInventory) {
        if (!itemId.empty() && quantity > 0) progress.Inventory.Set(itemId, quantity);
    }
    if (document.MetaHintScrolls > 0) progress.Inventory.Add("HintScroll", document.MetaHintScrolls);
    if (document.MetaSmallPotions > 0) progress.Inventory.Add("SmallHpPotion", document.MetaSmallPotions);
    progress.MirrorInventory();

    AddGiftCodes(document.RedeemedGiftCodes, progress);
    progress.CodexLit = Revealable(document.MonsterCodexLit);
    // CodexLit has to be set first, since the claims are worked out from it.
    progress.CodexClaimed = MonsterCodexProgress::ResolveClaimedOnLoad(progress.CodexLit, document.MonsterCodexClaimed,
                                                                       document.MonsterCodexClaimTracked);
    progress.LastResetAt = document.LastResetAt;
    if (document.Erased) {
        // Gets an object of its own and goes through the same checks as the outer save, including
        // the one for the version.
        progress.Erased = std::make_shared<PlayerProgress>();
        Apply(*document.Erased, *progress.Erased);
    }
    progress.UnknownMembers = document.UnknownMembers;
}

// True only if no sign of play is found, so one sign is enough to make it false. With 100
// diamonds, ten mastered words and one vocabulary a save still looks sparse; with 101 diamonds or
// eleven words it doesn't. A pending replay counts as taught, and a relic of tier 1 isn't a sign.
bool LooksSparse(const SaveDto& document) {
    constexpr int StarterDiamonds = 100, StarterWords = 10;
    const auto& player = document.Player;
    const auto mastered =
        std::ranges::count(document.Progress, static_cast<int>(VocabProgressStatus::Mastered), &ProgressEntry::Status);
    const bool wasTaught = player && (player->TutorialCompleted || player->TeachReplayPending);
    return !wasTaught && DiamondsOf(document) <= StarterDiamonds && mastered <= StarterWords &&
           document.UnlockedVocabIds.size() <= 1 && document.UnlockedSkills.empty() && document.Wrongs.empty() &&
           document.RedeemedGiftCodes.empty() &&
           std::ranges::none_of(
               document.RelicMetagameTiers, [](int tier) { return tier > 1; }, &RelicMetagameTierEntry::Tier) &&
           std::ranges::none_of(
               document.RelicFragments, [](int count) { return count > 0; }, &RelicFragmentRecord::Count);
}

}  // namespace SaveDocument
