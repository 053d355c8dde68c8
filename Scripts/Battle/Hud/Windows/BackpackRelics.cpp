/*
 * Lists the relics in the bag, one row each, and moves them between the bag and the equipment.
 * Rows are kept by InstanceId and reused: Refresh hides those whose relic has left the bag, makes
 * missing ones and puts them in the order of the bag. PutOn and TakeOff change the player's
 * components and don't redraw; the panel does that when those components report a change. When a
 * relic can't be put on, the expansion dialog takes over.
 */
#include "Battle/Hud/Windows/BackpackRelics.h"

#include <algorithm>

#include <fmt/format.h>

#include "Battle/Hud/Windows/GoodsRow.h"
#include "Battle/Player/RelicBag.h"
#include "Battle/Player/RelicEquipment.h"
#include "Core/GameManager.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/RelicTierColors.h"
#include "UI/Relics/RelicListRowLayout.h"
#include "UI/Relics/RelicWordInfoLine.h"
#include "UI/TmpTextHelper.h"
#include "Word/RelicWordLookup.h"

namespace {

const RelicListRowLayout& RowLook = RelicListRowLayout::Backpack;
constexpr float IconSize = 96.0f, TextLeft = 124.0f, TitleFont = 29.0f;
constexpr Color StatsColor = UiPalette::Hex(0xB5C2D6);
constexpr GoodsRow::Edge Edge{.color = UiPalette::Cta.WithAlpha(0.45f), .selected = UiPalette::Cta.WithAlpha(0.85f)};

}  // namespace

void BackpackRelics::MakeBar(Image& bar) {
    // Comes first: the expansion needs the HUD for each notice and dialog, and the capacity bar is
    // handed the expansion.
    _expansion.Begin(Hud());
    _capacity.Make(Hud(), bar, _expansion);
    _capacity.OnChipTapped = [this](int index) { TakeOff(index); };
}

void BackpackRelics::Deselect() {
    _selected = None;
    // The dialog is a node of its own on the HUD's canvas, so it has to be closed explicitly when
    // the page goes.
    _expansion.Close();
}

// --- The list ---

Image& BackpackRelics::MakeRow(const RunRelicItem& relic) {
    // The buttons keep the id and not the reference or an index, as both may be out of date by the
    // time of a tap.
    const int id = relic.InstanceId;
    const WordEntry* word = RelicWordLookup::Resolve(relic, GameManager::Instance().CurrentVocabId);
    Image& box = GoodsRow::Create("BpRow_" + relic.English, List(), RowLook.height, [this, id] { TapRow(id); });
    GoodsRow::ShowRelic(GoodsRow::AddIcon(box, IconSize), relic.QualityTier);
    const std::string name =
        RelicTierColors::FormatNameRichText(TmpTextHelper::NormalizeForLatinFont(relic.English), relic.QualityTier);
    HudText::Create(
        "Title", box, Ui::Place(0.0f, 0.76f, 0.78f, 0.97f).Inset(TextLeft, 0.0f, 0.0f, 0.0f),
        fmt::format("<color=#9FACD0>[{}]</color> {}  <color={}>{}</color>",
                    RelicCapacityRules::LetterCost(relic.English), name,
                    RelicTierColors::ToRichTextHex(relic.QualityTier), RelicTierColors::GetTierName(relic.QualityTier)),
        {.size = TitleFont,
         .alignment = Alignment::MiddleLeft,
         .wrap = false,
         .overflow = Overflow::Ellipsis,
         .font = BattleHudFontProvider::GetLatin()});
    HudText::Create("Info", box, RowLook.info, RelicWordInfoLine::Unbroken(RelicWordInfoLine::Compose(word)),
                    RelicListRowLayout::TextLook(RowLook.infoFont, UiPalette::P23.WithAlpha(0.98f)));
    UiText& stats =
        HudText::Create("Stats", box, RowLook.stats, "", RelicListRowLayout::TextLook(RowLook.statFont, StatsColor));
    GoodsRow::ShowRelicStats(stats, word, relic.English, relic.QualityTier);
    GameButton::Create("EquipBtn", box, RowLook.buttons, "装备",
                       {.fill = UiPalette::SuccessPressed,
                        .label = {.size = RowLook.buttonFont, .smallest = 18.0f},
                        .sound = UiAudio::Kind::Confirm},
                       [this, id] { PutOn(id); });
    return box;
}

int BackpackRelics::IndexOf(int relic) const {
    const std::vector<RunRelicItem>& relics = Hud().OfPlayer<RelicBag>()->Relics();
    const auto found = std::ranges::find(relics, relic, &RunRelicItem::InstanceId);
    return found != relics.end() ? static_cast<int>(found - relics.begin()) : -1;
}

void BackpackRelics::Refresh() {
    const auto* bag = Hud().OfPlayer<RelicBag>();
    // Has to come before IndexOf, which uses the bag unchecked.
    if (!bag) return;
    // The selected relic may have been put on since. None isn't found either and stays None.
    if (IndexOf(_selected) < 0) _selected = None;
    for (const auto& [relic, box] : _rows) box->Node().SetActive(IndexOf(relic) >= 0);
    for (const RunRelicItem& relic : bag->Relics()) {
        // Gives an empty entry for a relic seen for the first time, and its row is made then. A
        // row's texts are written only once; later refreshes change its visibility, place and
        // edge.
        Ref<Image>& box = _rows[relic.InstanceId];
        if (!box) box = MakeRow(relic);
        // Moving each row to the end in turn leaves them in bag order. With A, B, C in the list
        // and C, A in the bag, the result is B (hidden), C, A.
        box->Node().MoveToLast();
        GoodsRow::ShowSelected(*box, relic.InstanceId == _selected, Edge);
    }
    ShowHint(bag->Relics().empty(), "没有备用的法宝。\n在洞穴里找到的、从下面卸下的法宝会放在这里。");
    _capacity.Refresh();
}

// --- What the player does ---

void BackpackRelics::TapRow(int relic) {
    // A second tap on the same row deselects it. The index is then -1, At is expected to give null
    // for it, and no notice appears.
    _selected = _selected == relic ? None : relic;
    Refresh();
    const RunRelicItem* selected = Hud().OfPlayer<RelicBag>()->At(IndexOf(_selected));
    if (!selected) return;
    Tell(fmt::format("{}[{}]", selected->English, RelicCapacityRules::LetterCost(selected->English)), 1.0f);
}

void BackpackRelics::PutOn(int relic) {
    auto* worn = Hud().OfPlayer<RelicEquipment>();
    const int index = IndexOf(relic);
    const RunRelicItem* found = Hud().OfPlayer<RelicBag>()->At(index);
    if (!worn || !found) return;
    // A copy, since found points into the bag, which loses the relic when it is put on.
    const RunRelicItem wanted = *found;
    // Each refusal is answered as a lack of capacity.
    if (!worn->TryEquipFromBag(index)) return _expansion.OfferFor(wanted);
    _selected = None;
    Tell("已装备 " + wanted.English, 1.2f);
}

void BackpackRelics::TakeOff(int equippedIndex) {
    auto* worn = Hud().OfPlayer<RelicEquipment>();
    const RunRelicItem* relic = worn->GetEquipped(equippedIndex);
    if (!relic) return;
    // Copied before the relic leaves its slot, because the notice needs the name afterwards.
    const std::string english = relic->English;
    if (!worn->TryUnequipToBag(equippedIndex)) return;
    Tell("已卸下 " + english, 1.4f);
    ScrollToTop();
}
