/*
 * Tells the opening story on a black canvas: one routine fades each page in, types it out, waits
 * for a tap and fades it out. The black background is itself a button that only sets a flag, which
 * the routine reads and clears. Two buttons on a canvas above lead out early: one jumps to the
 * closing fade, which still runs the caller's action, the other asks first and then opens the menu
 * without it. All waiting is in real time.
 */
#include "Tutorial/TutorialStoryOverlay.h"

#include <fmt/format.h>

#include <cmath>
#include <utility>

#include "Data/TutorialConfig.h"
#include "Engine/Base/Text.h"
#include "Engine/Scene/Scenes.h"
#include "Tutorial/TutorialGuideOverlay.h"
#include "Tutorial/TutorialStoryTexts.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"

namespace {

using TutorialStoryTexts::OpeningStoryPages;

// Real seconds.
constexpr double BlackAtFirst = 0.45, BlackBetweenPages = 0.35;
constexpr float FadeIn = 0.55f, FadeOut = 0.55f, LastFadeOut = 0.4f;

// Alpha of the hint while a page is being typed; it stays there on a page that was hurried by a
// tap.
constexpr float RestingHint = 0.22f;
constexpr Color StorySkipFill{0.12f, 0.42f, 0.78f}, TutorialSkipFill{0.32f, 0.34f, 0.42f};

// Real seconds until the next character is written: longer at punctuation, as in speech.
double PauseAfter(char32_t character) {
    // Example: "别害怕！" takes 3 × 0.065 + 0.28 = 0.475 s. The empty line between two paragraphs is
    // two line breaks, so 0.36 s.
    switch (character) {
        case U'\n': return 0.18;
        case U'、':
        case U'，':
        case U'：':
        case U'；': return 0.12;
        case U'。':
        case U'！':
        case U'？': return 0.28;
        case U'「':
        case U'」': return 0.1;
        default: return 0.065;
    }
}

class TutorialStoryRunner : public Component {
public:
    void Begin(std::function<void()> onDone);

private:
    void Build();
    void AddSkipButton(const char* name, float right, Vector2 size, const char* label, float fontSize, Color fill,
                       void (TutorialStoryRunner::*action)());

    Routine CoTell();
    Routine CoType(std::string page);
    Routine CoFadeOut(float seconds);
    Routine CoTurnPage();
    Routine CoLeave();
    // Only looks at the tap and leaves the flag set, so that CoTell can still tell whether the
    // page was hurried.
    detail::WaitAwaiter UntilTapOr(double time) const;

    void SkipStoryOnly();
    void PromptSkipTutorial();

    std::function<void()> _onDone;
    Ref<UiText> _body, _hint, _page;
    Ref<UiGroup> _texts;
    Ref<SceneNode> _skips;
    // Set by the black background, cleared by CoTell alone.
    bool _isTapped = false;
    bool _isLeaving = false;  // a page or the whole story is fading out
};

// Call it once, right after adding the component. The action and the labels must exist before
// CoTell starts, as it uses them without checking.
void TutorialStoryRunner::Begin(std::function<void()> onDone) {
    _onDone = std::move(onDone);
    Build();
    Start(CoTell());
}

void TutorialStoryRunner::Build() {
    Image& bed = Ui::Panel("BlackBed", *this, {}, Color::Black);
    Ui::MakeButton(bed, [this] { _isTapped = true; }).SetNoTints();
    UiRect& texts = Ui::Create("TextRoot", bed, {});
    // The group starts invisible for the first fade, and takes no hits, so taps on the text reach
    // the black button behind it.
    _texts = texts.Node().Add<UiGroup>();
    _texts->SetAlpha(0.0f);
    _texts->SetTakesHits(false);
    _body = Ui::Label("Body", texts, {0.12f, 0.28f, 0.88f, 0.72f}, "",
                      {.size = 34.0f, .color = {0.88f, 0.9f, 0.94f}, .lineSpacing = 1.3f});
    _page = Ui::Label("Page", texts, {0.12f, 0.18f, 0.4f, 0.26f}, "",
                      {.size = 20.0f, .color = Color::White.WithAlpha(0.35f), .alignment = Alignment::MiddleLeft});
    _hint = Ui::Label("Hint", texts, {0.3f, 0.1f, 0.7f, 0.18f}, "", {.size = 20.0f});

    // A canvas of their own lets the skip buttons sort apart from the story and be hidden together
    // while the question is open. It hangs below this node, so it ends with the story.
    Canvas& skips = Ui::Create("TutorialStorySkip", *this, {}).Node().Add<Canvas>();
    skips.SetSortingOrder(CanvasOrders::StorySkip);
    skips.SetTakesHits(true);
    _skips = skips.Node();
    AddSkipButton("SkipStoryBtn", 36.0f, {220.0f, 64.0f}, "跳过剧情", 28.0f, StorySkipFill,
                  &TutorialStoryRunner::SkipStoryOnly);
    AddSkipButton("SkipTutorialBtn", 272.0f, {200.0f, 64.0f}, "跳过教程", 24.0f, TutorialSkipFill,
                  &TutorialStoryRunner::PromptSkipTutorial);
}

// `right` is the distance from the right edge of the screen to that of the button. The first
// covers 36 to 256 units, so the second, starting at 272, leaves a gap of 16.
void TutorialStoryRunner::AddSkipButton(const char* name, float right, Vector2 size, const char* label, float fontSize,
                                        Color fill, void (TutorialStoryRunner::*action)()) {
    constexpr Color Rim{0.92f, 0.94f, 1.0f, 0.98f};
    constexpr float RimWidth = 3.0f, Top = 28.0f;
    constexpr Vector2 Corner{1.0f, 1.0f};
    // The rim is a panel of the full size with the real button inset on it: 220 × 64 leaves 214 ×
    // 58 for the button.
    Image& rim = Ui::Panel(name, *_skips, Ui::Place::At(Corner, size, {-right, -Top}, Corner), Color::White,
                           GameButtonSprite::CreateButton(Rim));
    GameButton::Create("Visual", rim, Ui::Place().Inset(RimWidth), label,
                       {.fill = fill, .label = {.size = fontSize, .bold = true}},
                       [this, action] { (this->*action)(); });
}

// --- Telling ---

detail::WaitAwaiter TutorialStoryRunner::UntilTapOr(double time) const {
    return Until([this, time] { return _isTapped || Clock::RealNow() >= time; });
}

Routine TutorialStoryRunner::CoTell() {
    co_await RealSeconds(BlackAtFirst);
    for (size_t page = 0; page < OpeningStoryPages.size(); ++page) {
        // The first page needs no turn: the wait above was its black screen.
        if (page > 0) co_await CoTurnPage();
        const bool isLast = page + 1 == OpeningStoryPages.size();
        _page->SetText(fmt::format("{} / {}", page + 1, OpeningStoryPages.size()));
        _hint->SetText(isLast ? "点击开始试炼" : "点击继续");
        _hint->SetColor(Color::White.WithAlpha(RestingHint));
        // Emptied before the fade, or the page before would fade in once more. Only the page
        // number and the hint appear with it.
        _body->SetText("");
        for (float passed = 0.0f; passed < FadeIn; passed += Clock::RealDelta()) {
            _texts->SetAlpha(Math::SmoothStep(0.0f, 1.0f, passed / FadeIn));
            co_await NextFrame();
        }
        // The loop stops at the first frame past FadeIn, with the alpha still short of 1.
        _texts->SetAlpha(1.0f);

        // A tap shows the rest of the page at once, the next tap turns it.
        _isTapped = false;
        // Taps made during the fade were dropped just above, so they can't cut the typing short.
        co_await CoType(OpeningStoryPages[page]);
        // Reads and clears in one step: the tap that completed the page must not turn it as well.
        const bool wasHurried = std::exchange(_isTapped, false);
        for (float waited = 0.0f; !_isTapped; waited += Clock::RealDelta()) {
            // Swings between 0.28 and 0.5, starting from 0.39, once in about 3.9 s. After a
            // hurried page the hint keeps its resting alpha.
            const float pulse = 0.28f + 0.22f * (0.5f + 0.5f * std::sin(1.6f * waited));
            if (!wasHurried) _hint->SetColor(Color::White.WithAlpha(pulse));
            co_await NextFrame();
        }
    }
    co_await CoLeave();
}

// The page is taken by value because the routine outlives the call's arguments, and the characters
// point into this very string; it must not change while they are in use.
Routine TutorialStoryRunner::CoType(std::string page) {
    // Pauses are added to a running deadline, not to the current time, so late frames don't add
    // up. With frames of 50 ms, a pause of 65 ms restarted each time would take 100 ms; this way
    // the average stays 65.
    double next = Clock::RealNow();
    const Text::Characters characters(page);
    for (auto character = characters.begin(); character != characters.end() && !_isTapped; ++character) {
        // The rest of the page is there already, black on black, so that no line moves while it is written.
        const size_t shown = static_cast<size_t>(character.Position() - page.data()) + character.ByteLength();
        // The cut is counted in bytes and lies behind the whole current character, since substr
        // would otherwise split one that has several bytes.
        _body->SetText(page.substr(0, shown) + "<color=#000000>" + page.substr(shown) + "</color>");
        next += PauseAfter(*character);
        co_await UntilTapOr(next);
    }
    // Reached after a tap too: this is what shows the rest of the page, without the colour tag.
    _body->SetText(page);
}

Routine TutorialStoryRunner::CoFadeOut(float seconds) {
    // Starts from the present alpha, as a skip may come in the middle of a fade in: from 0.5 it
    // goes on down instead of jumping to 1 first.
    const float from = _texts->Alpha();
    for (float passed = 0.0f; passed < seconds; passed += Clock::RealDelta()) {
        _texts->SetAlpha(Math::Lerp(from, 0.0f, passed / seconds));
        co_await NextFrame();
    }
    _texts->SetAlpha(0.0f);
}

Routine TutorialStoryRunner::CoTurnPage() {
    // Covers the fade and the black pause, during which SkipStoryOnly does nothing. It has to be
    // reset afterwards, or that button would stay dead for the remaining pages.
    _isLeaving = true;
    co_await CoFadeOut(FadeOut);
    co_await RealSeconds(BlackBetweenPages);
    _isLeaving = false;
}

Routine TutorialStoryRunner::CoLeave() {
    _isLeaving = true;
    co_await CoFadeOut(LastFadeOut);
    // Moved into the routine's own frame, because the member belongs to the component that is
    // destroyed next. The action runs last, when the story has already been told to go.
    const std::function<void()> onDone = std::move(_onDone);
    Node().Destroy();
    if (onDone) onDone();
}

// --- The ways past it ---

void TutorialStoryRunner::SkipStoryOnly() {
    // Refuses a second press during the closing fade, which would start that fade again, and also
    // a press while a page turns.
    if (_isLeaving) return;
    // CoTell must end first, or it would go on typing and setting the alpha against the closing
    // fade.
    StopRoutines();
    Start(CoLeave());
}

void TutorialStoryRunner::PromptSkipTutorial() {
    // Hides both ways out while the question is open. The routine isn't stopped, so typing goes on
    // behind the card.
    _skips->SetActive(false);
    // References instead of `this`: the story may be gone by the time the answer comes, and each
    // answer checks its node first.
    const Ref<SceneNode> story = Node(), skips = _skips;
    TutorialGuideOverlay::Show({
        .title = "跳过新手指引？",
        .body = "确定后不再镂空词库、不再强制准备页教学、也不再弹局内引导。掌握进度不会被清空。\n\n"
                "可在设置里「重置教学内容」再看一遍。",
        .onContinue =
            [story] {
                // Destroys the story directly and not through CoLeave, which is why the action
                // given to Begin doesn't run here.
                TutorialConfig::ApplyOpeningSkipTutorial();
                if (story) story->Destroy();
                Scenes::Load("MainMenu");
            },
        .confirmLabel = "确认跳过(不推荐)",
        .onCancel =
            [skips] {
                if (skips) skips->SetActive(true);
            },
        .sortingOrder = CanvasOrders::TeachReset,
    });
}

}  // namespace

void TutorialStoryOverlay::Show(std::function<void()> onStartTrial) {
    Canvas& canvas = Canvas::Create(ObjectName, CanvasOrders::Story, 0.0f);
    // The runner sits on the canvas's own node, so destroying its node removes the whole story.
    canvas.Node().Add<TutorialStoryRunner>().Begin(std::move(onStartTrial));
}
