/*
 * Keeps a single box in scene state, built by the first Show, then switched on and off and
 * repainted between two looks. Show has to come first: until the box exists, Hide and UpdateHover
 * do nothing and Contains answers false.
 */
#include "Battle/Hud/SkillAimCancelZone.h"

#include "Battle/Hud/HudPanel.h"
#include "Engine/Base/SharedState.h"
#include "UI/Kit.h"

namespace {

const Ui::Place Place(0.7f, 0.655f, 0.858f, 0.835f);

struct Look {
    Color fill, border;
    const char* text;
    float size;
};
constexpr Look Idle{{0.14f, 0.16f, 0.24f, 0.92f}, {0.95f, 0.55f, 0.35f, 0.95f}, "拖到此处\n取消施法", 28.0f};
constexpr Look Hovered{{0.82f, 0.14f, 0.18f, 0.96f}, {1.0f, 0.85f, 0.45f}, "松手取消", 32.0f};

struct Zone {
    Ref<Image> border, fill;
    Ref<UiText> label;
};
SceneState<Zone> s_zone;

void SetLook(const Look& look) {
    s_zone->border->SetColor(look.border);
    s_zone->fill->SetColor(look.fill);
    s_zone->label->SetText(look.text);
    s_zone->label->SetSize(look.size);
}

void Make(SceneNode& canvas) {
    s_zone->border = Kit::LightBox("SkillAimCancelZone", *canvas.Rect(), Place, Color::White, {6, 2});
    s_zone->fill = Kit::LightBox("Fill", *s_zone->border, Ui::Place().Inset(3.0f), Color::White, {6, 2});
    s_zone->label = HudText::Create("Label", *s_zone->fill, Ui::Place().Inset(14.0f, 12.0f, 14.0f, 12.0f), "",
                                    {.size = Idle.size, .color = UiPalette::P22, .bold = true});
}

}  // namespace

void SkillAimCancelZone::Show(SceneNode& onCanvas) {
    // The border reference doubles as the sign that the box was built, so later aims reuse it.
    if (!s_zone->border) Make(onCanvas.Root());
    // The last aim may have ended over the box and left it in its hovered look.
    SetLook(Idle);
    s_zone->border->Node().SetActive(true);
    s_zone->border->Node().MoveToLast();
}

void SkillAimCancelZone::Hide() {
    if (s_zone->border) s_zone->border->Node().SetActive(false);
}

bool SkillAimCancelZone::Contains(Vector2 pixels) {
    // Switching the box off leaves its rectangle in place, so without the activity test a release
    // there would still count as a cancel.
    return s_zone->border && s_zone->border->Node().IsActive() && s_zone->border->Rect().ContainsScreenPoint(pixels);
}

void SkillAimCancelZone::UpdateHover(Vector2 pixels) {
    if (s_zone->border) SetLook(Contains(pixels) ? Hovered : Idle);
}
