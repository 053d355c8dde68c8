/*
 * Keeps a list of named tints beside a sprite's view and works out the view's colour afresh when
 * the list changes. Set and Clear change the list and call Apply, which starts from _own, so a
 * colour given to the view by other means lasts until the next change.
 */
#include "Battle/Feedback/SpriteTints.h"

#include <algorithm>

#include "Battle/Units/UnitBody.h"

SpriteTints& SpriteTints::Of(SpriteView& view) {
    if (auto* tints = view.Get<SpriteTints>()) return *tints;
    auto& tints = view.Node().Add<SpriteTints>();
    tints._own = view.GetColor();
    return tints;
}

void SpriteTints::Set(std::string_view effect, const Tint& tint) {
    const auto known = std::ranges::find(_tints, effect, &Entry::effect);
    if (known == _tints.end()) {
        // The entry keeps a view of the name, so the text must outlive it, as a literal does.
        _tints.push_back({effect, tint});
    } else if (known->tint == tint) {
        return;
    } else {
        // Changed in place, so a renewed tint keeps its layer.
        known->tint = tint;
    }
    Apply();
}

void SpriteTints::Clear(std::string_view effect) {
    if (std::erase_if(_tints, [&](const Entry& entry) { return entry.effect == effect; }) > 0) Apply();
}

void SpriteTints::Apply() {
    if (!_view) return;
    Color color = _own;
    for (const Entry& entry : _tints) {
        // Takes over the alpha reached so far, so just the line below changes it: two tints of
        // alpha 0.5 leave a quarter.
        color = Math::Lerp(color, entry.tint.towards.WithAlpha(color.a), entry.tint.share);
        color.a *= entry.tint.alpha;
    }
    _view->SetColor(color);
}

void SpriteTints::SetOnBody(SceneNode& unit, std::string_view effect, const Tint& tint) {
    for (SpriteView* view : unit.GetAllInChildren<SpriteView>(true)) {
        if (!UnitBody::IsNonBodyOverlay(view->Node(), unit)) Of(*view).Set(effect, tint);
    }
}

void SpriteTints::ClearOnBody(SceneNode& unit, std::string_view effect) {
    for (SpriteTints* tints : unit.GetAllInChildren<SpriteTints>(true)) tints->Clear(effect);
}
