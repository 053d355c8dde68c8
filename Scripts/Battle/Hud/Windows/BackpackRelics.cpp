#include "Battle/Hud/Windows/BackpackRelics.h"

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
    _expansion.Begin(Hud());
    _capacity.Make(Hud(), bar, _expansion);
    _capacity.OnChipTapped = [this](int index) { TakeOff(index); };
}

void BackpackRelics::Deselect() {
    _selected = None;
    _expansion.Close();
}

// --- The list ---

void BackpackRelics::AddRow(int index) {
    Image& box = GoodsRow::Create("", List(), RowLook.height, [this, index] { TapRow(index); });
    Row row{.box = box, .icon = GoodsRow::AddIcon(box, IconSize)};
    row.title =
        HudText::Create("Title", box, Ui::Place(0.0f, 0.76f, 0.78f, 0.97f).Inset(TextLeft, 0.0f, 0.0f, 0.0f), "",
                        {.size = TitleFont,
                         .alignment = Alignment::MiddleLeft,
                         .wrap = false,
                         .overflow = Overflow::Ellipsis,
                         .font = BattleHudFontProvider::GetLatin()});
    row.info = HudText::Create("Info", box, RowLook.info, "",
                               {.size = RowLook.infoFont,
                                .color = UiPalette::P23.WithAlpha(0.98f),
                                .alignment = Alignment::TopLeft,
                                .overflow = Overflow::Ellipsis});
    row.stats = HudText::Create("Stats", box, RowLook.stats, "",
                                {.size = RowLook.statFont,
                                 .color = StatsColor,
                                 .alignment = Alignment::TopLeft,
                                 .smallest = 16.0f,
                                 .overflow = Overflow::Truncate});
    GameButton::Create("EquipBtn", box, RowLook.buttons, "装备",
                       {.fill = UiPalette::SuccessPressed,
                        .label = {.size = RowLook.buttonFont, .smallest = 18.0f},
                        .sound = UiAudio::Kind::Confirm},
                       [this, index] { PutOn(index); });
    _rows.push_back(row);
}

void BackpackRelics::Refresh() {
    const auto* bag = Hud().OfPlayer<RelicBag>();
    if (!bag) return;
    if (!bag->At(_selected)) _selected = None;
    const int count = static_cast<int>(bag->Relics().size());
    while (static_cast<int>(_rows.size()) < count) AddRow(static_cast<int>(_rows.size()));
    for (int i = 0; i < static_cast<int>(_rows.size()); ++i) {
        const Row& row = _rows[static_cast<size_t>(i)];
        row.box->Node().SetActive(i < count);
        if (i >= count) continue;
        Show(row, *bag->At(i));
        GoodsRow::ShowSelected(*row.box, i == _selected, Edge);
    }
    ShowHint(count == 0, "没有备用的法宝。\n在洞穴里找到的、从下面卸下的法宝会放在这里。");
    _capacity.Refresh();
}

void BackpackRelics::Show(const Row& row, const RunRelicItem& relic) const {
    const WordEntry* word = RelicWordLookup::Resolve(relic, GameManager::Instance().CurrentVocabId);
    row.box->Node().SetName("BpRow_" + relic.English);
    GoodsRow::ShowRelic(*row.icon, relic.QualityTier);
    const std::string name =
        RelicTierColors::FormatNameRichText(TmpTextHelper::NormalizeForLatinFont(relic.English), relic.QualityTier);
    row.title->SetText(fmt::format(
        "<color=#9FACD0>[{}]</color> {}  <color={}>{}</color>", RelicCapacityRules::LetterCost(relic.English), name,
        RelicTierColors::ToRichTextHex(relic.QualityTier), RelicTierColors::GetTierName(relic.QualityTier)));
    row.info->SetText(Kit::Escape(RelicWordInfoLine::Compose(word)));
    GoodsRow::ShowRelicStats(*row.stats, word, relic.English, relic.QualityTier);
}

// --- What the player does ---

void BackpackRelics::TapRow(int index) {
    _selected = _selected == index ? None : index;
    Refresh();
    const RunRelicItem* relic = Hud().OfPlayer<RelicBag>()->At(_selected);
    if (relic) Tell(fmt::format("{}[{}]", relic->English, RelicCapacityRules::LetterCost(relic->English)), 1.0f);
}

void BackpackRelics::PutOn(int index) {
    auto* worn = Hud().OfPlayer<RelicEquipment>();
    const RunRelicItem* found = Hud().OfPlayer<RelicBag>()->At(index);
    if (!worn || !found) return;
    const RunRelicItem relic = *found;
    if (!worn->TryEquipFromBag(index)) return _expansion.OfferFor(relic);
    _selected = None;
    Tell("已装备 " + relic.English, 1.2f);
}

void BackpackRelics::TakeOff(int equippedIndex) {
    auto* worn = Hud().OfPlayer<RelicEquipment>();
    const RunRelicItem* relic = worn->GetEquipped(equippedIndex);
    if (!relic) return;
    const std::string english = relic->English;
    if (!worn->TryUnequipToBag(equippedIndex)) return;
    _selected = None;  // the bag is in another order now
    Tell("已卸下 " + english, 1.4f);
    ScrollToTop();
}
