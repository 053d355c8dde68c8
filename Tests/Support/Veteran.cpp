/*
 * Walks the playable books and writes mastery, unlocked books, monster codex entries and diamonds
 * through the data service, all inside one SaveTogether call.
 */
#include "Tests/Support/Veteran.h"

#include "Data/Codex/MonsterCodexId.h"
#include "Data/DataServiceLocator.h"
#include "Data/IDataService.h"
#include "Data/Words/DictService.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"

namespace {

constexpr int OneIn = 10, Fragments = 50, Diamonds = 5000;

void Master(const WordEntry& word, bool isHard) {
    IDataService& data = *DataServiceLocator::Data();
    data.UpsertVocabProgress(word.WordId, word.VocabId, VocabProgressStatus::Mastered);
    if (!isHard) return;
    data.RecordWrongWord(word.WordId, word.VocabId);
    // Fragments are kept under the Identity of a word, progress under its WordId and VocabId.
    data.SetRelicFragmentCount(word.Identity, Fragments);
}

}  // namespace

void BecomeVeteran(int words) {
    IDataService& data = *DataServiceLocator::Data();
    data.SaveTogether([&] {
        for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
            if (!VocabRegistry::IsPlayable(book.VocabId)) continue;
            data.SetVocabUnlocked(book.VocabId, true);
            for (const WordEntry& word : DataServiceLocator::Dict()->GetVocabEntries(book.VocabId)) {
                // The second test sees words already lowered: with 25, the fifth, fifteenth and
                // twenty-fifth word are hard. Once the count is used up the loops go on, for the
                // remaining books still have to be unlocked.
                if (words-- > 0) Master(word, words % OneIn == 0);
            }
        }
        for (int id = 0; id < MonsterCodexId::TotalCount; ++id) data.TryAddMonsterCodexLit(id);
        data.GetOrCreatePlayerData().Diamond = Diamonds;
        data.UpdatePlayerData(data.GetOrCreatePlayerData());
    });
}
