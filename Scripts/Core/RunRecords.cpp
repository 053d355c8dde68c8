#include "Core/RunRecords.h"

#include <algorithm>

#include "Core/RelicUpgradeEconomy.h"

RunRelicItem RunRelicItem::Create(int wordId, std::string english, int qualityTier, bool isStarter, int sourceVocabId) {
    static int s_nextInstanceId = 1;
    return {.InstanceId = s_nextInstanceId++,
            .WordId = wordId,
            .SourceVocabId = sourceVocabId,
            .English = std::move(english),
            .QualityTier = RelicUpgradeEconomy::ClampTier(qualityTier),
            .IsStarter = isStarter};
}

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
