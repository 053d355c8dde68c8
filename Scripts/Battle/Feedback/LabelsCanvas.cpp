/*
 * Keeps one canvas and one banner as scene state, makes the canvas on first demand, and converts
 * places and sizes through the main camera, with plain fallbacks while there is none.
 */
#include "Battle/Feedback/LabelsCanvas.h"

#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/UI/Canvas.h"
#include "UI/CanvasOrders.h"

namespace {

SceneState<Ref<Canvas>> s_canvas;
SceneState<Ref<const UiRect>> s_banner;

}  // namespace

Canvas& LabelsCanvas::Get() {
    Ref<Canvas>& canvas = *s_canvas;
    if (!canvas) {
        canvas = Canvas::Create(Name, CanvasOrders::WorldLabels);
        canvas->SetTakesHits(false);
    }
    return *canvas;
}

// No canvas yet counts as shown, and asking doesn't make one.
bool LabelsCanvas::IsShown() { return !*s_canvas || (*s_canvas)->IsVisible(); }

void LabelsCanvas::SetShown(bool shown) { Get().SetVisible(shown); }

void LabelsCanvas::SetBanner(const UiRect& banner) { *s_banner = banner; }

const UiRect* LabelsCanvas::Banner() { return s_banner->Get(); }

Vector2 LabelsCanvas::PlaceOf(Vector3 world) {
    const Camera* camera = Camera::Main();
    return camera ? Get().Node().Rect()->ScreenToLocal(camera->WorldToScreen(world)) : Vector2{};
}

Vector2 LabelsCanvas::ToWorldSize(Vector2 canvasSize) {
    const Camera* camera = Camera::Main();
    // From canvas units to pixels, then to world units: 100 units at a scale factor of 2 and 50
    // pixels per world unit give 4.
    return camera ? canvasSize * (Get().ScaleFactor() / camera->ToScreen().xAxis.x) : canvasSize;
}
