/*
 * Runs a chain of spelling challenges on an altar and pays out only after the last one is solved.
 * OnAccepted fetches the words, AskNext shows one overlay, and its result comes back through
 * OnAnswered, which asks again or finishes. Success, failure and dismissal all end in GoDark,
 * which starts the cooldown that OnFrame watches.
 */
#include "Battle/Features/SpellingAltar.h"

#include <fmt/format.h>

#include "Battle/Features/SpellingAltarArt.h"
#include "Battle/Features/WorldFollowInteractButton.h"
#include "Battle/Features/WorldSpaceNamePlate.h"
#include "Battle/Loot/TempRelicDrops.h"
#include "Battle/Spelling/TaskChallenge.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Physics/Collider.h"

namespace {

constexpr float InteractRadius = 3.7f, BodySize = 2.7f;
constexpr float NameHeight = 2.35f, NameSize = 3.8f;
constexpr int NameOrder = 56;

}  // namespace

void SpellingAltar::OnCreate() {
    Node().Add<BoxCollider>().SetSize({BodySize, BodySize});
    auto& trigger = Node().Add<CircleCollider>();
    trigger.SetTrigger(true);
    trigger.SetRadius(InteractRadius);
    // Has to exist before SetLit below, which uses it without a check.
    _art = Node().Add<SpellingAltarArt>();
    WorldSpaceNamePlate::Create(&Node(), "拼写祭坛", NameHeight, NameSize, NameOrder);
    OfferTo("打开祭坛", WorldFollowInteractButton::AltarHeight);
    SetLit(true);
}

void SpellingAltar::SetLit(bool lit) {
    // IsUsable answers from this flag, so it is set before the prompt is synced.
    _isLit = lit;
    _art->SetLit(lit);
    SyncPrompt();
}

void SpellingAltar::OnFrame() {
    // The challenge was dismissed, or another one took its place: OnAnswered never runs.
    if (_gate.SessionOpen && !_challenge) return GoDark();
    if (!_isLit && Clock::Now() >= _reactivateAt) SetLit(true);
}

// --- Asking ---

void SpellingAltar::OnAccepted() {
    _words = TaskChallenge::Words();
    _solved = 0;
    if (_words.empty()) return GoDark();
    AskNext();
}

void SpellingAltar::AskNext() {
    const size_t count = _words.size();
    const bool isLast = _solved + 1 == count;
    // Written before the answer is known, so it already counts this word: the first of three shows
    // 1/3.
    const std::string praise =
        isLast ? "全部拼写正确！祭坛掉落临时法宝。" : fmt::format("拼写正确（{}/{}）", _solved + 1, count);
    // The Ref is tested when the answer comes, so an answer after the altar is gone does nothing.
    const auto onDone = [self = Ref(this)](SpellingChallengeOverlay::Outcome outcome) {
        if (self) self->OnAnswered(outcome);
    };
    _challenge = SpellingChallengeOverlay::Show(
        TaskChallenge::Canvas(), _words[_solved], _words[_solved]->VocabId, onDone, praise,
        "挑战失败：祭坛暂时熄灭，稍后可再试。",
        {.Title = fmt::format("拼写祭坛 {}/{}", _solved + 1, count), .TeachOnOpen = _solved == 0});
}

void SpellingAltar::OnAnswered(SpellingChallengeOverlay::Outcome outcome) {
    if (outcome != SpellingChallengeOverlay::Outcome::Success) return GoDark();
    // Opens the next challenge at once, or the fight would go on in between.
    if (++_solved < _words.size()) return AskNext();
    Reward();
    GoDark();
}

void SpellingAltar::Reward() const {
    // One bonus for each word, so three words bring three.
    for (size_t i = 0; i < _words.size(); ++i) TaskChallenge::GrantGoldBonus();
    if (auto* relics = Scene::Find<TempRelicDrops>()) relics->TrySpawnAltarRewards(Node().Position());
}

void SpellingAltar::GoDark() {
    _challenge = nullptr;
    _reactivateAt = Clock::Now() + static_cast<double>(CooldownSeconds);
    // If the session stayed open without a challenge, OnFrame would come back here every frame and
    // keep pushing the cooldown away.
    _gate.CloseSession();
    SetLit(false);
}
