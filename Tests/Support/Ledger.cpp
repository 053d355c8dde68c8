#include "Tests/Support/Ledger.h"

#include <algorithm>
#include <cstdio>

#include "Battle/Player/PlayerInventory.h"
#include "Core/GameManager.h"
#include "Core/ItemType.h"
#include "Data/RelicMetagameKey.h"
#include "Data/TutorialConfig.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Text.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/UiText.h"
#include "Tests/Support/GameDriver.h"

namespace {

std::string TextIn(const SceneNode& node, const char* part) {
    const SceneNode* found = node.FindDescendant(part);
    const auto* text = found ? found->GetInChildren<UiText>() : nullptr;
    return text ? text->Text() : "";
}

std::string_view Between(std::string_view text, std::string_view before, std::string_view after) {
    const size_t start = text.find(before);
    if (start == text.npos) return {};
    text.remove_prefix(start + before.size());
    return text.substr(0, text.find(after));
}

std::string_view Behind(std::string_view name, std::string_view prefix) { return name.substr(prefix.size()); }

// The first number in the text after these words.
int NumberAfter(const std::string& text, std::string_view words) {
    const size_t place = text.find(words);
    return place == text.npos ? 0 : std::atoi(text.c_str() + place + words.size());
}

}  // namespace

void Ledger::Open() {
    const std::optional<SaveDto> save = ReadSave();
    _isOpen = save && save->Player;
    if (!_isOpen) return;
    _owned = Count(*save);
    // The starter gift comes as soon as the store has answered, which may be in the middle of the first run.
    if (!save->Player->StarterDiamondGiftGranted) _owned["diamonds"] += TutorialConfig::StarterDiamondGift;
    // In the middle of a run, the save has its diamonds already. The settlement will count all of them.
    _owned["diamonds"] -= GameManager::Instance().RunDiamonds;
}

void Ledger::NotePurchase(const SceneNode& product) {
    _owned["diamonds"] -= NumberAfter(TextIn(product, "Price"), "◆ ");
    ++_owned[std::string(Behind(product.Name(), "Product_"))];
}

void Ledger::NoteUpgrade(const SceneNode& relic) {
    const std::string key(Behind(relic.Name(), "Relic_")), row = TextIn(relic, "RelicStats");
    int tier = 0, fragments = 0, cost = 0;
    std::sscanf(row.c_str() + std::min(row.find("品阶"), row.size()), "品阶 %d", &tier);
    std::sscanf(row.c_str() + std::min(row.find("碎片"), row.size()), "碎片 %d/%d", &fragments, &cost);
    if (cost == 0 || fragments < cost) return;
    _owned["fragments of " + key] -= cost;
    _owned["tier of " + key] = tier + 1;
}

void Ledger::NoteDeparture() {
    const auto& packed = GameManager::Instance().MetaCarriedFromWarehouse;
    if (!packed) return;
    for (const auto& [item, count] : *packed) _owned[EnumNames::Of(item)] -= count;
}

// What was packed and not used comes back; found potions stay in the cave. A run that counts for nothing pays nothing.
void Ledger::NoteSettlement() {
    const auto* bag = Scene::Find<PlayerInventory>();
    if (const auto& packed = GameManager::Instance().MetaCarriedFromWarehouse; packed && bag) {
        for (const auto& [item, count] : *packed) _owned[EnumNames::Of(item)] += std::min(count, bag->GetCount(item));
    }
    const SceneNode* panel = GameDriver::FindElement("SettlementPanel");
    if (!panel || GameDriver::FindElement("本局未能产生结算数据")) return;
    ++_owned["runs"];
    _owned["diamonds"] += NumberAfter(TextIn(*panel, "DiamondReward"), "+");
    // "<apple碎片 x5>  <book碎片 x1>"
    for (const std::string& part : Text::SplitClean(TextIn(*panel, "FragmentReward"), "<")) {
        _owned["fragments of " + RelicMetagameKey::ForEnglish(Between(part, "", "碎片"))] +=
            NumberAfter(part, "碎片 x");
    }
    for (const UiText* text : panel->GetAllInChildren<UiText>()) {
        const std::string& line = text->Text();
        if (text->Node().Name() == "TextCell" && !text->Node().Parent()->FindChild("Badge")) {
            _owned["mastered " + RelicMetagameKey::ForEnglish(Between(line, "<b>", "</b>"))] = 1;
        }
    }
}

std::string Ledger::Audit() const {
    const std::optional<SaveDto> save = ReadSave();
    if (!_isOpen || !save) return "";
    Belongings changes = Changes(_owned, Count(*save));
    changes.erase("words seen");  // no screen tells them
    return Describe(changes);
}
