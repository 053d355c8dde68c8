/*
 * Explains one relic on a modal card and offers the buttons that fit where the relic is. ShowWorn
 * and ShowOnGround are the two ways in: each closes a card that is open, copies the relic, sets
 * the index and, for the ground, the pickup, and only then calls Show, because MakeWindow builds
 * everything from those fields. A set _pickup means a relic on the ground, with buttons to bag or
 * equip it; otherwise _equippedIndex names a worn one, which may get weapon buttons. A button that
 * succeeds closes the card, and Close tells a pickup that is still held that its prompt has ended.
 */
#include "Battle/Hud/Windows/RelicDetail.h"

#include <utility>

#include <fmt/format.h>

#include "Audio/GameAudio.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Loot/RelicPickup.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameManager.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/PhoneticTextHelper.h"
#include "UI/RelicTierColors.h"
#include "UI/Relics/RelicStatFormatter.h"
#include "Word/RelicWeaponSlotAssign.h"
#include "Word/RelicWordLookup.h"

namespace {

constexpr Color Dim = UiPalette::P07.WithAlpha(0.5f);  // the fight stays in view
// Shares of the card. The text list ends at 0.88, below the title bar that starts at 0.9. With
// buttons it begins at 0.16, just above their top at 0.15; without them it reaches down to 0.03.
const Ui::Place CardPlace{0.28f, 0.1f, 0.72f, 0.9f}, ActionsPlace{0.03f, 0.02f, 0.97f, 0.15f};
constexpr float TextsTop = 0.88f, TextsBottom = 0.03f, TextsBottomOverActions = 0.16f;

constexpr float TitleFont = 30.0f, SmallestTitle = 20.0f, SectionFont = 22.0f, BodyFont = 20.0f;
constexpr float SectionHeight = 40.0f, SmallestWord = 32.0f, SmallestEffect = 120.0f;

// Meaning, part of speech, pronunciation and example. Words whose part of speech isn't known count as nouns.
std::string DescribeWord(const WordEntry* word) {
    // Stands in for a missing word, so that the lines below need no null checks. It must live as
    // long as the reference to it, hence a local beside it.
    const WordEntry unknown;
    const WordEntry& entry = word ? *word : unknown;
    std::vector<std::string> parts;
    const auto add = [&parts](const std::string& text) {
        // Leaves out empty parts, so that Join puts no gap where nothing stands. Escaping keeps
        // signs in the word data from being read as text tags.
        if (!text.empty()) parts.push_back(Kit::Escape(text));
    };
    add(Text::Trim(entry.Definition));
    add(Text::IsBlank(entry.PartOfSpeechRaw) ? "n." : Text::Trim(entry.PartOfSpeechRaw));
    add(PhoneticTextHelper::ToDisplaySafe(entry.Phonetic));
    // Checked here, before the label is put in front: with the label the part would never be empty
    // and would get past the check in add.
    if (!Text::IsBlank(entry.PhraseExample)) add("例句：" + Text::Trim(entry.PhraseExample));
    // A word with the meaning "苹果", no part of speech, no phonetic and no example becomes "苹果
    // n.".
    return Text::Join(parts, "    ");
}

// Adds two entries to the list, the band and below it the body, so the order of calls is the order
// on the card. The text isn't escaped here; DescribeWord has already done that for its parts.
void AddSection(UiRect& list, const char* title, Color band, const std::string& text, Color color, float height) {
    Ui::Height(Kit::Band(std::string("Sec_") + title, list, {}, band, title, {.size = SectionFont}), SectionHeight);
    UiText& body =
        Kit::Paragraph("Body", list, text, {.size = BodyFont, .color = color, .alignment = Alignment::TopLeft}, height);
    BattleHudFontProvider::ApplyTextStyle(&body);
}

// One that can't be pressed is grey.
Button& AddAction(const char* name, Ui::Parent row, const Ui::Place& place, const char* label, float size, Color fill,
                  bool isPossible, std::function<void()> action, UiAudio::Kind sound) {
    Button& button = GameButton::Create(
        name, row, place, label,
        {.fill = isPossible ? fill : UiPalette::P11,
         .label = {.size = size, .color = isPossible ? UiPalette::TextPrimary : UiPalette::TextDisabled},
         .sound = sound},
        std::move(action));
    // The grey colours only show the state; this is what turns the button off.
    button.SetInteractable(isPossible);
    return button;
}

}  // namespace

// ShowOnGround has no caller in this class: this notice is what opens the card for a pickup.
void RelicDetail::Build() { BattleNotices::RelicReached.Add(this, &RelicDetail::ShowOnGround); }

// Without equipment, or without a relic at this index, it returns before touching anything, so a
// card that is already open stays.
void RelicDetail::ShowWorn(int equippedIndex) {
    const auto* worn = Hud().OfPlayer<RelicEquipment>();
    const RunRelicItem* relic = worn ? worn->GetEquipped(equippedIndex) : nullptr;
    if (!relic) return;
    // Closing also empties _pickup, which MakeWindow would otherwise take as the sign of a relic
    // on the ground.
    if (IsOpen()) Close();
    // A copy, so the card's texts don't depend on the equipment's own record. The index isn't
    // frozen like that: the weapon buttons read it when they are pressed.
    _relic = *relic;
    _equippedIndex = equippedIndex;
    Show();
}

void RelicDetail::ShowOnGround(RelicPickup& pickup) {
    // Must come before _pickup is set: Close sends its notice to the pickup held at that moment,
    // which has to be the previous one, not the one just reached.
    if (IsOpen()) Close();
    _relic = pickup.Item();
    _equippedIndex = OnGround;
    _pickup = pickup;
    pickup.NotifyPromptOpened();
    Show();
}

void RelicDetail::Close() {
    // Taken out first and told last: by then the window is discarded and _pickup is empty, so a
    // reaction that closes the card again reports nothing twice. It is empty for a worn relic.
    const Ref<RelicPickup> left = TakePickup();
    Discard();
    if (left) left->NotifyPromptClosed();
}

// Returns and forgets _pickup, so that Close doesn't report a relic that is being taken as left on the ground.
Ref<RelicPickup> RelicDetail::TakePickup() { return std::exchange(_pickup, Ref<RelicPickup>()); }

// --- The card ---

Image& RelicDetail::MakeWindow() {
    Image& window = Kit::Modal("RelicDetailPopup", *this, CanvasOrders::RelicDetail, Dim, [this] { Close(); });
    Image& card =
        Kit::Card("Box", window, CardPlace, UiPalette::SurfaceDeep.WithAlpha(0.95f), {.chamfer = 4, .border = 2});

    const int currentBook = GameManager::Instance().CurrentVocabId;
    // Null when no entry is found; the title and the sections below cope with that.
    const WordEntry* word = RelicWordLookup::Resolve(_relic, currentBook);
    // The book for the pronunciation: the word's own, else the one the relic came from, else the
    // current one. With a word from book 0, a relic from book 3 and current book 5, it is 3.
    AddTitle(card, word && word->VocabId > 0  ? word->VocabId
                   : _relic.SourceVocabId > 0 ? _relic.SourceVocabId
                                              : currentBook);

    RelicEquipRole role = RelicEquipRole::Unknown;
    // Stays true for a relic on the ground, which has its two buttons in every case. Only a worn
    // one may go without.
    bool hasActions = true;
    if (_pickup) {
        AddGroundActions(card);
    } else {
        // Dereferenced without a check because ShowWorn opens the card only after it has found the
        // player's equipment.
        const RelicDeliveryRules::Words& worn = Hud().OfPlayer<RelicEquipment>()->Englishes();
        role = RelicDeliveryRules::RoleAt(_equippedIndex, worn);
        hasActions = RelicWeaponSlotAssign::ShowsAssignButtons(_equippedIndex, worn);
        if (hasActions) AddWeaponActions(card);
    }

    const UiRect& frame =
        Ui::Create("Scroll", card, {0.03f, hasActions ? TextsBottomOverActions : TextsBottom, 0.97f, TextsTop});
    UiRect& texts = *Kit::List(frame, {.viewport = {},
                                       .padding = {.left = 8.0f, .right = 8.0f, .top = 6.0f, .bottom = 12.0f},
                                       .barWidth = 0.0f})
                         .Content();
    AddSection(texts, "单词", UiPalette::CtaPressed.WithAlpha(0.4f), DescribeWord(word), UiPalette::TextSecondary,
               SmallestWord);
    // The figures depend on the word, its part of speech and the tier. The role in the equipment
    // only reaches the formatter, and is Unknown on the ground.
    const RelicStats stats =
        WordRelicCalculator::Calculate(_relic.English, RelicWordLookup::PosOf(word), _relic.QualityTier);
    AddSection(texts, "法宝效果", UiPalette::RelicPressed.WithAlpha(0.45f),
               RelicStatFormatter::BuildLines(stats, _relic.English, role), UiPalette::TextPrimary, SmallestEffect);
    return window;
}

void RelicDetail::AddTitle(Image& card, int pronouncedInBook) {
    Image& bar = Kit::OutlineBox("TitleBar", card, {0.0f, 0.9f, 1.0f, 1.0f}, UiPalette::SurfaceDeep.WithAlpha(0.98f),
                                 {.chamfer = 2, .border = 0});
    // A tier 3 relic reads "apple  品阶 3/8", the second part at 70% of the size. The title stays on
    // one line and ends in an ellipsis before the speak button, which starts at 0.74.
    HudText::Create("Title", bar, {0.04f, 0.08f, 0.72f, 0.92f},
                    fmt::format("{}  <size=70%>品阶 {}/8</size>", _relic.English, _relic.QualityTier),
                    {.size = TitleFont,
                     .color = RelicTierColors::GetColor(_relic.QualityTier),
                     .alignment = Alignment::MiddleLeft,
                     .smallest = SmallestTitle,
                     .wrap = false,
                     .overflow = Overflow::Ellipsis});
    // Without a click sound of its own, since the press plays the word. The book and the word are
    // copied into the action, so it doesn't look at _relic later.
    GameButton::Create("Speak", bar, {0.74f, 0.1f, 0.88f, 0.9f}, "读音",
                       {.fill = UiPalette::CtaPressed,
                        .label = {.size = 20.0f, .color = UiPalette::TextPrimary},
                        .sound = std::nullopt},
                       [pronouncedInBook, english = _relic.English] {
                           if (GameAudio* audio = GameAudio::Instance()) {
                               audio->PlayWordPronunciation(pronouncedInBook, english);
                           }
                       });
    AddCloseButton("Close", bar, {0.9f, 0.1f, 0.98f, 0.9f}, 22.0f, "×");
}

void RelicDetail::AddGroundActions(Image& card) {
    const UiRect& row = Ui::Create("PickupActions", card, ActionsPlace);
    AddAction(
        "RelicPickupBagBtn", row, {0.0f, 0.38f, 0.48f, 1.0f}, "拾取", 24.0f, UiPalette::CtaPressed, true,
        [this] {
            // From here on only this local is used. Close discards the window that holds the
            // pressed button, and the collecting comes last, so a card that it might open isn't
            // closed by this same press.
            const Ref<RelicPickup> taken = TakePickup();
            Close();
            if (taken) taken->CollectToBag();
        },
        UiAudio::Kind::Confirm);

    const auto* worn = Hud().OfPlayer<RelicEquipment>();
    // An empty hint means that nothing is missing. It is also empty when there is no equipment at
    // all, which is why the button's condition tests worn as well.
    const std::string missing = worn ? RelicGroundPickupRules::FormatEquipDisabledHint(*worn, _relic) : "";
    AddAction(
        "RelicPickupEquipBtn", row, {0.52f, 0.38f, 1.0f, 1.0f}, "装配", 24.0f, UiPalette::SuccessPressed,
        worn && missing.empty(),
        [this] {
            // The same order as for the bag: take, close, then collect.
            const Ref<RelicPickup> taken = TakePickup();
            Close();
            if (taken) taken->TryCollectToEquip();
        },
        UiAudio::Kind::Equip);
    HudText::Create("Missing", row, {0.52f, 0.0f, 1.0f, 0.36f}, missing, {.size = 18.0f, .color = UiPalette::Warning});
}

void RelicDetail::AddWeaponActions(Image& card) {
    using namespace RelicWeaponSlotAssign;
    const UiRect& row = Ui::Create("WeaponAssignActions", card, ActionsPlace);
    auto* worn = Hud().OfPlayer<RelicEquipment>();
    // Both buttons differ only in their look, their condition and the equipment's method, which is
    // passed as a member pointer. The press action outlives this function, so it captures by
    // value, unlike this helper.
    const auto add = [&](const char* name, const Ui::Place& place, const char* label, Color fill, bool isPossible,
                         bool (RelicEquipment::*assign)(int)) {
        AddAction(
            name, row, place, label, 22.0f, fill, isPossible,
            [this, worn = Ref<RelicEquipment>(*worn), assign] {
                // The equipment is checked again at the press, as it may be gone since the card
                // was built. A refused assignment leaves the card open, without the equip sound.
                if (!worn || !((*worn).*assign)(_equippedIndex)) return;
                UiAudio::Play(UiAudio::Kind::Equip);
                Close();
            },
            UiAudio::Kind::Confirm);
    };
    // Whether each button can be pressed is decided once, from the words worn while the card is
    // built.
    add(SetMainButtonName, {0.0f, 0.12f, 0.48f, 1.0f}, SetMainLabel, UiPalette::CtaPressed,
        CanSetAsMain(_equippedIndex, worn->Englishes()), &RelicEquipment::TryAssignMainWeapon);
    add(SetSecondaryButtonName, {0.52f, 0.12f, 1.0f, 1.0f}, SetSecondaryLabel, UiPalette::SurfaceCard,
        CanSetAsSecondary(_equippedIndex, worn->Englishes()), &RelicEquipment::TryAssignSecondaryWeapon);
}
