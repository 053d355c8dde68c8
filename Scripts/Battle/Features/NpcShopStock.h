// What lies on the teacher's shelf: a few potions and scrolls, and words that the player neither knows nor carries.
#pragma once

#include <string>
#include <vector>

#include "Core/ItemType.h"

class SceneNode;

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

namespace NpcShopStock {

std::vector<ShopGoodsEntry> Fill(const SceneNode* player);  // consumables first

}  // namespace NpcShopStock
