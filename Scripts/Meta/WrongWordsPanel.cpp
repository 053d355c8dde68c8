// The words that the player got wrong, to be heard again and taken off the list.
#include <fmt/format.h>

#include "Audio/GameAudio.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/VocabRegistry.h"
#include "Data/Words/WordEntry.h"
#include "Data/Words/WordIdentity.h"
#include "Meta/MainMenuController.h"
#include "Meta/MetaUi.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/UiArt.h"

using namespace UiPalette;

namespace {

constexpr float RowHeight = 76.0f, EmptyHeight = 80.0f;
constexpr float Beside = 10.0f;  // touches up to this far beside a row's buttons press them

// A book that the registry doesn't know still gets a readable label made from its id: 7 gives "词库
// 7".
std::string NameOf(int vocabId) {
    const VocabMeta* book = VocabRegistry::GetMeta(vocabId);
    return book ? book->Name : fmt::format("词库 {}", vocabId);
}

// Lists the records of the chosen book, or of all books. Changing the filter and removing a word
// both end in Refresh, which reads the records again and rebuilds all rows. Open has to be called
// once after the component is added: it creates the label and the list that Refresh relies on.
class WrongWords : public Component {
public:
    void Open() {
        UiRect& filter = Ui::Create("FilterRow", *this, {0.03f, 0.765f, 0.97f, 0.83f});
        _filter =
            Ui::Label("FilterLabel", filter, {0.0f, 0.0f, 0.72f, 1.0f}, "",
                      {.size = 24.0f, .color = TextPrimary, .alignment = Alignment::MiddleLeft, .smallest = 16.0f});
        GameButton::Create("CycleFilter", filter, {0.76f, -0.05f, 1.0f, 1.05f}, "切换词库",
                           {.fill = Cta, .label = {.size = 22.0f, .bold = true}, .sound = UiAudio::Kind::TabSwitch},
                           [this] {
                               // The extra one is the choice of all books. With three books the
                               // option runs 0, 1, 2, 3 and then 0 again; with no books the
                               // divisor is 1 and it stays 0.
                               _option = (_option + 1) % (static_cast<int>(VocabRegistry::AllVocabs().size()) + 1);
                               Refresh();
                               // Another filter means another list, so the former scroll position
                               // is given up. Refresh itself doesn't do this, so taking off a word
                               // doesn't send the player back.
                               _list->GetInParents<ScrollView>()->SetPosition(1.0f);
                           });
        _list = MetaUi::CreateMetaScroll(*this, {0.02f, 0.04f, 0.98f, 0.755f});
        Refresh();
    }

private:
    void Refresh() {
        _list->Node().DestroyChildren();
        // Emptied before the query: without a data service the list stays empty and the panel
        // shows its text for no records.
        _records.clear();
        // Option 2 picks the book at index 1. Option 0 gives 0, which goes to the query as no
        // filter.
        const int book = _option > 0 ? VocabRegistry::AllVocabs()[static_cast<size_t>(_option - 1)].VocabId : 0;
        if (IDataService* data = DataServiceLocator::Data()) {
            for (const auto* record : data->QueryWrongWords(book ? std::optional(book) : std::nullopt)) {
                // Keeps copies instead of the service's pointers, so the rows don't depend on how
                // long those stay valid.
                _records.push_back(*record);
            }
        }
        _filter->SetText(fmt::format("筛选：{}  ·  共 {} 条", book ? NameOf(book) : "全部词库", _records.size()));
        if (_records.empty()) {
            Kit::Paragraph("Empty", *_list, "暂无错词记录。", {.size = 24.0f, .color = TextWeak}, EmptyHeight);
            return;
        }
        // Returns a copy of the record, as the return type is deduced without a reference. The
        // reference that FillRow gets is therefore good only during that call.
        const auto record = [this](int row) { return _records[static_cast<size_t>(row)]; };
        // The name holds both ids, the same pair by which ClearWrongWord is told what to remove.
        const auto nameOf = [record](int row) {
            return fmt::format("Wrong_{}_{}", record(row).VocabId, record(row).WordId);
        };
        Ui::Rows("Rows", *_list,
                 {.count = static_cast<int>(_records.size()),
                  .height = RowHeight,
                  .spacing = MetaUi::ListSpacing,
                  .name = nameOf,
                  .build = [this, record](UiRect& element, int row) { FillRow(element, record(row)); }});
    }

    // A row's button may remove the row: its action uses copies, not the record.
    void FillRow(UiRect& row, const WrongWordRecord& record) {
        Ui::Panel("Box", row, {}, SurfaceMain, UiArt::Current().panelDarkFlat).SetHitTarget(false);
        // The dictionary comes first. If it lacks the word, the English text stored in the record
        // is shown, or "?" when that is empty, and the definition becomes a dash.
        const WordEntry* word = WordIdentity::FindWord(DataServiceLocator::Dict(), record.VocabId, record.WordId);
        const std::string english = word ? word->English : record.English.empty() ? "?" : record.English;
        const auto look = [](float size, Color color, bool bold) {
            return Ui::LabelLook{.size = size,
                                 .color = color,
                                 .alignment = Alignment::MiddleLeft,
                                 .bold = bold,
                                 .smallest = 14.0f,
                                 .tags = false};
        };
        Ui::Label("English", row, {0.03f, 0.5f, 0.46f, 0.95f}, english, look(26.0f, TextPrimary, true));
        Ui::Label("Definition", row, {0.03f, 0.06f, 0.46f, 0.5f},
                  word && !word->Definition.empty() ? word->Definition : "—", look(20.0f, TextSecondary, false));
        Ui::Label("Meta", row, {0.47f, 0.08f, 0.63f, 0.92f},
                  fmt::format("{}\n错 {} 次", NameOf(record.VocabId), record.WrongCount), look(18.0f, TextWeak, false));
        // The capture copies the record and the English text, though the record came in as a
        // reference. The word stays a pointer and is only tested: without a dictionary entry the
        // button plays nothing.
        Button& speak = GameButton::Create("Speak", row, {0.64f, 0.1f, 0.8f, 0.9f}, "读音",
                                           {.fill = P11, .label = {.size = 21.0f, .bold = true}, .sound = {}}, [=] {
                                               GameAudio* audio = GameAudio::Instance();
                                               if (audio && word) audio->PlayWordPronunciation(record.VocabId, english);
                                           });
        Button& remove = GameButton::Create(
            "Remove", row, {0.82f, 0.1f, 0.98f, 0.9f}, "移出",
            {.fill = Danger, .label = {.size = 21.0f, .bold = true}, .sound = UiAudio::Kind::ClickSecondary},
            [this, record] {
                DataServiceLocator::Data()->ClearWrongWord(record.WordId, record.VocabId);
                // Reads everything again, so the count in the filter line and the text for an
                // empty list follow the removal.
                Refresh();
            });
        for (Button* button : {&speak, &remove}) Kit::Reach(*button, Beside);
    }

    int _option = 0;  // 0 = all books, then each of them
    std::vector<WrongWordRecord> _records;
    Ref<UiText> _filter;
    Ref<UiRect> _list;
};

}  // namespace

void MainMenuController::ShowWrongWordsPanel() {
    // Whatever the content area showed is removed before the new panel is built in it.
    ClearContent();
    MetaUi::CreateFloatingMetaPanel("WrongWordsPanel", *_contentRoot, "错词管理").Node().Add<WrongWords>().Open();
}
