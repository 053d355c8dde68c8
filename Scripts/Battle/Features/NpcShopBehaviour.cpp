/*
 * Sets up the teacher's figure, trigger, name plate and button, then runs the shop's sessions.
 * Pressing the button announces the shop, and walking away or closing the panel ends the session
 * in _gate. Buying looks up the player anew, takes the run's gold and passes the goods to the
 * player's own components.
 */
#include "Battle/Features/NpcShopBehaviour.h"

#include "Battle/Features/NpcShopPricing.h"
#include "Battle/Features/NpcShopStock.h"
#include "Battle/Features/NpcTeacherVisual.h"
#include "Battle/Features/WorldFollowInteractButton.h"
#include "Battle/Features/WorldSpaceNamePlate.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Units/BattleNotices.h"
#include "Battle/Units/BattleUnit.h"
#include "Core/GameEvents.h"
#include "Core/GameManager.h"
#include "Engine/Physics/Collider.h"

namespace {

// In the teacher's own scale.
constexpr float InteractRadius = 2.1f;
constexpr float NameHeight = 1.35f, NameSize = 3.4f;
constexpr int NameOrder = 56;

constexpr FloatingLabel::Look PurchaseNotice{.lifetimeSeconds = 1.5f, .fontSize = 18.0f};

SceneNode* Customer() {
    const BattleUnit* player = BattleUnits::Player();
    return player ? &player->Node() : nullptr;
}

void HandOver(const ShopGoodsEntry& goods, SceneNode& customer) {
    if (goods.Kind == ShopGoodsKind::Consumable) {
        if (auto* inventory = customer.Get<PlayerInventory>()) inventory->Add(goods.ItemType);
        return;
    }
    if (auto* bag = customer.Get<RelicBag>()) {
        bag->PickUp(RunRelicItem::Create(goods.WordId, goods.English, goods.QualityTier, false, goods.VocabId));
    }
    FloatingLabel::Create(&customer, "+" + goods.English, PurchaseNotice);
}

}  // namespace

void NpcShopBehaviour::OnCreate() {
    Node().Add<NpcTeacherVisual>();
    auto& trigger = Node().Add<CircleCollider>();
    trigger.SetTrigger(true);
    // NpcTeacherVisual doubles the node's scale once its picture is found, so 2.1 here means 4.2
    // in the world.
    trigger.SetRadius(InteractRadius);
    WorldSpaceNamePlate::Create(&Node(), "英语老师", NameHeight, NameSize, NameOrder);
    OfferTo("打开商店", WorldFollowInteractButton::ShopHeight);
}

void NpcShopBehaviour::FillShelf() { _goods = NpcShopStock::Fill(Customer()); }

void NpcShopBehaviour::OnAccepted() {
    // The shelf outlasts a session. Consumables aren't removed when sold, so buying alone doesn't
    // bring new stock.
    if (_goods.empty()) FillShelf();
    BattleNotices::ShopOpened(*this);
}

void NpcShopBehaviour::OnPlayerLeft() {
    // Walking past without opening the shop must not report that it was left. The base class
    // updates the button after this call.
    if (!_gate.SessionOpen) return;
    _gate.CloseSession();
    BattleNotices::ShopLeft();
}

void NpcShopBehaviour::NotifyClosedByHud() {
    _gate.CloseSession();
    // The player may still stand in range, where no trigger event would bring the button back.
    SyncPrompt();
}

// --- Buying ---

int NpcShopBehaviour::PriceOf(const ShopGoodsEntry& goods) {
    const SceneNode* customer = Customer();
    const auto* stats = customer ? customer->Get<PlayerStats>() : nullptr;
    return NpcShopPricing::ApplyInterjectionDiscount(goods.Price, stats ? stats->Totals().ShopPriceMultiplier : 1.0f);
}

bool NpcShopBehaviour::TryBuy(int goodsIndex) {
    SceneNode* customer = Customer();
    if (!customer || goodsIndex < 0 || goodsIndex >= static_cast<int>(_goods.size())) return false;
    // A copy, because the erase below would leave a reference pointing at another entry or past
    // the end.
    const ShopGoodsEntry goods = _goods[static_cast<size_t>(goodsIndex)];
    int& gold = GameManager::Instance().RunGold;
    const int price = PriceOf(goods);
    if (gold < price) return false;

    gold -= price;
    // Later entries move down by one, so an index taken before this purchase may no longer fit.
    if (goods.Kind == ShopGoodsKind::WordRelic) _goods.erase(_goods.begin() + goodsIndex);
    HandOver(goods, *customer);
    // Comes last, so that listeners find gold, shelf and goods already changed.
    GameEvents::RaiseRunResourcesChanged();
    return true;
}
