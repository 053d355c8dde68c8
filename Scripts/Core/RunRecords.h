// What can be found and bought in a run. None of it is saved.
#pragma once

#include <string>

#include "Core/ItemType.h"

// One relic in the player's hands, in the bag or on the ground.
struct RunRelicItem {
    int InstanceId = 0;  // unique while the process runs, from 1
    int WordId = 0;      // below 0 without a dictionary word
    int SourceVocabId = 0;
    std::string English;
    int QualityTier = 1;  // 1..8
    bool IsStarter = false;

    static RunRelicItem Create(int wordId, std::string english, int qualityTier, bool isStarter, int sourceVocabId);
};

enum class ShopGoodsKind { Consumable = 0, WordRelic = 1 };

// One offer of the teacher's shop.
struct ShopGoodsEntry {
    ShopGoodsKind Kind = ShopGoodsKind::Consumable;
    ::ItemType ItemType = ::ItemType::SmallHpPotion;  // consumables only
    int WordId = 0;
    int VocabId = 0;
    std::string English;
    std::string Definition;
    std::string PosLabel;
    int PosCount = 0;
    int LetterCount = 0;
    int QualityTier = 1;
    int Price = 0;

    static ShopGoodsEntry Consumable(::ItemType type, int price);
    static ShopGoodsEntry WordRelic(int wordId, int vocabId, std::string english, std::string definition,
                                    std::string posLabel, int posCount, int letterCount, int price, int qualityTier);
};
