// How relics are shown and moved: texts, the weapon badge and the capacity bar.
#include <gmock/gmock.h>

#include "Data/Words/WordEntry.h"
#include "Engine/Text/Font.h"
#include "Tests/Support/GameDriver.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/Relics/RelicCapacityBarVisual.h"
#include "UI/Relics/RelicCapacityReorderHost.h"
#include "UI/Relics/RelicListRowLayout.h"
#include "UI/Relics/RelicStatFormatter.h"
#include "UI/Relics/RelicWeaponTypeChip.h"
#include "UI/Relics/RelicWordInfoLine.h"

namespace {

using RelicStatFormatter::Describe;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(RelicTexts, MentionOnlyWhatARelicGives) {
    RelicStats stats;
    EXPECT_EQ(RelicStatFormatter::BuildBrief(stats), "");
    EXPECT_TRUE(RelicStatFormatter::BuildLines(stats, "apple", RelicEquipRole::Unknown)
                    .ends_with("\n这件法宝暂时没有额外属性。"));
    // Each stat has its own form: one decimal for the attack, none for penetration, a factor with
    // two decimals for the price. A single backshot is named without a number, while the 3 below
    // are counted.
    stats.Atk = 12.0f;
    stats.Penetrate = 2.5f;  // halves go to the even number
    stats.ShopPriceMultiplier = 0.9f;
    stats.BackshotCount = 1;
    stats.ConjunctionProjectileMul = 2;
    EXPECT_EQ(RelicStatFormatter::BuildBrief(stats), "攻击 +12.0  穿透 +2  商店价格 ×0.90  背射  连词投射 ×2");
    // Clearing the stats first leaves just the two set here. The critical rate comes first in the
    // result although it is set last, so the order is the formatter's own.
    stats = {};
    stats.BackshotCount = 3;
    stats.CritRate = 0.125f;
    EXPECT_THAT(Describe(stats, true),
                ElementsAre("暴击率 +12.5% <size=90%><color=#8AA0CC>(更容易打出暴击（+12.5%）)</color></size>",
                            "背射 +3 <size=90%><color=#8AA0CC>(开火时往身后再打 3 发，不额外耗蓝。环绕盾则多 3 "
                            "面盾（最多 6 面）)</color></size>"));
}

TEST(RelicTexts, DetailsWarnOfWeaponsThatDontFire) {
    // The apostrophe takes no capacity: "it's" has four characters but costs 3.
    const auto lines = [](RelicEquipRole role) { return RelicStatFormatter::BuildLines({}, "it's", role); };
    EXPECT_THAT(lines(RelicEquipRole::MainWeapon), HasSubstr("装配容量</color> 3\n<color=#9FACD0>类型</color> <激光>"));
    EXPECT_THAT(lines(RelicEquipRole::MainWeapon), HasSubstr("有效性</color> <主武器> <size=90%><color=#8AA0CC>("));
    EXPECT_THAT(lines(RelicEquipRole::DisabledWeapon),
                HasSubstr("有效性</color> <color=#FF6B6B><失效武器></color> <size=90%><color=#FF6B6B>("));
    // Without a known role the whole line about validity is left out, rather than shown empty.
    EXPECT_EQ(lines(RelicEquipRole::Unknown).find("有效性"), std::string::npos);
}

TEST(RelicTexts, TellWhatTheDictionaryKnows) {
    // The blanks around the definition are trimmed, and the part of speech that is not set here
    // appears as a dash. Without any entry the definition and the example get words of their own
    // instead.
    const WordEntry tea{.English = "tea", .Definition = " 茶 ", .Phonetic = "/tiː/", .PhraseExample = "a cup of tea"};
    EXPECT_EQ(RelicWordInfoLine::Compose(&tea), "【/tiː/】【茶】【-】\n【例句: a cup of tea】");
    EXPECT_EQ(RelicWordInfoLine::Compose(nullptr), "【-】【释义未找到】【-】\n【例句: 暂无】");
}

TEST(RelicRows, FitFingers) {
    for (const auto* row : {&RelicListRowLayout::Backpack, &RelicListRowLayout::Shop, &RelicListRowLayout::Cabinet}) {
        // The buttons fill only the part of the row between their anchors. A row 100 high with
        // anchors at 0.2 and 0.8 would leave 60 for a finger.
        const float share = row->buttons.anchorMax.y - row->buttons.anchorMin.y;
        EXPECT_GE(row->height * share, RelicListRowLayout::MinTouchTarget);
    }
}

class RelicWidgets : public testing::Test {
protected:
    // Must stay above the canvas: members are initialised in the order of their declaration, and
    // the canvas is created in the running game.
    GameDriver game;
    Canvas& canvas = Canvas::Create("Screen", 0);
};

TEST_F(RelicWidgets, RowsHaveRoomForAllThatLongWordsTell) {
    game.Resize(1024, 768);
    // Whether a text fits depends on its glyphs' widths, so the rows are measured with the font of
    // the battle HUD.
    Font::SetDefault(BattleHudFontProvider::Get());
    constexpr float NarrowestRow = 1148.0f;  // the shop's at this size
    const WordEntry word{.English = "Mediterranean",
                         .Definition = "地中海；地中海的",
                         .Phonetic = "/ˌmedɪtəˈreɪniən/",
                         .PartOfSpeechRaw = "n./adj.",
                         .PhraseExample = "a sunny island in the Mediterranean",
                         .PartOfSpeechList = PartOfSpeechParser::Parse("n./adj.")};
    // 13 is the number of letters in "Mediterranean".
    const std::string info = "[13] " + RelicWordInfoLine::Headword(RelicWordInfoLine::Bracket(word.English)) + "  " +
                             RelicWordInfoLine::Unbroken(RelicWordInfoLine::Compose(&word));
    const std::string stats =
        RelicStatFormatter::BuildUnbroken(WordRelicCalculator::Calculate(word.English, word.PartOfSpeechList, 8));
    for (const auto* row : {&RelicListRowLayout::Backpack, &RelicListRowLayout::Shop, &RelicListRowLayout::Cabinet}) {
        UiRect& box = Ui::Create("Row", canvas, Ui::Place::At({0.5f, 0.5f}, {NarrowestRow, row->height}));
        Ui::Label("Info", box, row->info, info, RelicListRowLayout::TextLook(row->infoFont, Color::White));
        UiText& below =
            Ui::Label("Stats", box, row->stats, stats, RelicListRowLayout::TextLook(row->statFont, Color::White));
        // The badge pushes the left edge of the stats aside, so it has to be bound before the
        // check: the text must fit into what is left.
        RelicWeaponTypeChip::BindBeside(&below.Rect(), word.English);
        for (const char* text : {"Info", "Stats"}) EXPECT_TRUE(GameDriver::ShowsAllOf("Row", text)) << row->height;
        box.Node().Destroy();
        game.Step();
    }
}

TEST_F(RelicWidgets, TheBadgeMovesTheTextAsideOnce) {
    // Two characters give 52 and five give 100, which is 20 plus 16 for each. Seven would come to
    // 132 that way, but the width stops at 116.
    EXPECT_EQ(RelicWeaponTypeChip::WidthOfLabel("零件"), 52.0f);
    EXPECT_EQ(RelicWeaponTypeChip::WidthOfLabel("冰刃手里剑"), 100.0f);
    EXPECT_EQ(RelicWeaponTypeChip::WidthOfLabel("一二三四五六七"), 116.0f);
    UiRect& stats = Ui::Label("Stats", canvas, Ui::Place().Inset(14.0f), "").Rect();
    const struct {
        const char* english;
        float left;
    } steps[] = {
        {"tea", 14.0f + 52.0f + 8.0f}, {"fish", 14.0f + 100.0f + 8.0f}, {"?", 14.0f}, {"tea", 14.0f + 52.0f + 8.0f}};
    for (const auto& step : steps) {
        RelicWeaponTypeChip::BindBeside(&stats, step.english);
        EXPECT_FLOAT_EQ(stats.OffsetMin().x, step.left) << step.english;
    }
    // Four bindings leave one badge beside the text, not one for each call.
    EXPECT_EQ(canvas.Node().ChildrenByPrefix(RelicWeaponTypeChip::ObjectName).size(), 1u);
}

// A row of four relics, each as wide as its letters. It is painted anew after every move, as in the game.
class CapacityBar : public RelicWidgets {
protected:
    CapacityBar() { Paint(); }

    // Throws away all chips and binds new ones under the same indices. BeginPaint comes before the
    // first BindChip, and the callbacks are set again on each painting.
    void Paint() {
        using namespace RelicCapacityBarVisual;
        bar.DestroyChildren();
        host.BeginPaint();
        host.OnChipClicked = [this](int index) { clicks.push_back(index); };
        host.OnChipMoved = [this](int from, int insertAt) {
            moves.emplace_back(from, insertAt);
            Paint();
        };
        // The words keep this order even after a reported move, so points computed before a drag
        // still lie on the same chips after it.
        const std::vector<std::string> words = {"owl", "mango", "tea", "red"};
        int cell = 0;
        for (int i = 0; i < 4; ++i) {
            const std::string& word = words[static_cast<size_t>(i)];
            const int cells = static_cast<int>(word.size());
            host.BindChip(AddSegment(word, bar, PlaceOf(cell, cells, BaseRowCells), {i, word, 1}, cells, words).Rect(),
                          i);
            // The chips follow each other without a gap: they start at cells 0, 3, 8 and 11, and
            // the row ends at 14.
            cell += cells;
        }
    }
    // A point within a chip, by the share of its width.
    Vector2 Within(int index, float share) {
        // Looked up anew on each call, because Paint destroys the chips and an older reference
        // would dangle.
        const Rect chip = host.ChipAt(index)->ScreenRect();
        return {chip.x + chip.width * share, chip.y + chip.height / 2.0f};
    }

    SceneNode& bar = Ui::Create("Bar", canvas, {0.0f, 0.4f, 1.0f, 0.5f}).Node();
    RelicCapacityReorderHost& host = RelicCapacityReorderHost::On(bar);
    std::vector<int> clicks;
    std::vector<std::pair<int, int>> moves;
};

TEST_F(CapacityBar, ADraggedChipMovesToWhereItIsDropped) {
    const Vector2 beyond{1200.0f, 100.0f};
    // The second number of a move is a gap in the row as it was before the move, with the dragged
    // chip still in place. Dropping on the first half of chip 2 gives gap 2, on its second half
    // gap 3, and beyond the last chip gap 4.
    const struct {
        int from;
        Vector2 to;
        std::pair<int, int> move;
    } drags[] = {
        {0, Within(2, 0.3f), {0, 2}}, {0, Within(2, 0.7f), {0, 3}}, {3, Within(1, 0.2f), {3, 1}}, {1, beyond, {1, 4}}};
    for (const auto& drag : drags) {
        game.Drag(Within(drag.from, 0.4f), drag.to);
        ASSERT_EQ(moves.size(), 1u);
        EXPECT_EQ(moves.back(), drag.move);
        moves.clear();
    }
    game.Drag(Within(1, 0.1f), Within(1, 0.9f));
    // Gaps 1 and 2 both border on chip 1. Dropping it at 0.2 of chip 2 means gap 2 and at 0.8 of
    // chip 0 gap 1, so the order would not change and nothing is reported.
    game.Drag(Within(1, 0.5f), Within(2, 0.2f));
    game.Drag(Within(1, 0.5f), Within(0, 0.8f));
    EXPECT_TRUE(moves.empty()) << "onto itself, just before it and just after it";
    EXPECT_TRUE(clicks.empty());
    EXPECT_FALSE(GameDriver::FindElement("CapacityDragGhost"));
}

TEST_F(CapacityBar, ACopyFollowsThePointer) {
    // Kept to check at the end that a drag which is broken off gives the chip its full colour
    // back.
    const Color before = host.ChipAt(1)->Node().Get<Image>()->GetColor();
    game.Touch(Within(1, 0.5f));
    game.Move({600.0f, 600.0f});
    game.Step();
    const SceneNode* ghost = GameDriver::FindElement("CapacityDragGhost");
    ASSERT_TRUE(ghost);
    EXPECT_NEAR(ghost->Rect()->ScreenRect().Center().y, 600.0f, 0.5f);
    EXPECT_EQ(GameDriver::TextOf("GhostLabel"), "mango(主)");
    // The chip stays in its place during the drag and is only dimmed.
    EXPECT_LT(host.ChipAt(1)->Node().Get<Image>()->GetColor().a, 0.5f);

    host.ChipAt(1)->Node().SetActive(false);
    game.Step();
    EXPECT_FALSE(GameDriver::FindElement("CapacityDragGhost")) << "its chip is hidden";
    // The drag ended when its chip was hidden, so lifting the finger now must not count as a drop.
    game.Lift();
    EXPECT_TRUE(moves.empty());
    host.ChipAt(1)->Node().SetActive(true);
    EXPECT_EQ(host.ChipAt(1)->Node().Get<Image>()->GetColor(), before);
}

TEST_F(CapacityBar, AChipShowsAsMuchOfItsWordAsItHolds) {
    // Returns what the chip's label shows. The chip is destroyed before the next one is made,
    // since all of them are found by the same name.
    const auto add = [&](const char* word, int cells) {
        RelicCapacityBarVisual::AddSegment("Part", canvas, {}, {0, word, 1}, cells, {word});
        const std::string text = GameDriver::TextOf("Part", "T");
        GameDriver::FindElement("Part")->Destroy();
        game.Step();
        return text;
    };
    EXPECT_EQ(add("tea", 1), "t");
    // One cell has room for a letter only, so "tea" loses its mark there and regains it with two.
    // "I" keeps the mark in a single cell because nothing of the word is cut off.
    EXPECT_EQ(add("tea", 2), "te(主)");
    EXPECT_EQ(add("I", 1), "I(主)") << "all of the word";
    EXPECT_EQ(add("ice cream", 8), "ice cream(主)") << "only letters take cells";
    // The hyphen is free like the space above: six letters fill six cells and the word is shown
    // whole.
    EXPECT_EQ(add("T-shirt", 6), "T-shirt(主)");
    EXPECT_EQ(add("o'clock", 6), "o'clock");
}

TEST_F(CapacityBar, AThirdWeaponsChipSaysThatItDoesntFireIfThereIsRoomToReadIt) {
    const auto add = [&](const char* word, int rowCells) {
        // Counts bytes, which equals the letters for the plain words used here.
        const int cells = static_cast<int>(std::string_view(word).size());
        const Image& chip =
            RelicCapacityBarVisual::AddSegment("Third", bar, RelicCapacityBarVisual::PlaceOf(0, cells, rowCells),
                                               {2, word, 1}, cells, {"tea", "red", word});
        UiText& label = *chip.Node().FindChild("T")->Get<UiText>();
        // The warning stays on the chip even when there is no room for a text.
        EXPECT_TRUE(chip.Node().FindChild("OrphanPartWarn"));
        EXPECT_LE(label.RenderedSize().x, label.Rect().Width() + 1.0f) << word;
        EXPECT_LE(label.RenderedSize().y, label.Rect().Height() + 1.0f) << word;
        return label.Text();
    };
    // "mango" takes 5 of 26 cells, enough for the words. "be" with 2 of 60 and "I" with 1 of 26
    // are too narrow, and an empty label is better than one that spills over.
    EXPECT_THAT(add("mango", 26), HasSubstr("失效"));
    EXPECT_EQ(add("be", 60), "");
    EXPECT_EQ(add("I", 26), "");
}

TEST_F(CapacityBar, RepaintingTheBarCancelsAllDrags) {
    // Dropped here, chip 2 would go to gap 1, which is a real move. So an empty list below shows
    // that the drags were cancelled, not that they led nowhere.
    const Vector2 first = Within(0, 0.7f);
    for (const int finger : {1, 2}) game.Touch(Within(2, 0.5f), finger);
    for (const int finger : {1, 2}) game.Move(first, finger);
    game.Step();
    Paint();  // relics were changed meanwhile
    game.Step();
    // No finger has been lifted: painting alone ends both drags. Their indices belong to the old
    // row and must not be applied to the new one.
    EXPECT_TRUE(moves.empty());
    EXPECT_FALSE(GameDriver::FindElement("CapacityDragGhost"));
}

TEST_F(CapacityBar, TapsAreReportedAsLongAsTheyAreAllowed) {
    host.AllowReorder = false;
    game.Tap(Within(2, 0.5f));
    // This would be a move to gap 4 if it were allowed. It must not turn into a click either.
    game.Drag(Within(1, 0.5f), Within(3, 0.9f));
    host.AllowClick = false;
    game.Tap(Within(2, 0.5f));
    // Only the first tap counts, as clicks were still allowed then.
    EXPECT_THAT(clicks, ElementsAre(2));
    EXPECT_TRUE(moves.empty());
}

TEST(CapacityCells, SpreadOverBothRows) {
    using namespace RelicCapacityBarVisual;
    const struct {
        // The base row is filled first and the extra row takes the rest. A cost of 5 with 3 and 1
        // free gives 3 and 1, and one cell finds no place. A negative room counts as none: 2 with
        // -4 and 8 gives 0 and 2.
        int cost, base, extra, toBase, toExtra;
    } cases[] = {{5, 3, 1, 3, 1}, {2, -4, 8, 0, 2}, {3, 9, 9, 3, 0}, {0, 5, 5, 0, 0}};
    for (const auto& row : cases) {
        const Split split = AllocateAcrossRows(row.cost, row.base, row.extra);
        EXPECT_EQ(split.toBase, row.toBase);
        EXPECT_EQ(split.toExtra, row.toExtra);
    }
    EXPECT_EQ(LabelFontMax(1), 12.0f);
    EXPECT_EQ(LabelFontMax(6), 22.0f);
}

}  // namespace
