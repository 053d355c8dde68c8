/*
 * Builds windows and the parts inside them. Both forms of Modal end in AsModal, which sets the
 * canvas up to take presses and adds FadeIn; that component is also the mark by which
 * IsModalOpenOver finds windows. A press on the dimmed area runs onPressBeside, unless a Card lies
 * there and swallows it. All windows write to the shared s_last while they are open, which tells a
 * new window whether it replaces another.
 */
#include "UI/Kit.h"

#include <algorithm>

#include "Engine/Base/SharedState.h"
#include "Engine/Base/Text.h"
#include "Engine/UI/UiGroup.h"
#include "UI/HudArt.h"
#include "UI/UiAudio.h"

namespace {

constexpr Color NearlyClear{0.0f, 0.0f, 0.0f, 0.01f};  // invisible, but catches drags
constexpr Color BarTrack = UiPalette::P03.WithAlpha(0.95f), BarHandle = UiPalette::P12.WithAlpha(0.98f);
constexpr float HeaderIndent = 0.04f, BandIndent = 0.03f;
constexpr Kit::Edge BandEdge{.chamfer = 2, .border = 0};
constexpr float FadeInSeconds = 0.1f, FirstAlpha = 0.45f;

struct LastWindow {
    Ref<Component> window;
    // Starts at -2 so that even in frame 0 the gap is 2, and the first window fades in.
    int64_t frame = -2;  // the last one in which it was open
};
SceneState<LastWindow> s_last;

// Fades a window in: one that appears from one frame to the next startles players. It takes presses from its first
// frame on.
class FadeIn : public Component {
public:
    // Starting with the whole fade time already spent means full strength at once; starting at 0
    // means FirstAlpha.
    void OnEnable() override { Show(TakesAnothersPlace() ? FadeInSeconds : 0.0f); }
    void OnFrame() override {
        *s_last = {*this, Clock::FrameCount()};
        if (_shownFor < FadeInSeconds) Show(_shownFor + Clock::RealDelta());
    }

private:
    // Whether another window closed just now. Then this one begins at full strength, or what lies behind both would
    // flash up in between.
    static bool TakesAnothersPlace() {
        // A window that is still open isn't being replaced: the new one comes on top of it and
        // fades in.
        const bool isOpen = s_last->window && s_last->window->IsActive();
        // The old window may have had its last frame in this frame or the one before. Last seen in
        // frame 100, it counts in 101 but no longer in 102.
        return !isOpen && Clock::FrameCount() - s_last->frame <= 1;
    }
    void Show(float seconds) {
        _shownFor = seconds;
        // Clamped, since the last step usually overshoots. Halfway, at 0.05 seconds, the alpha is
        // 0.725.
        const float share = Math::Clamp01(seconds / FadeInSeconds);
        Node().GetOrAdd<UiGroup>().SetAlpha(Math::Lerp(FirstAlpha, 1.0f, share));
    }

    float _shownFor = 0.0f;
};

Image& Box(std::string name, Ui::Parent parent, const Ui::Place& place, const SpritePtr& sprite) {
    Image& box = Ui::Panel(std::move(name), parent, place, Color::White, sprite);
    // Decoration lets presses through to what lies beneath; Card switches this on again.
    box.SetHitTarget(false);
    return box;
}

Image& AddTitle(Image& box, const std::string& title, Ui::LabelLook look, float indent) {
    look.alignment = Alignment::MiddleLeft;
    Ui::Label("Title", box, {indent, 0.0f, 1.0f - indent, 1.0f}, title, look);
    return box;
}

// Takes presses without changing its colour.
void CatchPresses(Image& image, std::function<void()> action) {
    // A button needs a hit target, and boxes come without one. With a null action the press is
    // still caught, and nothing happens.
    image.SetHitTarget(true);
    Ui::MakeButton(image, std::move(action)).SetNoTints();
}

Image& AsModal(Canvas& canvas, Image& image, int sortingOrder, std::function<void()> onPressBeside) {
    // The canvas of a nested window is added bare and gets its order only here.
    canvas.SetSortingOrder(sortingOrder);
    canvas.SetTakesHits(true);
    image.Node().Add<FadeIn>();
    // Without an action the dimmed area gets neither a button nor the cancel sound.
    if (!onPressBeside) return image;
    CatchPresses(image, std::move(onPressBeside));
    UiAudio::Bind(image.Node().Get<Button>(), UiAudio::Kind::Cancel);
    return image;
}

}  // namespace

Image& Kit::LightBox(std::string name, Ui::Parent parent, const Ui::Place& place, Color fill, Edge edge) {
    return Box(std::move(name), parent, place, HudArt::GetLightOutlineBox(fill, edge.chamfer, edge.border));
}

Image& Kit::OutlineBox(std::string name, Ui::Parent parent, const Ui::Place& place, Color fill, Edge edge) {
    return Box(std::move(name), parent, place, HudArt::GetOutlineBox(fill, {}, edge.chamfer, edge.border));
}

Image& Kit::Header(Ui::Parent card, const Ui::Place& place, const std::string& title, Ui::LabelLook look) {
    return AddTitle(LightBox("Header", card, place, UiPalette::SurfaceDeep), title, look, HeaderIndent);
}

Image& Kit::Band(std::string name, Ui::Parent parent, const Ui::Place& place, Color fill, const std::string& title,
                 Ui::LabelLook look) {
    return AddTitle(OutlineBox(std::move(name), parent, place, fill, BandEdge), title, look, BandIndent);
}

Image& Kit::Modal(std::string name, Ui::Parent parent, int sortingOrder, Color dim,
                  std::function<void()> onPressBeside) {
    Image& image = Ui::Panel(std::move(name), parent, {}, dim);
    return AsModal(image.Node().Add<Canvas>(), image, sortingOrder, std::move(onPressBeside));
}

Image& Kit::Modal(std::string name, int sortingOrder, Color dim, std::function<void()> onPressBeside) {
    // Opening a window again replaces it instead of stacking a second one. Whatever node is found
    // under this name is destroyed, so the name must belong to this window alone. The lookup comes
    // before the name is moved away.
    if (SceneNode* open = Scene::FindNode(name)) open->Destroy();
    Canvas& canvas = Canvas::Create(std::move(name), sortingOrder);
    Image& image = canvas.Node().Add<Image>();
    image.SetColor(dim);
    return AsModal(canvas, image, sortingOrder, std::move(onPressBeside));
}

bool Kit::IsModalOpenOver(int sortingOrder) {
    return std::ranges::any_of(Scene::FindAll<FadeIn>(), [&](const FadeIn* window) {
        // Every FadeIn sits on a node with a canvas, because AsModal alone adds it. A window of
        // exactly this order doesn't count as over it.
        return window->Get<Canvas>()->SortingOrder() > sortingOrder;
    });
}

Image& Kit::Card(std::string name, Ui::Parent modal, const Ui::Place& place, Color fill, Edge edge) {
    Image& card = OutlineBox(std::move(name), modal, place, fill, edge);
    // Otherwise a press on the card would land on the dimmed area behind it and run its action.
    CatchPresses(card, nullptr);
    return card;
}

ScrollView& Kit::List(Ui::Parent frame, const ListLook& look) {
    // The background has to catch drags that begin between the rows.
    ScrollView& view = Ui::Scroll(frame, look.viewport, NearlyClear, look.wheelStep);
    if (look.barWidth > 0.0f) Ui::AddScrollBar(view, look.barWidth, BarTrack, BarHandle);
    Ui::Column(*view.Content(), {.padding = look.padding,
                                 .spacing = look.spacing,
                                 .controlWidth = true,
                                 .controlHeight = true,
                                 .stretchWidth = true});
    // The content grows as high as its rows, which gives the view something to scroll; its width
    // is left alone.
    view.Content()->Node().GetOrAdd<SizeFitter>().SetFit(false, true);
    return view;
}

void Kit::Reach(Ui::Parent pressed, float beside) {
    // The negative inset makes this child larger than its parent: 12 lets it jut out by 12, which
    // widens the area that can be pressed without changing the look.
    Ui::Panel("Reach", pressed, Ui::Place().Inset(-beside), Color::Clear);
}

UiText& Kit::Paragraph(std::string name, Ui::Parent list, std::string text, Ui::LabelLook look, float smallestHeight) {
    UiText& paragraph = Ui::Label(std::move(name), list, {}, std::move(text), look);
    // Without a positive height the paragraph gets no minimum here.
    if (smallestHeight > 0.0f) paragraph.Node().GetOrAdd<LayoutElement>().SetMinimum(-1.0f, smallestHeight);
    return paragraph;
}

TextField& Kit::Input(std::string name, Ui::Parent parent, const Ui::Place& place, const std::string& hint, int limit) {
    constexpr float Margin = 14.0f;
    // Hint and text share this place, so typed words begin exactly where the hint stood.
    const Ui::Place inner = Ui::Place().Inset(Margin, 4.0f, Margin, 4.0f);
    Image& line = Ui::Panel(std::move(name), parent, place, UiPalette::SurfaceDeep);
    UiText& placeholder =
        Ui::Label("Placeholder", line, inner, hint,
                  {.size = 24.0f, .color = UiPalette::TextWeak.WithAlpha(0.7f), .alignment = Alignment::MiddleLeft});
    UiText& text =
        Ui::Label("Text", line, inner, "",
                  {.size = 26.0f, .color = UiPalette::TextPrimary, .alignment = Alignment::MiddleLeft, .bold = true});
    auto& field = line.Node().Add<TextField>();
    field.SetParts(&text, &placeholder);
    field.SetLimit(limit);
    return field;
}

// The full-width signs look similar but can't open a tag: "a<b" becomes "a＜b". Each takes three
// bytes in UTF-8, so the result can be longer than the input.
std::string Kit::Escape(std::string_view text) { return Text::Replace(Text::Replace(text, "<", "＜"), ">", "＞"); }
