#include "Meta/RunLoadoutOverlay.h"

#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/InitialVocabProgress.h"
#include "Data/RelicCapacityProgress.h"
#include "Data/RelicMetagameKey.h"
#include "Engine/Scene/Scenes.h"
#include "Word/RelicCapacityRules.h"

namespace {

// Mastered words of the first book while they fit: each letter costs one cell.
std::vector<PrepRelicPick> PickStarterWords() {
    std::vector<PrepRelicPick> picks;
    IDataService* data = DataServiceLocator::Data();
    DictService* dict = DataServiceLocator::Dict();
    if (!data || !dict) return picks;
    int cells = RelicCapacityProgress::ComputeFreeCap(data, dict);
    const int book = InitialVocabProgress::PrimaryVocabId;
    for (const auto* record : data->QueryVocabProgress(book, VocabProgressStatus::Mastered)) {
        const int letters = RelicCapacityRules::LetterCost(record->English);
        if (letters == 0 || letters > cells) continue;
        cells -= letters;
        picks.push_back({.English = record->English, .WordId = record->WordId, .VocabId = book, .IsStarterKey = true});
    }
    return picks;
}

}  // namespace

void RunLoadoutOverlay::Show(const std::string& battleSceneName) {
    GameManager& game = GameManager::Instance();
    game.ResetRunState();
    game.PrepRelicPicks = PickStarterWords();
    for (const PrepRelicPick& pick : game.PrepRelicPicks) {
        game.EquippedRelicSourceVocabId = pick.VocabId;
        if (pick.WordId < 0) continue;
        game.EquippedRelicWordIds->push_back(pick.WordId);
        game.RelicQualityByWordId[pick.WordId] =
            DataServiceLocator::Data()->GetRelicMetagameTier(RelicMetagameKey::ForEnglish(pick.English));
    }
    if (!game.PrepRelicPicks.empty()) game.StarterRelicEnglish = game.PrepRelicPicks.front().English;
    Scenes::Load(battleSceneName);
}
