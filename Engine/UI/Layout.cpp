/*
 * Holds the settings of the layout components; nothing is arranged here except through RebuildNow.
 * A setter that really changes a value touches the node's rectangle, and LayoutPass finds that
 * mark and reads the settings when it next runs. Setting the same value again therefore causes no
 * layout work.
 */
#include "Engine/UI/Layout.h"

#include "Engine/UI/LayoutPass.h"

// --- LayoutGroup ---

void LayoutGroup::OnCreate() { Node().GetOrAdd<UiRect>(); }
// LayoutPass passes over inactive components, so switching one on or off changes the result just
// like a new setting.
void LayoutGroup::OnEnable() { Changed(); }
void LayoutGroup::OnDisable() { Changed(); }
void LayoutGroup::Changed() { Node().Rect()->Touch(); }

void LayoutGroup::SetPadding(Padding padding) {
    if (padding == _padding) return;
    _padding = padding;
    Changed();
}
void LayoutGroup::SetSpacing(float spacing) {
    if (spacing == _spacing) return;
    _spacing = spacing;
    Changed();
}
void LayoutGroup::SetAlignment(Alignment alignment) {
    if (alignment == _alignment) return;
    _alignment = alignment;
    Changed();
}
void LayoutGroup::SetControl(bool width, bool height) {
    if (width == _control[0] && height == _control[1]) return;
    _control[0] = width;
    _control[1] = height;
    Changed();
}
void LayoutGroup::SetStretch(bool width, bool height) {
    if (width == _stretch[0] && height == _stretch[1]) return;
    _stretch[0] = width;
    _stretch[1] = height;
    Changed();
}

// --- LayoutElement ---

void LayoutElement::OnCreate() { Node().GetOrAdd<UiRect>(); }
void LayoutElement::OnEnable() { Node().Rect()->Touch(); }
void LayoutElement::OnDisable() { Node().Rect()->Touch(); }

// `value` must be one of this element's own fields, as the comparison decides whether its
// rectangle is touched.
void LayoutElement::Set(Vector2& value, Vector2 to) {
    if (value == to) return;
    value = to;
    Node().Rect()->Touch();
}
void LayoutElement::SetMinimum(float width, float height) { Set(_minimum, {width, height}); }
void LayoutElement::SetPreferred(float width, float height) { Set(_preferred, {width, height}); }
void LayoutElement::SetFlexible(float width, float height) { Set(_flexible, {width, height}); }

// --- SizeFitter ---

void SizeFitter::OnCreate() { Node().GetOrAdd<UiRect>(); }
void SizeFitter::OnEnable() { Node().Rect()->Touch(); }
void SizeFitter::OnDisable() { Node().Rect()->Touch(); }

void SizeFitter::SetFit(bool width, bool height) {
    if (width == _fit[0] && height == _fit[1]) return;
    _fit[0] = width;
    _fit[1] = height;
    Node().Rect()->Touch();
}

// Starts at the topmost rectangle, since the size of a group may depend on those around it. Other
// pending changes in the same tree are thus handled too; with nothing touched, nothing happens.
void Layout::RebuildNow(UiRect& rect) {
    UiRect* top = &rect;
    while (UiRect* above = top->ParentRect()) top = above;
    LayoutPass::Run(*top);
}
