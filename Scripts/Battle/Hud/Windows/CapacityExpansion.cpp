/*
 * Leads the player through buying the next tier of relic capacity. Offer picks one of three
 * answers: a notice at the limit, a question with the price, or a dialog about missing gold. The
 * question passes its tier on to Buy, which checks tier and gold once more before it spends
 * anything. All dialogs are built by MakeCard and share _dialog, so at most one is open. Begin has
 * to be called before any offer.
 */
#include "Battle/Hud/Windows/CapacityExpansion.h"

#include <fmt/format.h>

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameManager.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/UiFontSizes.h"
#include "Word/RelicCapacityReorder.h"

namespace {

constexpr Color Dim = Color::Black.WithAlpha(0.62f);
constexpr float TitleFont = 28.0f, MessageFont = 22.0f, ButtonFont = 24.0f;

GameButton::Look LookOf(Color fill) { return {.fill = fill, .label = {.size = ButtonFont}}; }

int NextCost(const RelicEquipment& worn) {
    return RelicCapacityRules::GetExpandCostForTier(worn.NextExpandTierIndex());
}

}  // namespace

// The player must have a RelicEquipment: the result is dereferenced unchecked.
RelicEquipment& CapacityExpansion::Worn() const { return *_hud->OfPlayer<RelicEquipment>(); }

void CapacityExpansion::Notice(const std::string& text, float seconds) const {
    FloatingLabel::Create(_hud->Player(), text,
                          {.lifetimeSeconds = seconds, .fontSize = static_cast<float>(UiFontSizes::SecondSmallestPx)});
}

void CapacityExpansion::Offer(const std::string& preface) {
    const RelicEquipment& worn = Worn();
    // The limit is checked before the price, so NextCost is only asked for while there is a next
    // tier.
    if (!worn.CanExpandMore()) Notice("装配容量已达上限", 1.3f);
    else if (worn.ShouldHintExpandCapacity(GameManager::Instance().RunGold)) Ask(preface);
    else TellTooLittleGold(NextCost(worn));
}

void CapacityExpansion::OfferFor(const RunRelicItem& relic) {
    const RelicEquipment& worn = Worn();
    // How many cells the relic lacks, counted before any expansion. Both messages state it.
    const int missing = worn.MissingCellsFor(relic);
    // With tiers left, the shortage becomes the preface of the question. Otherwise only taking
    // something off helps, and the notice says so. If the gold doesn't suffice, Offer drops the
    // preface and names the price alone.
    if (worn.CanExpandMore()) Offer(fmt::format("容量不足 · 差 {}\n可扩展容量后再装备。", missing));
    else Notice(fmt::format("容量不足 · 差 {}，请先卸下一件", missing), 1.6f);
}

bool CapacityExpansion::Close() {
    // The result lets a caller tell whether there was a dialog to close, as
    // BackpackRelics::CloseQuestion passes on.
    if (!_dialog) return false;
    _dialog->Destroy();
    return true;
}

// --- The dialogs ---

Image& CapacityExpansion::MakeCard(const char* name, const Ui::Place& place, const char* title,
                                   const std::string& message) {
    // An older dialog goes first, or _dialog would lose track of it and nothing could close it.
    Close();
    Image& dialog = Kit::Modal(name, _hud->CanvasNode(), CanvasOrders::CapacityDialog, Dim);
    _dialog = dialog.Node();
    Image& card = Kit::LightBox("Card", dialog, place, UiPalette::SurfaceMain, {.chamfer = 3, .border = 2});
    HudText::Create("Title", card, {0.06f, 0.76f, 0.94f, 0.96f}, title, {.size = TitleFont, .bold = true});
    HudText::Create("Message", card, {0.06f, 0.3f, 0.94f, 0.76f}, message, {.size = MessageFont, .smallest = 18.0f});
    return card;
}

void CapacityExpansion::Ask(const std::string& preface) {
    const RelicEquipment& worn = Worn();
    // The tier counts from 0 and is shown from 1: index 0 reads as the first of MaxExpandTiers. It
    // is also kept for Buy, so that the purchase matches the price shown.
    const int tier = worn.NextExpandTierIndex(), cells = worn.CapacityLimit();
    const std::string message = fmt::format(
        "{}{}确认花费 <color=#F5C842>{}</color> 金币\n容量 <color=#7EC8FF>{} → {}</color>（+{}）\n"
        "第 {}/{} 档 · 下局重置",
        preface, preface.empty() ? "" : "\n", NextCost(worn), cells, cells + RelicCapacityRules::ExpandStep,
        RelicCapacityRules::ExpandStep, tier + 1, RelicCapacityRules::MaxExpandTiers);
    Image& card =
        MakeCard(RelicCapacityReorder::ExpandConfirmRootName, {0.28f, 0.32f, 0.72f, 0.68f}, "扩展装配容量", message);
    // A lesson only goes on after the purchase: there is no "取消" then.
    const bool isLesson = BattleNotices::IsGuideBusy();
    const char* buy = RelicCapacityReorder::ExpandConfirmOkName;
    // Without the cancel button this one starts at 0.08 instead of 0.54 and fills the whole row.
    GameButton::Create(buy, card, {isLesson ? 0.08f : 0.54f, 0.06f, 0.92f, 0.28f}, buy, LookOf(UiPalette::CtaPressed),
                       [this, tier] { Buy(tier); });
    if (isLesson) return;
    GameButton::Create("取消", card, {0.08f, 0.06f, 0.46f, 0.28f}, "取消", LookOf(UiPalette::P12), [this] { Close(); });
}

void CapacityExpansion::TellTooLittleGold(int cost) {
    Image& card = MakeCard("RelicCapacityGoldInsufficient", {0.24f, 0.36f, 0.76f, 0.64f}, "金币不足",
                           fmt::format("您的金币数量不够，需要 <color=#F5C842>{}</color> 才能继续扩展法宝容量", cost));
    GameButton::Create("知道了", card, {0.28f, 0.06f, 0.72f, 0.28f}, "知道了", LookOf(UiPalette::CtaPressed),
                       [this] { Close(); });
}

// The player agreed to the price of this tier. If another pointer has bought it meanwhile, the next tier, which costs
// more, isn't bought unasked.
void CapacityExpansion::Buy(int tier) {
    RelicEquipment& worn = Worn();
    Close();
    // Gold is read again too, as it may have been spent while the question was open.
    if (worn.NextExpandTierIndex() != tier) Notice("扩展档位已变化，请重试", 1.4f);
    else if (!worn.ShouldHintExpandCapacity(GameManager::Instance().RunGold)) TellTooLittleGold(NextCost(worn));
    else worn.TryExpandNextTier();
}
