/*
 * Keeps elements only for the rows of a scrolled column that lie near the window. Show reserves
 * the height of all rows in the LayoutElement, so the column has its full length while few rows
 * exist. The scroll view calls Follow, which destroys far rows and has Row create near ones, both
 * through _made.
 */
#include "Engine/UI/LongList.h"

#include <algorithm>
#include <cmath>

#include "Engine/Scene/World.h"
#include "Engine/UI/Layout.h"
#include "Engine/UI/ScrollView.h"

namespace {

// Distances from the visible part, as shares of its height. Rows are created before they are seen, and kept for longer,
// because the finger that scrolls may still hold one of them.
constexpr float MadeWithin = 0.5f, KeptWithin = 1.5f;

}  // namespace

void LongList::OnCreate() {
    Node().GetOrAdd<LayoutElement>();
    if (ScrollView* view = GetInParents<ScrollView>()) view->_longLists.emplace_back(this);
}

void LongList::Show(Rows rows) {
    Node().DestroyChildren();
    _made.clear();
    _rows = std::move(rows);
    const auto count = static_cast<float>(_rows.count);
    // Ten rows of height 40 with spacing 5 need 10 * 45 - 5 = 445. No rows would give -5, hence
    // the lower limit.
    Get<LayoutElement>()->SetPreferred(-1.0f, std::max(count * (_rows.height + _rows.spacing) - _rows.spacing, 0.0f));
}

UiRect& LongList::Row(int row) {
    Ref<UiRect>& made = _made[row];
    if (made) return *made;
    UiRect& element = Ui::Create(_rows.name(row), Node());
    // Stored before the build, so that a builder asking for this same row gets this element and
    // doesn't start another.
    made = element;
    const float top = static_cast<float>(row) * (_rows.height + _rows.spacing);
    element.SetAnchors({0.0f, 1.0f}, {1.0f, 1.0f});
    element.SetOffsets({0.0f, -top - _rows.height}, {0.0f, -top});
    World::Guard(*this, "its row", [&] { _rows.build(element, row); });
    return element;
}

bool LongList::Follow(const UiRect& window) {
    if (_rows.count == 0) return false;
    const Rect seen = Node().Rect()->BoundsOf(window);
    const float step = _rows.height + _rows.spacing, top = Node().Rect()->LocalRect().Max().y - seen.Max().y;
    const auto rowAt = [&](float place) {
        return static_cast<int>(Math::Clamp(std::floor(place / step), 0.0f, static_cast<float>(_rows.count - 1)));
    };
    // With step 45, top 900 and a window 400 high, besides = 0.5 covers 700 to 1500, which is rows
    // 15 to 33.
    const auto within = [&](float besides) {
        return std::pair(rowAt(top - besides * seen.height), rowAt(top + (1.0f + besides) * seen.height));
    };
    const auto kept = within(KeptWithin), near = within(MadeWithin);
    std::erase_if(_made, [&](const auto& made) {
        if (made.first >= kept.first && made.first <= kept.second) return false;
        if (made.second) made.second->Node().Destroy();
        return true;
    });
    const size_t before = _made.size();
    for (int row = near.first; row <= near.second; ++row) Row(row);
    return _made.size() != before;
}
