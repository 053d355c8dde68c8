/*
 * Builds a still scene out of the real relic widgets, filled with fixed words instead of a running
 * battle. Two capacity bars lie at the top, below them one row for each list layout, and beside
 * the rows a panel of details. Rows and details take their numbers from StatsOf, so they agree for
 * the same word. The bars stay alive: dropping a segment reorders the words and paints that bar
 * again.
 */
#include "Tests/Support/RelicGallery.h"

#include "Data/Words/WordEntry.h"
#include "Engine/Graphics/Camera.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"
#include "UI/Relics/RelicCapacityBarVisual.h"
#include "UI/Relics/RelicCapacityReorderHost.h"
#include "UI/Relics/RelicListRowLayout.h"
#include "UI/Relics/RelicStatFormatter.h"
#include "UI/Relics/RelicWeaponTypeChip.h"
#include "UI/Relics/RelicWordInfoLine.h"
#include "Word/RelicCapacityReorder.h"
#include "Word/RelicCapacityRules.h"

namespace {

WordEntry Word(const char* english, const char* phonetic, const char* kind, const char* meaning, const char* example) {
    // The kind is kept twice, as raw text and as the parsed list that StatsOf calculates from;
    // both come from the same string, so they cannot disagree.
    return {.English = english,
            .Definition = meaning,
            .Phonetic = phonetic,
            .PartOfSpeechRaw = kind,
            .PhraseExample = example,
            .PartOfSpeechList = PartOfSpeechParser::Parse(kind)};
}
const WordEntry Representative =
    Word("representative", "/ˌreprɪˈzentətɪv/", "n./adj.", "代表；有代表性的", "choose a class representative");
const WordEntry Misunderstanding =
    Word("misunderstanding", "/ˌmɪsʌndɚˈstændɪŋ/", "n.", "误解，误会", "clear up a misunderstanding");
const WordEntry Communication =
    Word("communication", "/kəˌmjuːnɪˈkeɪʃən/", "n.", "交流；通信", "good communication between parents and children");
const WordEntry Alongside =
    Word("alongside", "/əˌlɔːŋˈsaɪd/", "prep./adv.", "在……旁边，与……一起", "work alongside famous scientists");

RelicStats StatsOf(const WordEntry& word) {
    // The last argument is the same for all words, so stats differ only through the word and its
    // parts of speech.
    return WordRelicCalculator::Calculate(word.English, word.PartOfSpeechList, 8);
}

UiText& AddText(Ui::Parent parent, const Ui::Place& place, const std::string& text, float size) {
    Ui::LabelLook look = RelicListRowLayout::TextLook(size, UiPalette::TextPrimary);
    // The font goes into the look before the label exists, while ApplyTextStyle needs the finished
    // label.
    look.font = BattleHudFontProvider::Get();
    UiText& label = Ui::Label("Text", parent, place, text, look);
    BattleHudFontProvider::ApplyTextStyle(&label);
    return label;
}

void AddRow(Ui::Parent list, const RelicListRowLayout& look, const WordEntry& word) {
    Image& row = Ui::Panel("Row", list, {}, UiPalette::SurfaceDeep);
    // The column in BuildRelicGallery controls the heights of its children, so each row states
    // here the height that its layout asks for.
    Ui::Height(row, look.height);
    AddText(row, look.info, RelicWordInfoLine::Unbroken(RelicWordInfoLine::Compose(&word)), look.infoFont);
    UiText& stats = AddText(row, look.stats, RelicStatFormatter::BuildUnbroken(StatsOf(word)), look.statFont);
    // Bound to the rectangle of the stats text, which must therefore be created first.
    RelicWeaponTypeChip::BindBeside(&stats.Rect(), word.English);
    GameButton::Create("Button", row, look.buttons, "装备",
                       {.fill = UiPalette::SuccessPressed, .label = {.size = look.buttonFont, .bold = true}});
}

// Both rows of the backpack's bar. Segments can be dragged.
void PaintBar(SceneNode& bar, std::vector<std::string> words) {
    using namespace RelicCapacityBarVisual;
    // A repaint starts from an empty bar, or the old rows would remain under the new ones.
    bar.DestroyChildren();
    RelicCapacityReorderHost& host = RelicCapacityReorderHost::On(bar);
    host.BeginPaint();
    // The words are captured by value because the parameter is gone when a drag ends. The bar is
    // captured by reference and must outlive the handler.
    host.OnChipMoved = [&bar, words](int from, int insertAt) {
        std::vector<std::string> moved = words;
        RelicCapacityReorder::TryMove(moved, from, insertAt);
        // PaintBar assigns OnChipMoved anew, which replaces this very handler, so the new order is
        // a separate local list and no capture may be used after the call.
        PaintBar(bar, std::move(moved));
    };
    // The rows take 0.47 of the height each, which leaves a gap of 0.06 between them.
    Image& base = Kit::LightBox("Base", bar, {0.0f, 0.53f, 1.0f, 1.0f}, UiPalette::SurfaceDeep);
    Image& extra = Kit::LightBox("Extra", bar, {0.0f, 0.0f, 1.0f, 0.47f}, UiPalette::SurfaceDeep);
    int usedBase = 0, usedExtra = 0;
    for (int i = 0; i < static_cast<int>(words.size()); ++i) {
        const Relic relic{i, words[static_cast<size_t>(i)], i + 1};
        // Each word is offered what is left in both rows after the words before it, so the order
        // of the words decides where one is split.
        const Split cells = AllocateAcrossRows(RelicCapacityRules::LetterCost(relic.english), BaseRowCells - usedBase,
                                               BaseRowCells - usedExtra);
        // Places a segment behind the cells already used: with 10 used and a count of 3 it starts
        // at 10, and the next one at 13. A count of 0 adds nothing.
        const auto add = [&](Image& row, int& used, int count) {
            if (count == 0) return;
            const Ui::Place place = PlaceOf(used, count, BaseRowCells);
            // Both halves of a split word are bound to the same index, so dragging either one
            // moves the whole word.
            host.BindChip(AddSegment("Segment", row, place, relic, count, words).Rect(), i);
            used += count;
        };
        add(base, usedBase, cells.toBase);
        add(extra, usedExtra, cells.toExtra);
    }
}

}  // namespace

void BuildRelicGallery() {
    SceneNode::Create("Camera").Add<Camera>();
    Canvas& canvas = Canvas::Create("Relics", 0);
    Ui::Panel("Background", canvas, {}, UiPalette::SurfaceMain);

    PaintBar(Ui::Create("Bar", canvas, {0.01f, 0.87f, 0.7f, 0.99f}).Node(),
             {"misunderstanding", "owl", "tea", "to", "be", "representative", "a"});
    PaintBar(Ui::Create("Orphans", canvas, {0.71f, 0.87f, 0.99f, 0.99f}).Node(), {"alongside", "as", "a", "way"});

    UiRect& rows = Ui::Create("Rows", canvas, {0.01f, 0.01f, 0.6f, 0.85f});
    Ui::Column(rows, {.spacing = 12.0f, .controlWidth = true, .controlHeight = true, .stretchWidth = true});
    AddRow(rows, RelicListRowLayout::Backpack, Representative);
    AddRow(rows, RelicListRowLayout::Shop, Misunderstanding);
    AddRow(rows, RelicListRowLayout::Cabinet, Communication);
    AddRow(rows, RelicListRowLayout::Preview, Alongside);

    Image& details = Kit::LightBox("Details", canvas, {0.61f, 0.01f, 0.99f, 0.85f}, UiPalette::SurfaceDeep);
    // The same word as in the shop row, here in the role of a disabled weapon, so the details have
    // to show that case too.
    AddText(details, Ui::Place().Inset(20.0f),
            RelicStatFormatter::BuildLines(StatsOf(Misunderstanding), Misunderstanding.English,
                                           RelicEquipRole::DisabledWeapon),
            22.0f);
}
