/*
 * Runs the choice of a skill after a level-up and the second one that a spelling challenge can
 * earn. ShowLevel opens the window, hands over the attribute points and calls Offer, which lays
 * out the cards; a tap goes through Pick to Learn. After a regular round TryChallenge either
 * closes the window or starts the challenge, whose result comes back to OnChallengeEnded and may
 * lead to a bonus round. _round and _isChallengeRolled carry the state between these calls, so a
 * level brings one roll at most.
 */
#include "Battle/Hud/Windows/LevelUpPanel.h"

#include <fmt/format.h>

#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/Windows/CharacterPanel.h"
#include "Battle/Hud/Windows/SkillOffers.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/SkillLoadout.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Spelling/TaskChallenge.h"
#include "Core/DebugSessionLog.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/SkillUnlocks.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Random.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"
#include "UI/UiArt.h"

namespace {

constexpr int PointsPerLevel = 5, OfferCount = 3;
constexpr float UpgradeChallengeBaseChance = 0.3f;

// One entry for each offer: a higher OfferCount without more entries would leave zeros here and
// put the added cards at the left edge. With a width of 0.3 the cards end at 0.32, 0.65 and 0.98,
// which leaves gaps of 0.03.
constexpr float CardLefts[OfferCount] = {0.02f, 0.35f, 0.68f};
// The lower top ends just below the note about full slots, which starts at 0.88.
constexpr float CardWidth = 0.3f, CardBottom = 0.06f, CardTop = 0.96f, CardTopUnderNote = 0.87f;
constexpr float TextSize = 24.0f, SmallestText = 16.0f;
constexpr FloatingLabel::Look PickNotice{.lifetimeSeconds = 2.0f, .fontSize = 18.0f, .color = {}};

void Log(const char* what, const std::string& data) {
    AgentDebugLog::Write("FZ1", "BattleHud.UpgradePanel", what, data);
}

}  // namespace

Image& LevelUpPanel::MakeWindow() {
    Image& window = Kit::Modal("UpgradePanel", *this, CanvasOrders::LevelUp);
    Image& content =
        Kit::OutlineBox("Content", window, {0.06f, 0.04f, 0.94f, 0.96f}, UiPalette::SurfaceDeep.WithAlpha(0.95f));
    _offers = Ui::Panel("UpgradeSub", content, {0.02f, 0.04f, 0.98f, 0.9f}, UiPalette::P07.WithAlpha(0.3f),
                        HudArt::GetSolid());
    Image& header = Kit::LightBox("Header", content, {0.0f, 0.88f, 1.0f, 1.0f}, UiPalette::SurfaceDeep);
    _title = HudText::Create("Title", header, {0.04f, 0.0f, 1.0f, 1.0f}, "",
                             {.size = 34.0f, .color = UiPalette::Warning, .alignment = Alignment::MiddleLeft});
    return window;
}

void LevelUpPanel::ShowLevel(int newLevel) {
    Hud().Close(BattleGameplayPause::Shop);
    Show();
    _title->SetText(fmt::format("Level Up! Lv.{}", newLevel));
    // Reset before the cards appear, since the first pick may already lead to the roll.
    _isChallengeRolled = false;
    // The points are paid before the choice, so closing the window without a pick loses the skill
    // but not the points.
    Hud().Panel<CharacterPanel>()->AddPoints(PointsPerLevel);
    FloatingLabel::Create(Hud().Player(), fmt::format("升级获得 +{} 属性点（可在角色面板分配）", PointsPerLevel),
                          {.lifetimeSeconds = 1.8f, .fontSize = 16.0f});
    Log("shown", fmt::format(R"({{"newLevel":{}}})", newLevel));
    Offer(Round::Regular);
}

void LevelUpPanel::Close() {
    _offers->Node().DestroyChildren();
    Hide();
    Log("closed", "{}");
}

// --- The cards ---

void LevelUpPanel::Offer(Round round) {
    _round = round;
    // The cards of the round before go first: Offer also runs again while the window is open, for
    // a bonus round or after a pick that failed.
    _offers->Node().DestroyChildren();
    const auto* skills = Hud().OfPlayer<SkillLoadout>();
    if (!skills) return;
    _title->SetText(round == Round::Bonus ? "挑战成功：追加一次三选一" : "升级！技能三选一");

    const std::vector<SkillId> offers = SkillOffers::Draw(*skills, OfferCount);
    Log("offers", fmt::format(R"({{"count":{},"bonus":{}}})", offers.size(), round == Round::Bonus));
    // With nothing left to offer there is no card to tap, so the window closes by itself.
    if (offers.empty()) return Close();
    // Without an empty slot a new skill couldn't be placed; the note explains why just upgrades
    // appear, and the cards get shorter to make room for it.
    const bool isFull = skills->FindEmptySlot() < 0;
    if (isFull) {
        HudText::Create("Note", *_offers, {0.05f, 0.88f, 0.95f, 0.96f}, "技能槽已满：本轮只会出现已装技能升级",
                        {.size = 24.0f});
    }
    // Fewer offers than places fill the places from the left.
    for (size_t i = 0; i < offers.size(); ++i) {
        AddCard(static_cast<int>(i), offers[i], isFull ? CardTopUnderNote : CardTop);
    }
}

void LevelUpPanel::AddCard(int place, SkillId skill, float top) {
    // Offer has checked that the loadout exists before it comes here.
    const auto& skills = *Hud().OfPlayer<SkillLoadout>();
    const int slot = SkillOffers::SlotOf(skills, skill);
    // A skill that is already in a slot gets the upgrade card: a smaller icon and title, set
    // higher, leave room for a longer text and the level tag at the bottom.
    const bool isUpgrade = slot >= 0;
    const SkillDefinition definition = SkillCatalog::GetOrDefault(skill);

    const float left = CardLefts[place];
    Image& card = Kit::LightBox("SkillOfferCard_" + EnumNames::Of(skill), *_offers,
                                {left, CardBottom, left + CardWidth, top}, UiPalette::SurfaceCard);
    card.SetHitTarget(true);
    // The skill is captured by value because the tap comes long after this call has ended.
    UiAudio::Bind(Ui::MakeButton(card, [this, skill] { Pick(skill); }), UiAudio::Kind::Select);

    const SpritePtr icon = GameSkillIconSprite::CreateSkillIcon(skill);
    Ui::Picture("Icon", card, isUpgrade ? Ui::Place(0.36f, 0.78f, 0.64f, 0.94f) : Ui::Place(0.31f, 0.6f, 0.69f, 0.86f),
                icon, icon ? UiPalette::White : UiPalette::Transparent);
    HudText::Create("Title", card,
                    isUpgrade ? Ui::Place(0.05f, 0.64f, 0.95f, 0.77f) : Ui::Place(0.05f, 0.4f, 0.95f, 0.58f),
                    definition.DisplayName, {.size = isUpgrade ? 26.0f : 31.0f, .overflow = Overflow::Ellipsis});
    Ui::LabelLook text{.size = TextSize, .color = UiPalette::TextSecondary, .alignment = Alignment::TopCenter};
    if (!isUpgrade) {
        text.overflow = Overflow::Ellipsis;
        HudText::Create("Description", card, {0.05f, 0.18f, 0.95f, 0.39f}, definition.Description, text);
        return;
    }
    // An upgrade's text may shrink from 24 down to 16 to fit, whereas the description of a new
    // skill is cut off with an ellipsis.
    text.extraLineSpacing = -4.0f;
    text.smallest = SmallestText;
    const int level = skills.GetLevel(slot);
    HudText::Create("Description", card, {0.05f, 0.16f, 0.95f, 0.63f},
                    SkillOffers::DescribeUpgrade(skill, level, Hud().OfPlayer<PlayerStats>()), text);
    const Image& tag = Kit::LightBox("TypeTagUpgrade", card, {0.16f, 0.03f, 0.84f, 0.16f}, UiPalette::WarningPressed);
    HudText::Create("T", tag, {}, fmt::format("Lv.{}  ->  Lv.{}", level, level + 1), {.size = 22.0f, .bold = true})
        .SetOutline(0.6f, UiPalette::P07);
}

// --- The choice ---

void LevelUpPanel::Pick(SkillId skill) {
    // A second finger on another card, while the first one has already opened the challenge.
    if (SpellingChallengeOverlay::IsBlockingGameHotkeys()) return;
    // The loadout may have changed since the cards were drawn. Nothing has been learned then, so
    // new cards are drawn instead of closing the window.
    if (!Learn(skill)) return Offer(Round::Regular);
    // The stats come before the sheet's Refresh, which would otherwise show values from before the
    // pick.
    Hud().OfPlayer<PlayerStats>()->Rebuild();
    if (Hud().Commands().SyncEquippedSkillsFromPlayer) Hud().Commands().SyncEquippedSkillsFromPlayer();
    Hud().Panel<CharacterPanel>()->Refresh();
    AgentDebugLog::Note("U1", "BattleHud.UpgradePanel", "picked",
                        fmt::format(R"({{"skill":"{}"}})", EnumNames::Of(skill)));
    // A bonus pick ends here without another roll, so challenges can't follow one another without
    // end.
    if (_round == Round::Bonus) Close();
    else TryChallenge();
}

bool LevelUpPanel::Learn(SkillId skill) {
    auto& skills = *Hud().OfPlayer<SkillLoadout>();
    const std::string name = SkillCatalog::GetOrDefault(skill).DisplayName;
    if (const int slot = SkillOffers::SlotOf(skills, skill); slot >= 0) {
        const int level = skills.GetLevel(slot) + 1;
        // Checked before anything is written, so a false result leaves the loadout as it was.
        if (level > EquippedSkillEntry::MaxLevel) return false;
        skills.SetLevel(slot, level);
        FloatingLabel::Create(Hud().Player(), fmt::format("已升级 {} Lv.{}", name, level), PickNotice);
        return true;
    }
    const int slot = skills.FindEmptySlot();
    const std::set<SkillId>& unlockedForRun = GameManager::Instance().RunSessionUnlockedSkills;
    // A new skill needs both a free slot and permission to be equipped, which also takes the
    // skills unlocked during this run into account. It starts at level 1.
    if (slot < 0 || !SkillCatalog::CanEquipInLoadout(skill, DataServiceLocator::Data(), unlockedForRun)) return false;
    skills.SetSlot(slot, skill, 1);
    FloatingLabel::Create(Hud().Player(), fmt::format("已装配 {} 到槽位 {}", name, SkillController::KeyOf(slot)),
                          PickNotice);
    return true;
}

// --- The challenge ---

void LevelUpPanel::TryChallenge() {
    const HudTask& task = Hud().Task();
    // The exchange reads the flag and sets it in one step, before the chance is drawn, so a roll
    // that fails uses up the level's roll too. Without a word the flag stays untouched, as the
    // first condition already decides.
    if (!task.word || std::exchange(_isChallengeRolled, true)) return Close();
    const float bonus = Hud().OfPlayer<PlayerStats>()->Totals().TotalSpellingChallengeChanceBonus;
    // A bonus of 0.15 gives a chance of 0.45; from a bonus of 0.7 on the sum is held at 1.
    if (!Random::Chance(Math::Clamp01(UpgradeChallengeBaseChance + bonus))) return Close();
    Log("challenge", "{}");
    // The challenge hangs on the HUD's canvas and not on this window, so it survives the window's
    // closing. Its callback keeps this panel's pointer, so the panel has to live as long as the
    // challenge does.
    SpellingChallengeOverlay::Show(
        &Hud().CanvasNode(), task.word, task.vocabId,
        [this](SpellingChallengeOverlay::Outcome outcome) { OnChallengeEnded(outcome); },
        "挑战成功！追加一次技能三选一。", "挑战结束：本次未获得追加三选一。");
}

void LevelUpPanel::OnChallengeEnded(SpellingChallengeOverlay::Outcome outcome) {
    Log("challenge ended", fmt::format(R"({{"outcome":"{}"}})", EnumNames::Of(outcome)));
    if (outcome != SpellingChallengeOverlay::Outcome::Success) return Close();
    // Paid before the new offer, so the gold is kept even if no skill is left to choose.
    TaskChallenge::GrantGoldBonus();
    Show();  // it may have been closed meanwhile
    Offer(Round::Bonus);
}
