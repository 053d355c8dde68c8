/*
 * Decides in every frame which lesson may run, and gives the lessons their means to show tips.
 * OnFrame asks Front what the player is looking at, then either checks that the running lesson
 * still fits or starts the first suitable one from the table. The lesson calls back into Tell or
 * Ask; both go through Light, which shows a coach mark and waits until it is closed. The one
 * current tip is shared, so Interrupt and OnDestroy can close it from outside.
 */
#include "Battle/Tutorial/TutorialDirector.h"

#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Battle/Tutorial/BattleLessons.h"
#include "Battle/Units/BattleNotices.h"
#include "Battle/Units/BattleUnit.h"
#include "Core/GameEvents.h"
#include "Data/TutorialConfig.h"
#include "Engine/Base/Text.h"
#include "Engine/UI/Pointer.h"
#include "Tutorial/TutorialSkipChrome.h"

using BattleGameplayPause::Reason;

namespace {

constexpr double FirstLook = 0.7;  // real seconds after the departure, before the first lesson

// When the lit element has exactly one button, a tap anywhere in it presses that button.
IPointerClick* OnlyAnswer(const UiRect* lit) {
    const auto answers = lit ? lit->Node().GetAllInChildren<IPointerClick>() : std::vector<IPointerClick*>{};
    return answers.size() == 1 ? answers.front() : nullptr;
}

}  // namespace

void TutorialDirector::Ensure(BattleHud& hud, Condition isLevelDue) {
    if (!TutorialConfig::ShouldRunInBattleGuides()) return;
    SceneNode::Create("TutorialDirector").Add<TutorialDirector>().Begin(hud, std::move(isLevelDue));
    TutorialSkipChrome::Sync();
}

void TutorialDirector::Begin(BattleHud& hud, Condition isLevelDue) {
    _hud = hud;
    _isLevelDue = std::move(isLevelDue);
    _departedAt = Clock::RealNow();
    // Joins its answer to what is already there, so a yes from another listener isn't lost.
    BattleNotices::GuideBusyAsked.Add(this, [this](bool& isBusy) { isBusy = isBusy || _teaching.IsRunning(); });
    BattleNotices::RelicFound.Add(this, [this](const RunRelicItem&, bool isWorn) {
        _hasFoundRelic = true;
        // Stays true once a relic went into the bag; one that is worn straight away doesn't set
        // it.
        _hasBaggedRelic = _hasBaggedRelic || !isWorn;
    });
    GameEvents::OnSpellingChallengeOpened.Add(this, [this] { _hasChallengeToExplain = true; });
    TutorialSkipChrome::Skipped.Add(this, [this] { Node().Destroy(); });
}

void TutorialDirector::OnDestroy() {
    if (_tip) _tip->Close();
}

// --- Whose turn it is ---

// The window that the player looks at, None for the fight itself. Absent while no lesson may begin: the hero is dead, a
// ceremony runs, or a level's choice is about to open.
std::optional<Reason> TutorialDirector::Front() const {
    using namespace BattleGameplayPause;
    const BattleUnit* hero = BattleUnits::Player();
    if (!_hud || !hero || hero->IsDead() || HasReason(LevelUpCeremony | BossKillCinematic)) return std::nullopt;
    if (SpellingChallengeOverlay::IsBlockingGameHotkeys()) return SpellingChallenge;
    const Reason window = _hud->FrontWindow();
    // Real time is used, so a paused game doesn't prolong the wait. It holds back only the lessons
    // for the fight itself; a window that is open can be explained at once.
    if (window == None && (Clock::RealNow() - _departedAt < FirstLook || _isLevelDue())) return std::nullopt;
    return window;
}

void TutorialDirector::OnFrame() {
    const std::optional<Reason> front = Front();
    if (_teaching.IsRunning()) {
        // An absent front equals neither window, so the hero's death or a ceremony interrupts too.
        // Allowing both windows lets the bag lesson survive the moment when the player opens the
        // backpack as asked.
        if (front != _lesson->place && front != _lesson->leadsTo) Interrupt();
        return;
    }
    for (const BattleLesson& lesson : AllBattleLessons()) {
        if (front != lesson.place || _given.contains(&lesson) || (lesson.isDue && !lesson.isDue(*this))) continue;
        // Noted at the start, so a lesson for a window isn't repeated even if the player closes
        // the window halfway.
        _given.insert(&lesson);
        _lesson = &lesson;
        _teaching = Start(lesson.teach(*this));
        return;
    }
}

void TutorialDirector::Interrupt() {
    // The routine has to stop before its tip closes. Otherwise the closed tip would look like a
    // finished step and the lesson could go on to the next one.
    _teaching.Stop();
    if (_tip) _tip->Close();
    if (_lesson->place == BattleGameplayPause::None) _given.erase(_lesson);
}

// --- What lessons are made of ---

UiRect* TutorialDirector::Element(std::string_view path) const {
    // For "SpellingChallenge/Box", the first part is searched for in the whole canvas and the rest
    // below what was found. Without a slash, the whole path is the name to search for.
    const size_t slash = path.find('/');
    const SceneNode* found = _hud->CanvasNode().FindDescendant(path.substr(0, slash));
    if (found && slash != path.npos) found = found->FindChild(path.substr(slash + 1));
    return found && found->IsActive() ? found->Rect() : nullptr;
}

Routine TutorialDirector::Tell(std::string elements, std::string tip, Condition isDone) {
    return Light(std::move(elements), std::move(tip), {.until = std::move(isDone), .pausesGameplay = true});
}

Routine TutorialDirector::Ask(std::string element, std::string tip, Condition isDone) {
    TutorialCoachMark::Settings settings{
        .mode = TutorialCoachMark::Mode::ForceAction, .until = std::move(isDone), .pausesGameplay = true};
    if (OnlyAnswer(Element(element))) {
        settings.onHoleClicked = [this, element] {
            PointerEvent tap;
            // Looked up again at the tap, because the button found when the tip was made may have
            // been replaced since.
            if (IPointerClick* answer = OnlyAnswer(Element(element))) answer->OnPointerClick(tap);
        };
    }
    return Light(std::move(element), std::move(tip), std::move(settings));
}

Routine TutorialDirector::Light(std::string elements, std::string tip, TutorialCoachMark::Settings settings) {
    const std::vector<std::string> names = Text::SplitClean(elements, "|");
    TutorialCoachMark::Targets lit;
    for (const std::string& name : names) {
        // Names that aren't on the screen now are left out; the tip lights those that are.
        if (UiRect* element = Element(name)) lit.emplace_back(*element);
    }
    if (lit.empty()) {
        _tip = TutorialCoachMark::ShowOrFallback(nullptr, tip, settings, "");
    } else {
        const auto* canvas = lit.front()->GetInParents<Canvas>();
        // The mark must lie above the canvas of what it lights, or a dialog would cover it. The
        // first element stands for all of them here.
        if (canvas->SortingOrder() >= settings.sortingOrder) settings.sortingOrder = CanvasOrders::CoachMarkOverDialog;
        _tip = TutorialCoachMark::Show(lit, tip, settings);
    }
    while (_tip) {
        co_await NextFrame();
        // Many elements are made anew when something changes.
        UiRect* element = names.size() == 1 ? Element(names.front()) : nullptr;
        // The tip may have closed during the awaited frame, hence the second test. Only a tip with
        // a single name follows its element; with several names it keeps the targets it began
        // with.
        if (_tip && element) _tip->Retarget(element);
    }
}
