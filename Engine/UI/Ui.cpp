/*
 * Builds interface elements in one call by making a child node, placing its rect and adding
 * components that are already set up. Panel, Picture and Label start from Create with a Place;
 * MakeButton, Outline and Shadow add to the node of a graphic that exists. Scroll and AddScrollBar
 * combine several elements, and Scroll has to come first because the bar is joined to the view's
 * existing parts. No state is kept here: the returned references point at components in the node
 * tree.
 */
#include "Engine/UI/Ui.h"

Ui::Place Ui::Place::At(Vector2 anchor, Vector2 size, Vector2 position, Vector2 pivot) {
    Place place;
    place.anchorMin = place.anchorMax = anchor;
    place.pivot = pivot;
    // Turns a size and a point into offsets from the anchor. A size of 100 × 40 at {10, 0} with a
    // centred pivot gives {-40, -20} and {60, 20}.
    place.offsetMin = position - pivot * size;
    place.offsetMax = place.offsetMin + size;
    return place;
}

Ui::Place Ui::Place::Inset(float left, float bottom, float right, float top) const {
    Place place = *this;
    place.offsetMin += Vector2{left, bottom};
    // Subtracted, so that positive numbers move the right and top edges inwards too. Insets of an
    // inset place add up.
    place.offsetMax -= Vector2{right, top};
    return place;
}

UiRect& Ui::Create(std::string name, SceneNode& parent) {
    return SceneNode::Create(std::move(name), &parent).Add<UiRect>();
}

UiRect& Ui::Create(std::string name, Parent parent, const Place& place) {
    UiRect& rect = Create(std::move(name), parent.node);
    rect.SetPivot(place.pivot);
    rect.SetAnchors(place.anchorMin, place.anchorMax);
    rect.SetOffsets(place.offsetMin, place.offsetMax);
    return rect;
}

Image& Ui::Panel(std::string name, Parent parent, const Place& place, Color color, SpritePtr sprite) {
    auto& image = Create(std::move(name), parent, place).Node().Add<Image>();
    image.SetColor(color);
    // Tested before the sprite is moved away in the next line; a plain rectangle keeps the default
    // type.
    if (sprite) image.SetType(Image::Type::Sliced);
    image.SetSprite(std::move(sprite));
    return image;
}

Image& Ui::Picture(std::string name, Parent parent, const Place& place, SpritePtr sprite, Color color) {
    auto& image = Create(std::move(name), parent, place).Node().Add<Image>();
    image.SetColor(color);
    image.SetSprite(std::move(sprite));
    image.SetKeepAspect(true);
    image.SetHitTarget(false);
    return image;
}

UiText& Ui::Label(std::string name, Parent parent, const Place& place, std::string text, const LabelLook& look) {
    auto& label = Create(std::move(name), parent, place).Node().Add<UiText>();
    TextStyle style;
    style.font = look.font;
    style.size = look.size;
    style.alignment = look.alignment;
    style.bold = look.bold;
    style.wrap = look.wrap;
    style.overflow = look.overflow;
    style.lineSpacing = look.lineSpacing;
    style.extraLineSpacing = look.extraLineSpacing;
    style.tags = look.tags;
    // A size of 34 with a smallest of 20 lets the text fit between 20 and 34. At 0 the style's own
    // defaults for fitting stay.
    if (look.smallest > 0.0f) {
        style.smallestFit = look.smallest;
        style.largestFit = look.size;
    }
    label.SetStyle(style);
    label.SetColor(look.color);
    label.SetText(std::move(text));
    label.SetHitTarget(false);
    return label;
}

Button& Ui::MakeButton(Graphic& background, std::function<void()> action) {
    auto& button = background.Node().Add<Button>();
    button.SetTarget(&background);
    // Calling an empty std::function throws, so none is added; handlers can still be added through
    // Clicked.
    if (action) button.Clicked().Add(std::move(action));
    return button;
}

void Ui::Outline(Graphic& graphic, Color color, Vector2 offset) {
    auto& effect = graphic.Node().Add<OutlineEffect>();
    effect.SetColor(color);
    effect.SetOffset(offset);
}

void Ui::Shadow(Graphic& graphic, Color color, Vector2 offset) {
    auto& effect = graphic.Node().Add<ShadowEffect>();
    effect.SetColor(color);
    effect.SetOffset(offset);
}

namespace {

LayoutGroup& Arrange(LayoutGroup& group, const Ui::Arrangement& arrangement) {
    group.SetPadding(arrangement.padding);
    group.SetSpacing(arrangement.spacing);
    group.SetAlignment(arrangement.alignment);
    group.SetControl(arrangement.controlWidth, arrangement.controlHeight);
    group.SetStretch(arrangement.stretchWidth, arrangement.stretchHeight);
    return group;
}

}  // namespace

LayoutGroup& Ui::Column(UiRect& rect, const Arrangement& arrangement) {
    // A second call on the same rect changes the layout that is there and doesn't add another.
    return Arrange(rect.Node().GetOrAdd<ColumnLayout>(), arrangement);
}
LayoutGroup& Ui::Row(UiRect& rect, const Arrangement& arrangement) {
    return Arrange(rect.Node().GetOrAdd<RowLayout>(), arrangement);
}

LayoutElement& Ui::Height(Parent element, float height) {
    auto& wishes = element.node.GetOrAdd<LayoutElement>();
    // The setters take both axes, so the width is passed back as it was read. Minimum and
    // preferred height are equal and the flexible part is 0, so the element asks for exactly this
    // height.
    wishes.SetMinimum(wishes.Minimum().x, height);
    wishes.SetPreferred(wishes.Preferred().x, height);
    wishes.SetFlexible(wishes.Flexible().x, 0.0f);
    return wishes;
}

ScrollView& Ui::Scroll(Parent frame, const Place& place, Color viewportColor, float wheelStep) {
    Image& viewport = Panel("Viewport", frame, place, viewportColor);
    viewport.Node().Add<RectMask>();
    // Both vertical anchors lie on the viewport's upper edge, so the content is as wide as the
    // viewport and starts with no height. With the pivot at the top, content that becomes 500 high
    // reaches 500 downwards.
    Place hanging(0.0f, 1.0f, 1.0f, 1.0f);
    hanging.pivot = {0.5f, 1.0f};
    UiRect& content = Create("Content", viewport, hanging);
    auto& view = frame.node.GetOrAdd<ScrollView>();
    view.SetParts(&viewport.Rect(), &content);
    view.SetWheelStep(wheelStep);
    return view;
}

LongList& Ui::Rows(std::string name, Parent column, LongList::Rows rows) {
    auto& list = Create(std::move(name), column, {}).Node().Add<LongList>();
    list.Show(std::move(rows));
    return list;
}

ScrollBar& Ui::AddScrollBar(ScrollView& view, float width, Color track, Color handle, const Place& sliding) {
    // Both horizontal anchors lie on the right edge, and the left offset of -width pulls the bar
    // inwards: a width of 12 covers the last 12 units.
    Place edge(1.0f, 0.0f, 1.0f, 1.0f);
    edge.pivot = {1.0f, 0.5f};
    edge.offsetMin.x = -width;
    auto& bar = Panel("Scrollbar", view, edge, track).Node().Add<ScrollBar>();
    // The handle's anchors are fractions of "Sliding" and not of the whole track, so even at its
    // ends the handle keeps the margins of that part.
    bar.SetHandle(&Panel("Handle", Create("Sliding", bar, sliding), {}, handle).Rect());
    // SetParts takes all the parts together, so the viewport and content are handed back along
    // with the new bar.
    view.SetParts(view.Viewport(), view.Content(), &bar);
    return bar;
}
