/*
 * Makes run relics, each with the next instance id and a quality tier clamped into range.
 */
#include "Core/RunRecords.h"

#include <algorithm>

#include "Core/RelicUpgradeEconomy.h"

RunRelicItem RunRelicItem::Create(int wordId, std::string english, int qualityTier, bool isStarter, int sourceVocabId) {
    // A plain counter without a lock: calls from two threads at once could hand out the same id.
    static int s_nextInstanceId = 1;
    return {.InstanceId = s_nextInstanceId++,
            .WordId = wordId,
            .SourceVocabId = sourceVocabId,
            .English = std::move(english),
            .QualityTier = RelicUpgradeEconomy::ClampTier(qualityTier),
            .IsStarter = isStarter};
}
