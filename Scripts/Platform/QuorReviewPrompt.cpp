/*
 * Notes when the number of mastered words reaches a milestone and later opens a modal question
 * about it. TryShowAfterMasteryUpdate just writes the milestone to s_pendingMilestone;
 * TryShowPendingAfterSettlement takes it from there, sets the player's flags and opens the dialog.
 * Both return at once while a ReviewDialog is in the scene, and closing the dialog runs them again
 * for a further milestone.
 */
#include "Platform/QuorReviewPrompt.h"

#include <fmt/format.h>

#include <string>
#include <utility>

#include "Core/BattleGameplayPause.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Scene/SceneNode.h"
#include "Platform/QuorPlatformService.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/UiAudio.h"

namespace QuorReviewPrompt {

namespace {

constexpr const char* PromptMessage = "亲爱的小主，有什么玩法建议请尽管提，我们一起让《字阵奇旅》更好玩！";

struct Milestone {
    int words;
    bool PlayerData::*isShown;
};
// Has to stay in ascending order: the search for the next milestone stops at the first one that
// isn't reached. Each entry needs a flag of its own in PlayerData.
constexpr Milestone Milestones[] = {{12, &PlayerData::ReviewPrompt12Shown},
                                    {30, &PlayerData::ReviewPrompt30Shown},
                                    {72, &PlayerData::ReviewPrompt72Shown}};

// Whose question comes next, also for all lower ones; 0 = none. Ends with the scene: another account may play the next.
SceneState<int> s_pendingMilestone;

// Pauses the game until it is destroyed.
class ReviewDialog : public Component {
public:
    void OnEnable() override { BattleGameplayPause::Push(BattleGameplayPause::ReviewPrompt); }
    void OnDisable() override {
        // The next one may be open already.
        if (!Scene::Find<ReviewDialog>()) BattleGameplayPause::Pop(BattleGameplayPause::ReviewPrompt);
    }

    // Another milestone may have been reached meanwhile.
    void Close() {
        // Goes first, for both calls below give up while they find a ReviewDialog.
        Node().Destroy();
        TryShowAfterMasteryUpdate();
        TryShowPendingAfterSettlement();
    }
};

// Settles the lower milestones too: 30 sets the flags for 12 and 30 and leaves the one for 72. A
// flag that is already set stays set.
void MarkShown(int pending) {
    IDataService& data = *DataServiceLocator::Data();
    PlayerData& player = data.GetOrCreatePlayerData();
    for (const Milestone& milestone : Milestones) player.*milestone.isShown |= milestone.words <= pending;
    data.UpdatePlayerData(player);
}

void ShowDialog(int milestone) {
    Image& overlay = Kit::Modal("QuorReviewPrompt", CanvasOrders::Review, UiPalette::P01.WithAlpha(0.78f));
    auto& dialog = overlay.Node().Add<ReviewDialog>();
    Image& box =
        Kit::Card("Box", overlay, {0.18f, 0.28f, 0.82f, 0.72f}, UiPalette::SurfacePanel, {.chamfer = 3, .border = 2});
    Ui::Label("T", box, {0.06f, 0.78f, 0.94f, 0.94f}, fmt::format("已掌握 {} 个单词", milestone),
              {.size = 36.0f, .color = UiPalette::ElementIce, .bold = true});
    Ui::Label("T", box, {0.08f, 0.3f, 0.92f, 0.76f}, PromptMessage, {.size = 30.0f, .smallest = 24.0f});

    const auto addButton = [&box](const char* label, float left, float right, Color fill,
                                  std::function<void()> action) {
        GameButton::Create("Btn", box, {left, 0.08f, right, 0.24f}, label,
                           {.fill = fill, .label = {.size = 28.0f, .bold = true}, .sound = UiAudio::Kind::Confirm},
                           std::move(action));
    };
    addButton("去评价", 0.08f, 0.48f, UiPalette::Cta, [&dialog] {
        QuorPlatformService::OpenCommentDialog();
        // Comes last, for it destroys the node that this button lies under.
        dialog.Close();
    });
    addButton("下次再说", 0.52f, 0.92f, UiPalette::SurfaceCard, [&dialog] { dialog.Close(); });
    UiAudio::Play(UiAudio::Kind::PanelOpen);
}

}  // namespace

int CountMasteredWords() {
    IDataService* data = DataServiceLocator::Data();
    if (!data) return 0;
    int count = 0;
    for (const VocabMeta& book : VocabRegistry::AllVocabs()) {
        // The books are added up without comparing their words, so a word that is mastered in two
        // books counts twice.
        count += static_cast<int>(data->QueryVocabProgress(book.VocabId, VocabProgressStatus::Mastered).size());
    }
    return count;
}

void TryShowAfterMasteryUpdate() {
    IDataService* data = DataServiceLocator::Data();
    if (!data || Scene::Find<ReviewDialog>()) return;
    const PlayerData& player = data->GetOrCreatePlayerData();
    const int mastered = CountMasteredWords();
    // Moves on by one milestone a call: with 35 words and no flag set, the first call notes 12,
    // the second 30, and a third changes nothing, for 72 isn't reached.
    for (const Milestone& milestone : Milestones) {
        if (mastered < milestone.words) return;
        if (player.*milestone.isShown || milestone.words <= *s_pendingMilestone) continue;
        *s_pendingMilestone = milestone.words;
        return;
    }
}

void TryShowPendingAfterSettlement() {
    if (Scene::Find<ReviewDialog>()) return;
    if (*s_pendingMilestone == 0) TryShowAfterMasteryUpdate();  // the last question may not have been shown
    if (*s_pendingMilestone == 0) return;
    // Marked before the dialog opens, so it doesn't matter how the dialog ends. The exchange
    // empties the note, or the next settlement would ask again.
    MarkShown(*s_pendingMilestone);
    ShowDialog(std::exchange(*s_pendingMilestone, 0));
}

}  // namespace QuorReviewPrompt
