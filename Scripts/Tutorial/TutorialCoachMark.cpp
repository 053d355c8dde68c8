/*
 * Darkens the screen except for a hole around one or more UI elements and puts a bubble with a tip
 * beside it. Show builds the parts once; from then on OnLateFrame calls Follow, which looks for
 * the hole and lays the parts around it anew, and afterwards checks whether the mark is done.
 * _hole keeps the last place found and _lostFor the time since then. Close takes the parts away,
 * leaves the dark to fade and calls onClosed last. A mark that ShowOrFallback makes without a
 * target has no parts, so _all is empty and it merely waits for its end.
 */
#include "Tutorial/TutorialCoachMark.h"

#include <algorithm>
#include <cmath>

#include "Engine/UI/Ui.h"
#include "Tutorial/TutorialArt.h"
#include "Tutorial/TutorialGuideOverlay.h"
#include "Tutorial/TutorialPause.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/UiPalette.h"

namespace {

using Mode = TutorialCoachMark::Mode;

// Canvas units and real seconds.
constexpr float HolePad = 10.0f, SmallestHole = 8.0f;
// Centred on 0, 0, which is the middle of the screen for elements anchored there.
constexpr Rect HoleWithoutTarget{-120.0f, -80.0f, 240.0f, 160.0f};
constexpr float TargetMayCome = 0.45f;  // without a target for so long, the hole goes to the middle of the screen
constexpr float TargetIsGone = 2.0f;    // without a target for so long, a ForceAction mark closes
constexpr float FadeInSeconds = 0.15f, FadeOutSeconds = 0.25f;

constexpr float BubbleWidth = 530.0f, BubbleMargin = 26.0f, TipMargin = 19.0f, ButtonWidth = 233.0f,
                ButtonHeight = 66.0f;
constexpr float FlatBubbleWidth = 1100.0f;
constexpr float BubbleDistance = 20.0f, ArrowDistance = 8.0f, FingerDistance = 6.0f, FingerSwing = 8.0f;
constexpr float RoomBesideBubble = 40.0f, ScreenMargin = 20.0f;
constexpr Vector2 FingerSize{36.0f, 28.0f}, ArrowSize{26.0f, 26.0f};

// What a mode decides about the looks. Without a button the bubble also keeps no room for one and
// lets clicks through.
struct Look {
    float dim;
    const char* button;  // none: Settings::until closes it
    Color buttonColor;
};
Look LookOf(Mode mode) {
    switch (mode) {
        case Mode::Acknowledge: return {0.72f, "下一步", UiPalette::Cta};
        case Mode::ForceAction: return {0.72f, nullptr, {}};
        case Mode::Soft: return {0.45f, "关闭", UiPalette::P03};
    }
    return {};
}

// Fades out the dark of a closed coach mark, so that the screen doesn't flicker between two steps.
class FadingDark : public Component {
public:
    void OnFrame() override {
        auto& all = *Get<UiGroup>();
        // Starts from the alpha the mark had reached: a full one takes 0.25 s, one closed halfway
        // through its fade-in half of that.
        all.SetAlpha(all.Alpha() - Clock::RealDelta() / FadeOutSeconds);
        if (all.Alpha() <= 0.0f) Node().Destroy();
    }
};

// A place without size, for parts that get their real one from Cover or FitBubble.
Ui::Place Nowhere() { return Ui::Place::At({0.5f, 0.5f}, {}); }
// All elements are anchored to the middle of the screen.
void Cover(UiRect& element, const Rect& area) { element.SetOffsets(area.Min(), Math::Max(area.Min(), area.Max())); }

bool IsSeen(const UiRect& target) {
    // An inactive target isn't asked for its canvas, and one without a canvas counts as unseen.
    const Canvas* canvas = target.Node().IsActive() ? target.RootCanvas() : nullptr;
    return canvas && canvas->IsVisible();
}

}  // namespace

// --- Opening and closing ---

TutorialCoachMark::Handle TutorialCoachMark::Show(Targets targets, std::string tip, Settings settings) {
    SceneNode& root = Canvas::Create("TutorialCoachMark", settings.sortingOrder).Node();
    auto& mark = root.Add<TutorialCoachMark>();
    mark._targets = std::move(targets);
    mark._settings = std::move(settings);
    // Build and Follow read the settings and the targets, so those are set before. Follow runs
    // here already, or the parts would have no place until the next OnLateFrame.
    mark.Build(tip);
    if (mark._settings.pausesGameplay) root.Add<TutorialPause>();
    mark.Follow();
    return mark;
}

TutorialCoachMark::Handle TutorialCoachMark::ShowOrFallback(UiRect* target, std::string tip, Settings settings,
                                                            std::string titleFallback) {
    if (target) return Show({target}, std::move(tip), std::move(settings));

    SceneNode* root = nullptr;
    // Nothing is shown here. The bare node carries a mark that closes when until is true, or after
    // TargetIsGone, since without parts nothing ever resets _lostFor.
    if (settings.mode == Mode::ForceAction && settings.until) {
        // Doesn't pause the battle: nothing on the screen would tell why it stands still.
        root = &SceneNode::Create("TutorialCoachFallbackHost");
    } else {
        root = TutorialGuideOverlay::Show({.title = titleFallback.empty() ? "提示" : std::move(titleFallback),
                                           .body = std::move(tip),
                                           .isBlocking = settings.mode != Mode::Soft,
                                           .onContinue = settings.onClosed,
                                           .sortingOrder = CanvasOrders::CoachMarkCard})
                   .Get();
        if (settings.pausesGameplay) root->Add<TutorialPause>();
        settings.mode = Mode::Acknowledge;  // ForceAction would close it after 2 s without a target
    }
    // Joins the node of the card or the bare host without Build, so Close destroys that whole node
    // instead of fading it.
    auto& mark = root->Add<TutorialCoachMark>();
    mark._settings = std::move(settings);
    return mark;
}

void TutorialCoachMark::Close() {
    if (IsDestroyed()) return;
    // Moved out first, for closing destroys the mark and its settings with it. The call comes
    // last, so that it may open the next mark.
    const std::function<void()> onClosed = std::move(_settings.onClosed);
    if (_all) {
        LeaveDark();
    } else {
        Node().Destroy();
    }
    if (onClosed) onClosed();
}

// Keeps the node with the four dark panels and the hole's edge, and removes the rest. The group
// stops taking hits and the pause ends at once, so the player can go on while the dark still
// fades. Only this component is destroyed at the end; FadingDark removes the node.
void TutorialCoachMark::LeaveDark() {
    for (const Ref<UiRect>& part : {_bubble, _arrow, _finger}) part->Node().Destroy();
    _frame->Node().Destroy();
    _all->SetTakesHits(false);
    if (auto* pause = Get<TutorialPause>()) pause->Destroy();
    Node().Add<FadingDark>();
    Destroy();
}

void TutorialCoachMark::CloseAll() {
    for (const Handle mark : Scene::FindAll<TutorialCoachMark>()) {
        // Closing one mark runs its callback, which may close others in the list, so each handle
        // is checked just before its use.
        if (mark) mark->Close();
    }
}

// Leaves _hole as it is: the parts stay at the old place until a new target is found.
void TutorialCoachMark::Retarget(UiRect* target) { _targets = target ? Targets{target} : Targets{}; }

void TutorialCoachMark::ScrollToReveal(UiRect* element, float margin) {
    if (ScrollView* list = element ? element->GetInParents<ScrollView>() : nullptr) list->Reveal(*element, margin);
}

// --- What it is made of ---

void TutorialCoachMark::Build(const std::string& tip) {
    // The group's alpha, interactivity and hits apply to all parts together. It starts at 0 and
    // ShowAround fades it in.
    _all = Node().Add<UiGroup>();
    _all->SetAlpha(0.0f);
    const Color dark = Color::Black.WithAlpha(LookOf(_settings.mode).dim);
    constexpr const char* Names[] = {"DimTop", "DimBottom", "DimLeft", "DimRight"};
    // Four panels around the hole instead of one with a gap, so that the hole itself stays free
    // for clicks.
    for (int side = 0; side < 4; ++side) _dim[side] = Ui::Panel(Names[side], *this, Nowhere(), dark).Rect();

    Image& edge = Ui::Panel("HoleEdge", *this, Nowhere(), dark, TutorialArt::HoleEdge());
    // It lies over the hole and would otherwise catch the clicks meant for the target.
    edge.SetHitTarget(false);
    _edge = edge.Rect();

    _frame = Ui::Panel("HoleFrame", *this, Nowhere(), Color::White, TutorialArt::HoleFrame());
    // As a hit target the frame covers the hole, so clicks don't reach the target. That is wanted
    // when the hole has its own action, or when the button alone is to close the mark. In other
    // cases the frame lets them through.
    _frame->SetHitTarget(_settings.onHoleClicked || (_settings.mode == Mode::Acknowledge && !_settings.until));
    if (_settings.onHoleClicked) Ui::MakeButton(*_frame, _settings.onHoleClicked).SetNoTints();

    BuildBubble(tip);
    _arrow = Ui::Picture("Arrow", *this, Ui::Place::At({0.5f, 0.5f}, ArrowSize), TutorialArt::Arrow()).Rect();
    _finger =
        Ui::Picture("Finger", *this, Ui::Place::At({0.5f, 0.5f}, FingerSize, {}, {0.5f, 1.0f}), TutorialArt::Hand())
            .Rect();
}

void TutorialCoachMark::BuildBubble(const std::string& tip) {
    const Look look = LookOf(_settings.mode);
    Image& bubble =
        Ui::Panel("Bubble", *this, Nowhere(), Color::White, GameButtonSprite::CreateButton(UiPalette::SurfaceMain));
    bubble.SetHitTarget(look.button != nullptr);
    _tip = Ui::Label(
        "Tip", bubble, {}, tip,
        {.size = 28.0f, .color = UiPalette::TextPrimary, .alignment = Alignment::TopLeft, .lineSpacing = 1.15f});
    if (look.button) {
        GameButton::Create("Ack", bubble,
                           Ui::Place::At({0.5f, 0.0f}, {ButtonWidth, ButtonHeight}, {0.0f, BubbleMargin}, {0.5f, 0.0f}),
                           _settings.ackLabel.empty() ? look.button : _settings.ackLabel,
                           {.fill = look.buttonColor, .label = {.size = 25.0f, .bold = true}}, [this] { Close(); });
    }
    _bubble = bubble.Rect();
    FitBubble(BubbleWidth);
    // PlaceBubble chooses a side by this size and not by the present one. Measured by the flat
    // bubble, the choice could change from frame to frame.
    _usualBubble = _bubble->Size();
}

// No wider than its longest line, so that it hides as little as possible.
void TutorialCoachMark::FitBubble(float widest) {
    // PlaceBubble calls this in every frame, while the text needs to be measured only when the
    // width changes.
    if (_fittedTo == widest) return;
    _fittedTo = widest;
    const bool hasButton = LookOf(_settings.mode).button;
    // With 530 the text gets 530 - 52 = 478 units. A button takes 66 + 52 = 118 below it, so 60
    // units of text make the bubble 19 + 60 + 118 = 197 high.
    const float room = widest - 2.0f * BubbleMargin;
    const float below = hasButton ? ButtonHeight + 2.0f * BubbleMargin : TipMargin;
    const float height = TipMargin + _tip->PreferredHeight(room) + below;
    _bubble->SetSizeBeyondAnchors({widest, height});
    _tip->Rect().Fill(BubbleMargin, below, BubbleMargin, TipMargin);

    const float text = _tip->RenderedSize().x;
    // A longest line of 300 gives a width of 352. One of 100 is widened to the button's 233 and
    // gives 285, and the text then starts at 0.5 * (285 - 100) = 92.5.
    const float width = std::max(text, hasButton ? ButtonWidth : 0.0f) + 2.0f * BubbleMargin;
    const float beside = 0.5f * (width - text);
    _bubble->SetSizeBeyondAnchors({width, height});
    // The label stays as wide as it was when its lines were measured: in a narrower one they might break elsewhere.
    _tip->Rect().Fill(beside, below, width - beside - room, TipMargin);
}

// --- The hole ---

void TutorialCoachMark::OnLateFrame() {
    // Counted up first; Follow sets it back to 0 in each frame in which it finds a target. Real
    // time, for the mark may itself have paused the game.
    _lostFor += Clock::RealDelta();
    Follow();
    const bool isDone = _settings.until && _settings.until();
    const bool isHopeless = _settings.mode == Mode::ForceAction && _lostFor >= TargetIsGone;
    // Comes last, for Close destroys this component.
    if (isDone || isHopeless) Close();
}

void TutorialCoachMark::Follow() {
    // A mark without parts has nothing to place, and its _lostFor runs on.
    if (!_all) return;
    // The player can scroll a list through the hole. It is scrolled back as far as the target needs to stay visible.
    if (_targets.size() == 1 && _targets[0] && IsSeen(*_targets[0])) ScrollToReveal(_targets[0].Get(), HolePad);
    if (const std::optional<Rect> found = FindHole()) {
        _hole = found;
        _lostFor = 0.0f;
    }
    const bool mayStillCome = HasTargets() && _lostFor < TargetMayCome;
    // Once a hole was found the mark stays shown there, even if its target goes. Before that it
    // stays hidden and lets clicks through while a target may still come; after 0.45 s, or at once
    // without any targets, it takes HoleWithoutTarget.
    const bool isShown = _hole || !mayStillCome;
    _all->SetInteractable(isShown);
    _all->SetTakesHits(isShown);
    if (isShown) ShowAround(_hole.value_or(HoleWithoutTarget));
}

bool TutorialCoachMark::HasTargets() const {
    return std::ranges::any_of(_targets, [](const Ref<UiRect>& target) { return static_cast<bool>(target); });
}

std::optional<Rect> TutorialCoachMark::FindHole() const {
    // Brings the layout up to date, also after the scrolling in Follow, or the bounds would be
    // those from before.
    Canvas::UpdateAll();
    std::optional<Rect> hole;
    const UiRect& screen = *Node().Rect();
    for (const Ref<UiRect>& target : _targets) {
        if (!target || !IsSeen(*target)) continue;
        const Rect bounds = screen.BoundsOf(*target);
        // One hole around all visible targets together, including what lies between them.
        hole = hole ? hole->Including(bounds) : bounds;
    }
    if (!hole) return std::nullopt;
    hole = hole->GrownBy({HolePad, HolePad});
    // At least 8 by 8 units must lie on the screen. A target that ends 5 units beyond the left
    // edge shows 5 units of its padding and doesn't count. The hole itself is returned uncut.
    const Vector2 seen = hole->CutTo(screen.LocalRect()).Size();
    return seen.x >= SmallestHole && seen.y >= SmallestHole ? hole : std::nullopt;
}

void TutorialCoachMark::ShowAround(const Rect& hole) {
    _shownFor += Clock::RealDelta();
    _all->SetAlpha(Math::MoveTowards(_all->Alpha(), 1.0f, Clock::RealDelta() / FadeInSeconds));

    const Vector2 half = 0.5f * Node().Rect()->Size(), low = hole.Min(), high = hole.Max();
    // The upper and lower panels span the whole width, the side ones just the hole's height, so
    // that none overlap and darken twice. If the hole sticks out, Cover keeps the panel from
    // turning over: from 550 up to a screen edge at 540 it gets no height.
    Cover(*_dim[0], Rect::FromMinMax({-half.x, high.y}, half));
    Cover(*_dim[1], Rect::FromMinMax(-half, {half.x, low.y}));
    Cover(*_dim[2], Rect::FromMinMax({-half.x, low.y}, {low.x, high.y}));
    Cover(*_dim[3], Rect::FromMinMax({high.x, low.y}, {half.x, high.y}));
    Cover(*_edge, hole);
    Cover(_frame->Rect(), hole);
    // Swings between 0.2 and 0.9.
    _frame->SetColor(Color::White.WithAlpha(0.55f + 0.35f * std::sin(4.0f * _shownFor)));
    _finger->SetAnchoredPosition({hole.Center().x, low.y - FingerDistance + FingerSwing * std::sin(5.0f * _shownFor)});
    // Reckoned with the lowest point of the swing, 6 + 8 + 28 = 42 units below the hole, so that
    // the finger doesn't come and go while it moves.
    _finger->Node().SetActive(low.y - FingerDistance - FingerSwing - FingerSize.y >= -half.y);  // whole, or not at all
    PlaceBubble(hole);
}

// The highest y for a bubble at this x: below the button that ends the teaching it is that button's lower edge.
float TutorialCoachMark::TopOfScreen(float x) const {
    const UiRect& screen = *Node().Rect();
    const UiRect* skip = TutorialSkipChrome::Button();
    const Rect taken = skip ? screen.BoundsOf(*skip) : Rect{};
    // Whether the two overlap sideways: a bubble 400 wide and a button 200 wide do when their
    // centres are less than 300 apart.
    const bool isBelow = skip && std::fabs(x - taken.Center().x) < 0.5f * (_bubble->Width() + taken.width);
    return isBelow ? taken.y : 0.5f * screen.Height();
}

// Above, below, right or left of the hole: the first side with enough room.
void TutorialCoachMark::PlaceBubble(const Rect& hole) {
    const Vector2 half = 0.5f * Node().Rect()->Size(), size = _usualBubble, middle = hole.Center();
    const Vector2 low = hole.Min(), high = hole.Max();
    const auto placeAt = [&](Vector2 place, float width = BubbleWidth) {
        // Fitted first, for the height and TopOfScreen below depend on the present width.
        FitBubble(width);
        // On a screen 1080 high a bubble of 197 stays between -421.5 and 421.5. If it is too tall
        // for the room, the max keeps the bounds in order and the bubble stands at the lowest
        // place.
        const float lowest = 0.5f * _bubble->Height() - half.y + ScreenMargin;
        const float highest = TopOfScreen(place.x) - 0.5f * _bubble->Height() - ScreenMargin;
        _bubble->SetAnchoredPosition({place.x, Math::Clamp(place.y, lowest, std::max(lowest, highest))});
        _arrow->Node().SetActive(false);
    };
    // Has to follow placeAt, which hides the arrow for the sides that don't use one.
    const auto pointAt = [&](Vector2 place, float turn) {
        _arrow->SetAnchoredPosition(place);
        _arrow->Node().SetLocalRotation(turn);
        _arrow->Node().SetActive(true);
    };

    // The 40 are BubbleDistance towards the hole and ScreenMargin beyond the bubble: one 197 high
    // needs 237 above or below.
    const Vector2 wanted = size + Vector2{RoomBesideBubble, RoomBesideBubble};
    // Keeps the bubble on the screen: with half a width of 960 and a bubble of 352 its centre goes
    // no further than 764. On a very narrow screen the reach is 0 and it stays centred.
    const float reach = std::max(half.x - 0.5f * size.x - ScreenMargin, 0.0f);
    const float x = Math::Clamp(middle.x, -reach, reach);
    if (TopOfScreen(x) - high.y >= wanted.y) {
        // Keeps the arrow under the bubble when that can't follow the hole. With the bubble at 764
        // and a reach of 176 - 26 = 150, a hole at 930 gets its arrow at 914.
        const float arrowReach = 0.5f * size.x - ArrowSize.x;
        placeAt({x, high.y + BubbleDistance + 0.5f * size.y});
        pointAt({Math::Clamp(middle.x, x - arrowReach, x + arrowReach), high.y + ArrowDistance}, 0.0f);
    } else if (low.y + half.y >= wanted.y) {
        placeAt({x, low.y - BubbleDistance - 0.5f * size.y});  // the finger points there, so there is no arrow
    } else if (half.x - high.x >= wanted.x) {
        placeAt({high.x + BubbleDistance + 0.5f * size.x, middle.y});
        // The picture points down, so -90 turns it to the left, towards the hole, and 90 in the
        // next case to the right.
        pointAt({high.x + ArrowDistance, middle.y}, -90.0f);
    } else if (low.x + half.x >= wanted.x) {
        placeAt({low.x - BubbleDistance - 0.5f * size.x, middle.y});
        pointAt({low.x - ArrowDistance, middle.y}, 90.0f);
    } else {
        // At the top of the screen, over the target's upper edge, and so flat that it covers no more than a header: at its
        // right end, for titles stand at the left.
        FitBubble(FlatBubbleWidth);
        // The right edges of bubble and hole meet, unless the screen's margin comes first. The
        // height asked for is the screen's edge, which placeAt brings down to the highest place
        // allowed.
        placeAt({std::min(high.x, half.x - ScreenMargin) - 0.5f * _bubble->Width(), half.y}, FlatBubbleWidth);
    }
}
