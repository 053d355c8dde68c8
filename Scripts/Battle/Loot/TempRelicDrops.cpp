/*
 * Turns words of a book into relics on the ground. The monster and altar methods need a live run,
 * let TempRelicPool choose among the words of the run's book and hand their choice to SpawnWord.
 * That calls MakeRelic, which looks the word up and rolls its quality, and passes the result to
 * RelicPickup::Spawn. MakeRelic also writes the quality into GameManager, so making a relic
 * changes the run even if it is not dropped.
 */
#include "Battle/Loot/TempRelicDrops.h"

#include "Battle/Loot/RelicPickup.h"
#include "Battle/Loot/TempRelicPool.h"
#include "Core/GameManager.h"
#include "Core/RunRecords.h"
#include "Data/DataServiceLocator.h"
#include "Data/IDataService.h"
#include "Data/RelicMetagameKey.h"
#include "Data/Words/DictService.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Random.h"
#include "Word/RelicQualityHelper.h"

namespace {

constexpr float AltarDropRadius = 2.4f;
// About 20 degrees; three altar words then lie at about 20, 140 and 260 degrees.
constexpr float FirstAltarAngle = 0.35f * Math::RadToDeg;

// Two books can count here: level and unlock progress come from the run's book, the permanent tier
// from the word's own. Without book details or data, level and permanent tier are 1.
int RollQuality(int runVocabId, int wordVocabId, int wordId) {
    const VocabMeta* book = VocabRegistry::GetMeta(runVocabId);
    IDataService* data = DataServiceLocator::Data();
    const int permanentTier = data ? data->GetRelicMetagameTier(RelicMetagameKey::ForWord(wordVocabId, wordId)) : 1;
    return RelicQualityHelper::RollBossRelicQuality(
        book ? book->Level : 1, RelicQualityHelper::QueryVocabUnlockProgress01(runVocabId), permanentTier);
}

}  // namespace

bool TempRelicDrops::TrySpawnForMonster(Vector2 position, int qualityTier) {
    const GameManager& game = GameManager::Instance();
    if (!game.IsRunLive) return false;
    // The entries are returned by value, so they outlive the temporary pool they came from.
    const auto fitting = TempRelicPool::OfBook(game.CurrentVocabId).ForMonsterTier(qualityTier);
    if (fitting.empty()) return false;
    const auto& word = fitting[static_cast<size_t>(Random::Range(0, static_cast<int>(fitting.size())))];
    return SpawnWord(word.WordId, word.SourceVocabId, position);
}

bool TempRelicDrops::TrySpawnAltarRewards(Vector2 altar) {
    const GameManager& game = GameManager::Instance();
    if (!game.IsRunLive) return false;
    const auto words = TempRelicPool::OfBook(game.CurrentVocabId).PickOneOfEachLength();
    for (size_t i = 0; i < words.size(); ++i) {
        const float angle = FirstAltarAngle + 360.0f * static_cast<float>(i) / static_cast<float>(words.size());
        SpawnWord(words[i].WordId, words[i].SourceVocabId, altar + Math::DirectionOf(angle) * AltarDropRadius);
    }
    return !words.empty();
}

bool TempRelicDrops::SpawnWord(int wordId, int sourceVocabId, Vector2 position) {
    std::optional<RunRelicItem> relic = MakeRelic(wordId, sourceVocabId);
    if (relic) RelicPickup::Spawn(std::move(*relic), position);
    // Moving the relic out doesn't empty the optional, so this still tells whether one was made.
    return relic.has_value();
}

std::optional<RunRelicItem> TempRelicDrops::MakeRelic(int wordId, int sourceVocabId) {
    DictService* dict = DataServiceLocator::Dict();
    if (!dict) return {};
    GameManager& game = GameManager::Instance();
    const int vocabId = sourceVocabId > 0 ? sourceVocabId : game.CurrentVocabId;
    const WordEntry* word = dict->GetWord(vocabId, wordId);
    if (!word || word->English.empty()) return {};

    const int tier = RollQuality(game.CurrentVocabId, vocabId, wordId);
    // A word made twice is rolled again, and the newer quality replaces the older.
    game.RelicQualityByWordId[wordId] = tier;
    return RunRelicItem::Create(wordId, word->English, tier, false, vocabId);
}
