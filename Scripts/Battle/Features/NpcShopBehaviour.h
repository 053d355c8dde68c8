// The English teacher in the cave, who sells potions and words for the run's gold. The panel that shows the shelf opens
// with BattleNotices::ShopOpened and buys here.
#pragma once

#include <vector>

#include "Battle/Features/NpcShopStock.h"
#include "Battle/Features/PromptedFeature.h"

class NpcShopBehaviour : public PromptedFeature {
public:
    // --- For the panel ---
    const std::vector<ShopGoodsEntry>& Goods() const { return _goods; }
    void FillShelf();  // with what the player neither knows nor carries by now
    void ClearShelf() { _goods.clear(); }
    static int PriceOf(const ShopGoodsEntry& goods);  // what the player pays for it
    // Takes the gold and hands the goods over. Words leave the shelf. False without enough gold.
    bool TryBuy(int goodsIndex);
    void NotifyClosedByHud();

    void OnCreate() override;

protected:
    void OnAccepted() override;
    void OnPlayerLeft() override;

private:
    std::vector<ShopGoodsEntry> _goods;  // in the order in which they lie there; filled when first needed
};
