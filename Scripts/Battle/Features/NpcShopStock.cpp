/*
 * Draws a shelf at random: a few consumables near their usual price, then words from the open
 * books. The words are shuffled as pointers into the dictionary's entries; each length band takes
 * its few from them, and a last round takes what is still missing. One set of spellings, which
 * starts with what the player has mastered, wears or carries, keeps a word from being offered
 * twice. Without a dictionary there are only consumables.
 */
#include "Battle/Features/NpcShopStock.h"

#include <algorithm>
#include <limits>
#include <string>

#include "Battle/Features/NpcShopPricing.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Core/ItemMeta.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/DictService.h"
#include "Data/Words/TaskWordSelector.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/VocabUnlock.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/SceneNode.h"
#include "Word/RelicCapacityRules.h"

namespace {

constexpr int FewestConsumables = 3, MostConsumables = 4;
constexpr float CheapestShare = 0.9f, DearestShare = 1.1f;  // of the usual price

constexpr int FewestWords = 7, MostWords = 10;
constexpr int WordQualityTier = 1;
struct LengthBand {
    int fewestLetters, mostLetters, count;
};
// Together 5 words, fewer than the 7 that are wanted at least, so the last round always has some
// to add.
constexpr LengthBand Bands[] = {{1, 3, 2}, {4, 8, 1}, {9, 13, 1}, {14, 20, 1}};

void AddConsumables(std::vector<ShopGoodsEntry>& goods) {
    std::vector<ItemType> types = ItemMeta::AllButGold();
    Random::Shuffle(types);
    // Shuffling and cutting draws without putting back. The list must hold at least 4 types, since
    // resize would pad a shorter one with the enum's zero value.
    types.resize(static_cast<size_t>(Random::RangeInclusive(FewestConsumables, MostConsumables)));
    for (const ItemType type : types) {
        // Drawn for each type separately: a usual price of 50 becomes something from 45 to 55.
        const float share = Random::Range(CheapestShare, DearestShare);
        const int price = NpcShopPricing::ApplyConsumableVariance(ItemMeta::Of(type).gold, share);
        goods.push_back(ShopGoodsEntry::Consumable(type, price));
    }
}

// By their English: the same word may stand in several books.
WordIdentity::Set KnownOrCarried(const SceneNode* player) {
    WordIdentity::Set words;
    for (const std::string_view word :
         TaskWordSelector::CollectMasteredEnglish(DataServiceLocator::Data(), DataServiceLocator::Dict())) {
        words.emplace(word);
    }
    const auto add = [&words](const std::vector<RunRelicItem>& relics) {
        for (const RunRelicItem& relic : relics) words.insert(WordIdentity::Normalize(relic.English));
    };
    // Without a player, or without these components, just the mastered words are kept off the
    // shelf.
    if (const auto* worn = player ? player->Get<RelicEquipment>() : nullptr) add(worn->GetEquippedItems());
    if (const auto* bag = player ? player->Get<RelicBag>() : nullptr) add(bag->Relics());
    return words;
}

// The order counts: IsFirstPlace lets the earliest open book in this list offer a word that
// several contain.
std::vector<int> OpenBooks() {
    std::vector<int> books;
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        if (VocabUnlock::IsOpen(book.VocabId)) books.push_back(book.VocabId);
    }
    return books;
}

// A word that is in several books, or twice in one, is offered once: from its first place.
bool IsFirstPlace(const WordEntry& word, const std::vector<int>& books) {
    DictService& dict = *DataServiceLocator::Dict();
    for (const int book : books) {
        if (book == word.VocabId) break;
        if (dict.FindByEnglish(book, word.English)) return false;
    }
    const auto isSame = [&](const WordEntry& other) {
        return other.English.size() == word.English.size() &&
               Text::CompareIgnoringCase(other.English, word.English) == 0;
    };
    // Compares addresses, so the word must be the dictionary's own entry and not a copy. The
    // search can't come up empty, because the word matches itself.
    return &*std::ranges::find_if(dict.GetVocabEntries(word.VocabId), isSame) == &word;
}

// A few words of each length, then random ones up to the wanted number. Fewer when there aren't enough words.
std::vector<const WordEntry*> SelectWordRelics(const SceneNode* player, int targetCount) {
    const std::vector<int> books = OpenBooks();
    std::vector<const WordEntry*> words;
    for (const int book : books) {
        for (const WordEntry& word : DataServiceLocator::Dict()->GetVocabEntries(book)) words.push_back(&word);
    }
    // Makes the choice random: the rounds below just take the first words that fit.
    Random::Shuffle(words);

    WordIdentity::Set taken = KnownOrCarried(player);
    std::vector<const WordEntry*> chosen;
    // Moves up to band.count fitting words from the list to chosen. The predicate keeps its state
    // through references, so it goes on counting even if the algorithm copies it.
    const auto choose = [&](const LengthBand& band) {
        int missing = band.count;
        std::erase_if(words, [&](const WordEntry* word) {
            if (missing <= 0) return false;
            const int letters = RelicCapacityRules::LetterCost(word->English);
            if (letters < band.fewestLetters || letters > band.mostLetters) return false;
            // Tested last, because it is slow: for thousands of words it would take longer than a frame.
            if (!IsFirstPlace(*word, books) || !taken.insert(WordIdentity::Normalize(word->English)).second) {
                // A later copy of a word is refused before the insert, so it doesn't mark the
                // spelling as taken and the entry in the first place can still be chosen.
                return false;
            }
            chosen.push_back(word);
            --missing;
            return true;
        });
    };
    for (const LengthBand& band : Bands) choose(band);
    // Also makes up for bands that found too little: with 8 wanted, 5 chosen leave 3 to add, and 4
    // chosen leave 4.
    choose({1, std::numeric_limits<int>::max(), targetCount - static_cast<int>(chosen.size())});
    return chosen;
}

ShopGoodsEntry Offer(const WordEntry& word) {
    const int letters = RelicCapacityRules::LetterCost(word.English);
    const int uses = NpcShopWordPricing::EffectivePosCount(word.PartOfSpeechList);
    return ShopGoodsEntry::WordRelic(word.WordId, word.VocabId, word.English, word.Definition, word.PartOfSpeechRaw,
                                     uses, letters, NpcShopWordPricing::ComputeListPrice(letters, uses),
                                     WordQualityTier);
}

}  // namespace

ShopGoodsEntry ShopGoodsEntry::Consumable(::ItemType type, int price) {
    return {.Kind = ShopGoodsKind::Consumable, .ItemType = type, .Price = price};
}

ShopGoodsEntry ShopGoodsEntry::WordRelic(int wordId, int vocabId, std::string english, std::string definition,
                                         std::string posLabel, int posCount, int letterCount, int price,
                                         int qualityTier) {
    return {.Kind = ShopGoodsKind::WordRelic,
            .WordId = wordId,
            .VocabId = vocabId,
            .English = std::move(english),
            .Definition = std::move(definition),
            .PosLabel = std::move(posLabel),
            .PosCount = posCount,
            .LetterCount = letterCount,
            .QualityTier = std::max(1, qualityTier),
            .Price = price};
}

std::vector<ShopGoodsEntry> NpcShopStock::Fill(const SceneNode* player) {
    std::vector<ShopGoodsEntry> goods;
    AddConsumables(goods);
    const int wanted = Random::RangeInclusive(FewestWords, MostWords);
    // Must come before SelectWordRelics, which uses the dictionary without testing it.
    if (!DataServiceLocator::Dict()) return goods;
    for (const WordEntry* word : SelectWordRelics(player, wanted)) goods.push_back(Offer(*word));
    return goods;
}
