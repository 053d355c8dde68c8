/*
 * Turns the use of a hint scroll into a floating word over the player, its spoken form and a trail
 * to the boss. A notice calls Show, which first clears the last word and trail through Hide and
 * carries the trail's remaining seconds into the new one. The end of a task, won or lost, clears
 * both as well. Each frame decides whether the word also needs its copy for the open backpack.
 */
#include "Battle/Hud/HintScrollGuide.h"

#include "Audio/GameAudio.h"
#include "Battle/Boss/BossHintArrow.h"
#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/PanelNotice.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Units/BattleNotices.h"
#include "Core/GameEvents.h"
#include "Core/ItemMeta.h"
#include "Core/RelicDurationRules.h"
#include "Data/Words/WordEntry.h"
#include "UI/UiPalette.h"

namespace {

constexpr float WordFont = 24.0f, NoBossFont = 18.0f, NoBossSeconds = 2.0f;

}  // namespace

void HintScrollGuide::Build() {
    BattleNotices::HintScrollUsed.Add(this, &HintScrollGuide::Show);
    // The next task asks for another word, and its boss stands elsewhere.
    GameEvents::OnTaskCompleted.Add(this, [this](int) { Hide(); });
    GameEvents::OnTaskFailed.Add(this, [this](int) { Hide(); });
}

void HintScrollGuide::OnFrame() {
    const bool isHidden = _word && Hud().IsOpen(BattleGameplayPause::Backpack);
    // Acts only when the state changes. If the word's time runs out while the backpack is open,
    // isHidden turns false and the copy goes too.
    if (isHidden == static_cast<bool>(_wordInBackpack)) return;
    if (isHidden) _wordInBackpack = PanelNotice::ShowBeside(_word->Get<UiText>()->Text(), UiPalette::White);
    else _wordInBackpack->Destroy();
}

float HintScrollGuide::Hide() {
    if (_word) _word->Destroy();
    auto* trail = Scene::Find<BossPathGuideLifetime>();
    if (!trail) return 0.0f;
    trail->Node().Destroy();
    return trail->Remain;
}

void HintScrollGuide::Show() {
    const HudTask& task = Hud().Task();
    const SceneNode* player = Hud().Player();
    // Returns before Hide, so without a task or a player the marks of an earlier scroll stay.
    if (!task.word || !player) return;
    const auto* stats = player->Get<PlayerStats>();
    const float added =
        ConsumableBuffRules::ScaledDuration(ItemType::HintScroll, stats ? stats->Totals().TotalDurationPercent : 0.0f);
    const float seconds = RelicDurationRules::ExtendRemain(Hide(), added);  // adds to the last scroll

    if (GameAudio* audio = GameAudio::Instance()) audio->PlayWordPronunciation(task.vocabId, task.word->English);
    _word = FloatingLabel::Create(player, task.word->English,
                                  {.lifetimeSeconds = seconds, .fontSize = WordFont, .isOverPanels = false});

    if (!Hud().CurrentBoss()) Hud().SetCurrentBoss(Scene::Find<WordBossBehaviour>());
    const BattleUnit* boss = Hud().CurrentBoss();
    if (!boss) {
        FloatingLabel::Create(player, "当前还没有可指引的 BOSS",
                              {.lifetimeSeconds = NoBossSeconds, .fontSize = NoBossFont});
        // The word stays up, but no trail is made, so the next scroll finds no seconds to add to.
        return;
    }
    const Vector2 from = player->Position(), to = boss->Node().Position();
    // Stays empty without a map; the arrow still gets both end points.
    std::vector<Vector2> waypoints;
    if (const BattleMap* map = BattleMapCache::Current()) map->TryFindShortestWalkPath(from, to, waypoints);
    BossHintArrow::Init(seconds, waypoints, from, to);
}
