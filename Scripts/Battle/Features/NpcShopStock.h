// What lies on the teacher's shelf: a few potions and scrolls, and words that the player neither knows nor carries.
#pragma once

#include <vector>

#include "Core/RunRecords.h"

class SceneNode;
struct WordEntry;

namespace NpcShopStock {

std::vector<ShopGoodsEntry> Fill(const SceneNode* player);  // consumables first

// Short ones, middling ones and long ones where there are any, then whatever chance brings. Fewer from a small choice.
std::vector<const WordEntry*> SelectWordRelics(std::vector<const WordEntry*> eligible, int targetCount);

}  // namespace NpcShopStock
