/*
 * Lets the player fill the gaps of a word, with the real keyboard or one on the screen. BuildWord
 * comes first: it stores the puzzle and adds a slot to _blanks for each gap, in the order of the
 * word. Answer and RestoreCapitals rely on that order, as they pair slots with _puzzle.Blanks by
 * index. Both keyboards end in TypeLetter and Backspace, which change the focused cell unless
 * _locked is set. Enter on a full word calls _submitted; Refuse empties the cells for another try,
 * and Lock ends the typing.
 */
#include "Battle/Spelling/SpellingBlankSession.h"

#include <algorithm>
#include <cmath>

#include <fmt/format.h>

#include "Engine/Base/Text.h"
#include "Engine/Input/Input.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/UiPalette.h"

namespace {

constexpr float BlankWidth = 60.0f, LetterWidth = 50.0f;
constexpr float NarrowestCell = 30.0f;  // long words make theirs narrower
constexpr float CellBorder = 7.0f;      // a wide letter stays inside of it
constexpr float BlankLetterSize = 45.0f, ShownLetterSize = 48.0f, SmallestLetter = 24.0f;
constexpr float CellSpacing = 6.0f;

constexpr float KeyLabelSize = 26.0f;
constexpr float NarrowestKey = 36.0f;
constexpr float DeleteKeyShare = 1.35f;  // of a letter's key

constexpr float PulsePeriod = 0.55f;
constexpr float PulseStrength = 0.88f, PulseFloor = 0.12f;

constexpr float ShakeSeconds = 0.4f, ShakeReach = 14.0f;
constexpr float ShakesToAndFro = 3.0f;

// Sets the bit that tells small letters from capitals: 'A' (0x41) becomes 'a' (0x61), and 'a'
// stays. Only letters end up between 'a' and 'z', so TypeLetter can check the result.
char Lower(char letter) { return static_cast<char>(letter | 0x20); }

// Gives a cell its width; in long words cells get narrower.
void SetCellWidth(Ui::Parent cell, float width) {
    auto& wishes = cell.node.GetOrAdd<LayoutElement>();
    wishes.SetMinimum(NarrowestCell, 0.0f);
    wishes.SetPreferred(width, 0.0f);
}

}  // namespace

// --- The pulse ---

void BlankFocusPulse::Bind(Image& image) {
    // The color at this moment is what the cell returns to, so the image needs its final color
    // before Bind.
    _image = image;
    _base = image.GetColor();
}

void BlankFocusPulse::SetActive(bool active) {
    _active = active;
    if (!active && _image) _image->SetColor(_base);
}

void BlankFocusPulse::OnFrame() {
    if (!_active || !_image) return;
    // Real time keeps the pulse going while the game is paused. The sine of -1 to 1 becomes a
    // share of 0.12 to 1, with 0.56 in the middle.
    const double phase = std::sin(Clock::RealNow() * 2.0 * Math::Pi / PulsePeriod);
    const float share = PulseFloor + (1.0f - PulseFloor) * (static_cast<float>(phase) + 1.0f) / 2.0f;
    const Color target = Math::Lerp(_base, UiPalette::ElementIce, PulseStrength).WithAlpha(1.0f);
    _image->SetColor(Math::Lerp(_base, target, Math::Clamp01(share)));
}

// --- Cells and keys ---

void SpellingBlankSession::BuildWord(UiRect& row, const SpellingPuzzleGenerator::Puzzle& puzzle) {
    _puzzle = puzzle;
    _row = row;
    Ui::Row(row, {.padding = Padding::All(2.0f),
                  .spacing = CellSpacing,
                  .alignment = Alignment::MiddleCenter,
                  .controlWidth = true,
                  .controlHeight = true,
                  .stretchHeight = true});
    const Text::Characters characters(puzzle.Answer);
    for (auto at = characters.begin(); at != characters.end(); ++at) {
        // Gaps are byte offsets into the answer, not counts of characters, so a character of
        // several bytes before a gap doesn't shift it.
        if (puzzle.IsBlank(static_cast<size_t>(at.Position() - puzzle.Answer.data()))) {
            AddBlank(row);
            continue;
        }
        UiRect& cell = Ui::Create("Letter", row, {});
        SetCellWidth(cell, LetterWidth);
        Ui::Label("T", cell, {}, Text::Of(*at),
                  {.size = ShownLetterSize,
                   .color = UiPalette::P22,
                   .smallest = SmallestLetter,
                   .wrap = false,
                   .tags = false});
    }
    SetFocus(0);
}

void SpellingBlankSession::AddBlank(UiRect& row) {
    // Taken before the slot is added, so it is the index that the new slot will have, and a click
    // focuses the right cell.
    const int index = static_cast<int>(_blanks.size());
    Image& cell = Kit::LightBox("Blank", row, {}, UiPalette::SurfaceDeep);
    cell.SetHitTarget(true);
    SetCellWidth(cell, BlankWidth);
    Button& button = Ui::MakeButton(cell, nullptr);
    // The pulse colors this image, so the button leaves its color alone.
    button.SetNoTints();
    button.Clicked().Add(this, [this, index] { SetFocus(index); });
    auto& pulse = cell.Node().Add<BlankFocusPulse>();
    pulse.Bind(cell);
    // At the preferred width of 60 the border leaves 46 for the letter; in a narrower cell the
    // letter can shrink down to SmallestLetter.
    UiText& label = Ui::Label("T", cell, Ui::Place().Inset(CellBorder, 1.0f, CellBorder, 1.0f), "",
                              {.size = BlankLetterSize, .smallest = SmallestLetter, .wrap = false});
    _blanks.push_back({.Label = label, .Pulse = pulse});
}

void SpellingBlankSession::BuildKeyboard(Ui::Parent parent, const Ui::Place& place) {
    Image& board = Kit::OutlineBox("VirtualKeyboard", parent, place, UiPalette::SurfaceDeep.WithAlpha(0.95f));
    Ui::Arrangement filling{.padding = {10.0f, 10.0f, 8.0f, 8.0f},
                            .spacing = 6.0f,
                            .alignment = Alignment::MiddleCenter,
                            .controlWidth = true,
                            .controlHeight = true,
                            .stretchWidth = true,
                            .stretchHeight = true};
    Ui::Column(board.Rect(), filling);

    const auto addKey = [this](UiRect& row, const std::string& label, Color color, float share, auto action) {
        Button& key = GameButton::Create(
            "Key_" + label, row, {}, label,
            {.fill = color,
             .label = {.size = KeyLabelSize, .color = GameButton::ContrastingLabelOn(color), .bold = true},
             .sound = UiAudio::Kind::ClickSecondary,
             .isLightBox = true});
        key.Clicked().Add(this, action);
        auto& wishes = key.Node().Add<LayoutElement>();
        wishes.SetMinimum(NarrowestKey, 0.0f);
        // Spare width is shared out by this: the delete key gets 1.35 parts where a letter gets 1.
        wishes.SetFlexible(share, 1.0f);
    };
    constexpr int LastRow = static_cast<int>(std::size(KeyboardRows)) - 1;
    for (int i = 0; i <= LastRow; ++i) {
        UiRect& row = Ui::Create(fmt::format("Row{}", i), board, {});
        // The column has its settings by now, so the same object is changed for the rows. The last
        // row is indented further and also holds the delete key.
        filling.padding = i == LastRow ? Padding{28.0f, 8.0f, 0.0f, 0.0f} : Padding{4.0f, 4.0f, 0.0f, 0.0f};
        filling.spacing = 5.0f;
        Ui::Row(row, filling);
        for (const char* letter = KeyboardRows[i]; *letter; ++letter) {
            // The letter is copied into the action, because the loop's pointer has moved on when
            // the key is clicked.
            addKey(row, std::string(1, *letter), UiPalette::CtaPressed, 1.0f,
                   [this, letter = *letter] { TypeLetter(letter); });
        }
        if (i == LastRow) addKey(row, "删", UiPalette::P24, DeleteKeyShare, &SpellingBlankSession::Backspace);
    }
}

// --- Typing ---

std::string SpellingBlankSession::Answer() const {
    std::string answer = _puzzle.Answer;
    for (size_t i = 0; i < _blanks.size(); ++i) {
        // A letter of 0 marks an empty cell. An unfinished word gives an empty string, by which
        // OnFrame knows not to submit it.
        if (!_blanks[i].Letter) return "";
        answer[_puzzle.Blanks[i]] = _blanks[i].Letter;
    }
    return answer;
}

void SpellingBlankSession::SetLetter(int index, char letter) {
    BlankSlot& slot = _blanks[static_cast<size_t>(index)];
    slot.Letter = letter;
    slot.Label->SetText(letter ? std::string(1, letter) : "");
}

void SpellingBlankSession::SetFocus(int index) {
    if (_blanks.empty()) return;
    // Clamping lets callers step past either end: with three blanks, 3 becomes 2 and -1 becomes 0.
    // So typing on in the last cell replaces its letter.
    _focus = Math::Clamp(index, 0, Last());
    for (int i = 0; i <= Last(); ++i) _blanks[static_cast<size_t>(i)].Pulse->SetActive(i == _focus);
}

void SpellingBlankSession::TypeLetter(char letter) {
    if (_locked || _blanks.empty() || Lower(letter) < 'a' || Lower(letter) > 'z') return;
    // Stored as a small letter whichever keyboard it came from; RestoreCapitals brings the
    // capitals back.
    SetLetter(_focus, Lower(letter));
    SetFocus(_focus + 1);
}

void SpellingBlankSession::Backspace() {
    if (_locked || _blanks.empty()) return;
    // In an empty cell Backspace deletes the letter before it.
    if (!_blanks[static_cast<size_t>(_focus)].Letter) SetFocus(_focus - 1);
    // The focus stays on the emptied cell. With a, b and an empty third cell in focus, the first
    // Backspace deletes b and the next one a. In an empty first cell nothing changes.
    SetLetter(_focus, 0);
}

void SpellingBlankSession::Refuse() {
    for (int i = 0; i <= Last(); ++i) SetLetter(i, 0);
    SetFocus(0);
    _shakesFor = ShakeSeconds;
}

void SpellingBlankSession::Shake() {
    if (_shakesFor <= 0.0f) return;
    _shakesFor = std::max(_shakesFor - Clock::RealDelta(), 0.0f);
    const float left = _shakesFor / ShakeSeconds;
    // Swings three times while it dies down: with 0.75 of the time left the sine is 1 and the row
    // is 10.5 to the right. At the end the offset is exactly 0, so the row is back in its place.
    _row->SetAnchoredPosition({ShakeReach * left * std::sin(2.0f * Math::Pi * ShakesToAndFro * left), 0.0f});
}

void SpellingBlankSession::Lock() {
    _locked = true;
    for (const BlankSlot& slot : _blanks) slot.Pulse->SetActive(false);
}

void SpellingBlankSession::RestoreCapitals() {
    // Needs every blank filled, since Answer is empty otherwise. SetLetter doesn't look at
    // _locked, so this also works after Lock.
    const std::string word = _puzzle.AsWritten(Answer());
    for (int i = 0; i <= Last(); ++i) SetLetter(i, word[_puzzle.Blanks[static_cast<size_t>(i)]]);
}

// One key a frame, so that a hand that slips over the keyboard does little.
void SpellingBlankSession::OnFrame() {
    // Comes before the checks below, so that a shake runs to its end even if typing is locked
    // meanwhile.
    Shake();
    if (_locked || _blanks.empty() || TutorialSkipChrome::IsAsking()) return;
    if (Input::WasPressed(Key::Backspace) || Input::WasPressed(Key::Delete)) return Backspace();
    if (Input::WasPressed(Key::Return) || Input::WasPressed(Key::KeypadEnter)) {
        // Enter on an unfinished word is a slip, not an answer.
        if (!Answer().empty()) _submitted();
        return;
    }
    // Returns at the first pressed key it meets, so two letters that go down in the same frame
    // type only one.
    for (int key = static_cast<int>(Key::A); key <= static_cast<int>(Key::Z); ++key) {
        if (Input::WasPressed(static_cast<Key>(key))) return TypeLetter(static_cast<char>('A' + key));
    }
}
