/*
 * Lets the player search, sort and pick relics, and shows how much of the capacity the picks use.
 * Sort arranges indices into the loadout's relics in _order, the search narrows them to _shown,
 * and ShowRows builds the rows from that. Picks live in the RunLoadout of the screen: Toggle
 * changes them there and Refresh then redraws rows, status and bar. Three kinds of number must be
 * kept apart: a relic's index in the loadout, its row in _shown, and its place among the picks.
 */
#include "Meta/Loadout/LoadoutRelicColumn.h"

#include <algorithm>
#include <numeric>

#include <fmt/format.h>

#include "Data/RelicCapacityProgress.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Colors.h"
#include "Engine/UI/TextField.h"
#include "Meta/Loadout/RunLoadoutScreen.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/Relics/RelicCapacityBarVisual.h"
#include "UI/Relics/RelicCapacityReorderHost.h"
#include "UI/Relics/RelicListRowLayout.h"
#include "UI/Relics/RelicStatFormatter.h"
#include "UI/Relics/RelicWeaponTypeChip.h"
#include "UI/Relics/RelicWordInfoLine.h"
#include "UI/UiTextEllipsis.h"

using namespace UiPalette;

namespace {

constexpr float RowHeight = 118.0f, RowSpacing = 6.0f;
constexpr int MostLines = 3;  // in the smallest letters; usual ones fill two

}  // namespace

RunLoadout& LoadoutRelicColumn::Loadout() const { return Get<RunLoadoutScreen>()->Loadout(); }

// The order matters: Sort needs the saved mode in _sort and the search in _search, and the rows go
// into the content of _list. Nothing is listed yet at the end; the rows appear with the first
// ShowRows, which Refresh calls.
void LoadoutRelicColumn::Build() {
    _sort = PrepRelicListSortSettings::Read();
    _search.emplace(Loadout().Relics());
    LoadoutUi::SectionHeader(*this, {0.4812f, 0.824f, 0.9696f, 0.884f}, "出发法宝选择");
    BuildSearch();
    _list = LoadoutUi::List("Tut_RelicList", *this, {0.4812f, 0.2374f, 0.9696f, 0.762f});
    if (Loadout().Relics().empty()) {
        Kit::Paragraph("NotLoaded", *_list->Content(), "<b>词库数据未加载</b>\n请重新安装含词库资源的游戏",
                       {.size = 22.0f, .color = TextPrimary}, RowHeight);
    }
    _rows = Ui::Rows("Rows", *_list->Content(), {});
    Sort();
    BuildCapacityBlock();
}

void LoadoutRelicColumn::OnDestroy() { _search.reset(); }  // its thread reads the loadout, which the screen destroys

void LoadoutRelicColumn::BuildSearch() {
    Image& box = Ui::Panel("RelicSearchBg", *this, {0.4812f, 0.766f, 0.9696f, 0.82f}, SurfaceDeep);
    Ui::Outline(box, LoadoutUi::Border, {1.0f, -1.0f});
    const Ui::Place inside = Ui::Place().Inset(12.0f, 3.0f, 12.0f, 3.0f);
    const auto look = [](Color color) {
        // Tags are off, so that typed markup appears as plain characters.
        return Ui::LabelLook{
            .size = 22.0f, .color = color, .alignment = Alignment::MiddleLeft, .wrap = false, .tags = false};
    };
    UiText& typed = Ui::Label("Text", box, inside, "", look(TextPrimary));
    UiText& placeholder =
        Ui::Label("Placeholder", box, inside, PrepRelicSearch::Placeholder, look(TextWeak.WithAlpha(0.72f)));
    auto& field = box.Node().Add<TextField>();
    field.SetParts(&typed, &placeholder);
    _searchField = field;
    field.Changed().Add(this, [this](const std::string& text) {
        _query = text;
        // Typing only filters the existing _order; sorting again isn't needed. The scroll position
        // is reset because the old one belonged to another set of rows.
        _shown = _search->Find(_order, _query);
        ShowRows();
        _list->SetPosition(1.0f);
    });
}

void LoadoutRelicColumn::BuildCapacityBlock() {
    UiRect& block = Ui::Create("Tut_RelicCapacity", *this, {0.4852f, 0.118f, 0.9696f, 0.23f});
    // The inset of 152 on the right keeps the text clear of the sort button, which is 140 wide,
    // and leaves a gap of 12.
    _status = Ui::Label("Status", block, Ui::Place(0.0f, 0.5f, 1.0f, 1.0f).Inset(0.0f, 0.0f, 152.0f, 0.0f), "",
                        {.size = 24.0f, .color = TextPrimary, .alignment = Alignment::MiddleLeft, .smallest = 16.0f});
    _bar = Ui::Create("CapBar", block, {0.0f, 0.0f, 1.0f, 0.48f});
    _sortButton = GameButton::Create(
        "PrepRelicSortBtn", block, Ui::Place::At({1.0f, 1.0f}, {140.0f, 54.0f}, {}, {1.0f, 1.0f}), "",
        {.fill = P04, .label = {.size = 22.0f, .bold = true}, .sound = UiAudio::Kind::TabSwitch}, [this] {
            _sort =
                _sort == PrepRelicListSortMode::Type ? PrepRelicListSortMode::Capacity : PrepRelicListSortMode::Type;
            PrepRelicListSortSettings::Write(_sort);
            // Sort only rearranges the indices; Refresh then redraws the rows and puts the new
            // mode on the button.
            Sort();
            Refresh();
            _list->SetPosition(1.0f);
        });
    Kit::Reach(*_sortButton, 8.0f);
}

// Rebuilds the rows even if only one pick has changed, because the cells that are left decide the
// look and the note of the other rows too. It doesn't sort: whoever changes the order calls Sort
// first.
void LoadoutRelicColumn::Refresh() {
    const bool isFree = !Get<RunLoadoutScreen>()->IsLed();
    _searchField->SetInteractable(isFree);
    _sortButton->SetInteractable(isFree);
    _sortButton->Node().FindChild("T")->Get<UiText>()->SetText(PrepRelicListSortSettings::ButtonLabel(_sort));
    ShowRows();
    ShowStatus();
    ShowBar();
}

void LoadoutRelicColumn::Toggle(int relic) {
    if (IsBlocked(relic)) return;
    // Worked out before the attempt, for the message in case it fails. A relic that is already
    // picked is being taken out, so it lacks nothing.
    const int missing = Loadout().PlaceOf(relic) < 0 ? Loadout().MissingCellsFor(relic) : 0;
    if (!Loadout().TogglePick(relic)) {
        return Get<RunLoadoutScreen>()->ShowInfoDialog(
            fmt::format("装不下 · 差 {}\n（一格等于单词里一个字母，容量内可多选）", missing));
    }
    Refresh();
}

// During the lesson only the word that it asks for can be picked, and no pick can be undone.
bool LoadoutRelicColumn::IsBlocked(int relic) const {
    const auto& screen = *Get<RunLoadoutScreen>();
    return screen.IsLed() && (Loadout().PlaceOf(relic) >= 0 || !screen.Reacts(RowName(relic)));
}

// --- The list ---

std::string LoadoutRelicColumn::RowName(int relic) const {
    // This name is also what IsBlocked hands to the screen's Reacts, so the lesson has to use the
    // same prefix and identity. Rows of the same word from different books share one name.
    return "Tut_RelicRow_" + Loadout().Relics()[static_cast<size_t>(relic)].word->Identity;
}

// Starts again from the loadout's own order each time, so results don't depend on the previous
// mode. Capacity mode keeps that order; type mode sorts by rank. Both sorts are stable, so relics
// that compare equal stay as the step before left them.
void LoadoutRelicColumn::Sort() {
    const std::vector<LoadoutRelic>& relics = Loadout().Relics();
    _order.resize(relics.size());
    std::iota(_order.begin(), _order.end(), 0);
    if (_sort == PrepRelicListSortMode::Type) {
        // Ranks are computed once for each relic, since the sort asks for them many times.
        std::vector<int> ranks;
        for (const LoadoutRelic& relic : relics) {
            ranks.push_back(PrepRelicLoadoutRules::TypeSortRank(relic.word->English));
        }
        std::ranges::stable_sort(_order, {}, [&](int relic) { return ranks[static_cast<size_t>(relic)]; });
    }
    // What PutFirst named comes before all others.
    std::ranges::stable_sort(_order, {}, [&](int relic) {
        // The key is the position in _first; words that aren't in it all get its size. With two
        // words in _first they get 0 and 1 and all others 2, so the rest keep their order. An
        // empty _first gives 0 to all and changes nothing.
        return std::ranges::find(_first, relics[static_cast<size_t>(relic)].word->Identity) - _first.begin();
    });
    // The filter has to run again with the current query, or _shown would keep the old order.
    _shown = _search->Find(_order, _query);
}

// Replaces the earlier choice instead of adding to it. The words are identities, and Build must
// have run, because Sort uses the search.
void LoadoutRelicColumn::PutFirst(std::vector<std::string> words) {
    _first = std::move(words);
    Sort();
    ShowRows();
}

void LoadoutRelicColumn::ShowRows() {
    // The callbacks read _shown through this instead of keeping a copy, so each change of _shown
    // must be followed by ShowRows to keep rows and relics in step.
    _rows->Show({.count = static_cast<int>(_shown.size()),
                 .height = RowHeight,
                 .spacing = RowSpacing,
                 .name = [this](int row) { return RowName(_shown[static_cast<size_t>(row)]); },
                 .build = [this](UiRect& element, int row) { FillRow(element, _shown[static_cast<size_t>(row)]); }});
}

// Returns null when the search has filtered the word out. If several books have the word, the
// first of its rows as shown is returned.
UiRect* LoadoutRelicColumn::RowOf(std::string_view word) {
    const auto row = std::ranges::find(_shown, word, [this](int relic) -> std::string_view {
        return Loadout().Relics()[static_cast<size_t>(relic)].word->Identity;
    });
    return row != _shown.end() ? &_rows->Row(static_cast<int>(row - _shown.begin())) : nullptr;
}

// A word that was learned from several books has a row for each: the book's name tells them apart.
std::string LoadoutRelicColumn::BookOf(int index) const {
    const std::vector<LoadoutRelic>& relics = Loadout().Relics();
    const auto relic = relics.begin() + index;
    const auto isSame = [&](auto other) { return other->word->Identity == relic->word->Identity; };
    // Looks only at the two neighbours in the loadout's order, so it relies on relics of the same
    // word standing next to each other there. The index is therefore one into Relics, not a row.
    // The checks against both ends come first, so nothing outside the list is read.
    const bool hasNamesake =
        (relic != relics.begin() && isSame(relic - 1)) || (relic + 1 != relics.end() && isSame(relic + 1));
    const VocabMeta* book = hasNamesake ? VocabRegistry::GetMeta(relic->word->VocabId) : nullptr;
    return book ? fmt::format("<color=#C9A227>{}</color> ", book->Name) : "";
}

void LoadoutRelicColumn::FillRow(UiRect& row, int index) {
    const LoadoutRelic& relic = Loadout().Relics()[static_cast<size_t>(index)];
    const WordEntry& word = *relic.word;
    // Negative when the relic isn't picked; otherwise the text below shows it counted from 1, so
    // place 0 appears as 1.
    const int place = Loadout().PlaceOf(index);
    const bool isPicked = place >= 0, isBlocked = IsBlocked(index);
    const int missing = isPicked ? 0 : Loadout().MissingCellsFor(index);

    auto& background = row.Node().Add<Image>();
    // Being picked takes precedence; the darker mix is for relics that don't fit or that the
    // lesson blocks.
    background.SetColor(isPicked ? P04 : missing > 0 || isBlocked ? Math::Lerp(P03, P07, 0.45f) : P03);
    LoadoutUi::Frame(background, isPicked);
    // Rows that don't fit get a button as well, since Toggle then tells how many cells are
    // missing. Blocked rows have one too, but Toggle ignores them.
    UiAudio::Bind(Ui::MakeButton(background, [this, index] { Toggle(index); }), UiAudio::Kind::Select);

    const std::string note = isBlocked ? "请点高亮" : missing > 0 ? fmt::format("差{}", missing) : "";
    const std::string head =
        (isPicked ? fmt::format("<color=#9FACD0>〔{}〕</color> ", place + 1) : "") +
        fmt::format("<color=#9FACD0>[{}]</color> {}  {}{}{}\n<color=#9FACD0>{}</color>", relic.letters,
                    RelicWordInfoLine::Headword(word.English, relic.tier), BookOf(index),
                    RelicWordInfoLine::Unbroken(LoadoutRelicText::WordInfo(word), relic.tier),
                    note.empty() ? "" : fmt::format("  <color=#C9A227>{}</color>", note),
                    RelicWordInfoLine::Unbroken(RelicWordInfoLine::ComposeExample(&word)));
    const std::string stats = LoadoutRelicText::Stats(relic, RelicStatFormatter::BuildUnbroken);
    // A picked row keeps 50 units free on the right for its tick.
    const float right = isPicked ? 50.0f : 12.0f;
    const Ui::LabelLook look = RelicListRowLayout::TextLook(20.0f, TextPrimary);
    UiText& top = Ui::Label("Head", row, Ui::Place(0.0f, 0.46f, 1.0f, 1.0f).Inset(14.0f, 0.0f, right, 4.0f), "", look);
    UiText& below =
        Ui::Label("Stats", row, Ui::Place(0.0f, 0.0f, 1.0f, 0.45f).Inset(14.0f, 2.0f, right, 0.0f), "", look);
    RelicWeaponTypeChip::BindBeside(&below.Rect(), word.English);
    // Both labels are created empty and get their text here, limited to MostLines so that it stays
    // within the fixed row height.
    UiTextEllipsis::ApplyTo(&top, head, MostLines, true);
    UiTextEllipsis::ApplyTo(&below, "<color=#B5C2D6>" + stats + "</color>", MostLines, true);
    if (!isPicked) return;
    Ui::Label("SelectedMark", row, {0.93f, 0.06f, 0.995f, 0.94f}, "✓", {.size = 34.0f, .color = P22, .bold = true});
}

// --- The capacity ---

void LoadoutRelicColumn::ShowStatus() {
    if (Loadout().Relics().empty()) {
        return _status->SetText("词库未加载：暂无法选择出发法宝。请确认游戏已包含 StreamingAssets/dict。");
    }
    const RunLoadout& loadout = Loadout();
    // The cases are checked in order: while another cell can still be earned, the number of words
    // to it is shown. Only when none remains does the free capacity decide between the two closing
    // texts.
    const std::string hint = loadout.WordsToNextCell() > 0
                                 ? fmt::format("<nobr>再收集 <color=#{}>{}</color> 件法宝后扩容</nobr>",
                                               Colors::ToHex(ElementIce), loadout.WordsToNextCell())
                             : loadout.FreeCapacity() == RelicCapacityProgress::MaxFreeCap ? "开局额度已满"
                                                                                           : "已全部解锁";
    _status->SetText(PrepRelicCapacityCopy::FormatStatusLine(loadout.FreeCapacity(), loadout.UsedCells(),
                                                             loadout.CapacityLimit(),
                                                             static_cast<int>(loadout.Picks().size()), hint));
}

void LoadoutRelicColumn::FlashGrownCapacity() {
    // Without relics the status line holds the message about missing word data, which shouldn't
    // flash.
    if (!Loadout().Relics().empty()) Start(CoFlashGrownCapacity());
}

Routine LoadoutRelicColumn::CoFlashGrownCapacity() {
    co_await NextFrame();  // NoteFreeCapacity saves, and this frame already builds the whole screen
    if (!Loadout().NoteFreeCapacity()) co_return;
    constexpr float FlashesPerSecond = 4.0f;
    const Color bright = Math::Lerp(Warning, White, 0.35f);
    for (float t = 0.0f; t < PrepRelicCapacityCopy::HighlightSeconds; t += Clock::RealDelta()) {
        // A triangle wave: phase runs from 0 to 2 four times a second. At 0 s the mix is 0, the
        // normal colour; at 0.125 s phase is 1 and the mix 1, the brightest; at 0.25 s it is back
        // at 0.
        const float phase = std::fmod(2.0f * FlashesPerSecond * t, 2.0f);
        _status->SetColor(Math::Lerp(TextPrimary, bright, 1.0f - std::abs(phase - 1.0f)));
        co_await NextFrame();
    }
    // The loop can end in the middle of a flash, so the normal colour is set again.
    _status->SetColor(TextPrimary);
}

// Clears the bar and draws it anew from the picks. The reorder host sits on the bar's own node,
// not on a child, so it isn't removed with the segments; its settings and handlers are set again
// on each call.
void LoadoutRelicColumn::ShowBar() {
    const RunLoadout& loadout = Loadout();
    _bar->Node().DestroyChildren();
    // The limit is at least 1, so that the segments are never measured against a bar of no cells.
    const int limit = std::max(1, loadout.CapacityLimit()), free = limit - loadout.UsedCells();
    // A full bar has 0 cells free and doesn't count as having few left.
    const bool hasFewLeft = free > 0 && free <= RelicCapacityBarVisual::FewCells;
    Kit::LightBox("Frame", *_bar, {}, RelicCapacityBarVisual::FrameFill(hasFewLeft));

    auto& host = RelicCapacityReorderHost::On(_bar->Node());
    host.BeginPaint();
    host.AllowReorder = !Get<RunLoadoutScreen>()->IsLed();
    // The chip reports its place among the picks, while Toggle expects a relic's index, hence the
    // lookup.
    host.OnChipClicked = [this](int place) { Toggle(Loadout().Picks()[static_cast<size_t>(place)]); };
    host.OnChipMoved = [this](int from, int insertAt) {
        // Redraws only if the move changed something.
        if (Loadout().MovePick(from, insertAt)) Refresh();
    };
    const std::vector<std::string> words = loadout.PickedWords();
    // The first cell of the next segment, the sum of the letters before it. Picks of 5 and 3
    // letters start at cells 0 and 5, and a third would start at 8.
    int cell = 0;
    for (int place = 0; place < static_cast<int>(words.size()); ++place) {
        const LoadoutRelic& relic = loadout.Relics()[static_cast<size_t>(loadout.Picks()[static_cast<size_t>(place)])];
        const Ui::Place room = RelicCapacityBarVisual::PlaceOf(cell, relic.letters, limit);
        // The segment is thin: this area takes touches above and below it as well.
        Image& reach =
            Ui::Panel("Reach_" + relic.word->Identity, *_bar, room.Inset(0.0f, -16.0f, 0.0f, -6.0f), Color::Clear);
        UiAudio::Bind(Ui::MakeButton(reach, [host = Ref(host), place] { host->NotifyClicked(place); }),
                      UiAudio::Kind::Select);
        Image& segment = RelicCapacityBarVisual::AddSegment(
            "Seg_" + relic.word->Identity, *_bar, room,
            {.equippedIndex = place, .english = relic.word->English, .qualityTier = relic.tier}, relic.letters, words);
        // Ties the visible segment to its place, so that dragging it reports the right pick to
        // OnChipMoved.
        host.BindChip(segment.Rect(), place);
        cell += relic.letters;
    }
}
