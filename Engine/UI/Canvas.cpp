/*
 * Keeps a list of the existing canvases, fits the root ones to the window and hands out the
 * visible ones in drawing order. Fit decides whether a canvas is a root and stores that in
 * _isRoot; scaling, layout and ordering rely on it, so Fit has to run again after a move in the
 * tree. UpdateAll follows a changed window size before it lays out the roots.
 */
#include "Engine/UI/Canvas.h"

#include <algorithm>
#include <cmath>

#include "Engine/App/Screen.h"
#include "Engine/UI/LayoutPass.h"
#include "Engine/UI/ScrollView.h"

namespace {

constexpr Vector2 ReferenceSize{1920.0f, 1080.0f};

// Every canvas that exists, oldest first.
std::vector<Canvas*>& All() {
    static std::vector<Canvas*> s_all;
    return s_all;
}

}  // namespace

Canvas& Canvas::Create(std::string name, int sortingOrder, float matchHeight) {
    auto& canvas = SceneNode::Create(std::move(name)).Add<Canvas>();
    canvas.SetSortingOrder(sortingOrder);
    canvas.SetMatch(matchHeight);
    return canvas;
}

void Canvas::OnCreate() {
    All().push_back(this);
    Node().GetOrAdd<UiRect>();
    _takesHits = !Above();
    Fit();
}

void Canvas::OnDestroy() {
    std::erase(All(), this);
    // If only the component goes, the node lives on and its rectangle returns to its parent's
    // place.
    if (!Node().IsDestroyed() && Node().Rect()) Node().Rect()->FollowParent();
}

void Canvas::Fit() {
    UiRect& rect = *Node().Rect();
    _fittedTo = Screen::Size();
    const bool wasRoot = _isRoot;
    _isRoot = !Above();
    if (_isRoot) {
        Node().SetLocalScale(ScaleFactor());
        rect.CoverScreen(Size());
    } else if (wasRoot) {
        // Only a former root gives up its window scale here; a canvas that was nested all along
        // keeps its node's scale.
        Node().SetLocalScale(1.0f);
        rect.FollowParent();
    }
}

void Canvas::SetMatch(float matchHeight) {
    _matchHeight = matchHeight;
    if (_isRoot) Fit();
}

float Canvas::ScaleFactor() const {
    const Canvas& root = RootCanvas();
    const Vector2 screen = Screen::Size();
    // Size divides by this, so a window without area must not yield 0.
    if (screen.x <= 0.0f || screen.y <= 0.0f) return 1.0f;
    // The exponents add up to 1: a window of 3840 by 1080 with a match of 0.5 gives 2^0.5 * 1^0.5,
    // about 1.41.
    return std::pow(screen.x / ReferenceSize.x, 1.0f - root._matchHeight) *
           std::pow(screen.y / ReferenceSize.y, root._matchHeight);
}

Vector2 Canvas::Size() const { return Screen::Size() / ScaleFactor(); }

Canvas* Canvas::Above() const {
    const SceneNode* parent = Node().Parent();
    return parent ? parent->GetInParents<Canvas>() : nullptr;
}

Canvas& Canvas::RootCanvas() const {
    const Canvas* canvas = this;
    for (const Canvas* above = Above(); above && !canvas->_isRoot; above = canvas->Above()) canvas = above;
    return const_cast<Canvas&>(*canvas);
}

void Canvas::FollowScreen() {
    for (Canvas* canvas : All()) {
        if (canvas->_isRoot && canvas->_fittedTo != Screen::Size() && !canvas->IsDestroyed()) canvas->Fit();
    }
}

void Canvas::UpdateAll() {
    FollowScreen();
    // Lists may build what comes into view, which in turn needs a layout.
    do {
        for (Canvas* canvas : InOrder()) {
            if (canvas->IsRoot()) LayoutPass::Run(*canvas->Node().Rect());
        }
    } while (ScrollView::SettleAll());
}

std::vector<Canvas*> Canvas::InOrder() {
    std::vector<Canvas*> found;
    found.reserve(All().size());
    for (Canvas* canvas : All()) {
        if (canvas->IsActive() && canvas->_visible) found.push_back(canvas);
    }
    // Stable, so that equal orders keep the order of creation and the newest comes last.
    std::ranges::stable_sort(found, {}, &Canvas::_sortingOrder);
    // A nested canvas goes with those above it.
    std::erase_if(found, [](const Canvas* canvas) {
        while (!canvas->_isRoot && (canvas = canvas->Above())) {
            if (!canvas->IsActive() || !canvas->_visible) return true;
        }
        return false;
    });
    return found;
}
