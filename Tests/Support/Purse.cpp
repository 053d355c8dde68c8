/*
 * Reads the hero's components and the run's gold to decide what is worth doing, then does it by
 * taps on the interface. Success is judged by comparing that state before and after, not by
 * whether a tap landed, so false means that nothing was gained. Tidy and Shop stop at their first
 * success; a caller repeats them until they return false.
 */
#include "Tests/Support/Purse.h"

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/Windows/CharacterPanel.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Core/GameManager.h"
#include "Core/ItemMeta.h"
#include "Engine/App/Screen.h"
#include "Engine/Base/EnumNames.h"
#include "Tests/Support/Learner.h"
#include "Word/RelicCapacityReorder.h"

namespace {

// What it buys at the teacher's, the most useful first, and how many it likes to carry.
struct Wish {
    ItemType item;
    int count;
};
// Shop walks this from the front, so a later wish gets its turn only when the earlier ones are
// fulfilled or could not be bought.
constexpr Wish Wishes[] = {{ItemType::RevivalPotion, 1}, {ItemType::LargeHpPotion, 2}, {ItemType::SmallHpPotion, 4}};

constexpr double BetweenTidyings = 10.0;  // seconds, even when nothing could be done
constexpr int LongestScroll = 30;         // notches of the wheel

int Gold() { return GameManager::Instance().RunGold; }

}  // namespace

// --- Points ---

int Purse::Points() {
    const BattleHud* hud = BattleHud::Instance();
    const auto* sheet = hud ? hud->Panel<CharacterPanel>() : nullptr;
    return sheet ? sheet->PendingPoints() : 0;
}

// All on strength, which raises health and attack; a beginner has few skills.
bool Purse::SpendPoints() {
    const int before = Points();
    // One tap for each point; the points count as spent only if fewer are pending after the
    // confirmation.
    for (int point = before; point > 0; --point) _game.Tap("+力量");
    _game.Tap("确认");
    return Points() < before;
}

// --- The backpack ---

int Purse::RelicToWear() const {
    const auto* worn = _hero->Get<RelicEquipment>();
    const auto* bag = _hero->Get<RelicBag>();
    // Long words do more.
    for (int i = bag && worn ? static_cast<int>(bag->Relics().size()) - 1 : -1; i >= 0; --i) {
        // The search runs from the end of the bag and the first fit wins. When a component is
        // missing it starts at -1, so neither pointer is touched.
        if (worn->CanEquip(*bag->At(i))) return i;
    }
    return -1;
}

bool Purse::HasUseForRoom() const {
    const auto* worn = _hero->Get<RelicEquipment>();
    const auto* bag = _hero->Get<RelicBag>();
    return worn && bag && !bag->Relics().empty() && worn->ShouldHintExpandCapacity(Gold());
}

bool Purse::WantsToTidy() const { return Clock::Now() >= _nextTidyAt && (RelicToWear() >= 0 || HasUseForRoom()); }

bool Purse::Tidy() {
    // Set before anything is tried, so that a failed attempt also waits and WantsToTidy does not
    // ask for the same window again at once.
    _nextTidyAt = Clock::Now() + BetweenTidyings;
    Learner::Press(_game, GameDriver::FindElement("Tab_法宝"));
    // Room is bought only when no relic fits or putting it on failed.
    if (const int relic = RelicToWear(); relic >= 0 && Wear(relic)) return true;
    return HasUseForRoom() && BuyRoom();
}

bool Purse::Wear(int relic) {
    const auto* worn = _hero->Get<RelicEquipment>();
    const int before = worn->EquippedCount();
    const std::string name = "BpRow_" + _hero->Get<RelicBag>()->At(relic)->English;
    // Long words lie at the end of the list.
    for (int turn = 0; turn < LongestScroll; ++turn) {
        // Looked up anew after each notch. The loop ends when the row is missing or its button was
        // pressed; otherwise it scrolls on, at most LongestScroll times.
        const SceneNode* row = GameDriver::FindElement(name);
        if (!row || Learner::Press(_game, row->FindDescendant("EquipBtn"))) break;
        _game.Wheel(
            Vector2{0.5f, 0.5f} * Vector2{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())},
            -1.0f);
        _game.Run(0.1);
    }
    return worn->EquippedCount() > before;
}

bool Purse::BuyRoom() {
    const auto* worn = _hero->Get<RelicEquipment>();
    const int before = worn->CapacityLimit();
    Learner::Press(_game, GameDriver::FindElement(RelicCapacityReorder::ExpandButtonName));
    Learner::Press(_game, GameDriver::FindElement(RelicCapacityReorder::ExpandConfirmOkName));
    return worn->CapacityLimit() > before;
}

// --- The teacher's shelf ---

int Purse::Count(ItemType item) const {
    const auto* bag = _hero->Get<PlayerInventory>();
    return bag ? bag->GetCount(item) : 0;
}

bool Purse::WantsToShop() const {
    for (const auto& [item, count] : Wishes) {
        // Asks for half as much again as the price: an item for 50 needs 75 gold. Shop itself does
        // not check this margin.
        if (Count(item) < count && Gold() >= ItemMeta::Of(item).gold * 3 / 2) return true;
    }
    return false;
}

bool Purse::Shop() {
    for (const auto& [item, count] : Wishes) {
        if (Count(item) >= count) continue;
        const SceneNode* row = GameDriver::FindElement("ShopRow_" + EnumNames::Of(item));
        if (!row) continue;
        const int before = Gold();
        Learner::Press(_game, row->FindDescendant("BuyBtn"));
        // Less gold is the proof of a purchase; otherwise the next wish is tried.
        if (Gold() < before) return true;
    }
    return false;
}
